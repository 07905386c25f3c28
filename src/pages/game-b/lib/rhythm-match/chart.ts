/** The one song, its difficulties, and the blocks that fall to it. */
import { midiToHz } from '../beat/voices'

export const LANES = 4
export const COLOURS = 4
const [BEATS, BPM] = [108, 90]
export const BEAT_MS = 60_000 / BPM
export const SONG = { id: 'clockwork_pond', bpm: BPM, durationMs: BEATS * BEAT_MS }

/** Between the blocks of one beat. */
const SLOT_MS = 12

export const RHYTHM_MATCH_DIFFICULTIES = [
  { id: 'easy', blocksPerBeat: 1, travelMs: 2100, perfectMs: 78, goodMs: 150, missLimit: 10 },
  { id: 'normal', blocksPerBeat: 2, travelMs: 1650, perfectMs: 58, goodMs: 112, missLimit: 8 },
  { id: 'hard', blocksPerBeat: 3, travelMs: 1250, perfectMs: 42, goodMs: 84, missLimit: 6 },
] as const
export type RhythmMatchDifficulty = (typeof RHYTHM_MATCH_DIFFICULTIES)[number]

/** Two dozen MIDI notes that come round and round. */
const TUNE = [60, 64, 67, 64, 69, 67, 64, 60, 62, 65, 69, 65, 67, 71, 67, 62, 60, 64, 69, 72, 71, 67, 62, 59]

export const MATCH_BEATS = Array.from({ length: BEATS }, (_, beat) => ({
  timeMs: Math.round(beat * BEAT_MS),
  lane: (5 * beat + 3 * Math.floor(beat / 8) + 1) % LANES,
  hz: midiToHz(TUNE[beat % TUNE.length]!),
  accent: beat % 4 === 0,
}))

export interface MatchBlock {
  id: string
  lane: number
  colour: number
  /** When it should be hit, in the song. */
  timeMs: number
  spawnMs: number
  accent: boolean
}

export const buildRhythmMatchChart = ({ id, blocksPerBeat, travelMs }: RhythmMatchDifficulty): MatchBlock[] =>
  MATCH_BEATS.flatMap(({ timeMs, accent, ...of }, beat) =>
    Array.from({ length: blocksPerBeat }, (_, slot) => {
      const lane = (of.lane + 2 * slot + Math.floor(beat / 6)) % LANES
      const time = timeMs + SLOT_MS * slot
      return {
        id: `${id}-b${beat}-s${slot}`,
        lane,
        colour: (lane + Math.floor(beat / 3) + slot) % COLOURS,
        timeMs: time,
        spawnMs: time - travelMs,
        accent,
      }
    }),
  )
