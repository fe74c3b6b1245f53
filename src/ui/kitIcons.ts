/*
 * Gives Quasar an icon name for each place where its components draw an icon unasked. `installKit`
 * passes this set to Quasar and also sets the function that resolves the names: "icon-left"
 * becomes a reference to the drawing with the id `icon-left`, on a grid of 24 by 24. So each name
 * must start with "icon-" and match an id among the drawings put into the page; without that
 * prefix the function leaves the name to Quasar.
 */
import type { QuasarIconSet } from 'quasar'

/** Our drawings in the places where the kit's components show one by themselves. The kit's editor isn't used. */
const kitIcons: QuasarIconSet = {
  name: 'own',
  type: {
    positive: 'icon-apply',
    negative: 'icon-error',
    info: 'icon-task-des',
    warning: 'icon-warning',
  },
  arrow: {
    up: 'icon-up',
    right: 'icon-right',
    down: 'icon-down',
    left: 'icon-left',
    dropdown: 'icon-down',
  },
  chevron: { left: 'icon-left', right: 'icon-right' },
  pullToRefresh: { icon: 'icon-freshen' },
  carousel: {
    left: 'icon-left',
    right: 'icon-right',
    up: 'icon-up',
    down: 'icon-down',
    navigationIcon: 'icon-dot',
  },
  chip: { remove: 'icon-close', selected: 'icon-selected-mode' },
  colorPicker: { spectrum: 'icon-theme', tune: 'icon-setting', palette: 'icon-stack' },
  datetime: {
    arrowLeft: 'icon-left',
    arrowRight: 'icon-right',
    now: 'icon-time',
    today: 'icon-work-data',
  },
  editor: {} as QuasarIconSet['editor'],
  expansionItem: { icon: 'icon-down', denseIcon: 'icon-down' },
  fab: { icon: 'icon-plus', activeIcon: 'icon-close' },
  field: { clear: 'icon-close', error: 'icon-error' },
  pagination: { first: 'icon-first', prev: 'icon-left', next: 'icon-right', last: 'icon-last' },
  rating: { icon: 'icon-star' },
  stepper: { done: 'icon-selected-mode', active: 'icon-edit', error: 'icon-warning' },
  tabs: { left: 'icon-left', right: 'icon-right', up: 'icon-up', down: 'icon-down' },
  table: {
    arrowUp: 'icon-arrow-up',
    warning: 'icon-warning',
    firstPage: 'icon-first',
    prevPage: 'icon-left',
    nextPage: 'icon-right',
    lastPage: 'icon-last',
  },
  tree: { icon: 'icon-right' },
  uploader: {
    done: 'icon-selected-mode',
    clear: 'icon-close',
    add: 'icon-plus',
    upload: 'icon-upload',
    removeQueue: 'icon-close',
    removeUploaded: 'icon-close',
  },
}
/**
 * `QuasarIconSet` makes the compiler ask for the sections it requires, so the empty `editor` needs
 * its cast; an icon looked up there would be undefined.
 */
export default kitIcons
