/** What an online trial costs, whether one may apply, and what its button says. */
import type { TrialProgressRecord, TrialRecord } from '@/api/modules/trial'
import { isPlainObject, numberOf } from '@/utils/fields'
import { textsOf, type TextKeys } from '@/utils/i18n'
import { yuanText } from '@/utils/money'
import { sayMoment } from '@/utils/say-time'
import { parseServerTime, serverNow } from '@/utils/server-time'
import { isTrialOpen } from '@/subjects/trials/trials'

const say = textsOf('onlineTrialDetailPage')

export type Spec = NonNullable<TrialRecord['specifications']>[number]

export interface Price {
  cash: number
  points: number
}

const isKnownSource = (source: unknown) => source === 'platform' || source === 'brand'

export function priceOf(record: TrialRecord, spec?: Spec): Price {
  if (isKnownSource(record.source)) return { cash: numberOf(record.cash_price), points: numberOf(record.integral_price) }
  const ownPrice = record.trial_price
  const parts: { cash?: unknown; points?: unknown } | undefined = [ownPrice, spec?.trial_price].find(isPlainObject)
  return parts ? { cash: numberOf(parts.cash), points: numberOf(parts.points) } : { cash: numberOf(ownPrice), points: 0 }
}

/** Of a variant that is gone the places of the whole trial are shown: the server says no by itself. */
export const leftOf = (record: TrialRecord, spec?: Spec) => Number(spec?.stock) || Number(record.available_stock) || 0

export const takenShare = ({ applied_count = 0, total_stock }: TrialRecord) => Math.min(100, (applied_count / (total_stock || 1)) * 100)

const isPaused = ({ can_apply_from: from }: TrialRecord) => (parseServerTime(from) ?? 0) > serverNow()

/** Whoever has not paid yet goes on with the same application. */
export const isUnpaid = ({ status }: TrialProgressRecord) => status === 'unpaid'

export const canApply = (record: TrialRecord, spec: Spec | undefined, progress: TrialProgressRecord): boolean =>
  isUnpaid(progress) || (isTrialOpen(record) && leftOf(record, spec) > 0 && !Number(record.has_applied) && !isPaused(record))

export function applyWord(record: TrialRecord, spec: Spec | undefined, progress: TrialProgressRecord): string {
  const { cash, points } = priceOf(record, spec)
  const { can_apply_from: from } = record
  const words: [holds: boolean, word: TextKeys['onlineTrialDetailPage']][] = [
    [!!Number(record.has_applied), 'applied'],
    [isUnpaid(progress), 'applyContinuePay'],
    [leftOf(record, spec) <= 0, 'outOfStock'],
    [!isTrialOpen(record), 'notAvailable'],
    [isPaused(record), 'applyPaused'],
    [cash > 0 || points > 0, 'applyNow'],
    [true, 'applyFree'],
  ]
  const [, word] = words.find(([holds]) => holds)!
  return say(word, { time: sayMoment(from) })
}

/** "¥9.90 + 100金蛋" */
export const priceText = ({ cash, points }: Price): string =>
  [cash > 0 && yuanText(cash), points > 0 && say('eggs', { n: points })].filter(Boolean).join(' + ') || say('free')

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** How long one may still apply, without seconds. */
export function timeLeft(msLeft: number): string {
  const [d, h, m] = [Math.floor(msLeft / DAY), Math.floor((msLeft % DAY) / HOUR), Math.floor((msLeft % HOUR) / MINUTE)]
  if (msLeft <= 0) return say('ended')
  return say(d ? 'leftDays' : h ? 'leftHours' : 'leftMinutes', { d, h, m })
}
