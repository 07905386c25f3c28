/** What the hall's list says of one game: its price, what is free, its prizes. A server may send other games beside it. */
import { extractList } from '@/api/helpers'
import { gameApi, type GameEntry } from '@/api/modules/game'
import { normalizeGameCode } from '@/game-kit/codes'
import { textIn } from '@/utils/fields'

export async function readGameEntry(game_type: string, isQuiet = false): Promise<GameEntry | undefined> {
  return extractList<GameEntry>(await gameApi.getGameTasks({ game_type }, isQuiet)).find((entry) => {
    const code = normalizeGameCode(textIn(entry, 'game_type', 'code'))
    return !code || code === game_type
  })
}
