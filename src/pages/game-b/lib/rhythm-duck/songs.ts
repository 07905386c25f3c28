/** The songs and how they are played. */
import type { TextKey } from '@/utils/i18n'

export const LANES = 4

export interface RhythmSong {
  id: string
  titleKey: TextKey
  bpm: number
  beatsPerBar: number
  bars: number
  /** MIDI note of the bass; each lane sounds so many semitones above its second octave. */
  rootMidi: number
  laneSemitones: readonly number[]
  /** The bass of each bar, in semitones from the root. */
  progression: readonly number[]
  /** A line for each lane, a character for each half beat: `o` is a tap, and `o--` is held for two of them. */
  melody: readonly string[]
}

export const RHYTHM_SONGS: readonly RhythmSong[] = [
  {
    id: 'duck_waltz',
    titleKey: 'rhythmDuckPage.songWaltz',
    bpm: 112,
    beatsPerBar: 3,
    bars: 12,
    rootMidi: 60,
    laneSemitones: [0, 4, 7, 9],
    progression: [0, 0, 5, 0, -3, 5, 7, 7, 0, 5, 7, 0],
    melody: [
      'o..... ...... ...... ...... ...o.. ..o.o. ...... ...... o..... ....o. ...... o----.',
      '.....o o..... ...... ....o. ..o.o. ...... ..o... ...... ....o. ...... .....o ......',
      '..o.o. ..o.o. ...o.. o---.. ...... ...... o..o.. o---.. ..o..o ...... o...o. o----.',
      '...... ...... o.o.o. ...... o..... o..... ....o. ....o. ...... o--... ..o... ......',
    ],
  },
  {
    id: 'pond_dawn',
    titleKey: 'rhythmDuckPage.songDawn',
    bpm: 92,
    beatsPerBar: 4,
    bars: 8,
    rootMidi: 55,
    laneSemitones: [0, 2, 4, 7],
    progression: [0, -3, 5, 7, 0, -3, 5, 0],
    melody: [
      '.......o o---.... o.....o. ........ ........ o--...o. o.....o. o-----..',
      '......o. ......o. ..o....o o---.... .......o .....o.. ....o..o ........',
      'o...o... ....o... ....o... ........ oo..o.o. ....o... ..o..o.. ........',
      '..o..... ........ ........ ....o.o. ..o..o.. ........ ........ o-----..',
    ],
  },
  {
    id: 'lamp_night',
    titleKey: 'rhythmDuckPage.songLamp',
    bpm: 126,
    beatsPerBar: 4,
    bars: 8,
    rootMidi: 57,
    laneSemitones: [0, 3, 7, 10],
    progression: [0, -4, 3, -2, 0, -4, -2, 0],
    melody: [
      'o....... o..o..o. ........ ........ o....... o..o..o. ........ o...o---',
      '.o.o..o. o.o..o.o o...o... ......o. ...o..o. o.o..o.o o.....o. .o.o....',
      'o.o..o.o .o..o... .o.o.o.o ...o.o.. o.o..o.o ....o... ...o.o.. o.o.....',
      '....o... ........ o.o...o. o--.o... ....o... ........ o.o.o... ........',
    ],
  },
  {
    id: 'pebble_hop',
    titleKey: 'rhythmDuckPage.songPebble',
    bpm: 140,
    beatsPerBar: 4,
    bars: 8,
    rootMidi: 53,
    laneSemitones: [0, 2, 7, 9],
    progression: [0, 5, 7, 0, -3, 5, 7, 0],
    melody: [
      'o...o... ..oo..o. ........ ....o... ..oo.o.. ...oo... ........ o.o.o---',
      '........ ........ o...o.o. ........ ........ ........ o..o..o. ........',
      '..oo.o.. .....o.. ..oo.o.. o--...o. .......o .......o .o..o..o o.o.o---',
      '......o. o...o... ........ .......o o...o.o. o--...o. ........ ........',
    ],
  },
]

export const RHYTHM_DIFFICULTIES = [
  // The heads of the bars, and what is held.
  { id: 'easy', labelKey: 'rhythmDuckPage.difficultyEasy', approachSeconds: 1.75, isSparse: true, hasAccents: false },
  { id: 'normal', labelKey: 'rhythmDuckPage.difficultyNormal', approachSeconds: 1.3, isSparse: false, hasAccents: false },
  // The whole melody, and notes in between.
  { id: 'hard', labelKey: 'rhythmDuckPage.difficultyHard', approachSeconds: 1, isSparse: false, hasAccents: true },
] as const

const rowOf = <Row extends { id: string }>(rows: readonly Row[], id: string): Row => rows.find((row) => row.id === id) ?? rows[0]!
export const findRhythmSong = (id: string) => rowOf(RHYTHM_SONGS, id)
export const findRhythmDifficulty = (id: string) => rowOf<(typeof RHYTHM_DIFFICULTIES)[number]>(RHYTHM_DIFFICULTIES, id)
