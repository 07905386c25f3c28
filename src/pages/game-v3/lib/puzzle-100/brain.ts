/** Questions to think about: rows of numbers, and small stories with numbers. */
import type { TextKeys } from '@/utils/i18n'
import { PUZZLE_100_BRAIN_TITLES } from './levels'
import { puzzle100NumberOptions } from './options'
import { puzzle100Hash, puzzle100Int } from './seeds'
import { wordsOf, type BoardItem, type Puzzle100Level, type PuzzleBoard } from './state'

interface Question {
  answer: number
  candidates: number[]
  board: PuzzleBoard
  values: Record<string, string | number>
}
/** Draws a number by its range and its salt. */
type Draw = (min: number, max: number, salt: number) => number

/** On one line, whatever its width. */
const listed = (terms: number[]) => terms.join('、\u2060')
/**
 * The question mark stands where the answer belongs, so `terms` must hold only the numbers before
 * it.
 */
const sequence = (terms: number[]): PuzzleBoard => ({
  type: 'sequence',
  items: [...terms.map((term): BoardItem => ({ text: `${term}`, icon: 'chart' })), { text: '?', icon: 'question' }],
})
const item = (icon: BoardItem['icon'], name: TextKeys['puzzle100Page'], n: number): BoardItem => ({
  icon,
  text: { key: `puzzle100Page.${name}`, values: { n } },
})

/**
 * The place in this list is the variant and picks the title too, so the order must match
 * `PUZZLE_100_BRAIN_TITLES`. Each draw has a salt of its own, 1 to 15, because all draws of a
 * level share one seed.
 */
const QUESTIONS: ((draw: Draw) => Question)[] = [
  (draw) => {
    // With a = 3 and d = 4 the terms are 3, 7, 11, 15, and the answer is 3 + 4 × 4 = 19.
    const [a, d] = [draw(2, 9, 1), draw(2, 7, 2)]
    const terms = [0, 1, 2, 3].map((i) => a + i * d)
    const answer = a + 4 * d
    const candidates = [answer + d, answer - d, a + 5 * d, answer + 2]
    return { answer, candidates, board: sequence(terms), values: { terms: listed(terms), d } }
  },
  (draw) => {
    const [s, f] = [draw(4, 12, 3), draw(3, 8, 4)]
    // The way back stays shorter than the first way forward. For 5 + 4 - 3 + 2 = 8 the candidates
    // hold slips such as 6, where the last step is left out.
    const [b, g] = [draw(2, f - 1, 5), draw(2, 6, 6)]
    const answer = s + f - b + g
    const items = [item('house', 'begins', s), item('rocket', 'forward', f), item('refresh', 'back', b), item('target', 'forward', g)]
    return { answer, candidates: [answer + b, answer - g, s + f + b, answer + 2], board: { type: 'steps', items }, values: { s, f, b, g } }
  },
  (draw) => {
    // There are at least 3 × 3 things and at most 7 go out, so the count never falls below zero. 4
    // boxes of 5 give 20 - 3 + 2 = 19.
    const [n, per, out, into] = [draw(3, 7, 7), draw(3, 6, 8), draw(2, 7, 9), draw(2, 6, 10)]
    const answer = n * per - out + into
    const items = [item('box', 'boxes', n), item('spark_star', 'each', per), item('refresh', 'less', out), item('gift', 'more', into)]
    return {
      answer,
      candidates: [answer + per, answer - into, n * per, answer + out],
      board: { type: 'equation', items },
      values: { n, per, out, into },
    }
  },
  (draw) => {
    const a = draw(2, 7, 11)
    // At least a + 2, so the two numbers always differ and the pattern can be seen: 3, 8, 3, 8, 3,
    // and then 8.
    const b = draw(a + 2, a + 7, 12)
    const terms = [a, b, a, b, a]
    return { answer: b, candidates: [a, b + a, b - a, b + 2], board: sequence(terms), values: { terms: listed(terms), a, b } }
  },
  (draw) => {
    // `k` counts the gaps, not the buses: from 8, every 3 hours, k = 4 puts bus 5 at 8 + 12 = 20.
    const [h, gap, k] = [draw(6, 13, 13), draw(2, 5, 14), draw(3, 6, 15)]
    const answer = h + gap * k
    const items = [item('lantern', 'hour', h), item('refresh', 'gap', gap), item('map', 'busNo', k + 1)]
    return {
      answer,
      candidates: [answer - gap, answer + gap, h + k, answer + 2, answer - 1, answer - 3].filter((hour) => hour < 24),
      board: { type: 'timeline', items },
      values: { h, gap, k, no: k + 1 },
    }
  },
]

export function puzzle100BuildBrain(levelNumber: number): Omit<Puzzle100Level, 'id' | 'levelNumber' | 'difficultyId'> {
  const seed = puzzle100Hash(`riddle-100-${levelNumber}`)
  // Brain levels are 1, 4, 7 and so on, which gives the variants 0, 3, 1, 4, 2 and then 0 again,
  // so all five come up.
  const variant = (levelNumber - 1) % QUESTIONS.length
  const { answer, candidates, board, values } = QUESTIONS[variant]!((min, max, salt) => puzzle100Int(seed, min, max, salt))
  return {
    kind: 'brain',
    ...wordsOf(PUZZLE_100_BRAIN_TITLES[variant]!, values),
    board,
    ...puzzle100NumberOptions(answer, seed, candidates),
  }
}
