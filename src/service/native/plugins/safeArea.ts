import { registerPlugin, type PluginListenerHandle } from '@capacitor/core'

/** Edges of the screen that the phone keeps for itself, in px. */
export interface Insets {
  top: number
  bottom: number
  left: number
  right: number
}

export const safeArea = registerPlugin<{
  getInsets(): Promise<Partial<Insets>>
  addListener(
    event: 'safeAreaChange',
    handler: (insets: Partial<Insets>) => void,
  ): Promise<PluginListenerHandle>
}>('SafeArea')
