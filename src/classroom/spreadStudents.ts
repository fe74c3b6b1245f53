/** How many students each group of a class gets: as equal as can be, the first ones one more. */
export const spreadStudents = (studentCount: number, groupCount: number) =>
  Array.from({ length: groupCount }, (_, index) =>
    Math.floor((studentCount + groupCount - 1 - index) / groupCount),
  )
