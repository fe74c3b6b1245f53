import { Notify } from 'quasar'

/** Plays or pauses the sound of an article's card. All others fall silent. */
export function toggleAudio(card: Element) {
  const audio = card.querySelector('audio')
  const icon = card.querySelector<HTMLImageElement>('img.play')
  if (!audio || !icon) return
  audio.onplay = () => (icon.src = './static/img/icon_pause.svg')
  audio.onpause = () => (icon.src = './static/img/icon_readArea_audio.svg')
  for (const other of document.querySelectorAll('audio')) if (other !== audio) other.pause()
  if (!audio.paused) return audio.pause()
  audio.play().catch(() => {
    if (audio.error) Notify.create({ type: 'negative', message: '音频无法播放' })
  })
}
