import type { Component } from 'vue'

/** What the sheet on narrow screens shows, by menu key. */
export const panels: Record<string, Component | undefined> = {}
