/*
 * Turns marked-up options in a text into answerable single or multiple choices and keeps their
 * state in the DOM: the class `is-selected` for custom options, `checked` for plain inputs. A
 * binding listens on a root, finds the choice nearest to a tap, changes it and reports it to the
 * caller, who can read its value as comma-separated keys and apply that value again later. Locks
 * are classes that the handlers look up at each event, so they work whether set before or after
 * binding. Whatever changes the lock or the kind of a choice has to call `showKind`, or the ARIA
 * attributes go stale.
 */
import { isPress } from '@/ui/actAsButton'
import { CHOICE, listMatches } from './markup'

/** Elements with one of these are options. The first that is there names the option, also when it is blank. */
const KEY_NAMES = ['data-choice-key', 'data-option-key', 'data-value']
const KEYED = KEY_NAMES.map(name => `[${name}]`).join()
const OPTION = '.ebook-choice-option'
const TICKABLE = 'input[type="radio" i], input[type="checkbox" i]'
/** Several answers were saved for it, so it takes several. */
const INFERRED = 'data-reader-choice-inferred-multi'

const PENDING = 'ebook-choice-scope--ticket-pending'
const DETAIL_PENDING = 'ebook-choice-scope--student-detail-pending'
export type ChoiceLock = typeof PENDING | typeof DETAIL_PENDING

const findScope = (element: Element) => element.closest<HTMLElement>(CHOICE)
const isLocked = ({ classList }: Element) => classList.contains(PENDING) || classList.contains(DETAIL_PENDING)

const getOptionKey = (element: Element) => {
  const name = KEY_NAMES.find(name => element.hasAttribute(name))
  return name ? element.getAttribute(name)!.trim() : ''
}
/** Without what belongs to a choice within this one. */
const listOwn = (scope: HTMLElement, selector: string) =>
  listMatches(scope, selector).filter(element => findScope(element) === scope)
const listInputs = (scope: HTMLElement) => listOwn(scope, TICKABLE) as HTMLInputElement[]
const listOptions = (scope: HTMLElement) => listOwn(scope, KEYED).filter(getOptionKey)

/** Its options are plain radio buttons or check boxes. */
const isNative = (scope: HTMLElement) =>
  scope.querySelector(TICKABLE) !== null &&
  !scope.querySelector(OPTION) &&
  listOwn(scope, KEYED).every(element => element.matches(TICKABLE))

/**
 * These lists aren't interchangeable. `radio` and `one` deny several answers where SINGLE is
 * asked, but not for `multiple`, where only NO is: `multiple="radio"` takes several.
 */
const NO = ['false', '0', 'no', 'single']
const SINGLE = [...NO, 'one', 'radio']
const MULTIPLE = ['multiple', 'multi', 'checkbox']
const YES = ['true', '1', 'yes', 'on', ...MULTIPLE]
const MULTIPLE_MODES = ['2', 'multi-select', 'multiselect', 'multiple-choice', 'check', ...MULTIPLE]
const MODE_NAMES = [
  ...['data-choice-mode', 'data-mode', 'data-fill-choice-mode', 'data-fill-mode'],
  ...['data-choice-type', 'data-fill-choice-type', 'data-fill-type'],
]

