import { h, render, type App, type Component } from 'vue'

let host: App

/** Names the application that islands belong to. */
export const setIslandHost = (app: App) => {
  host = app
}

/**
 * Shows a component in an element of an article's HTML, as a part of the application: stores, router, kit and helpers
 * are the same. The same component again in the same element gets the new props. Returns the way to end it.
 */
export function mountIsland<Props>(
  component: new (...args: never[]) => { $props: Props },
  props: Props,
  element: Element,
) {
  const node = h(component as Component, props as Record<string, unknown>)
  node.appContext = host._context
  render(node, element)
  return () => render(null, element)
}
