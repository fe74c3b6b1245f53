/** Marks that never begin a line, some books' full-width points among them. */
export const beginsWithMark = (text?: string | null) =>
  /^[.,!?;:。．，、！？；：…）》】」』”’]/.test(text ?? '')
