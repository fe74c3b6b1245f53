/*
 * Plays several pages that have the same paper open on one device, and checks which answer wins:
 * the one written here, the one kept on the device or the one on the platform's sheet. Where
 * `open` is used, a string stands for a whole sheet, one letter for each question in order.
 * Opening a page keeps nothing by itself, so tests open the paper again just to read what a new
 * page would show.
 */
import { beforeEach, expect, test } from 'vitest'
import { beginPage } from '../../../tests/setup/beginPage'
import { ref } from 'vue'
import { useUserStore } from '@/service/state/userStore'
import { useDeviceDraft } from './deviceDraft'
import { openPaper } from './questions'

/** A paper with three questions, as a page shows it that was just opened. */
function open(stored: string, { paper = 'a', canAnswer = true } = {}) {
  const questions = [...stored].map((_, id) => ({ questionId: id, questionType: '单选题' }))
  const toSaved = (answers: string) => [...answers].map((answer, questionId) => ({ questionId, answer }))
  const groups = ref(openPaper({ questionGroups: [{ id: 1, name: '', questions }] }, toSaved(stored)))
  const draft = useDeviceDraft(paper, groups)
  draft.begin(canAnswer)
  return {
    ...draft,
    choose: (index: number, code: string) => (groups.value[0]!.questions[index]!.selectedVal = code),
    read: () => groups.value[0]!.questions.map(({ selectedVal }) => selectedVal).join(''),
    /** Asks for the sheet. The function brings the answer. */
    look() {
      // Starts when the sheet is asked for, not when it comes, so a test can send answers in
      // between and have the look count as late.
      const takeOver = draft.startLook()
      return (answers: string) => takeOver(toSaved(answers))
    },
  }
}

beforeEach(() => {
  localStorage.clear()
  useUserStore().keepUserInfo({ id: 5 })
})

// The first two answers are kept as B, written on a sheet of AAA. On ACC only the first question
// still has what the draft was based on, so B goes in there alone and both C stay.
test('what wasn’t stored is there again for its user and paper, but where another device has gone on', () => {
  const page = open('AAA')
  page.choose(0, 'B')
  page.choose(1, 'B')
  page.keep()
  const other = open('AAA', { paper: 'b' })
  other.choose(2, 'D')
  other.keep()
  expect([open('AAA').read(), open('ACC').read(), open('AAA', { canAnswer: false }).read()]).toEqual([
    'BBA',
    'BCC',
    'AAA',
  ])
  beginPage()
  useUserStore().keepUserInfo({ id: 6 })
  expect(open('AAA').read()).toBe('AAA')
})

test('an option that its author has taken out goes with the next answers, but is still read in a sheet that is in', () => {
  const saved = ['AC', 'C', '1'].map((answer, questionId) => ({ questionId, answer }))
  const openWith = (codes: unknown[], canAnswer = true) => {
    // The code 1 stays a number here while the saved answer is the text '1': the option must be
    // found all the same.
    const questionOptions = codes.map((code, id) => ({ id, code: code as string, content: {} }))
    const questions = ['多选题', '单选题', '判断题'].map((questionType, questionId) => ({
      ...{ questionId, questionType, questionOptions },
    }))
    const groups = ref(openPaper({ questionGroups: [{ id: 1, name: '', questions }] }, saved))
    const draft = useDeviceDraft('c', groups)
    draft.begin(canAnswer)
    const read = () => draft.takeAnswers().answers.map(({ answer }) => answer)
    return { ...draft, read, questions: groups.value[0]!.questions }
  }
  expect(openWith(['A', 'B', 1], false).read()).toEqual(['AC', 'C', '1'])

  const page = openWith(['A', 'B', 1])
  // The look brings AC and C again. They lose the gone option before they are compared, so they
  // equal what is on the screen.
  page.startLook()(saved)
  expect(page.hasChanges.value).toBe(false) // nobody has written anything
  expect(page.read()).toEqual(['A', '', '1'])

  const before = openWith(['A', 'B', 'C', 1])
  before.questions[0]!.selectedVal = ['B', 'C']
  before.keep()
  // The sheet still says AC, which is what the draft was based on. This works because `begin`
  // notes the answers before it drops gone options; BC then goes in and loses its C.
  expect(openWith(['A', 'B', 1]).read()).toEqual(['B', '', '1'])
})

