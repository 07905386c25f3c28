import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import type { KnownGame } from '../src/game-kit/catalogue/registry'
import { COVER_THINGS } from './artwork/game-covers'
import { defaultsOf } from './defaults-of'

const PAGES = 'src/pages'

/** Where games name themselves. */
export const GAMES = /\/src\/pages\/[^/]+\/lib\/[^/]+\/game\.ts$/

/** The hall shows the games in the order in which their covers are listed, new ones last. */
const places = Object.keys(COVER_THINGS)
const placeOf = ({ code }: KnownGame) => (places.includes(code) ? places.indexOf(code) : places.length)

export async function findGames(): Promise<KnownGame[]> {
  const files = readdirSync(PAGES, { recursive: true, encoding: 'utf8' })
    .map((file) => join(PAGES, file))
    .filter((file) => GAMES.test(`/${file}`))
    .sort()
  return (await defaultsOf<KnownGame | KnownGame[]>(files)).flat().sort((one, other) => placeOf(one) - placeOf(other))
}

/** All games as plain data in one module: the hall and the server name them without loading any. */
export async function gamesByFolder(): Promise<string> {
  const games = await findGames()
  return `import type { KnownGame } from '../game-kit/catalogue/registry'
export const games: KnownGame[] = [
${games.map((game) => JSON.stringify(game)).join(',\n')}
]
`
}
