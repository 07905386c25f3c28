/** What the member won in games of luck. All prizes come at once; the tabs only choose among them. */
import { computed, ref } from 'vue'
import { extractList } from '@/api/helpers'
import { gameApi, type LuckyRecord } from '@/api/modules/game'
import { useListPage } from '@/composables/useListPage'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { figureIn, flagIn } from '@/utils/fields'

export type LuckyTab = 'all' | 'big' | 'small'

const isBig = ({ prize_level }: LuckyRecord) => prize_level === 'big'

export function useLuckyRecords() {
  const tab = ref<LuckyTab>('all')
  const {
    record: stats,
    state: statsState,
    open: openStats,
  } = useRecord(async () => {
    if (!getAccessToken()) return undefined
    const answer = await gameApi.getLuckyStats()
    return { totalLucky: figureIn(answer, 'totalLucky'), isInEggs: flagIn(answer, 'is_in_eggs') }
  })
  /** Always all of them: else another tab would lack what this one leaves out. */
  const loadLuckyRecords = () => gameApi.getLuckyRecords({ type: 'all' })
  const { items, state, isGuest, refresh } = useListPage<LuckyRecord>(loadLuckyRecords, {
    own: true,
    read: (answer) => extractList<LuckyRecord>(answer).filter(({ prize_type }) => prize_type !== 'thanks'),
    beside: () => openStats(),
    hasMore: () => false,
    failure: '加载中奖记录失败:',
  })

  const records = computed(() =>
    tab.value === 'all' ? items.value : items.value.filter((record) => isBig(record) === (tab.value === 'big')),
  )
  const shownState = computed(() => (state.value === 'end' && !records.value.length ? 'empty' : state.value))

  /** The list is there, its sum isn't. */
  const isSumLost = computed(() => statsState.value === 'error' && state.value !== 'error')

  return { tab, records, stats, isSumLost, openStats, state: shownState, isGuest, isBig, refresh }
}
