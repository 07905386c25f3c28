/** Turns a song and a difficulty into the notes that fall, each with its time in the song. */
import { findRhythmDifficulty, findRhythmSong, LANES, type RhythmSong } from './songs'

interface BaseNote {
  /** From 0 at the first downbeat. */
  beat: number
  lane: number
  /** 0 for a tap. */
  holdBeats: number
}
export interface ChartNote {
  id: number
  lane: number
  beat: number
  /** When it reaches the line, in ms. */
  timeMs: number
  holdMs: number
  /** Put in between the notes of the melody. */
  accent: boolean
}

/** Until the first note falls, and after the last one has ended. */
const [LEAD_MS, TAIL_MS] = [2000, 1400]
/** A hold ends so long before the next note of its lane. */
const HOLD_GAP = 0.25
const SHORTEST_GAP = 0.45
const EXACT = 1e-6

const byBeat = (one: BaseNote, other: BaseNote) => one.beat - other.beat || one.lane - other.lane

export const parseMelody = ({ melody }: Pick<RhythmSong, 'melody'>): BaseNote[] =>
  melody
    .flatMap((line, lane) =>
      [...line.replaceAll(' ', '').matchAll(/o(-*)/g)].map(({ index, 1: dashes }) => ({
        beat: index / 2,
        lane,
        holdBeats: dashes!.length / 2,
      })),
    )
    .sort(byBeat)

/** A tap halfway between two notes, in a lane of neither. A bar takes one or two. */
function accentsBetween(notes: BaseNote[], beatsPerBar: number): BaseNote[] {
  const perBar = new Map<number, number>()
  return notes.slice(1).flatMap((after, i) => {
    const before = notes[i]!
    const beat = (before.beat + after.beat) / 2
    const bar = Math.floor(beat / beatsPerBar)
    const count = perBar.get(bar) ?? 0
    const isTight = after.beat - before.beat - before.holdBeats < SHORTEST_GAP - EXACT
    if (isTight || count >= Math.max(1, Math.floor(beatsPerBar / 2))) return []
    perBar.set(bar, count + 1)
    const next = (before.lane + 1) % LANES
    return [{ beat, lane: next === after.lane ? (next + 2) % LANES : next, holdBeats: 0 }]
  })
}

export function buildRhythmChart(songId: string, difficultyId: string) {
  const song = findRhythmSong(songId)
  const difficulty = findRhythmDifficulty(difficultyId)
  const { bpm, beatsPerBar, bars } = song
  const beatMs = 60_000 / bpm
  const leadInMs = LEAD_MS + Math.round(1000 * difficulty.approachSeconds)

  const melody = parseMelody(song)
  const keptNotes = difficulty.isSparse
    ? melody.filter(({ beat, holdBeats }) => holdBeats || (Number.isInteger(beat) && beat % beatsPerBar < 2))
    : melody
  const accents = difficulty.hasAccents ? accentsBetween(melody, beatsPerBar) : []
  const all = [...keptNotes, ...accents].sort(byBeat)

  const notes = all.map((note, id): ChartNote => {
    const { beat, lane } = note
    const next = all.slice(id + 1).find((later) => later.lane === lane)?.beat ?? bars * beatsPerBar
    const holdBeats = Math.min(note.holdBeats, Math.max(0, next - beat - HOLD_GAP))
    return {
      id,
      lane,
      beat,
      timeMs: Math.round(leadInMs + beat * beatMs),
      holdMs: Math.round(holdBeats * beatMs),
      accent: accents.includes(note),
    }
  })
  const last = notes.at(-1)
  return {
    songId: song.id,
    difficultyId: difficulty.id,
    bpm,
    approachMs: 1000 * difficulty.approachSeconds,
    leadInMs,
    beatMs,
    durationMs: (last ? last.timeMs + last.holdMs : leadInMs) + TAIL_MS,
    notes,
    holdCount: notes.filter(({ holdMs }) => holdMs).length,
  }
}
export type RhythmChart = ReturnType<typeof buildRhythmChart>
