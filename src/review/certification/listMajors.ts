import type { CategoryNode } from '@/service/api/bookstore'

/** The first two levels of the subjects as a picker's options; only those of the second can be chosen. */
export const listMajors = (tree: CategoryNode[]) =>
  tree.flatMap(({ id, name, children = [] }) => [
    { value: String(id), label: name, disable: true },
    ...children.map(child => ({
      value: `${id},${child.id}`,
      label: `${name}/${child.name}`,
      disable: false,
    })),
  ])
