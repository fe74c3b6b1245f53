/** "07" for 7, as dates and countdowns show it. */
export const zeroPad = (number: number) => String(number).padStart(2, '0')
