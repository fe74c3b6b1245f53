/** What web views of older phones lack of the language. Loaded before everything else. */
type List = { length: number; [index: number]: unknown }

function at(this: List, index: number) {
  return this[index < 0 ? this.length + Math.trunc(index) : Math.trunc(index)]
}
const fillIns: [target: object, name: string, value: unknown][] = [
  [Array.prototype, 'at', at],
  [String.prototype, 'at', at],
  [Object, 'hasOwn', (target: object, key: PropertyKey) => Object.prototype.hasOwnProperty.call(target, key)],
  [globalThis, 'reportError', (error: unknown) => console.error(error)],
]
for (const [target, name, value] of fillIns)
  if (!(name in target)) Object.defineProperty(target, name, { value, configurable: true, writable: true })