/** Books say it in many ways, some of them in several at once. The first that says anything counts. */
export function isMultipleChoiceScope(scope?: HTMLElement | null) {
  if (!scope) return false
  const read = (name: string) => scope.getAttribute(name)?.trim().toLowerCase()
  const says = (values: string[], ...names: string[]) => names.some(name => values.includes(read(name)!))
  const isAnyOf = (...classes: string[]) => classes.some(name => scope.classList.contains(name))

  // An absent attribute reads as undefined, which is in no list, so it says nothing and later
  // checks decide. A single mark here or in the classes below outranks even the inferred one.
  if (says(SINGLE, 'data-choice-multiple', 'data-multiple', 'data-choice-mode', 'data-mode')) return false
  if (isAnyOf('ebook-choice-scope--single', 'choice-single', 'is-single')) return false
  if (scope.getAttribute(INFERRED) === '1') return true
  // This has to stay ahead of the fill modes: a choice with `data-fill-mode="single"` and
  // `data-multiple="1"` takes several.
  if (says(['true', '1', ''], 'data-choice-multiple') || says(['true', '1'], 'data-multiple')) return true
  if (says(SINGLE, 'data-fill-mode', 'data-fill-choice-mode')) return false
  if (scope.hasAttribute('multiple')) return !says(NO, 'multiple')
  // Only the first name with a non-blank value is compared. `data-fill-type` comes last, so a
  // plain `choice` there hides no mode given by another attribute.
  if (MULTIPLE_MODES.includes(MODE_NAMES.map(read).find(Boolean) ?? '')) return true
  if (MULTIPLE.includes(read('data-type') || read('data-fill-subtype') || '')) return true
  if (says(YES, 'data-choice-multiple', 'data-multiple', 'data-choice-multi')) return true
  if (scope.getAttribute('aria-multiselectable') === 'true') return true
  if (isAnyOf('ebook-choice-scope--multiple', 'ebook-choice-multiple', 'choice-multiple')) return true
  if (isAnyOf('is-multiple', 'multiple-choice')) return true
  return isNative(scope) && scope.querySelector('input[type="checkbox" i]') !== null
}

/** Tells eye and ear what the options are: rings or boxes, and whether they can be chosen now. */
function showKind(scope: HTMLElement) {
  const isMultiple = isMultipleChoiceScope(scope)
  scope.classList.toggle('takes-several', isMultiple)
  for (const option of listOptions(scope)) {
    if (option.matches(TICKABLE) || option.querySelector(TICKABLE)) continue // the browser's own say it themselves
    option.setAttribute('role', isMultiple ? 'checkbox' : 'radio')
    option.setAttribute('aria-checked', String(option.classList.contains('is-selected')))
    option.setAttribute('aria-disabled', String(isLocked(scope)))
    option.tabIndex = isLocked(scope) ? -1 : 0
  }
}

const collator = new Intl.Collator('zh-CN')

/** The keys of the chosen options: "A,C". */
export function readChoiceValue(scope?: HTMLElement | null) {
  if (!scope) return ''
  const chosen = isNative(scope)
    ? listInputs(scope).flatMap(({ checked, value }) => (checked ? value.trim() : []))
    : listOptions(scope).flatMap(one => (one.classList.contains('is-selected') ? getOptionKey(one) : []))
  const keys = [...new Set(chosen)].filter(Boolean)
  // One key that isn't a number makes them all sort as text: 10 and 9 give "9,10", but 10, 9 and A
  // give "10,9,A".
  const areNumbers = keys.every(key => /^-?\d+(\.\d+)?$/.test(key))
  return keys.sort(areNumbers ? (a, b) => Number(a) - Number(b) : collator.compare).join()
}

function select(option: HTMLElement, isSelected: boolean) {
  option.classList.toggle('is-selected', isSelected)
  option.setAttribute('aria-checked', String(isSelected))
  // some options have a box to tick, which only shows what is chosen
  for (const input of option.querySelectorAll<HTMLInputElement>(TICKABLE)) input.checked = isSelected
}

/** Chooses the options whose keys `value` lists, and no others. */
export function applyChoiceValue(scope?: HTMLElement | null, value?: string | number | null) {
  if (!scope) return
  const parts = String(value ?? '').split(',')
  const keys = new Set(parts.map(part => part.trim()).filter(Boolean))
  // `C, A,A,` leaves two keys, C and A, so the choice is marked as multiple; without that, the
  // next tap could clear the other answer. The mark stays when a later value has only one key.
  if (keys.size > 1) {
    scope.setAttribute(INFERRED, '1')
    showKind(scope)
  }
  if (isNative(scope)) for (const input of listInputs(scope)) input.checked = keys.has(input.value.trim())
  else for (const option of listOptions(scope)) select(option, keys.has(getOptionKey(option)))
}

function choose(option: HTMLElement, scope: HTMLElement) {
  if (!getOptionKey(option)) return
  if (isMultipleChoiceScope(scope)) return select(option, !option.classList.contains('is-selected'))
  // The tapped option is selected even if it was before, so tapping can't empty a single choice.
  for (const other of listOptions(scope)) select(other, other === option)
}

