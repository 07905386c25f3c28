/** The list of games as the hall shows it: what the server offers and what the app has, each game once. */
import { extractList } from '@/api/helpers'
import type { GameEntry } from '@/api/modules/game'
import { isNo, isPlainObject, numberIn, recordOf, rowsOf, textIn, textOf, type Foreign } from '@/utils/fields'
import { getGameMeta, resolveGameCoverUrl } from '@/game-kit/catalogue'
import { gameImage } from '@/game-kit/catalogue/images'
import { getGameRoute } from '@/game-kit/codes'
import { getLocale, type TextKey } from '@/utils/i18n'
import { canOpen } from '@/utils/navigation'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { formatHallCount } from './counts'
import { listedAs } from './detail'
import { gradientOf, HALL_BUILTIN_GAMES, HALL_EXCLUDED_CODES, hallCode, hallRoute } from './tables'

export interface HallGame {
  code: string
  name: string
  description: string
  icon: string
  cover: string
  coverBg: string
  category: string
  pointsCost: number
  playCount: string
  badge: TextKey | ''
  badgeType: 'new' | 'hot' | 'pk' | ''
  path: string
}

const HOT_ROUNDS = 10_000
const DEFAULT_ICON = gameImage('icons/game_icon_gamepad.png')

function badgeOf(entry: Foreign<GameEntry>): Pick<HallGame, 'badge' | 'badgeType'> {
  if (entry.is_new === true || entry.status === 'new') return { badge: 'gameHallPage.badgeNew', badgeType: 'new' }
  if (entry.is_hot === true || numberIn(entry, 'play_count') > HOT_ROUNDS) return { badge: 'gameHallPage.badgeHot', badgeType: 'hot' }
  return { badge: '', badgeType: '' }
}

export function normaliseHallGame(entry: Foreign<GameEntry>): HallGame {
  const raw = textIn(entry, 'game_type', 'code', 'id')
  const meta = getGameMeta(raw)
  const code = meta?.code ?? hallCode(raw)
  const category = textIn(entry, 'category') || 'luck'
  return {
    code,
    name: textIn(entry, 'display_name', 'name', 'title') || (meta?.name ?? ''),
    description: textIn(entry, 'description'),
    icon: meta?.icon || textIn(entry, 'icon') || DEFAULT_ICON,
    cover: resolveGameCoverUrl(textOf(entry.cover, meta?.localCover, meta?.cover), code),
    coverBg: gradientOf(category),
    category,
    pointsCost: numberIn(entry, 'points_cost', 'cost_points', 'cost'),
    playCount: formatHallCount(entry.play_count) || textIn(entry, 'players') || '0',
    ...badgeOf(entry),
    // A server may name a page that this build lacks, or one for all games.
    path: getGameRoute(code) || textIn(entry, 'path') || hallRoute(code),
  }
}

/** What this build can open. The first of several wins, also of two that lead to the same page. */
export function playableOnce<Game extends { code: string; path: string }>(games: Game[]): Game[] {
  const seen = new Set<string>()
  return games.filter(({ code, path }) => {
    if (!code || !canOpen(path) || seen.has(code) || seen.has(path)) return false
    seen.add(code).add(path)
    return true
  })
}

const listed = (games: HallGame[]) => playableOnce(games.filter(({ code }) => !HALL_EXCLUDED_CODES.has(code)))

/** The list after an answer of the server; nothing when the list on the screen still holds. */
export function mergeHallGames(answer: unknown): HallGame[] | undefined {
  const served = rowsOf(extractList(answer))
  const isConfigured = !!answer && !(isPlainObject(answer) && isNo(answer.configured))
  if (isConfigured && !served.length) return undefined
  const descriptions = new Map(served.map((entry) => [textIn(entry, 'game_type', 'code', 'id'), textIn(entry, 'description')]))
  const ownGames = HALL_BUILTIN_GAMES.map((game) => ({ ...game, description: descriptions.get(listedAs(game.code)) }))
  return listed([...(isConfigured ? served : []), ...ownGames].map(normaliseHallGame))
}

const CACHE_KEY = 'game_hall_list_cache_v1'
const CACHE_MS = 24 * 60 * 60 * 1000

/** The list of the last visit, unless it was another brand's, or in another language. */
export function readHallCache(brandId: number, now = Date.now()): HallGame[] {
  const { ts, list, brand, locale } = recordOf(readStorageSafe<unknown>(CACHE_KEY, ''))
  const isOurs = (Number(brand) || 0) === brandId && (locale ?? getLocale()) === getLocale()
  return isOurs && now - Number(ts) <= CACHE_MS ? listed(rowsOf(list) as unknown as HallGame[]) : []
}

export const writeHallCache = (brandId: number, list: HallGame[], now = Date.now()): void =>
  void writeStorageSafe(CACHE_KEY, { ts: now, list, brand: brandId, locale: getLocale() })
