/** What the member can do next with an application, and the page where that is done. */
import { TRIAL_STATUS } from '@/api/codes/trial'
import type { TrialApplicationRecord } from '@/api/modules/trial'
import { pageUrl } from '@/utils/navigation'
import { applicationStatus } from '../applications'
import { titleOf } from './useMyTrials'

/** In this order they wait for the member. A parcel on its way waits for nobody. */
export const WAITING = ['pay', 'fetch', 'report', 'review'] as const
export interface NextStep {
  kind: (typeof WAITING)[number] | 'track' | 'again' | 'take'
  url: string
}

/** All that waits for a review. */
export const TO_REVIEW = `/pages/trial/my-applications/index?status=${TRIAL_STATUS.completed}`

export function nextStep(application: TrialApplicationRecord): NextStep | undefined {
  const { id, type, progress, good_id, device_id, route } = application
  const status = applicationStatus(application)
  const report = (query: object): NextStep => ({
    kind: 'report',
    url: pageUrl('/pages/trial/report/submit', { ...query, name: titleOf(application) }),
  })
  const review: NextStep = { kind: 'review', url: pageUrl('/pages/trial/review/index', { type: 'trial', id }) }
  if (type === 'device') {
    // Without a time to pay by nobody says that money is due: the page of the code knows.
    if (status === TRIAL_STATUS.pending && application.pay_until)
      return { kind: 'pay', url: route || pageUrl('/pages/trial/device/pay', { order_id: id, device_id }) }
    if (status === TRIAL_STATUS.pending || status === TRIAL_STATUS.approved)
      return { kind: 'fetch', url: route || pageUrl('/pages/trial/device/pickup', { id, device_id }) }
    if (application.can_apply) return { kind: 'take', url: pageUrl('/pages/trial/device/detail', { id: good_id, device_id }) }
    if (status !== TRIAL_STATUS.completed) return undefined
    // Not every server names the product that came out of the machine.
    return good_id ? report({ biz_type: 'device', biz_id: good_id, order_id: id }) : review
  }
  // Some servers give an application the number of its product.
  const product = good_id || id
  // What was tried in a shop is only told about. One without a type came by post.
  if (type && type !== 'online') return status === TRIAL_STATUS.completed ? review : undefined
  if (application.can_apply)
    return { kind: 'again', url: pageUrl('/pages/trial/online/detail', { id: product, source: application.source || 'platform' }) }
  if (progress === 'unpaid') return { kind: 'pay', url: pageUrl('/pages/trial/payment/index', { id, applied: 1 }) }
  if (status === TRIAL_STATUS.completed) return review
  if (status !== TRIAL_STATUS.approved || progress === 'submitted') return undefined
  // Where nobody says that it is still on its way, the member knows.
  if (!progress || progress === 'in_progress') return report({ id, biz_type: application.source || 'platform', biz_id: product })
  return { kind: 'track', url: pageUrl('/pages/trial/tracking', { id }) }
}
