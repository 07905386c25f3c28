/** The prizes of a game of luck with their chances, from the hall's own record of it. */
import { computed } from 'vue'
import { extractList } from '@/api/helpers'
import { gameApi, type GameEntry } from '@/api/modules/game'
import { useRecord } from '@/composables/useRecord'

export function usePrizePool(game: string) {
  const { record, open } = useRecord(async () => extractList<GameEntry>(await gameApi.getGameTasks({ game_type: game }))[0])
  void open()
  return computed(() => record.value?.prize_pool ?? [])
}
