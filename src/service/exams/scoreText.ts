/**
 * What of a typed text can stand in a field for points: digits and one point, with two decimals at most. Chinese keyboards
 * write "。" for it.
 */
export function cleanScore(typed: string) {
  if (/^\s*-/.test(typed)) return typed.trim() === '-' ? '-' : '0'
  const [whole = '', ...decimals] = typed.replace(/[^\d.。]/g, '').split(/[.。]/)
  return decimals.length ? `${whole || '0'}.${decimals.join('').slice(0, 2)}` : whole
}

/** The points that such a text gives, the highest for what is above; nothing for none. */
export const readScore = (text: string, highest: number) =>
  /\d/.test(text) ? Math.min(Number(text), highest) : undefined
