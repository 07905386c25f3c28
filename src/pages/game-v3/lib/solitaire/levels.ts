/** The difficulties of solitaire, and what a round is worth. */
import { type TextKey, type TextKeys } from '@/utils/i18n'

export interface SolitaireLevel {
  id: string
  /** The key of its name. */
  name: TextKey
  icon: string
  /** How many cards come from the stock at once, and how often the waste becomes the stock again. */
  drawCount: number
  redeals: number
  /** Seconds. */
  timeLimit: number
  hints: number
  undos: number
  /** What a win begins with, and each second that is left adds. */
  baseScore: number
  timeBonus: number
  /** What each help takes. */
  hintPenalty: number
  undoPenalty: number
}

const row = (
  id: string,
  name: TextKeys['gameKit'],
  icon: string,
  drawCount: number,
  redeals: number,
  timeLimit: number,
  hints: number,
  baseScore: number,
) => ({
  id,
  name: `gameKit.${name}` as const,
  icon,
  drawCount,
  redeals,
  timeLimit,
  hints,
  undos: 2 * hints,
  baseScore,
  timeBonus: 0.5,
  hintPenalty: 15,
  undoPenalty: 10,
})

export const SOLITAIRE_LEVELS: SolitaireLevel[] = [
  row('easy', 'easy', 'smile', 1, 99, 1200, 10, 200),
  row('normal', 'medium', 'fire', 1, 3, 1080, 8, 400),
  row('hard', 'hard', 'crown', 3, 99, 1080, 6, 700),
  row('expert', 'expert', 'skull', 3, 2, 900, 4, 1000),
]
export const solitaireLevelOf = (id: unknown): SolitaireLevel => SOLITAIRE_LEVELS.find((level) => level.id === id) ?? SOLITAIRE_LEVELS[0]!

/** More moves than these add nothing to a win. */
const QUICK_MOVES = 360

interface Played {
  won: boolean
  /** What the table counted, without what helps have taken. */
  points: number
  cardsHome: number
  secondsLeft: number
  moves: number
  hints: number
  undos: number
}

export function scoreSolitaire(level: SolitaireLevel, { won, points, cardsHome, secondsLeft, moves, hints, undos }: Played) {
  if (!won) return { score: Math.round(0.2 * points + 18 * cardsHome), stars: 0 }
  const quick = secondsLeft * level.timeBonus + 2 * Math.max(0, QUICK_MOVES - moves)
  const helps = hints * level.hintPenalty + undos * level.undoPenalty
  const isAlone = !hints && !undos
  return {
    score: Math.max(0, Math.round(points + level.baseScore + quick - helps)),
    stars: isAlone && secondsLeft >= 0.35 * level.timeLimit ? 3 : hints + undos <= 2 && secondsLeft > 0 ? 2 : 1,
  }
}
