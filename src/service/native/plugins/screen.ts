/*
 * Reaches the phone's status bar and its lock on turning the screen; neither has a form for
 * browsers, so calls there fail.
 */
import { registerPlugin } from '@capacitor/core'

export const statusBar = registerPlugin<{
  setBackgroundColor(colour: { color: string }): Promise<void>
  /** "LIGHT" is drawn for a light background. */
  setStyle(style: { style: 'LIGHT' | 'DARK' }): Promise<void>
  hide(): Promise<void>
  show(): Promise<void>
}>('StatusBar')

export const screenOrientation = registerPlugin<{
  lock(options: { orientation: 'portrait' }): Promise<void>
  unlock(): Promise<void>
}>('ScreenOrientation')
