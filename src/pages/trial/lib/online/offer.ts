/** What an online trial costs, whether one may apply, and what its button says. */
import type { TrialProgressRecord, TrialRecord } from '@/api/modules/trial'
import { isPlainObject, numberOf } from '@/utils/fields'
import { textsOf, type TextKeys } from '@/utils/i18n'
import { yuanText } from '@/utils/money'
import { sayMoment } from '@/utils/say-time'
import { parseServerTime, serverNow } from '@/utils/server-time'
import { isTrialOpen, readTrial } from '@/subjects/trials/trials'
import { isKnownSource, placesOf } from '../detail-facts'

const say = textsOf('onlineTrialDetailPage')

export type Spec = NonNullable<TrialRecord['specifications']>[number]

export interface Price {
  cash: number
  points: number
}

export function priceOf(record: TrialRecord, spec?: Spec): Price {
  const parts: { cash?: unknown; points?: unknown } | undefined = isKnownSource(record.source)
    ? undefined
    : [record.trial_price, spec?.trial_price].find(isPlainObject)
  if (parts) return { cash: numberOf(parts.cash), points: numberOf(parts.points) }
  const { cash, points } = readTrial(record)
  return { cash, points }
}

/** Of a variant that is gone the places of the whole trial are shown: the server says no by itself. */
export const leftOf = (record: TrialRecord, spec?: Spec) => Number(spec?.stock) || placesOf(record).left || 0

export const takenShare = (record: TrialRecord) => Math.min(100, ((readTrial(record).applied ?? 0) / (placesOf(record).total || 1)) * 100)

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
