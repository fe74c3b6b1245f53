/*
 * Checks how options for the pickers of majors and publishers are made from nested or differently
 * shaped data.
 */
import { expect, test } from 'vitest'
import { readPresses } from './applicationForm'
import { listMajors } from './listMajors'

test('only majors of the second level can be chosen, by both their ids', () => {
  // A third level, which must not show up among the options.
  const leaf = { id: 311, name: '软件' }
  const tree = [{ id: 3, name: '电子信息', children: [{ id: 31, name: '计算机', children: [leaf] }] }]
  expect(listMajors(tree)).toEqual([
    { value: '3', label: '电子信息', disable: true },
    { value: '3,31', label: '电子信息/计算机', disable: false },
  ])
})

const press = { value: 7, label: '工匠出版社' }
// An entry with nothing but an id is labelled with it, so 7 gives '7'; one without a usable id is
// dropped.
test.each([
  [[{ id: 7, name: '工匠出版社' }], [press]],
  [{ presses: [{ tenantId: 7, id: 1, shortName: '工匠出版社' }] }, [press]],
  [{ items: [{ pressId: 7 }, { name: '没有编号' }, { id: '' }] }, [{ value: 7, label: '7' }]],
  [{}, []],
  ['', []],
])('publishers are read from %j', (answer, options) => expect(readPresses(answer)).toEqual(options))
