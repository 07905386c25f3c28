/** The page of each game, by the code that server and catalogue use. */
import { games } from '../../generated/games'

export const GAME_ROUTES: Record<string, string> = Object.fromEntries(games.map(({ code, page }) => [code, page]))

/** The code of each page that plays a game. Where two games share one, the later counts. */
export const GAME_PAGES = new Map<string, string>(
  games.flatMap(({ code, page, alsoAt = [] }) => [page, ...alsoAt].map((path) => [path, code])),
)
