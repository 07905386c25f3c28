/** The member's applications under their tabs, with counts, and the way to what each is about. */
import { ref, shallowRef } from 'vue'
import { TRIAL_STATUS } from '@/api/codes/trial'
import { extractList } from '@/api/helpers'
import { trialApi, type TrialApplicationRecord } from '@/api/modules/trial'
import { usePagedList } from '@/composables/usePagedList'
import { useRefreshOnShow } from '@/composables/useRefreshOnShow'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { idOf, numberOf, textIn, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { openPage, pageUrl } from '@/utils/navigation'
import { applicationStatus, isFinished } from '../applications'

const PAGE_SIZE = 20
/** The counts cover so many. */
const MOST_COUNTED = 100
/**
 * Each name is sent to the server as the status filter and keys its own count. All but 'completed'
 * must also be keys of TRIAL_STATUS. A name added here widens Tab, so the starting counts below
 * need a zero for it too.
 */
const COUNTED = ['pending', 'approved', 'rejected', 'completed'] as const
export type Tab = 'all' | (typeof COUNTED)[number]

export function useMyTrials() {
  const tab = ref<Tab>('all')
  // A shallow ref notices only a new object, so the counts are replaced as a whole and never
  // changed field by field.
  const counts = shallowRef<Record<Tab, number>>({ all: 0, pending: 0, approved: 0, rejected: 0, completed: 0 })

  // The tab is read at the moment of the call, so each page is asked for under the tab that is
  // open then. For 'all' the spread adds nothing and no status is sent.
  const loadMyApplications = (page: number) =>
    trialApi.getMyApplications({ page, per_page: PAGE_SIZE, ...(tab.value !== 'all' && { status: tab.value }) })
  const list = usePagedList<TrialApplicationRecord>(
    loadMyApplications,
    // A sample out of a machine may have the number of an application.
    { keyOf: ({ type, id }) => `${type}-${id}`, failure: '加载申请列表失败:' },
  )

  // Counts one unfiltered answer here instead of asking once per tab, so 'all' is the length of
  // that answer and not a total told by the server. A failure is only logged and leaves the
  // earlier numbers standing.
  async function loadTrialStatusCounts(): Promise<void> {
    try {
      const all = extractList(await trialApi.getMyApplications({ per_page: MOST_COUNTED }))
      // An empty answer leaves the counts as they were.
      if (!all.length) return
      // 'completed' goes by isFinished and the others by an equal status, so the four are counted
      // independently and need not add up to 'all'.
      const count = (name: (typeof COUNTED)[number]) =>
        all.filter((each) => (name === 'completed' ? isFinished(each) : applicationStatus(each) === TRIAL_STATUS[name])).length
      counts.value = { ...(Object.fromEntries(COUNTED.map((name) => [name, count(name)])) as Record<Tab, number>), all: all.length }
    } catch (error) {
      logger.warn('加载状态统计失败:', error)
    }
  }

  // Merchants decide while the member is elsewhere.
  const { refresh } = useRefreshOnShow(() => (getAccessToken() ? Promise.all([list.reload(), loadTrialStatusCounts()]) : undefined), {
    live: true,
  })

  // The tab has to change before the list is reset, because the loader takes its status from it.
  // Choosing the open tab again asks for nothing.
  function choose(next: Tab): void {
    if (next === tab.value) return
    tab.value = next
    void list.reset()
  }

  return { tab, counts, list, refresh, choose }
}

/** Only where the server says so. */
export const isOffShelf = ({ good_available }: TrialApplicationRecord): boolean => numberOf(good_available, 1) === 0

/** A machine's sample opens its pickup page, anything else its offer. */
export function openApplication(application: TrialApplicationRecord): void {
  const { id, type, good_id, source, route } = application
  // A route that came with the application wins over the pickup page built from its id.
  if (type === 'device') return void openPage(route || pageUrl('/pages/trial/device/pickup', { id }))
  // An application without a type passes here and is treated as an online one.
  if (type && type !== 'online') return showToast(t('myTrialsPage.viewDetail'))
  if (isOffShelf(application)) return showToast(t('myTrialsPage.toastOffShelfNoDetail'))
  // The offer is found by good_id, and by the application's own id only where that gives nothing.
  const product = idOf(good_id) || id
  if (!product) return showToast(t('myTrialsPage.toastOffShelf'))
  void openPage(pageUrl('/pages/trial/online/detail', { id: product, source: source || 'platform' }))
}

/**
 * The nested product is asked first, then the flat fields in the order given; an empty text counts
 * as not found. The wider type allows field names that the record type may not declare.
 */
export const titleOf = (application: TrialApplicationRecord): string => {
  const record: Foreign<TrialApplicationRecord> = application
  return textIn(record.product, 'name', 'title') || textIn(record, 'product_title', 'title', 'product_name', 'name')
}

export const imageOf = (application: TrialApplicationRecord): string =>
  textIn(application.product, 'image', 'cover_image') || textIn(application, 'product_image', 'cover_image', 'cover', 'image')
