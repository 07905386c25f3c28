/** What the member won in games of luck. All prizes come at once; the tabs only choose among them. */
import { computed, onMounted, ref } from 'vue'
import { gameApi, type LuckyRecord } from '@/api/modules/game'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { usePagedList, type ListState } from '@/composables/usePagedList'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'

export type LuckyTab = 'all' | 'big' | 'small'

const isBig = ({ prize_level }: LuckyRecord) => prize_level === 'big'

export function useLuckyRecords() {
  const tab = ref<LuckyTab>('all')
  const { items, state, reload } = usePagedList<LuckyRecord>(
    // Always all of them: else another tab would lack what this one leaves out.
    async () => (getAccessToken() ? gameApi.getLuckyRecords({ type: 'all' }) : []),
    { hasMore: () => false, failure: '加载中奖记录失败:' },
  )
  const { record: stats, open: openStats } = useRecord(async () => (getAccessToken() ? gameApi.getLuckyStats() : undefined))
  const { arm, clear, timedOut } = useLoadTimeout()

  /** A load that takes too long offers another try; its answer still counts when it comes. */
  async function loadLuckyRecords(): Promise<void> {
    clear()
    arm()
    await Promise.all([reload(), openStats()])
    clear()
  }
  onMounted(loadLuckyRecords)

  const records = computed(() =>
    tab.value === 'all' ? items.value : items.value.filter((record) => isBig(record) === (tab.value === 'big')),
  )
  const shownState = computed<ListState>(() => {
    if (state.value === 'loading' && timedOut.value) return 'error'
    return state.value === 'end' && !records.value.length ? 'empty' : state.value
  })

  return { tab, records, stats, state: shownState, isBig, loadLuckyRecords }
}
