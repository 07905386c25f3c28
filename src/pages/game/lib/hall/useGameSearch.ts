/** All games once, searched on the device: what is typed counts when it is confirmed. */
import { computed, ref, shallowRef } from 'vue'
import { gameApi, type HallStats } from '@/api/modules/game'
import { useRefreshOnShow } from '@/composables/useRefreshOnShow'
import { inTime } from '@/utils/within'
import { hallStatsOf } from '../mine/stats'
import { findGames, SEARCH_HOT_WORDS, searchableGames, type GameSearchResult, type SearchSort } from './search'

export function useGameSearch() {
  const input = ref('')
  const keyword = ref('')
  const sort = ref<SearchSort>('default')
  const loading = ref(true)
  const hasFailed = ref(false)
  const games = shallowRef<GameSearchResult[]>([])
  const stats = shallowRef<HallStats>()

  async function loadSearchGames(): Promise<void> {
    loading.value = true
    const counting = gameApi.getGameHallStats().then((counted) => {
      if (counted) stats.value = hallStatsOf(counted)
    })
    // The games don't wait for figures that hang.
    const [listed] = await Promise.allSettled([gameApi.getGameTasks(), inTime(counting)])
    if (listed.status === 'fulfilled') games.value = searchableGames(listed.value)
    hasFailed.value = listed.status === 'rejected'
    loading.value = false
    if (listed.status === 'rejected') throw listed.reason
  }
  const { refresh, isLate } = useRefreshOnShow(loadSearchGames, { live: true })

  function search(word = ''): void {
    input.value = word
    keyword.value = word
  }

  const results = computed(() => findGames(games.value, stats.value, keyword.value, sort.value))
  /** None that would find nothing. */
  const hotWords = computed(() => SEARCH_HOT_WORDS.filter(({ code }) => games.value.some((game) => game.code === code)))

  return {
    input,
    sort,
    loading: computed(() => loading.value && !isLate.value),
    hasFailed: computed(() => hasFailed.value || (loading.value && isLate.value)),
    games,
    results,
    hotWords,
    search,
    refresh,
  }
}
