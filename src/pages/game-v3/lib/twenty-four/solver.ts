/** Finds the sums that make 24 of four numbers, and deals hands that have one. */
import type { Random } from '@/game-kit/rules/random'
import { add, divide, isTwentyFour, makeTwentyFourFraction, multiply, subtract, type Fraction } from './fraction'
import { TWENTY_FOUR_FALLBACK_HANDS, twentyFourDifficultyOf, type TwentyFourDifficulty } from './levels'

export interface SolverItem {
  value: Fraction
  expression: string
}

export interface TwentyFourSolution extends SolverItem {
  distinct_operators: number
  /** Of "*" and "/", how many occur. */
  advanced_operator_count: number
}

export interface TwentyFourDeal extends TwentyFourDifficulty {
  cards: number[]
  solution: TwentyFourSolution
}

/** In one order, so that two hands can be compared. */
export const sortedNumbers = (numbers: readonly unknown[]): number[] =>
  numbers
    .map(Number)
    .filter(Number.isFinite)
    .sort((one, other) => one - other)

export function combineTwentyFourPair(a: SolverItem, b: SolverItem): SolverItem[] {
  const join = (left: SolverItem, sign: string, right: SolverItem, sum: typeof add): SolverItem => ({
    value: sum(left.value, right.value),
    expression: `(${left.expression} ${sign} ${right.expression})`,
  })
  const made = [join(a, '+', b, add), join(a, '-', b, subtract), join(b, '-', a, subtract), join(a, '*', b, multiply)]
  if (b.value.numerator) made.push(join(a, '/', b, divide))
  if (a.value.numerator) made.push(join(b, '/', a, divide))
  return made
}

/** Without parentheses around the whole. */
function bare(expression: string): string {
  let text = expression
  while (text.startsWith('(') && text.endsWith(')')) {
    let depth = 0
    for (let i = 0; i < text.length - 1; i++) {
      if (text[i] === '(') depth++
      else if (text[i] === ')') depth--
      if (!depth) return text
    }
    text = text.slice(1, -1).trim()
  }
  return text
}

/** Each sum once, as many as are asked for. */
function findSums(cards: readonly number[], most: number): Map<string, SolverItem> {
  const found = new Map<string, SolverItem>()
  function search(items: SolverItem[]) {
    if (found.size >= most) return
    if (items.length === 1) {
      const [{ value, expression }] = items as [SolverItem]
      if (!isTwentyFour(value)) return
      const text = bare(expression)
      if (!found.has(text)) found.set(text, { value, expression: text })
      return
    }
    for (let i = 0; i < items.length; i++)
      for (let j = i + 1; j < items.length; j++) {
        const others = items.filter((_, place) => place !== i && place !== j)
        for (const made of combineTwentyFourPair(items[i]!, items[j]!)) search([...others, made])
        if (found.size >= most) return
      }
  }
  search(cards.map((card) => ({ value: makeTwentyFourFraction(card), expression: `${card}` })))
  return found
}

export function twentyFourAnalyseExpression(expression: string) {
  const signs = ['+', '-', '*', '/'].filter((sign) => expression.includes(sign))
  return { distinct_operators: signs.length, advanced_operator_count: signs.filter((sign) => sign === '*' || sign === '/').length }
}

/** What makes a sum hard to find and to read. */
const COSTS: Record<string, number> = { '/': 20, '(': 3, '-': 2, '*': 1 }
/** Few think of numbers below 0, or of parts of one. */
const UNUSUAL = 5

/** The easier a sum, the more. A hand is as hard as its easiest one. */
export function twentyFourRateSolution({ expression }: SolverItem): number {
  let rating = 100
  for (const sign of expression) rating -= COSTS[sign] ?? 0
  for (const [, from, sign, by] of expression.matchAll(/(\d+) ([-/]) (\d+)/g))
    if (sign === '-' ? Number(from) < Number(by) : Number(from) % Number(by)) rating -= UNUSUAL
  return rating
}

/** Experts divide, all others need not. */
export const twentyFourFitsDifficulty = ({ expression }: SolverItem, difficultyId: string): boolean =>
  expression.includes('/') === (difficultyId === 'expert')

interface Options {
  difficultyId?: string
  maxSolutions?: number
  /** Prefers sums that fit the difficulty. */
  requireDifficulty?: boolean
}

export function solveTwentyFour(
  cards: readonly unknown[],
  { difficultyId = 'easy', maxSolutions = 1200, requireDifficulty = true }: Options = {},
): TwentyFourSolution | undefined {
  const numbers = sortedNumbers(cards)
  if (numbers.length !== 4) return undefined
  const all = [...findSums(numbers, Math.max(1, maxSolutions)).values()]
  const fitting = requireDifficulty ? all.filter((sum) => twentyFourFitsDifficulty(sum, difficultyId)) : []
  const [best] = (fitting.length ? fitting : all)
    .map((sum) => ({ sum, rating: twentyFourRateSolution(sum) }))
    .sort((one, other) => other.rating - one.rating || one.sum.expression.localeCompare(other.sum.expression))
  return best && { ...best.sum, ...twentyFourAnalyseExpression(best.sum.expression) }
}

export function dealTwentyFour(difficultyId = 'easy', random: Random = Math.random): TwentyFourDeal {
  const row = twentyFourDifficultyOf(difficultyId)
  const { id, minNumber, maxNumber } = row
  /** By its easiest sum, whether or not that fits. */
  const solve = (cards: number[]) => solveTwentyFour(cards, { maxSolutions: 700, requireDifficulty: false })

  let spare: TwentyFourDeal | undefined
  for (let draw = 0; draw < 180; draw++) {
    const cards = Array.from({ length: 4 }, () => minNumber + Math.floor(random() * (maxNumber - minNumber + 1)))
    const solution = solve(cards)
    if (!solution) continue
    const deal = { ...row, cards, solution }
    if (twentyFourFitsDifficulty(solution, id)) return deal
    if (!spare || twentyFourRateSolution(solution) > twentyFourRateSolution(spare.solution)) spare = deal
  }
  const cards = TWENTY_FOUR_FALLBACK_HANDS[id]!
  const solution = solve(cards)
  if (solution) return { ...row, cards, solution }
  const plain = '1 * 2 * 3 * 4'
  return (
    spare ?? {
      ...row,
      cards: [1, 2, 3, 4],
      solution: { expression: plain, value: makeTwentyFourFraction(24), ...twentyFourAnalyseExpression(plain) },
    }
  )
}
