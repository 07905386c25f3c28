/** Old spellings of the games' codes. Plain data, which the server reads too. */
import { games } from '../../generated/games'

export const GAME_CODE_ALIASES: Record<string, string> = Object.fromEntries(
  games.flatMap(({ code, oldCodes = [] }) => oldCodes.map((old) => [old, code])),
)
