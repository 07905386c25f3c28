/** What to play next: the games that many play today, in turns. */
import type { HallStats, GameDetailStats, HallFigures } from '@/api/modules/game'
import { hasOwn, isPlainObject, numberIn, numberOf, type Foreign } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'
import { formatHallCount } from './counts'
import type { HallGame } from './games'
import { HALL_PK_CODES } from './tables'

/**
 * One pick, joined from a hall game and the figures counted for it; recommend builds it anew for
 * each batch.
 */
export interface HallRecommendation {
  game: HallGame
  /** Empty while nobody knows who has played it. */
  tag: TextKey | ''
  todayPlays: number
  playedCount: number
  myPlays: number
  /**
   * Null means that no best is known, which differs from a best of 0 and decides the tag.
   */
  myBest: number | null
}

/** What the server counted for a game; empty for one that nobody has played. */
export const statsOf = (stats: HallStats | undefined, code: string): Partial<HallFigures> =>
  (stats && hasOwn(stats, code) && isPlainObject(stats[code]) && stats[code]) || {}

const MOST_PICKS = 6
/** How far each batch moves on. */
const STEP = 3

/**
 * An empty list still counts as one batch. 7 games give ceil(7 / 3) = 3 batches, which start at
 * places 0, 3 and 6.
 */
export const countBatches = (games: number): number => Math.max(1, Math.ceil(games / STEP))

/**
 * Ranks by today's plays, ties by players so far, then cuts a window that the batch moves on. The
 * batch must be a whole number from 0 up, as a negative one could point before the list.
 */
export function recommend(list: HallGame[], stats: HallStats | undefined, batch: number): HallRecommendation[] {
  const games = list
    .filter(({ code, name }) => code && name)
    .map((game) => {
      const counted = statsOf(stats, game.code)
      return {
        game,
        todayPlays: numberIn(counted, 'today_plays'),
        playedCount: numberIn(counted, 'played_count'),
        myPlays: numberIn(counted, 'my_plays'),
        myBest: bestOf(counted),
      }
    })
    .sort((one, other) => other.todayPlays - one.todayPlays || other.playedCount - one.playedCount)
  // The slice only sets how many picks there are, at most the length of the list, so no game comes
  // twice in a batch and an empty list never reaches the remainder below.
  return games.slice(0, MOST_PICKS).map((_, index) => {
    // Wraps round the end: with 7 games, batch 2 takes places 6, 0, 1, 2, 3 and 4.
    const pick = games[(index + STEP * batch) % games.length]!
    const tag = !pick.myPlays ? 'recTagFresh' : pick.myBest === null ? 'recTagHot' : 'recTagMine'
    // Without stats every game would look unplayed and be tagged as fresh, so the tag stays empty.
    return { ...pick, tag: stats ? (`gameHallPage.${tag}` as const) : ('' as const) }
  })
}

const MOST_HOT = 5

/** The five games of the day, or on a day without rounds those that most have played. */
export function hotCodes(stats: HallStats | undefined): Set<string> {
  const games = Object.values(stats ?? {})
    .filter((game) => isPlainObject(game) && game.code)
    .map(({ code, today_plays, played_count }) => ({ code, today: numberOf(today_plays), players: numberOf(played_count) }))
  // One figure ranks them all: a single game with a round today is enough to leave out those with
  // none, however many have played them.
  const figure = games.some(({ today }) => today > 0) ? 'today' : 'players'
  return new Set(
    games
      .sort((one, other) => other[figure] - one[figure])
      .slice(0, MOST_HOT)
      .filter((game) => game[figure] > 0)
      .map(({ code }) => code),
  )
}

export function withBadge(game: HallGame, hot: Set<string>): HallGame {
  // Comes before the hot check, so a game in both sets shows the pk badge.
  if (HALL_PK_CODES.has(game.code)) return { ...game, badge: 'gameHallPage.badgePk', badgeType: 'pk' }
  if (hot.has(game.code)) return { ...game, badge: 'gameHallPage.badgeHot', badgeType: 'hot' }
  return { ...game, badge: '', badgeType: '' }
}

/**
 * Keeps a missing best apart from 0, which myBestText still shows as '0'.
 */
const bestOf = ({ my_best }: Foreign<GameDetailStats>) => (my_best === undefined || my_best === null ? null : numberOf(my_best))

export function myBestText(stats: HallStats | undefined, { code }: HallGame): string {
  const best = bestOf(statsOf(stats, code))
  return best === null ? '' : t('gameHallPage.myBestShort', { n: formatHallCount(best) || '0' })
}

export function playedText(stats: HallStats | undefined, { code, playCount }: HallGame): string {
  const played = formatHallCount(statsOf(stats, code).played_count)
  if (played) return t('gameHallPage.playedCount', { n: played })
  // The text '0' counts as true, so it is ruled out by name.
  return playCount && playCount !== '0' ? t('gameHallPage.playersNow', { n: playCount }) : ''
}
