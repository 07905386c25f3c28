/** The music of a film: a few bars of notes each, made on the spot as the sounds of games are. */

export type Music = 'morning' | 'sprint' | 'breeze'

export const RATE = 44_100

interface Voice {
  /** Semitones above the middle A; nothing is a rest. They come again until the film ends. */
  notes: (number | undefined)[]
  /** From one note to the next, and how long one rings, in seconds. */
  step: number
  ring: number
  volume: number
  /** How loud the notes that sound along with each are: without any it is as soft as a flute. */
  colour: number[]
}

const o = undefined
const MUSIC: Record<Music, Voice[]> = {
  morning: [
    {
      notes: [3, 7, 10, 15, 10, 7, 8, 12, 15, 20, 15, 12, 5, 8, 12, 17, 12, 8, 3, 7, 10, 15, 19, 15],
      step: 0.25,
      ring: 0.9,
      volume: 0.2,
      colour: [0.3, 0.12],
    },
    { notes: [-21, -16, -19, -21], step: 1.5, ring: 2, volume: 0.26, colour: [0.2] },
  ],
  sprint: [
    { notes: [0, o, 12, 10, o, 7, 10, o, 3, o, 15, 12, o, 10, 7, o], step: 0.125, ring: 0.22, volume: 0.17, colour: [0.5, 0.3, 0.2, 0.1] },
    {
      notes: [-24, -24, -12, -24, -21, -21, -9, -21, -26, -26, -14, -26, -19, -19, -7, -19],
      step: 0.25,
      ring: 0.28,
      volume: 0.28,
      colour: [0.4, 0.2],
    },
  ],
  breeze: [
    { notes: [15, o, 12, 10, o, 7, o, o, 10, o, 12, 17, o, 15, o, o], step: 0.375, ring: 1.6, volume: 0.2, colour: [0.08] },
    { notes: [-9, -5, -14, -12], step: 2, ring: 2.8, volume: 0.2, colour: [0.1] },
    { notes: [-2, 3, -5, 0], step: 2, ring: 2.8, volume: 0.12, colour: [0.1] },
  ],
}

const SOFT_BEGINNING_S = 0.012
const FADE_S = 1.2

/** As numbers of 16 bits, one after the other. */
export function play(music: Music, seconds: number): Buffer {
  const sound = new Float32Array(seconds * RATE)
  for (const { notes, step, ring, volume, colour } of MUSIC[music])
    for (let index = 0; index * step < seconds; index++) {
      const note = notes[index % notes.length]
      if (note === undefined) continue
      const turn = (2 * Math.PI * 440 * 2 ** (note / 12)) / RATE
      const from = Math.round(index * step * RATE)
      const until = Math.min(sound.length, from + ring * RATE)
      for (let at = from; at < until; at++) {
        const time = (at - from) / RATE
        const loudness = volume * Math.min(1, time / SOFT_BEGINNING_S) * (1 - time / ring) ** 2
        const along = colour.reduce((sum, part, above) => sum + part * Math.sin(turn * (above + 2) * (at - from)), 0)
        sound[at]! += loudness * (Math.sin(turn * (at - from)) + along)
      }
    }
  const samples = sound.map((value, at) => Math.tanh(value) * Math.min(1, (sound.length - at) / (FADE_S * RATE)) * 32_000)
  return Buffer.from(Int16Array.from(samples).buffer)
}
