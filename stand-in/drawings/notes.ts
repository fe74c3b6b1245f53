/** One sound of a tune, or a silence when it has no pitches. */
export interface Note {
  pitches: Pitch[]
  /** In quarters. */
  length: number
}

interface Pitch {
  /** Steps of the scale above C0: 28 is middle C. */
  step: number
  /** 1 for a sharp, -1 for a flat. */
  accidental: number
  /** Half tones above C0: 48 is middle C. */
  semitone: number
}

const semitones = [0, 2, 4, 5, 7, 9, 11]

function readPitch(name: string): Pitch {
  const [, letter = 'C', sign, octave] = /^([A-G])([#b]?)(\d)$/.exec(name) ?? []
  const degree = 'CDEFGAB'.indexOf(letter)
  const accidental = sign === '#' ? 1 : sign === 'b' ? -1 : 0
  return {
    step: Number(octave) * 7 + degree,
    accidental,
    semitone: Number(octave) * 12 + semitones[degree]! + accidental,
  }
}

/** "C4" is a quarter, "Eb4/8" an eighth, "C4/4." a dotted quarter, "C4+E4/2" two pitches at once, "r" a rest. */
export function readNote(text: string): Note {
  const [names = '', value = '4'] = text.split('/')
  const length = (4 / parseInt(value)) * (value.endsWith('.') ? 1.5 : 1)
  return { pitches: names === 'r' ? [] : names.split('+').map(readPitch), length }
}
