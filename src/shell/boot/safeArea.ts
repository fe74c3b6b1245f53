import { native } from '@/service/native/native'
import type { Insets } from '@/service/native/plugins/safeArea'

const SIDES = ['top', 'bottom', 'left', 'right'] as const

/** Android reports its insets in device pixels; style sheets want CSS pixels. */
function applyInsets(insets: Partial<Insets>) {
  for (const side of SIDES) {
    const inset = Math.round((Number(insets[side]) || 0) / (window.devicePixelRatio || 1))
    document.documentElement.style.setProperty(`--app-safe-${side}`, `${inset}px`)
  }
}

/** Keeps pages clear of the bars and the camera of Android phones. Elsewhere the browser knows the insets itself. */
export async function safeArea() {
  if (native.platform !== 'android') return
  const readInsets = async () => {
    const insets = await native.safeArea.getInsets()
    applyInsets(insets)
    return insets
  }
  try {
    const { top } = await readInsets()
    await native.safeArea.addListener('safeAreaChange', applyInsets)
    // right after its start the app may not know them yet
    if (!top) for (const delayMs of [300, 800, 1500]) setTimeout(() => readInsets().catch(() => {}), delayMs)
  } catch {
    // an app without the plug-in: the style sheets fall back to the browser's own insets
  }
}
