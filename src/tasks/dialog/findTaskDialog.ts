import type { Component } from 'vue'
import { areaPorts, type TaskDialogName } from '@/service/areaPorts'
import { lazyDialog } from '@/ui/lazyDialog'

const dialogs = new Map<unknown, Component>()

/** What an area has handed in under this name, always the same component. It emits "hide" when its code can't be had. */
export function findTaskDialog(name: TaskDialogName) {
  const load = areaPorts.taskDialogs[name]
  if (!dialogs.has(load)) dialogs.set(load, lazyDialog(load))
  return dialogs.get(load)
}
