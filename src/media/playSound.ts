import { Notify } from 'quasar'
import { readonly, shallowRef } from 'vue'
import { areaPorts } from '@/service/areaPorts'

const playing = shallowRef('')
/** Address of the sound that is heard; "" while all is quiet. */
export const playingSound = readonly(playing)

let audio: HTMLAudioElement | undefined

function createAudio() {
  const element = new Audio()
  element.onplay = () => (playing.value = element.src)
  element.onpause = element.onended = () => (playing.value = '')
  element.onerror = () => {
    playing.value = ''
    Notify.create({ type: 'negative', message: '该音频无效，无法播放' })
  }
  areaPorts.stopAudio = () => element.pause()
  return element
}

/** Plays a sound (its whole address) in place of the one that is heard, or pauses it until the next call. */
export function toggleSound(url: string) {
  audio ??= createAudio()
  if (playing.value === url) return audio.pause()
  if (audio.src !== url) audio.src = url
  audio.play().catch(() => {}) // `onerror` says so
}
