/** What a brand's stored value and its packages say, read from the server's records. */
import type { StoredValueAccount, StoredValuePackage, StoredValueTransaction } from '@/api/modules/brand'
import { countIn, flagIn, numberIn, numberOf, presentIn, recordOf, textIn, type Foreign } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { shortAmount } from '@/utils/money'
import { sayMoment } from '@/utils/say-time'

const say = textsOf('storedValuePage')

/** Amounts in yuan. */
export interface StoredValue {
  available: number
  principal: number
  bonus: number
  /** How the latest payment stands, and for which order it is. */
  payment: string
  order: number
}

export interface ValuePackage {
  /** A text on packages that only show what there could be. */
  id: number | string
  pay: number
  total: number
  bonus: number
  eggs: number
  benefits: string[]
  isRecommended: boolean
  isRefundable: boolean
  isPreview: boolean
}

export interface ValueEntry {
  id: number
  title: string
  time: string
  principal: number
  bonus: number
}

export function readAccount(record: Foreign<StoredValueAccount>): StoredValue {
  const principal = numberIn(record, 'principal_balance', 'available_principal')
  const bonus = numberIn(record, 'bonus_balance', 'available_bonus')
  return {
    available: numberOf(presentIn(record, 'available_amount', 'available_balance'), principal + bonus),
    principal,
    bonus,
    payment: textIn(record, 'latest_payment'),
    order: numberIn(record, 'latest_order_id'),
  }
}

export function readPackage(record: Foreign<StoredValuePackage>): ValuePackage {
  const [pay, bonus] = [countIn(record, 'pay_amount', 'price'), numberIn(record, 'bonus_amount')]
  return {
    id: numberIn(record, 'id'),
    pay,
    total: numberIn(record, 'total_amount') || pay + bonus,
    bonus,
    eggs: numberIn(record, 'bonus_integral'),
    benefits: Array.isArray(record.benefits) ? record.benefits.map(String) : [],
    isRecommended: flagIn(record, 'recommended', 'is_recommended'),
    isRefundable: presentIn(record, 'refundable') === undefined || flagIn(record, 'refundable'),
    isPreview: false,
  }
}

export const readEntry = (record: Foreign<StoredValueTransaction>): ValueEntry => ({
  id: numberIn(record, 'id'),
  title: textIn(record, 'title', 'type_text') || say('change'),
  time: sayMoment(textIn(record, 'created_at')),
  principal: numberIn(record, 'principal_change'),
  bonus: numberIn(record, 'bonus_change'),
})

export const changeText = (amount: number) => (amount > 0 ? '+' : '') + amount.toFixed(2)

/** What a brand that has set up nothing could offer. Nobody can buy it. */
export const PREVIEWS: ValuePackage[] = [
  [500, 5000],
  [1000, 12000],
  [2000, 26000],
].map(([pay, eggs], index) => ({
  id: `preview-${pay}`,
  pay: pay!,
  total: pay!,
  bonus: 0,
  eggs: eggs!,
  benefits: [],
  isRecommended: index === 1,
  isRefundable: true,
  isPreview: true,
}))

export function benefitTags({ benefits, pay, bonus, eggs, isPreview, isRefundable }: ValuePackage): string[] {
  if (benefits.length) return benefits
  const refund = isPreview ? 'eggsStay' : isRefundable ? 'principalBack' : 'storeRules'
  return [
    say('principalOf', { n: shortAmount(pay) }),
    bonus > 0 && say('bonusOf', { n: shortAmount(bonus) }),
    eggs > 0 && say('eggsOf', { n: eggs }),
    say('inStore'),
    say(refund),
  ].filter((tag): tag is string => !!tag)
}

export const isEmptyRecord = (value: unknown) => !Object.keys(recordOf(value)).length
