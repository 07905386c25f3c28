/** Eight questions, one for each melody; right answers in a row are worth more and more. */
import { seededRandom, shuffleList } from '@/game-kit/rules/random'
import { MELODIES, type Melody, type Note, type SongGuessDifficulty } from './melodies'

export const SONG_GUESS = { seconds: 75, questions: MELODIES.length }
const [FIRST, MORE, MOST] = [100, 25, 200]
const RIGHT_TO_WIN = 4
const SHORTEST_PART = 0.6
/** What is left of a note at the edge of a fragment would only click. */
const SHORTEST_NOTE = 0.06

const thousandths = (seconds: number) => Math.round(seconds * 1000) / 1000

/** The part of a melody that is played; notes at its edges are cut. */
export function cutMelody({ notes }: Pick<Melody, 'notes'>, { part, from }: { part: number; from: number }): Note[] {
  const whole = notes.reduce((sum, { dur }) => sum + dur, 0)
  const begin = whole * from
  const end = Math.min(whole, begin + Math.max(SHORTEST_PART, whole * part))
  let time = 0
  return notes.flatMap(({ pitch, dur }) => {
    const heard = Math.min(end, time + dur) - Math.max(begin, time)
    time += dur
    return heard > SHORTEST_NOTE ? [{ pitch, dur: thousandths(heard) }] : []
  })
}

export interface SongQuestion {
  answer: Melody['id']
  /** The ids of four melodies. */
  options: Melody['id'][]
  notes: Note[]
}

export function buildSongQuestions(seed: number, difficulty: SongGuessDifficulty): SongQuestion[] {
  const random = seededRandom(seed, 1)
  return shuffleList(MELODIES, random).map((melody) => ({
    answer: melody.id,
    options: shuffleList([melody.id, ...melody.distractors], random),
    notes: cutMelody(melody, difficulty),
  }))
}

export const createSongGuess = (difficulty: SongGuessDifficulty, seed: number) => ({
  difficulty,
  questions: buildSongQuestions(seed, difficulty),
  answered: 0,
  correct: 0,
  combo: 0,
  maxCombo: 0,
  score: 0,
})
export type SongGuess = ReturnType<typeof createSongGuess>

/** Counts an answer to the present question, and gives what it brought: nothing when it was wrong. */
export function answerSongQuestion(round: SongGuess, picked: string): number {
  const isRight = round.questions[round.answered++]?.answer === picked
  round.combo = isRight ? round.combo + 1 : 0
  if (!isRight) return 0
  round.correct++
  round.maxCombo = Math.max(round.maxCombo, round.combo)
  const points = Math.min(MOST, Math.round((FIRST + MORE * (round.combo - 1)) * round.difficulty.times))
  round.score += points
  return points
}

export const hasWonSongs = ({ correct }: SongGuess): boolean => correct >= RIGHT_TO_WIN

/** Which note of a fragment sounds so many seconds after its beginning, and for how long already. */
export function noteAt(notes: readonly Note[], seconds: number): { index: number; since: number } {
  let since = seconds
  const index = notes.findIndex(({ dur }) => since < dur || ((since -= dur), false))
  return { index, since }
}
