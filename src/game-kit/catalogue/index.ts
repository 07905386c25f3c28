/** What the app knows of a game by its code: names, page, icon and covers. */
import { hasOwn } from '@/utils/fields'
import { getGameRoute, normalizeGameCode } from '@/game-kit/codes'
import { CHINESE, getLocale } from '@/utils/i18n'
import { siteRoot } from '@/utils/server-address'
import { GAME_ASSET_VERSION, gameImage } from './images'
import { GAME_REGISTRY, type GameCategory } from './registry'

export { GAME_ASSET_VERSION, GAME_REGISTRY }
export type { GameCategory }

/**
 * A code entered here loses its list, wide and top covers at once, because `hasTop` asks
 * `hasCovers` first.
 */
export const GAME_NO_COVER_CODES = new Set<string>()
/**
 * These games keep their list and wide covers; the detail variant falls back to the list cover.
 */
export const GAME_NO_TOP_COVER_CODES = new Set(['fortune_today'])
/** Games that share the covers of another code. */
export const GAME_COVER_ALIASES: Record<string, string> = {
  precision_shot: 'precision_throw',
  reunion_relay: 'yuxiang_relay',
  scratch_card: 'guaguale',
}
/** Games with an icon of their own; the others are shown by a thing from the common set. */
export const GAME_REMOTE_ICON_CODES = new Set(
  (
    'mahjong_link number_merge pipe_connect water_sort arrow_maze bowling flash_reflex track_ball pinball grid_puzzle connect_four reversi falling_blocks sudoku gomoku ' +
    'chinese_chess flying_chess dark_chess go_capture solitaire minesweeper one_stroke sokoban maze_escape twenty_four billiards curling shooting bullet_survival mini_tank ' +
    'pixel_jump mech_run_gun escape_room doudizhu guandan paodekuai puzzle_100 slot_match brain_levels duck_climb idiom_chain greedy_duck tidy_master duck_life rhythm_duck ' +
    'fishing_pond duck_grab duck_garden duck_shop idle_duck duck_fortress mahjong_solo blackjack21 duck_race duck_sandbox duck_werewolf duck_dash duck_factory duck_one_tap ' +
    'duck_song_guess rhythm_match duck_falling duck_slingshot duck_store_tour duck_styling duck_tug'
  ).split(' '),
)

/**
 * A missing picture is an empty string, not undefined. `hasTopCover` is true exactly when
 * `topCover` is filled.
 */
export interface GameMeta {
  code: string
  name: string
  category: GameCategory
  route: string
  icon: string
  iconFallback: string
  iconRemote: string
  iconKey: string
  cover: string
  localCover: string
  coverWide: string
  hasTopCover: boolean
  topCover: string
}

const listCover = (key: string) => gameImage(`cover-list/game_cover_${key}.jpg`)
const topCoverOf = (key: string) => gameImage(`top16x9/game_top_${key}.jpg`)
const hasCovers = (code: string) => !GAME_NO_COVER_CODES.has(code)
const hasTop = (code: string) => hasCovers(code) && !GAME_NO_TOP_COVER_CODES.has(code)

/**
 * Takes old spellings too, and gives undefined for a code that is not in the registry. The name
 * follows the locale at the time of the call, so a kept result does not change with the language.
 */
export function getGameMeta(gameCode: unknown): GameMeta | undefined {
  const code = normalizeGameCode(gameCode)
  // The own-key check keeps inherited names such as `constructor` out and makes the `!` below
  // hold.
  if (!hasOwn(GAME_REGISTRY, code)) return undefined
  const { name, english, category, icon: iconKey, cover: coverKey } = GAME_REGISTRY[code]!
  const icon = gameImage(`icons/game_icon_${iconKey}.png`)
  const cover = hasCovers(code) ? listCover(coverKey) : ''
  const hasTopCover = hasTop(code)
  return {
    code,
    name: getLocale() === CHINESE ? name : english,
    category,
    route: getGameRoute(code),
    icon,
    iconFallback: icon,
    iconRemote: GAME_REMOTE_ICON_CODES.has(code) ? gameImage(`game-icons/game_icon_${code}.png`) : icon,
    iconKey,
    cover,
    localCover: cover,
    coverWide: hasCovers(code) ? gameImage(`cover16x9/game_cover_${coverKey}.jpg`) : '',
    hasTopCover,
    topCover: hasTopCover ? topCoverOf(coverKey) : '',
  }
}

/**
 * Without the `g` flag, `test` keeps no position between calls, so one shared expression serves
 * all of them.
 */
const STATIC_COVER = /\/static\/images\/game\/(?:cover-list|cover16x9|top16x9)\//i

/** The right cover of a game, whatever address a server record carries. */
export function resolveGameCoverUrl(url?: unknown, gameCode?: unknown, variant: 'list' | 'detail' = 'list'): string {
  const knownCode = normalizeGameCode(gameCode)
  // Old spellings are resolved first, then shared covers: `reunion_relay` becomes `yuxiang_relay`,
  // and the registry is asked for that code from here on.
  const code = hasOwn(GAME_COVER_ALIASES, knownCode) ? GAME_COVER_ALIASES[knownCode]! : knownCode
  const address = String(url ?? '').trim()

  // For a game without covers, only an empty address or one from the cover folders is dropped; a
  // picture from elsewhere goes on to the steps below.
  if (!hasCovers(code) && (!address || STATIC_COVER.test(address))) return ''
  // A registered game with covers ends here and its address is ignored. What follows serves
  // unknown or empty codes and games without covers.
  if (hasOwn(GAME_REGISTRY, code) && hasCovers(code)) return variant === 'detail' && hasTop(code) ? topCoverOf(code) : listCover(code)

  // Cutting the query off lets a new version replace the old one: `a.jpg?v=1` ends as
  // `a.jpg?v=20261223a` instead of carrying both.
  const [path = ''] = address.split('?')
  if (/^https?:\/\//i.test(address))
    return address.includes('/static/images/game/cover-list/') ? `${path}?v=${GAME_ASSET_VERSION}` : address
  // Must come before the tests for a single slash, which `//x.test/a.jpg` would pass as well.
  if (address.startsWith('//')) return `https:${address}`
  if (address.startsWith('/static/')) return siteRoot + address
  if (address.startsWith('/')) return address
  // Only the last part of a relative path counts, so `old/a.jpg` is looked up as
  // `cover-list/a.jpg`. An empty address leaves no file and gives an empty string.
  const file = path.split('/').at(-1)
  return file ? gameImage(`cover-list/${file}`) : ''
}
