/** The member's rounds with what each brought or cost, and the sums of all. */
import { computed, ref, watch } from 'vue'
import { extractList } from '@/api/helpers'
import { gameApi, type GameStats } from '@/api/modules/game'
import { useListPage } from '@/composables/useListPage'
import { useRecord } from '@/composables/useRecord'
import { figureIn, type Foreign } from '@/utils/fields'
import { normaliseGameRecord, type GameRecordRow } from './records'

export type RecordTab = 'all' | 'fortune' | 'gain' | 'consume'

const PAGE = 20
/** With fewer rows on the screen nobody could scroll for more. */
const SCREENFUL = 10

export function useGameRecords() {
  const tab = ref<RecordTab>('all')
  const { record: stats, open: openStats } = useRecord(gameApi.getUserStats)
  const loadGameRecords = (page: number) =>
    gameApi.getRecords({ page, pageSize: PAGE, ...(tab.value === 'fortune' && { category: 'fortune' }) })
  const { items, state, reset, loadMore } = useListPage<GameRecordRow>(loadGameRecords, {
    beside: () => openStats(),
    read: (answer) => extractList(answer).map(normaliseGameRecord),
    failure: '加载游戏记录失败:',
  })

  // The server knows games of fortune; what was won or spent is picked from the pages that came.
  const rows = computed(() =>
    tab.value === 'gain' || tab.value === 'consume' ? items.value.filter(({ type }) => type === tab.value) : items.value,
  )
  watch([rows, state], () => state.value === 'more' && rows.value.length < SCREENFUL && loadMore())

  /** Nothing until they are known. */
  const totals = computed(() => {
    const sums = stats.value as Foreign<GameStats> | undefined
    return {
      gain: figureIn(sums, 'total_gain', 'totalEarned', 'points_earned', 'total_points_earned'),
      consume: figureIn(sums, 'total_consume', 'totalConsumed', 'points_consumed'),
    }
  })

  function choose(id: string | number) {
    if (id === tab.value) return
    tab.value = id as RecordTab
    void openStats()
    reset()
  }

  /** None of the rows that came belongs under this tab, and there are no further ones. */
  const shownState = computed(() => (state.value === 'end' && !rows.value.length ? 'empty' : state.value))

  return { tab, rows, state: shownState, totals, choose, loadMore }
}
