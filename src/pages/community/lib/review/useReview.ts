/** What moderators see: reported posts and comments of one status, and how many there are of each. */
import { ref } from 'vue'
import { isRefused, REFUSED } from '@/api/codes'
import { communityApi, type CommunityReviewRecord, type ReviewStatus } from '@/api/modules/community'
import { useAction } from '@/composables/useAction'
import { useListPage } from '@/composables/useListPage'
import { showToast, writeDialog } from '@/utils/dialog'
import { textsOf } from '@/utils/i18n'
import { hushFailure } from '@/utils/request/failure-words'

const say = textsOf('communityReview')

export const STATUSES: ReviewStatus[] = ['pending', 'approved', 'rejected']

export function useReview() {
  const status = ref<ReviewStatus>('pending')
  /** Unknown until the server has said so. */
  const counts = ref<Partial<Record<ReviewStatus, number>>>({})

  /** Trying again would help nobody else. */
  const isModerator = ref(true)

  // A refusal for want of rights becomes an undefined answer instead of an error, and only
  // isModerator tells of it. Other failures are thrown on, so isModerator then keeps what it last
  // held.
  const list = useListPage<CommunityReviewRecord>(async (page) => {
    let isAllowed = true
    const answer = await communityApi.getReviewList({ status: status.value, page }).catch((error: unknown) => {
      if (!isRefused(error, REFUSED.notAllowed)) throw error
      hushFailure()
      isAllowed = false
    })
    isModerator.value = isAllowed
    // An answer without stats, or none at all, leaves the earlier counts standing.
    if (answer?.stats) counts.value = answer.stats
    return answer
  })

  /** A tap on the chosen one looks for news. */
  function choose(next: ReviewStatus): void {
    // Compared before the assignment: afterwards both would be equal, and another status would
    // pass for a second tap on the same one.
    const isOther = next !== status.value
    status.value = next
    void (isOther ? list.reset() : list.refresh())
  }

  /** It stands among those that were decided now. */
  const takeAway = (id: CommunityReviewRecord['id']) => {
    list.items.value = list.items.value.filter((item) => item.id !== id)
  }
  // Both decisions hand the list's reload to useAction, as takeAway only drops the row and leaves
  // the counts as they were.
  const rereading = { afterwards: list.reload }

  const { busy: isApproving, run: approve } = useAction(async ({ id }: CommunityReviewRecord) => {
    await communityApi.reviewApprove({ id })
    takeAway(id)
    showToast(say('approved'), { done: true })
  }, rereading)

  // Holds per record what was typed as a reason, so that a dialog opened again for the same record
  // starts with those words.
  const reasons = new Map<CommunityReviewRecord['id'], string>()
  const { busy: isRejecting, run: reject } = useAction(async ({ id }: CommunityReviewRecord) => {
    const reason = await writeDialog({
      title: say('rejectReason'),
      text: reasons.get(id) ?? '',
      typed: (text) => reasons.set(id, text),
      hint: say('rejectReasonPlaceholder'),
      yes: say('reject'),
    })
    // Only undefined ends it here, before anything is sent; an empty string would still go out as
    // the reason.
    if (reason === undefined) return
    await communityApi.reviewReject({ id, reason })
    takeAway(id)
    showToast(say('rejected'))
  }, rereading)

  return { ...list, status, counts, isModerator, choose, isApproving, approve, isRejecting, reject }
}
