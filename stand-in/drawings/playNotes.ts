import { readNote } from './notes.ts'

const RATE = 22_050 // samples a second
const QUARTER = 0.5 // seconds
const FADE = 0.6 // seconds that a sound rings on

/** Strength of the fundamental and its overtones: something like a plucked string. */
const overtones = [1, 0.45, 0.25, 0.12, 0.06]

/** A tune such as "C4 E4/8 G4+B4/2" as the bytes of a WAV file: 16 bits, one channel. */
export function playNotes(text: string) {
  const notes = text.split(/\s+/).map(readNote)
  const seconds = notes.reduce((sum, { length }) => sum + length * QUARTER, 0) + FADE
  const sound = new Float32Array(Math.ceil(seconds * RATE))
  let start = 0
  for (const { pitches, length } of notes) {
    const duration = length * QUARTER + FADE
    for (const { semitone } of pitches) {
      const frequency = 440 * 2 ** ((semitone - 57) / 12)
      for (let n = 0; n < duration * RATE && start + n < sound.length; n++) {
        const time = n / RATE
        const loudness =
          Math.min(1, time / 0.01) * Math.exp(-2.2 * time) * Math.min(1, (duration - time) / 0.1)
        const wave = overtones.reduce(
          (sum, strength, k) => sum + strength * Math.sin(2 * Math.PI * frequency * (k + 1) * time),
          0,
        )
        sound[start + n]! += (loudness * wave) / (pitches.length + 1)
      }
    }
    start += Math.round(length * QUARTER * RATE)
  }

  const file = Buffer.alloc(44 + sound.length * 2)
  file.write('RIFF')
  file.writeUInt32LE(file.length - 8, 4)
  file.write('WAVEfmt ', 8)
  file.writeUInt32LE(16, 16)
  file.writeUInt16LE(1, 20) // plain samples
  file.writeUInt16LE(1, 22) // channels
  file.writeUInt32LE(RATE, 24)
  file.writeUInt32LE(RATE * 2, 28)
  file.writeUInt16LE(2, 32)
  file.writeUInt16LE(16, 34)
  file.write('data', 36)
  file.writeUInt32LE(sound.length * 2, 40)
  sound.forEach((value, n) =>
    file.writeInt16LE(Math.round(Math.max(-1, Math.min(1, value * 0.7)) * 32_767), 44 + n * 2),
  )
  return file
}
