/** The prizes of a game of luck with their chances, from the hall's own record of it. */
import { computed } from 'vue'
import { readGameEntry } from '@/composables/game-entry'
import { useRecord } from '@/composables/useRecord'

export function usePrizePool(game: string) {
  const { record, open } = useRecord(() => readGameEntry(game, true))
  void open()
  return computed(() => record.value?.prize_pool ?? [])
}
