/** How the answers behind a member's record card are read. */
import type { TextKey } from '@/utils/i18n'
import { bodyOf, extractList } from '@/api/helpers'
import type { GameAchievement, HallStats, GameEntry, GameStats } from '@/api/modules/game'
import { figureIn, flagIn, isPlainObject, numberIn, numberOf, recordOf, rowsOf, textIn, type Foreign } from '@/utils/fields'
import type { GameCategory } from '@/game-kit/catalogue'
import { getGameRoute } from '@/game-kit/codes'
import type { MascotIcon } from '@/game-kit/icons'
import { canOpen } from '@/utils/navigation'
import { GAME_CATEGORIES } from '../categories'

export interface ListedGame {
  code: string
  category: string
}

/** Games that the hall offers too. */
export const listedGames = (answer: unknown): ListedGame[] =>
  rowsOf(extractList(answer))
    .map((game: Foreign<GameEntry>) => ({ code: textIn(game, 'game_type', 'code', 'id'), category: textIn(game, 'category') || 'luck' }))
    .filter(({ code }) => code && canOpen(getGameRoute(code)))

/** By game, with or without a wrapping. */
export function hallStatsOf(answer: unknown): HallStats {
  const body = recordOf(answer)
  return (isPlainObject(body.list) ? body.list : body) as HallStats
}

export interface Achievement extends Omit<GameAchievement, 'is_completed'> {
  done: boolean
  icon: MascotIcon
}

const iconOf = (type: string): MascotIcon =>
  /streak|signin/.test(type) ? 'celebrate' : /point|milestone/.test(type) ? 'coin_bag' : 'trophy'

export const achievementsIn = (answer: unknown): Achievement[] =>
  rowsOf(extractList(answer)).map((row: Foreign<GameAchievement>) => {
    const type = textIn(row, 'type')
    const target_value = numberIn(row, 'target_value')
    const value = numberIn(row, 'current_value')
    return {
      type,
      name: textIn(row, 'name'),
      description: textIn(row, 'description'),
      current_value: target_value > 0 ? Math.min(value, target_value) : value,
      target_value,
      progress: Math.min(100, Math.max(0, figureIn(row, 'progress') ?? (target_value > 0 ? (100 * value) / target_value : 0))),
      done: flagIn(row, 'is_completed'),
      icon: iconOf(type),
    }
  })

/** The figures of a member's rounds; an answer without them tells nothing. */
export function memberStatsOf(answer: unknown): Foreign<GameStats> | undefined {
  const body: Foreign<GameStats> = bodyOf(answer as Foreign<GameStats>)
  return body.total_games !== undefined || body.today_games !== undefined ? body : undefined
}

export interface CategoryShare {
  key: GameCategory
  label: TextKey
  total: number
  played: number
}

/** Of each kind of game, how many there are and how many the member has tried. */
export const categoryShares = (games: ListedGame[], hall: HallStats): CategoryShare[] =>
  GAME_CATEGORIES.map(({ key, label }) => {
    const ofKind = games.filter(({ category }) => category === key)
    return { key, label, total: ofKind.length, played: ofKind.filter(({ code }) => numberOf(recordOf(hall[code]).my_plays) > 0).length }
  }).filter(({ total }) => total)
