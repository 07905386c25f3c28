/** One game, one code: old spellings, page routes and task titles all lead to the code that the server uses. */
import { getTopRoute } from '@/utils/auth'
import { GAME_ROUTES } from './routes'

export { GAME_ROUTES }

export const GAME_CODE_ALIASES: Record<string, string> = {
  'lucky-wheel': 'lucky_wheel',
  scratch: 'guaguale',
  scratch_card: 'guaguale',
  'scratch-card': 'guaguale',
  'brick-breaker': 'brick_breaker',
  redpacket: 'redpacket_rain',
  'red-packet': 'redpacket_rain',
  linklink: 'link_game',
  'pk-linklink': 'pk_link_game',
  'fruit-slice': 'fruit_ninja',
  difference: 'spot_diff',
  'reunion-relay': 'reunion_relay',
  'grid-puzzle': 'grid_puzzle',
  precision_shot: 'precision_throw',
  'precision-shot': 'precision_throw',
  'flip-card': 'card_flip',
  'daily-fortune': 'daily_sign',
  tarot: 'daily_tarot',
  'brand-treasure': 'brand_treasure',
  'duck-farm': 'duck_farm',
  'couple-match': 'couple_match',
  'basketball-pro': 'basketball_pro',
  'birthday-gift': 'birthday_gift',
  'fortune-today': 'fortune_today',
  'connect-four': 'connect_four',
  'falling-blocks': 'falling_blocks',
  'screw-puzzle': 'screw_puzzle',
  'parking-jam': 'parking_jam',
}

const aliases = new Map(Object.entries(GAME_CODE_ALIASES))
const routes = new Map(Object.entries(GAME_ROUTES))
const codeOfRoute = new Map(Object.entries(GAME_ROUTES).map(([code, route]) => [route.slice(1), code]))
// Second pages of a game, which play under its code.
codeOfRoute.set('pages/game/scratch', 'guaguale')
codeOfRoute.set('pages/game/grid-puzzle', 'jiugongge')
codeOfRoute.set('pages/game/fruit-slice', 'fruit_ninja')
codeOfRoute.set('pages/game/pk-linklink', 'pk_link_game')
codeOfRoute.set('pages/game/linklink', 'link_game')
codeOfRoute.set('pages/marketing/red-packet-rain', 'redpacket_rain')

export function normalizeGameCode(code: unknown = ''): string {
  const text = String(code ?? '').trim()
  return aliases.get(text) ?? text
}

/** The code of the game on screen; `code` counts only where the page is no game's own. */
export function resolvePageGameCode(code: unknown = ''): string {
  return codeOfRoute.get(getTopRoute()) ?? normalizeGameCode(code)
}

export const getGameRoute = (code: unknown = '') => routes.get(normalizeGameCode(code)) ?? ''

/** A key under which a game's name and the title of a task about it are the same. */
export function normalizeGameName(name: unknown = ''): string {
  return String(name ?? '')
    .toLowerCase()
    .replace(/·?鸭/g, '')
    .replace(/游戏任务|游戏|挑战|任务|每日|参与|完成|比拼/g, '')
    .replace(/[\s\-—_：:（）()【】[\]]/g, '')
}
