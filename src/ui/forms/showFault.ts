import type { Component, ComponentPublicInstance } from 'vue'

/** For `validation-error` of a long form: the kit puts the cursor into the first wrong field, wherever that stands. */
export function showFault(field: Component) {
  const element = (field as ComponentPublicInstance).$el as HTMLElement // the kit's types say otherwise
  element.scrollIntoView({ block: 'center' })
}
