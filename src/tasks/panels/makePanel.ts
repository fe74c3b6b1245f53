import { defineComponent, h } from 'vue'
import type { PanelKind } from './cardActions'
import TaskListPanel from './TaskListPanel.vue'

type PanelProps = Omit<InstanceType<typeof TaskListPanel>['$props'], 'kind'>

/** A component for each kind of panel: whoever goes from one page to the next gets a fresh one. */
export const makePanel = (kind: PanelKind) =>
  defineComponent(
    (_, { attrs }) =>
      () =>
        h(TaskListPanel, { ...(attrs as unknown as PanelProps), kind }),
    {
      inheritAttrs: false,
    },
  )
