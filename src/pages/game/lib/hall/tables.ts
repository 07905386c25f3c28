/** What is fixed about the hall: its tabs, the games it can open, their old names, and where its entries lead. */
import type { TextKey } from '@/utils/i18n'
import { GAME_REGISTRY, type GameCategory } from '@/game-kit/catalogue'
import { GAME_ROUTES, normalizeGameCode } from '@/game-kit/codes'
import { canOpen, type PagePath } from '@/utils/navigation'
import type { Ground, Thing } from '@/utils/thing-pictures'
import { GAME_CATEGORIES } from '../categories'

export type HallCategory = 'all' | GameCategory

/** Behind a game that has no picture of its own. */
const GRADIENTS: Record<GameCategory, string> = {
  luck: 'linear-gradient(135deg, #EDAA45, #FF6B45)',
  skill: 'linear-gradient(135deg, #00B6F5, #64B4FF)',
  strategy: 'linear-gradient(135deg, #4B3FE3, #7864FF)',
  social: 'linear-gradient(135deg, #5FC000, #15A877)',
  fortune: 'linear-gradient(135deg, #B655FC, #FF8080)',
}

export const HALL_CATEGORIES: { key: HallCategory; label: TextKey; gradient: string }[] = [
  { key: 'all', label: 'common.all', gradient: '' },
  ...GAME_CATEGORIES.map(({ key, label }) => ({ key, label, gradient: GRADIENTS[key] })),
]

export const gradientOf = (category: string): string =>
  HALL_CATEGORIES.find(({ key, gradient }) => gradient && key === category)?.gradient ?? GRADIENTS.luck

/** Old links to the hall name games in ways that the rest of the app reads otherwise. */
export const HALL_CODE_ALIASES: Record<string, string> = {
  'lucky-wheel': 'lucky_wheel',
  'brick-breaker': 'brick_breaker',
  redpacket: 'redpacket_rain',
  'red-packet': 'redpacket_rain',
  linklink: 'link_game',
  'pk-linklink': 'pk_link_game',
  'fruit-slice': 'fruit_ninja',
  difference: 'spot_diff',
  scratch: 'guaguale',
  'scratch-card': 'guaguale',
  scratch_card: 'guaguale',
  'reunion-relay': 'yuxiang_relay',
  reunion_relay: 'yuxiang_relay',
  'yuxiang-relay': 'yuxiang_relay',
  'grid-puzzle': 'grid_puzzle',
  'precision-shot': 'precision_throw',
  precision_shot: 'precision_throw',
  'hidden-object': 'brand_treasure',
  hidden_object: 'brand_treasure',
  'brand-treasure': 'brand_treasure',
  'puzzle-game': 'puzzle',
  'flip-card': 'card_flip',
  flipping: 'card_flip',
  'brand-match': 'match3',
  'daily-fortune': 'daily_sign',
  tarot: 'daily_tarot',
  'duck-farm': 'duck_farm',
  'couple-match': 'couple_match',
  'mahjong-solo': 'mahjong_solo',
  'basketball-pro': 'basketball',
  'birthday-gift': 'birthday_gift',
  'fortune-today': 'fortune_today',
}
const aliases = new Map(Object.entries(HALL_CODE_ALIASES))
export const hallCode = (code: string): string => aliases.get(code) ?? code

export const HALL_EXCLUDED_CODES = new Set(['compatibility'])
/** Two play against each other, which says more than how many do. */
export const HALL_PK_CODES = new Set(['pk_link_game'])

/** The games that this build has. Where two share a page, the first one stands for both. */
export const HALL_GAME_ROUTES: Record<string, string> = Object.fromEntries(
  Object.entries(GAME_ROUTES).filter(([, route], index, all) => canOpen(route) && all.findIndex(([, other]) => other === route) === index),
)

const routes = new Map(Object.entries(HALL_GAME_ROUTES))
/** Old names that only the rest of the app knows lead to their games, too. */
export const hallRoute = (code: string): string => routes.get(hallCode(code)) ?? routes.get(normalizeGameCode(code)) ?? ''

/** What the hall offers by itself, in the form in which the server lists games; the catalogue knows their names. */
export const HALL_BUILTIN_GAMES = Object.entries(GAME_REGISTRY)
  .filter(([code]) => code in HALL_GAME_ROUTES)
  .map(([code, { category }]) => ({ code, category }))

export const HALL_QUICK_ENTRIES: { key: string; label: TextKey; url: PagePath; thing: Thing; ground: Ground }[] = [
  { key: 'sign', label: 'gameHallPage.entrySign', url: '/pages/game/checkin', thing: 'calendar', ground: 'sky' },
  { key: 'ranking', label: 'gameHallPage.entryRanking', url: '/pages/game/ranking', thing: 'trophy', ground: 'sand' },
  { key: 'stats', label: 'gameHallPage.entryStats', url: '/pages/game/stats', thing: 'bar-chart', ground: 'plum' },
  { key: 'feed', label: 'gameHallPage.entryFeed', url: '/pages/game/feed', thing: 'party-popper', ground: 'clay' },
]