// `keep` drops a draft only if this page has kept or found it. The other tab was opened before
// there was one, so its `keep` does nothing; the page that wrote B removes it after going back to
// A.
test('a tab in which nothing was written leaves alone what another one keeps', () => {
  const [page, other] = [open('AA'), open('AA')]
  page.choose(0, 'B')
  page.keep()
  other.keep()
  expect(open('AA').read()).toBe('BA')
  page.choose(0, 'A')
  page.keep()
  expect(open('AA').read()).toBe('AA')
})

test('after an answer that got lost the platform may have either sheet: what was written since still counts', () => {
  const page = open('AA')
  page.choose(0, 'B')
  page.takeAnswers() // sent, but no answer comes
  page.choose(0, 'A')
  // A is what the sheet had at first, yet it counts as a change: B may have arrived, so what is
  // stored is unknown until the platform tells.
  expect(page.hasChanges.value).toBe(true)
  page.choose(0, 'C')
  page.keep()
  // Sending has added B to the base beside A, so C is laid in over either sheet.
  expect([open('AA').read(), open('BA').read()]).toEqual(['CA', 'CA'])
  // Once all is stored nothing differs any more, and the draft leaves the device.
  page.takeAnswers().markStored()
  expect([page.hasChanges.value, open('AA').read()]).toEqual([false, 'AA'])
})

test('words stay in their blanks where the platform gives back their letters alone', () => {
  const title = { html: '[[1]]，[[2]]，[[3]]' }
  const questions = [{ questionId: 1, questionType: '选词填空', title }]
  const openWords = (myAnswer = '') => {
    const groups = ref(
      openPaper({ questionGroups: [{ id: 1, name: '', questions }] }, [{ questionId: 1, myAnswer }]),
    )
    const draft = useDeviceDraft('w', groups)
    draft.begin(true)
    return { ...draft, question: groups.value[0]!.questions[0]! }
  }
  const page = openWords()
  page.question.blankAnswers = { 1: 'A', 3: 'C' }
  page.takeAnswers()
  // AC has two letters for three blanks and can't tell whether C belongs in the second or the
  // third.
  page.startLook()([{ questionId: 1, myAnswer: 'AC' }])
  expect(page.hasChanges.value).toBe(false)
  page.question.blankAnswers[2] = 'B'
  page.keep()
  // The draft's base has 1-A,3-C, which is also known by its letters. So the sheet with AC alone
  // is recognized, and the draft with all three blanks goes in.
  expect(openWords('AC').takeAnswers().answers).toMatchObject([{ answer: '1-A,2-B,3-C' }])
  page.startLook()([{ questionId: 1, myAnswer: 'AC' }])
  expect(page.describeReplaced()).toBe('') // nobody has answered elsewhere
})

test('newer answers come in without taking away what is written here, late ones where they were replaced', () => {
  const page = open('AAA')
  page.choose(0, 'B')
  page.look()('CCA')
  // Question 1 was changed here and keeps B, but is reported, as C is neither the old answer nor
  // the new one. Question 2 was untouched and takes C.
  expect([page.read(), page.describeReplaced()]).toEqual(['BCA', '第1题在别处也作答过，会由这里的答案替换。'])
  const late = page.look()
  page.takeAnswers().markStored()
  // This look began before the sending. Its A was on the sheet earlier, so it is old news and
  // doesn't push out the C of question 2.
  expect([late('AAA'), page.read(), page.hasChanges.value]).toEqual([false, 'BCA', false])
  const replaced = page.look()
  page.takeAnswers().markStored()
  // D was never on the sheet before, so another device wrote it and the sending has just replaced
  // it. It is laid in and counts as a change, to go out again.
  expect([replaced('BCD'), page.read(), page.hasChanges.value]).toEqual([false, 'BCD', true])
})

// After the sending both B are in the base and their stored state is unknown. An A on the sheet
// means that B hasn't arrived, so B stays and is a change. The small b was never there before, so
// it passes for B as the platform has stored it and is taken over.
test.each([
  ['it isn’t there', 'AAA', 'BBA', true],
  ['it is there', 'BBA', 'BBA', false],
  ['the platform has tidied it up, and has something newer', 'bbC', 'bbC', false],
  ['half of it is there', 'BAA', 'BBA', true],
])('after an answer that got lost the sheet tells what it lacks: %s', (_, sheet, shown, isLacking) => {
  const page = open('AAA')
  page.choose(0, 'B')
  page.choose(1, 'B')
  page.takeAnswers()
  page.look()(sheet)
  expect([page.read(), page.hasChanges.value, page.describeReplaced()]).toEqual([shown, isLacking, ''])
})
