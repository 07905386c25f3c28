/** What members handed in for the merchant's tasks: the list, its counts, and deciding on one of them. */
import { computed, ref } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { merchantApi, type ReviewCounts, type TaskApplication } from '@/api/modules/merchant'
import { useAction } from '@/composables/useAction'
import { useListPage } from '@/composables/useListPage'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { recordOf, textOf, withoutNulls, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { merchantOnly } from '@/subjects/merchants/merchant-only'
import { handedIn } from './records'

const PAGE_SIZE = 10
/** In the order of their codes. */
export const APPLICATION_STATES = ['pending', 'approved', 'rejected'] as const
export type ApplicationFilter = 'all' | (typeof APPLICATION_STATES)[number]

export function useApplications() {
  const filter = ref<ApplicationFilter>('all')
  const { record: counts, open: loadCounts } = useRecord<Partial<ReviewCounts>>(async () =>
    bodyOf(await merchantOnly(merchantApi.getMerchantReviewStats())),
  )
  const isWanted = ({ status }: TaskApplication) => filter.value === 'all' || APPLICATION_STATES[status] === filter.value
  const { items, state, reload, reset, loadMore } = useListPage<TaskApplication>(
    (page) =>
      merchantApi.getTaskApplications({
        page,
        per_page: PAGE_SIZE,
        ...(filter.value !== 'all' && { status: APPLICATION_STATES.indexOf(filter.value) }),
      }),
    {
      open: ({ status }) => {
        if (status === 'pending') filter.value = 'pending'
      },
      beside: loadCounts,
      read: (answer) => extractList<Foreign<TaskApplication>>(answer).map(handedIn).filter(isWanted),
      live: true,
      failure: '加载申请列表失败:',
    },
  )
  /** All that was read, so that whoever works their way down keeps their place. */
  const load = async () => void (await Promise.all([loadCounts(), reload()]))

  function choose(next: ApplicationFilter) {
    filter.value = next
    void reset()
  }

  const { busy, run: decide } = useAction(
    async (id: number, approved: boolean, reason?: string) => {
      const answer = recordOf(await (approved ? merchantApi.approveApplication(id) : merchantApi.rejectApplication(id, reason)))
      if (answer.success === false) {
        showToast(textOf(answer.message) || t('merchantApplicationReviewPage.opFailed'))
        void load()
        return false
      }
      showToast(t(`merchantApplicationReviewPage.${approved ? 'approvedToast' : 'rejectedToast'}`), { done: true })
      // Whatever becomes of reading the list anew: nobody decides twice, and no dialog waits for it.
      items.value = items.value.map((each) => (each.id === id ? { ...each, status: approved ? 1 : 2 } : each)).filter(isWanted)
      void load()
      return true
    },
    // A colleague may have been first, or only the answer got lost.
    { failure: '审核申请失败:', reread: load },
  )

  /** Before the answer nothing is known; what it lacks is 0. */
  const knownCounts = computed<Partial<ReviewCounts>>(() =>
    counts.value ? { pending: 0, approved: 0, rejected: 0, today: 0, ...withoutNulls(counts.value) } : {},
  )

  return { filter, counts: knownCounts, items, state, busy, loadMore, choose, decide }
}
