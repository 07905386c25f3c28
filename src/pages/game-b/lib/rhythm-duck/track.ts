/** What accompanies the notes: the whole melody, whatever the difficulty, with a bass, a drum and a hat. */
import type { Track } from '../beat/song'
import { midiToHz, type Tone } from '../beat/voices'
import { parseMelody, type RhythmChart } from './chart'
import type { Judgment } from './rules'
import { findRhythmSong } from './songs'

/**
 * The octave above is quieter and shorter, so it colours the start of the note and is gone before
 * its end.
 */
const lead = (hz: number, ms: number): Tone[] => [
  { wave: 'triangle', hz, ms, volume: 0.25 },
  { hz: 2 * hz, ms: 0.6 * ms, volume: 0.07 },
]
/**
 * The second tone is half a percent sharp, which makes the two beat slowly against each other.
 */
const bass = (hz: number, ms: number, volume: number): Tone[] => [
  { hz, ms, volume },
  { wave: 'triangle', hz: 1.005 * hz, ms: 0.5 * ms, volume: 0.35 * volume },
]
const kick = (hz: number, volume: number): Tone[] => [{ hz, to: 46, ms: 140, volume }]
const hat = (volume: number): Tone[] => [
  { wave: 'square', hz: 3400, ms: 40, volume },
  { wave: 'square', hz: 4352, ms: 30, volume: 0.6 * volume },
]

export function buildBackingTrack({ songId, leadInMs, beatMs, notes }: RhythmChart): Track {
  const song = findRhythmSong(songId)
  const { beatsPerBar, bars, rootMidi, laneSemitones, progression } = song
  const track: { atMs: number; tones: Tone[] }[] = []
  // Beats count from the end of the lead-in: with leadInMs 2000 and beatMs 500, beat 1.5 sounds at
  // 2750.
  const add = (beat: number, tones: Tone[]) => void track.push({ atMs: Math.round(leadInMs + beat * beatMs), tones })

  // Accents are taken from the chart, because parseMelody is given the song alone and cannot know
  // what a difficulty adds.
  const accents = notes.filter(({ accent }) => accent).map(({ beat, lane }) => ({ beat, lane, holdBeats: 0 }))
  // An accent has no length of its own, so the floor of 0.45 beats is what makes it heard.
  for (const { beat, lane, holdBeats } of [...parseMelody(song), ...accents])
    add(beat, lead(midiToHz(rootMidi + 12 + laneSemitones[lane]!), Math.max(holdBeats, 0.45) * beatMs))

  for (let bar = 0; bar < bars; bar++) {
    const first = bar * beatsPerBar
    // The bass lies an octave below the root, and the remainder starts the progression again if a
    // song has more bars than it.
    const root = rootMidi - 12 + progression[bar % progression.length]!
    add(first, [...bass(midiToHz(root), 0.9 * beatsPerBar * beatMs, 0.34), ...kick(96, 0.42)])
    // The third beat brings the fifth, 7 semitones up. A bar of three beats gets no second drum
    // here.
    add(first + 2, [...bass(midiToHz(root + 7), 1.2 * beatMs, 0.22), ...(beatsPerBar === 4 ? kick(88, 0.36) : [])])
    for (let half = 0; half < 2 * beatsPerBar; half++) add(first + half / 2, hat(half % 2 ? 0.06 : 0.1))
  }
  // The bars were added after the whole melody, so the order in time has to be made here.
  return track.sort((one, other) => one.atMs - other.atMs)
}

// ── what fingers make heard ──
const HIT_TONES: Record<Judgment, Tone> = {
  perfect: { hz: 1046.5, ms: 110, volume: 0.2 },
  great: { hz: 880, ms: 90, volume: 0.14 },
  good: { hz: 659.3, ms: 90, volume: 0.14 },
  miss: { wave: 'sawtooth', hz: 232, to: 150, ms: 140, volume: 0.13 },
}
export const hitTone = (judgment: Judgment): Tone[] => [HIT_TONES[judgment]]
export const HELD_TONES: Tone[] = [
  { hz: 1318.5, ms: 120, volume: 0.14 },
  { hz: 1568, ms: 120, volume: 0.11, after: 60 },
]
