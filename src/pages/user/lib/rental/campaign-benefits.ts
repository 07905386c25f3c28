/** What campaigns gave, in the words and pictures of the page. */
import type { CampaignBenefitRecord } from '@/api/modules/campaign-benefit'
import { hasOwn, wordOf, textOf } from '@/utils/fields'
import { textsOf, type TextKeys } from '@/utils/i18n'
import { sayMoment, saySpan } from '@/utils/say-time'
import { keysOf } from '@/utils/tables'
import type { Thing } from '@/utils/thing-pictures'

const KINDS: Record<string, [key: TextKeys['campaignBenefitPage'], thing: Thing]> = {
  integral: ['benefitTypeIntegral', 'star'],
  coupon: ['benefitTypeCoupon', 'admission-tickets'],
  discount: ['benefitTypeDiscount', 'money-bag'],
  gift: ['benefitTypeGift', 'wrapped-gift'],
  service: ['benefitTypeService', 'handshake'],
  vip: ['benefitTypeVip', 'trophy'],
  member_pass: ['benefitTypeMemberPass', 'identification-card'],
  benefit: ['benefitTypeBenefit', 'party-popper'],
}
const ORDERS: Record<string, TextKeys['campaignBenefitPage']> = {
  integral: 'orderTypeIntegral',
  merchant: 'orderTypeMerchant',
  device: 'orderTypeDevice',
  device_popup: 'orderTypeDevicePopup',
  terminal: 'orderTypeTerminal',
  trial: 'orderTypeTrial',
  exchange: 'orderTypeExchange',
}
const BEARERS: Record<string, TextKeys['campaignBenefitPage']> = {
  platform: 'bearerPlatform',
  merchant: 'bearerMerchant',
  shared: 'bearerShared',
}

const say = textsOf('campaignBenefitPage')
const entryOf = <Entry,>(table: Record<string, Entry>, key: string): Entry | undefined => (hasOwn(table, key) ? table[key] : undefined)

export function kindOf({ benefit_type }: Pick<CampaignBenefitRecord, 'benefit_type'>): { name: string; thing: Thing } {
  const [key, thing] = entryOf(KINDS, wordOf(benefit_type)) ?? (['benefitTypeFallback', 'party-popper'] as const)
  return { name: say(key), thing }
}

export function statusText({ status, status_text }: Pick<CampaignBenefitRecord, 'status' | 'status_text'>): string {
  if (status === 'redeemed') return say('statusRedeemed')
  return (status !== 'granted' && status_text) || say('statusGranted')
}

/** Empty for a benefit without an order. */
export function orderText({ order_type, order_id }: Pick<CampaignBenefitRecord, 'order_type' | 'order_id'>): string {
  if (!order_type && !order_id) return ''
  return [say(entryOf(ORDERS, wordOf(order_type)) ?? 'orderTypeRelated'), order_id].filter(Boolean).join(' · ')
}

/** What the card keeps for whoever wants to know more. */
export function factsOf(record: CampaignBenefitRecord): { label: string; value: string }[] {
  const { granted_at, redeemed_at } = record
  // What is missing may also come as null.
  const [bearer, bearerText, period, number] = [record.bearer, record.bearer_text, record.campaign_period, record.campaign_no].map((text) =>
    textOf(text),
  ) as [string, string, string, string]
  const bearerKey = entryOf(BEARERS, bearer)
  const facts = {
    labelGrantedAt: sayMoment(granted_at) || '—',
    labelBearer: bearerText && (bearerKey ? say(bearerKey) : bearerText),
    labelRedeemedAt: sayMoment(redeemed_at),
    labelOrder: orderText(record),
    labelPeriod: saySpan(period.replace(' ~ ', ' - ')),
    labelNo: number,
  }
  return keysOf(facts)
    .filter((label) => facts[label])
    .map((label) => ({ label: say(label), value: facts[label] }))
}
