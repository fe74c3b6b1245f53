/** What a table of people, or of their groups, tells of each. */
export interface PeopleColumn<Row> {
  /** Names the slot of its cells, and with "head-" that of its head. */
  name: string
  head: string
  /**
   * Its place where each row becomes two or three lines: classes of `table.people` in work.css, "end" beside them, and
   * "plain" for a fact that goes without its name there.
   */
  place: string
  /** What its cells say, where no slot fills them. */
  text?: (row: Row) => string | number | null | undefined
}
