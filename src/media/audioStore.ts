import { Notify } from 'quasar'
import { defineStore } from 'pinia'
import { areaPorts } from '@/service/areaPorts'
import type { Id } from '@/service/http/apiTypes'
import { claimSound } from './claimSound'

/** A recording that the bar plays. */
export interface AudioInfo {
  id: Id
  name: string
  url: string
}

/** What sounds. It belongs to the page, not to the store: nobody needs to observe its insides. */
let element: HTMLAudioElement | undefined
const play = (audio: HTMLAudioElement) => void audio.play().catch(() => {}) // its `onerror` tells

/** The recording in the bar at the bottom of the reader, and how it is played. */
export const useAudioStore = defineStore('audio', {
  state: () => ({
    currentAudioInfo: null as AudioInfo | null,
    isPlaying: false,
    /** Kept from one recording to the next. */
    playbackSpeed: 1,
    /** 0 to 100. Kept, too: who has muted one recording hears none. */
    volume: 70,
    /** In seconds; the length is 0 until it is known. */
    elapsed: 0,
    length: 0,
  }),
  getters: {
    isPlayerVisible: ({ currentAudioInfo }) => !!currentAudioInfo,
    isCurrent:
      ({ currentAudioInfo: current }) =>
      ({ id, url }: AudioInfo) =>
        !!current && String(current.id) === String(id) && current.url === url,
  },
  actions: {
    getElement() {
      if (element) return element
      const audio = new Audio()
      audio.volume = this.volume / 100
      audio.onplay = () => claimSound(audio)
      // asked each time: what a change of recording reports comes late
      audio.onplaying = audio.onpause = audio.onended = () => (this.isPlaying = !audio.paused)
      audio.ontimeupdate = () => (this.elapsed = audio.currentTime)
      audio.ondurationchange = () => (this.length = Number.isFinite(audio.duration) ? audio.duration : 0)
      audio.onerror = () => {
        if (!this.currentAudioInfo) return // it was only taken away
        Notify.create({ type: 'negative', message: '该音频无效，无法播放' })
        this.hidePlayer()
      }
      return (element = audio)
    },

    /** Plays a recording from its start. The one in the bar pauses, or goes on. */
    toggleAudio(info: AudioInfo) {
      if (this.isCurrent(info)) return this.togglePlaying()
      const audio = this.getElement()
      Object.assign(this, { currentAudioInfo: info, elapsed: 0, length: 0 })
      audio.src = info.url
      audio.defaultPlaybackRate = audio.playbackRate = this.playbackSpeed
      play(audio)
    },
    togglePlaying() {
      const audio = this.getElement()
      if (audio.paused) play(audio)
      else audio.pause()
    },
    seek(seconds: number) {
      this.getElement().currentTime = this.elapsed = seconds
    },
    setPlaybackSpeed(speed: number) {
      this.playbackSpeed = speed
      const audio = this.getElement()
      audio.defaultPlaybackRate = audio.playbackRate = speed
    },
    setVolume(volume: number) {
      this.volume = volume
      const audio = this.getElement()
      audio.volume = volume / 100
      audio.muted = !volume // some phones leave the volume to their own buttons, and only fall silent
    },
    hidePlayer() {
      this.currentAudioInfo = null
      element?.pause()
      element?.removeAttribute('src')
    },
  },
})

areaPorts.stopAudio = () => useAudioStore().hidePlayer()