const bindings = new WeakMap<Element, () => void>()

/** Lets the choices in `root` be answered. Returns the way to end that; binding it again ends it, too. */
export function bindChoiceScope(
  root?: HTMLElement | null,
  { onChoiceChange }: { onChoiceChange?: (scope: HTMLElement) => void } = {},
) {
  if (!root) return () => {}
  bindings.get(root)?.()
  listMatches(root, CHOICE).forEach(showKind)

  // `closest` can climb past `root`, so a choice that encloses the root is ruled out here.
  const findOwnScope = (element: Element) => {
    const scope = findScope(element)
    return scope && root.contains(scope) ? scope : undefined
  }
  function report(scope: HTMLElement) {
    try {
      onChoiceChange?.(scope)
    } catch (error) {
      reportError(error) // what was chosen stands
    }
  }
  // Custom and native options share this handler but are reported in different places. For plain
  // inputs it only guards the lock, and `onChange` reports once the browser has ticked. For custom
  // options it chooses, reports and cancels the event, so the browser sends no change of its own
  // and a label doesn't click its box a second time.
  function onClick(event: Event) {
    const target = event.target as Element
    const option = target.closest<HTMLElement>(KEYED) ?? target.closest<HTMLElement>(OPTION)
    const touched = target.closest(TICKABLE) ?? option
    const scope = touched && findOwnScope(touched)
    if (!scope) return
    if (isLocked(scope)) {
      event.preventDefault()
      event.stopImmediatePropagation()
    } else if (option && findOwnScope(option) === scope && !isNative(scope)) {
      if (!getOptionKey(option) && !option.matches(OPTION)) return
      event.preventDefault()
      event.stopPropagation()
      choose(option, scope)
      // the browser gives a tapped box its former tick back once this event is over
      const value = readChoiceValue(scope)
      if (target.matches(TICKABLE)) setTimeout(() => applyChoiceValue(scope, value))
      report(scope)
    }
  }
  // Going through `click()` gives a key press the same lock check and report as a tap. `showKind`
  // sets no role on options with a native box, which leaves their keys to the browser.
  function onKeydown(event: KeyboardEvent) {
    const option = event.target as HTMLElement
    if (!isPress(event) || !option.matches(`${KEYED}:is([role="radio"], [role="checkbox"])`)) return
    event.preventDefault() // the space bar would scroll
    option.click()
  }
  function onChange(event: Event) {
    const input = event.target as HTMLInputElement
    const scope = input.matches(TICKABLE) && findOwnScope(input)
    if (!scope) return
    if (!isLocked(scope)) return report(scope)
    event.preventDefault()
    // A change event can't be cancelled, so the tick is turned back by hand.
    input.checked = !input.checked
  }

  // Capturing runs this before any handler further down in the root, so a tap on a locked choice
  // is stopped before they see it.
  root.addEventListener('click', onClick, true)
  root.addEventListener('keydown', onKeydown)
  root.addEventListener('change', onChange, true)
  const unbind = () => {
    root.removeEventListener('click', onClick, true)
    root.removeEventListener('keydown', onKeydown)
    root.removeEventListener('change', onChange, true)
    // An outdated `unbind` that is called late must leave a newer binding's entry alone. Otherwise
    // the next bind would find nothing to end, and two sets of listeners would answer each tap.
    if (bindings.get(root) === unbind) bindings.delete(root)
  }
  bindings.set(root, unbind)
  return unbind
}

export function lockChoiceScopes(root: ParentNode | null | undefined, lock: ChoiceLock = PENDING) {
  for (const scope of root ? listMatches(root, CHOICE) : []) {
    scope.classList.add(lock)
    showKind(scope)
  }
}
/**
 * Either lock class alone keeps a choice locked. Without `locks` only PENDING is removed, so a
 * choice that also has DETAIL_PENDING stays locked.
 */
export function unlockChoiceScopes(root: ParentNode | null | undefined, ...locks: ChoiceLock[]) {
  for (const scope of root ? listMatches(root, CHOICE) : []) {
    scope.classList.remove(...(locks.length ? locks : [PENDING]))
    showKind(scope)
  }
}
