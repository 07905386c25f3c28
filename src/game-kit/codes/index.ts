/** One game, one code: old spellings, page routes and task titles all lead to the code that the server uses. */
import { getTopRoute } from '@/utils/auth'
import { GAME_CODE_ALIASES } from './aliases'
import { GAME_PAGES, GAME_ROUTES } from './routes'

export { GAME_CODE_ALIASES, GAME_ROUTES }

const aliases = new Map(Object.entries(GAME_CODE_ALIASES))
const routes = new Map(Object.entries(GAME_ROUTES))

export function normalizeGameCode(code: unknown = ''): string {
  const text = String(code ?? '').trim()
  return aliases.get(text) ?? text
}

/** The code of the game on screen; `code` counts only where the page is no game's own. */
export function resolvePageGameCode(code: unknown = ''): string {
  return GAME_PAGES.get(`/${getTopRoute()}`) ?? normalizeGameCode(code)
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
