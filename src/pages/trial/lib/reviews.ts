/** What members say about something to try, and whether this one may say something too. */
import { extractList, readPagination } from '@/api/helpers'
import { trialApi, type TrialVoice } from '@/api/modules/trial'
import { flagIn, presentIn, recordOf } from '@/utils/fields'

export interface TrialReviewList {
  list: TrialVoice[]
  /** Unknown until they are read. */
  total?: number
  /** Unknown where the server does not say. */
  canWrite?: boolean
  hasWritten: boolean
}
export const NO_REVIEWS: TrialReviewList = { list: [], canWrite: false, hasWritten: false }

export async function readReviews(biz_type: string, biz_id: string): Promise<TrialReviewList> {
  const answer = await trialApi.getTrialComments({ biz_type, biz_id, page: 1, limit: 20 })
  const [list, my] = [extractList(answer), recordOf(recordOf(answer).my)]
  return {
    list,
    total: readPagination(answer).total || list.length,
    canWrite: presentIn(my, 'can_comment') === undefined ? undefined : flagIn(my, 'can_comment'),
    hasWritten: flagIn(my, 'has_commented'),
  }
}
