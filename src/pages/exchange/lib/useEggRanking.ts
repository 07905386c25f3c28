/** Members by gold eggs. What was seen last stands at once, until the server's answer takes its place. */
import { computed, ref } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { userApi, type PointsRanking, type PointsRankRow } from '@/api/modules/user'
import { usePagedList } from '@/composables/usePagedList'
import { getAccessToken, getStoredUserInfo } from '@/utils/auth'
import { registerStorageKeys } from '@/utils/diagnostics/storage'
import { figureIn, isPlainObject, numberIn, rowsOf, textIn, toldIn, type Foreign } from '@/utils/fields'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'

export type RankingPeriod = 'total' | 'week' | 'half_month'
export interface RankingRow {
  rank: number
  uid: string
  nickname: string
  avatar: string
  points: number
}
/** Nothing where the server doesn't tell it; the place is 0 for who has none yet. */
export interface MyRank {
  rank?: number
  points?: number
}
export interface RankingCacheEntry {
  list: RankingRow[]
  page: number
  lastPage: number
  total: number
  myRank: MyRank
  memberId: number
  ts: number
}

const CACHE = 'gold_egg_ranking_cache_v1'
const PAGE_SIZE = 10
const KEPT_ROWS = 60
registerStorageKeys({ cache: [CACHE] })

export const rankingRow = (row: Foreign<PointsRankRow>, place: number): RankingRow => ({
  ...row,
  rank: Number(row.rank) || place,
  uid: textIn(row, 'id', 'user_id', 'uid'),
  nickname: textIn(row, 'nickname', 'name'),
  avatar: textIn(row, 'avatar', 'portrait'),
  points: numberIn(row, 'points', 'total_integral', 'score', 'integral'),
})

const memberId = () => (getAccessToken() ? Number(getStoredUserInfo()?.id) || 0 : 0)

function readCache(): Record<string, RankingCacheEntry> {
  const stored = readStorageSafe<unknown>(CACHE, {})
  return isPlainObject(stored) ? (stored as Record<string, RankingCacheEntry>) : {}
}

export function useEggRanking() {
  const period = ref<RankingPeriod>('total')
  const mine = ref<MyRank>({})
  /** To the server one is a visitor once the session has ended, even where the phone has not noticed. */
  const isStranger = ref(false)
  const lastPage = ref(1)
  let page = 0

  /** Rows without a place of their own are counted through all pages. */
  async function load(next: number) {
    const answer = await userApi.getPointsRanking({ period: period.value, page: next, limit: PAGE_SIZE })
    const body: Foreign<PointsRanking> = Array.isArray(answer) ? {} : bodyOf<PointsRanking>(answer)
    const pagination = isPlainObject(body.pagination) ? body.pagination : undefined
    const list = extractList(answer).map((row, index) => rankingRow(row, (next - 1) * PAGE_SIZE + index + 1))
    const total = Number(pagination?.total ?? body.total ?? list.length) || 0
    return {
      list,
      pagination: { total, per_page: PAGE_SIZE, last_page: Number(pagination?.last_page) || Math.max(1, Math.ceil(total / PAGE_SIZE)) },
      mine: { rank: toldIn(body, 'user_rank', 'my_rank'), points: toldIn(body, 'user_total_integral', 'my_points') },
      isStranger: body.user_id === 0,
      page: next,
    }
  }
  type Answer = Awaited<ReturnType<typeof load>>

  const {
    items,
    state,
    total,
    isGuest,
    refresh,
    loadMore: loadNext,
  } = usePagedList<RankingRow>(load, {
    failure: '加载排行榜失败:',
    keyOf: ({ uid }) => uid || undefined,
    // Called for the newest answer only, so that a late one changes nothing.
    read: (answer) => {
      const current = answer as Answer
      mine.value = current.mine
      isStranger.value = current.isStranger
      lastPage.value = current.pagination.last_page
      page = current.page
      return current.list
    },
  })

  function restoreRankingFromCache(wantedPeriod: RankingPeriod): boolean {
    const entry = readCache()[wantedPeriod]
    const rows = rowsOf(entry?.list)
    if (!rows.length) return false
    items.value = rows.slice(0, PAGE_SIZE).map((row, index) => rankingRow(row, index + 1))
    total.value = numberIn(entry, 'total') || rows.length
    lastPage.value = Math.max(1, numberIn(entry, 'lastPage'))
    // Another member may have been logged in on this phone: the rows are public, a member's own place is not.
    const ownRank = entry?.memberId === memberId() ? entry.myRank : undefined
    mine.value = { rank: figureIn(ownRank, 'rank'), points: figureIn(ownRank, 'points') }
    state.value = lastPage.value > 1 ? 'more' : 'end'
    return true
  }

  function store(): void {
    const entry: RankingCacheEntry = {
      list: items.value.slice(0, KEPT_ROWS),
      page,
      lastPage: lastPage.value,
      total: total.value,
      myRank: mine.value,
      memberId: memberId(),
      ts: Date.now(),
    }
    writeStorageSafe(CACHE, { ...readCache(), [period.value]: entry })
  }

  async function loadRanking(reset: boolean): Promise<void> {
    const [askedPeriod, shown] = [period.value, items.value]
    await (reset ? refresh() : loadNext())
    if (askedPeriod === period.value && items.value !== shown && items.value.length) store()
  }

  function open(): Promise<void> {
    if (!restoreRankingFromCache(period.value)) {
      items.value = []
      total.value = 0
      mine.value = {}
    }
    return loadRanking(true)
  }

  async function choose(next: RankingPeriod): Promise<void> {
    if (next === period.value) return
    period.value = next
    await open()
  }

  const podium = computed(() => items.value.slice(0, 3))
  const others = computed(() => items.value.slice(3))
  return {
    period,
    items,
    podium,
    others,
    state,
    total,
    mine,
    isGuest: computed(() => isGuest.value || isStranger.value),
    open,
    choose,
    restoreRankingFromCache,
    loadRanking,
  }
}
