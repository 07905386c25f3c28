/** A note for each beat, with an accent on every fourth, and what taps make heard. */
import type { Track } from '../beat/song'
import type { Tone } from '../beat/voices'
import { MATCH_BEATS } from './chart'
import type { MatchJudgment } from './rules'

export const MATCH_TRACK: Track = MATCH_BEATS.map(({ timeMs, hz, accent }) => ({
  atMs: timeMs,
  tones: [accent ? { hz, ms: 220, volume: 0.15, wave: 'square' } : { hz, ms: 150, volume: 0.105, wave: 'triangle' }],
}))

export const MATCH_TONES: Record<MatchJudgment, Tone[]> = {
  perfect: [{ hz: 1046.5, ms: 100, volume: 0.12 }],
  good: [{ hz: 783.99, ms: 75, volume: 0.12 }],
  miss: [{ hz: 196, ms: 120, volume: 0.09, wave: 'sawtooth' }],
}
