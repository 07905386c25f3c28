/** A reading is one round of its game: opened when the member asks, and settled as soon as the fortune is told. */
import { ref } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { gameApi, type GameQuery, type GameRecord } from '@/api/modules/game'
import { useGameSession } from '@/composables/useGameSession'
import { rowsOf } from '@/utils/fields'
import { logger } from '@/utils/log'

const PATIENCE = 7000

export const wait = (ms: number) => new Promise<void>((resolve) => void setTimeout(resolve, ms))

/** What was told before, as the server has kept it; nothing where it sends no list. */
export async function readTold(query: GameQuery): Promise<GameRecord[] | undefined> {
  const answer = await gameApi.getRecords(query)
  const rows = rowsOf(extractList<GameRecord>(answer))
  return rows.length || bodyOf(answer).list ? rows : undefined
}

export function useReading(gameType: string) {
  const { startSession, finishSession, handleGameStartError } = useGameSession()
  const isDrawing = ref(false)

  /** `tell` runs once the round has begun. A tap meanwhile does nothing; a refusal is told, and what was told before stays. */
  async function begin(tell: () => unknown, options?: Record<string, unknown>): Promise<void> {
    if (isDrawing.value) return
    isDrawing.value = true
    try {
      const isOpen = await startSession(gameType, options, PATIENCE).then(() => true, handleGameStartError)
      if (isOpen) await tell()
    } finally {
      isDrawing.value = false
    }
  }

  /** Never rejects: the fortune stays, whatever becomes of its round. */
  const settle = (failure: string, figures: Record<string, unknown> = {}) =>
    finishSession({ score: 0, duration_seconds: 0, ...figures }).then(
      () => true,
      (error: unknown) => {
        logger.error(failure, error)
        return false
      },
    )

  return { isDrawing, begin, settle, handleGameStartError }
}
