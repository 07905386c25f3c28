import { expect, it } from 'vitest'
import { MELODIES, SONG_GUESS_DIFFICULTIES } from './melodies'
import { answerSongQuestion, buildSongQuestions, createSongGuess, cutMelody, hasWonSongs, noteAt } from './rules'

const [relaxed, standard, expert] = SONG_GUESS_DIFFICULTIES

it('has eight melodies of eight or nine notes, within three seconds and a half', () => {
  const facts = MELODIES.map(({ notes }) => `${notes.length}: ${notes.reduce((sum, { dur }) => sum + dur, 0).toFixed(2)}`)
  expect(facts).toEqual(['8: 3.21', '9: 3.20', '9: 3.44', '9: 3.40', '9: 3.40', '9: 3.34', '8: 2.90', '9: 3.08'])
})

it('plays no fragment that two of its titles share', () => {
  const steps = (notes: { pitch: number }[]) => notes.slice(1).map(({ pitch }, i) => pitch - notes[i]!.pitch)
  for (const melody of MELODIES)
    for (const other of melody.distractors.map((id) => MELODIES.find((each) => each.id === id)!))
      expect(` ${steps([...other.notes]).join(' ')} `).not.toContain(` ${steps(cutMelody(melody, expert)).join(' ')} `)
})

it('cuts notes at the edges of a fragment, and none to less than it can be told by', () => {
  const notes = Array.from({ length: 10 }, (_, pitch) => ({ pitch, dur: 0.3 }))
  expect(cutMelody({ notes }, { part: 0.5, from: 0.05 }).map(({ dur }) => dur)).toEqual([0.15, 0.3, 0.3, 0.3, 0.3, 0.15])
  expect(cutMelody({ notes }, { part: 0.01, from: 0 })).toHaveLength(2)
})

it('asks for each melody once, the same way for the same seed', () => {
  const questions = buildSongQuestions(7, standard)
  expect(questions).toEqual(buildSongQuestions(7, standard))
  expect(new Set(questions.map(({ answer }) => answer)).size).toBe(8)
  expect(questions.every(({ answer, options }) => options.includes(answer) && new Set(options).size === 4)).toBe(true)
})

it.each([
  [relaxed, [100, 125, 150, 175, 200, 200]],
  [standard, [115, 144, 173, 200, 200, 200]],
  [expert, [130, 163, 195, 200, 200, 200]],
])('pays streaks, and begins anew after a wrong answer: $0.id', (difficulty, points) => {
  const round = createSongGuess(difficulty, 1)
  const answer = (isRight = true) => answerSongQuestion(round, isRight ? round.questions[round.answered]!.answer : '')
  expect(points.map(() => answer())).toEqual(points)
  expect([answer(false), answer()]).toEqual([0, points[0]])
  expect(round).toMatchObject({ answered: 8, correct: 7, combo: 1, maxCombo: 6 })
  expect(hasWonSongs(round)).toBe(true)
})

it('knows which note sounds', () => {
  const notes = [0.3, 0.5].map((dur) => ({ pitch: 60, dur }))
  expect([0, 0.31, 0.9].map((seconds) => noteAt(notes, seconds).index)).toEqual([0, 1, -1])
  expect(noteAt(notes, 0.4).since).toBeCloseTo(0.1)
})
