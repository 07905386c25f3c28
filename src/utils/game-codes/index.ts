/** One game, one code: old spellings, page routes and task titles all lead to the code that the server uses. */
import { getTopRoute } from '@/utils/auth'
import { GAME_CODE_ALIASES } from './aliases'
import { GAME_ROUTES } from './routes'

export { GAME_CODE_ALIASES, GAME_ROUTES }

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
