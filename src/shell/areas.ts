import type { Component } from 'vue'

/** Screens by route name, each loaded when its route is first entered. */
export type Screens = Record<string, () => Promise<{ default: Component }>>

/** All that the areas hand in. A route whose name is missing here says that it isn't built yet. */
export const screens: Screens = {}
