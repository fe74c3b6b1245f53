import { Notify } from 'quasar'
import { claimSound, toggleSound } from '@/media/claimSound'

/** Plays or pauses the sound of an article's card. All others fall silent. */
export function toggleAudio(card: Element) {
  const audio = card.querySelector('audio')
  const icon = card.querySelector<HTMLImageElement>('img.play')
  if (!audio || !icon) return
  audio.onplay = () => {
    claimSound(audio)
    icon.src = './static/img/icon_pause.svg'
  }
  audio.onpause = () => (icon.src = './static/img/icon_readArea_audio.svg')
  toggleSound(audio).catch(() => {
    if (audio.error) Notify.create({ type: 'negative', message: '音频无法播放' })
  })
}
