/** Eight short melodies. Each moves as its title says, so that it can be told without ever having been heard. */
import type { TextKeys } from '@/utils/i18n'

/** A MIDI note, and its seconds. */
export interface Note {
  pitch: number
  dur: number
}
export interface Melody {
  id: TextKeys['duckSongs'] & TextKeys['duckSongHints']
  notes: readonly Note[]
  /** The titles offered beside its own. */
  distractors: readonly Melody['id'][]
}

const tune = (pitches: number[], seconds: number[]): Note[] => pitches.map((pitch, i) => ({ pitch, dur: seconds[i % seconds.length]! }))

export const MELODIES: readonly Melody[] = [
  {
    id: 'pond_morning',
    notes: tune([60, 62, 64, 67, 69, 72, 74, 76], [0.36, 0.36, 0.36, 0.42, 0.36, 0.36, 0.45, 0.54]),
    distractors: ['starlight_steps', 'bamboo_breeze', 'sunny_steps'],
  },
  {
    id: 'starlight_steps',
    notes: tune([74, 79, 76, 79, 74, 79, 76, 79, 72], [0.34, 0.34, 0.34, 0.34, 0.34, 0.34, 0.34, 0.34, 0.48]),
    distractors: ['cloud_swing', 'moon_pebbles', 'river_chase'],
  },
  {
    id: 'bamboo_breeze',
    notes: tune([76, 74, 72, 69, 72, 69, 67, 64, 62], [0.5, 0.34, 0.34, 0.34, 0.5, 0.34, 0.34, 0.34, 0.4]),
    distractors: ['pond_morning', 'ferry_song', 'cloud_swing'],
  },
  {
    id: 'cloud_swing',
    notes: tune([60, 72, 62, 74, 64, 76, 62, 74, 67], [0.46, 0.3, 0.46, 0.3, 0.46, 0.3, 0.46, 0.3, 0.36]),
    distractors: ['starlight_steps', 'moon_pebbles', 'sunny_steps'],
  },
  {
    id: 'ferry_song',
    notes: tune([64, 69, 64, 62, 67, 62, 60, 65, 60], [0.42, 0.34, 0.34, 0.42, 0.34, 0.34, 0.42, 0.34, 0.44]),
    distractors: ['bamboo_breeze', 'river_chase', 'pond_morning'],
  },
  {
    id: 'moon_pebbles',
    notes: tune([72, 72, 72, 67, 67, 67, 64, 64, 64], [0.32, 0.32, 0.46, 0.32, 0.32, 0.46, 0.32, 0.32, 0.5]),
    distractors: ['cloud_swing', 'starlight_steps', 'ferry_song'],
  },
  {
    id: 'sunny_steps',
    notes: tune([60, 60, 64, 64, 67, 67, 72, 72], [0.34, 0.34, 0.34, 0.34, 0.34, 0.34, 0.34, 0.52]),
    distractors: ['pond_morning', 'river_chase', 'bamboo_breeze'],
  },
  {
    id: 'river_chase',
    notes: tune([74, 72, 71, 69, 67, 69, 71, 72, 74], [0.33, 0.33, 0.33, 0.33, 0.33, 0.33, 0.33, 0.33, 0.44]),
    distractors: ['ferry_song', 'sunny_steps', 'starlight_steps'],
  },
]

/** How much of a melody is played, from where, and what a right answer is worth. */
export const SONG_GUESS_DIFFICULTIES = [
  { id: 'relaxed', part: 0.9, from: 0, times: 1, hasHints: true },
  { id: 'standard', part: 0.64, from: 0.08, times: 1.15, hasHints: false },
  { id: 'expert', part: 0.44, from: 0.22, times: 1.3, hasHints: false },
] as const
export type SongGuessDifficulty = (typeof SONG_GUESS_DIFFICULTIES)[number]
