/** What may follow what in a sum that is tapped together, and what a round is worth. */
import type { TextKeys } from '@/utils/i18n'
import { twentyFourDifficultyOf } from './levels'

export type Token =
  { type: 'number'; value: number; cardId: number } | { type: 'operator'; value: string } | { type: 'parenthesis'; value: string }

export const SIGNS = ['+', '-', '*', '/', '(', ')']
const SHOWN: Record<string, string> = { '-': '−', '*': '×', '/': '÷' }
export const showSigns = (expression: string | number): string => `${expression}`.replace(/[-*/]/g, (sign) => SHOWN[sign]!)

export const tokenOf = (sign: string): Token => ({ type: '()'.includes(sign) ? 'parenthesis' : 'operator', value: sign })
export const isUsed = (tokens: readonly Token[], cardId: number): boolean =>
  tokens.some((token) => token.type === 'number' && token.cardId === cardId)

/** Why a token cannot come next: the key of the words. */
export function refusalOf(tokens: readonly Token[], next: Token): TextKeys['twentyFourPage'] | undefined {
  const last = tokens.at(-1)
  /** Something stands there that can be reckoned with. */
  const hasValue = !!last && (last.type === 'number' || last.value === ')')
  if (next.type === 'number') return isUsed(tokens, next.cardId) ? 'cardUsed' : hasValue ? 'signFirst' : undefined
  if (next.type === 'operator') return hasValue ? undefined : 'numberFirst'
  if (next.value === '(') return hasValue ? 'signBefore' : undefined
  const count = (sign: string) => tokens.filter(({ value }) => value === sign).length
  return hasValue && count('(') > count(')') ? undefined : 'noClosing'
}

export interface TwentyFourRound {
  won: boolean
  difficultyId: string
  elapsedSeconds: number
  hintsUsed: number
  undosUsed: number
  timeLimit?: number
}

export function scoreTwentyFourRound({ won, difficultyId, elapsedSeconds, hintsUsed, undosUsed, timeLimit }: TwentyFourRound) {
  const row = twentyFourDifficultyOf(difficultyId)
  const elapsed = Math.max(0, Math.round(elapsedSeconds))
  const hints_used = Math.max(0, Math.trunc(hintsUsed))
  const undos_used = Math.max(0, Math.trunc(undosUsed))
  const remaining_seconds = Math.max(0, Math.max(1, timeLimit || row.timeLimit) - elapsed)
  const facts = { won, remaining_seconds, hints_used, undos_used }
  if (!won) return { ...facts, score: 0, stars: 0, time_bonus: 0 }
  const time_bonus = Math.round(remaining_seconds * row.timeBonus)
  const penalty = hints_used * row.hintPenalty + undos_used * row.undoPenalty
  return {
    ...facts,
    score: Math.max(100, row.baseScore + time_bonus - penalty),
    stars: !hints_used && elapsed <= row.targetSeconds ? 3 : hints_used <= 1 ? 2 : 1,
    time_bonus,
  }
}
