/** What a guest's code is, in words, and what can be done with it. */
import type { StaffMemberCoupon, StaffScanResolution } from '@/api/modules/staff'
import type { StaffTopupPackage } from '@/api/modules/staff-codes'
import { numberOf } from '@/utils/fields'
import { textsOf, type KeyPart } from '@/utils/i18n'
import { yuanText } from '@/utils/money'
import { percentOffOf } from '@/subjects/sales/percent-off'

const say = textsOf('staffVerifyPage')

export const CONSUME = 'stored_value_consume'
const TOP_UP = 'stored_value_topup'
/** The first of these that the server allows is done, whatever their order in its answer. */
const ACTIONS = [
  'coupon_verify',
  'benefit_verify',
  'redeem_verify',
  'combo_verify',
  'scene_verify',
  'activity_verify',
  'campus_pickup_verify',
]

const TYPES: Record<string, KeyPart<'staffVerifyPage', 'type'>> = {
  member_pass: 'MemberPass',
  coupon: 'Coupon',
  benefit: 'Benefit',
  redeem: 'Redeem',
  combo: 'Combo',
  scene: 'Scene',
  activity: 'Activity',
  device_pickup: 'DevicePickup',
  campus_pickup: 'CampusPickup',
}
const STATUSES: Record<string, { word: KeyPart<'staffVerifyPage', 'status'>; look: string }> = {
  available: { word: 'Available', look: 'is-good' },
  used: { word: 'Used', look: '' },
  expired: { word: 'Expired', look: 'is-warn' },
  blocked: { word: 'Blocked', look: 'is-bad' },
}

export const typeText = ({ type = '' }: StaffScanResolution) => say(`type${TYPES[type] ?? 'Unknown'}`)
export function statusTag({ status = '' }: StaffScanResolution) {
  const found = STATUSES[status]
  return found && { text: say(`status${found.word}`), look: found.look }
}

const allowed = ({ actions }: StaffScanResolution): string[] => (Array.isArray(actions) ? actions : [])

export const actionFor = (found: StaffScanResolution): string =>
  found.type === 'member_pass' ? CONSUME : (ACTIONS.find((action) => allowed(found).includes(action)) ?? '')

export const canTopUp = (found: StaffScanResolution) => found.type === 'member_pass' && allowed(found).includes(TOP_UP)

const OVER = ['used', 'expired', 'blocked']
/** A pass that has run out allows nothing, and says so itself. Not every server gives a good one a status, or names what is allowed. */
export const canConsume = (found: StaffScanResolution) =>
  found.type === 'member_pass' && (allowed(found).includes(CONSUME) || !OVER.includes(found.status ?? ''))

const ALL_BILLS = 'all'
/** What a charge can be for, where the guest owes something. */
export function purposes({ open_bills: bills = [] }: StaffScanResolution) {
  const dues = bills.map(({ id, type, place, due }) => ({
    id,
    name: say(type === 'meal' ? 'forMeal' : 'forVenue', { place }),
    note: say('stillDue', { amount: yuanText(due) }),
  }))
  const total = yuanText(bills.reduce((sum, { due }) => sum + due, 0))
  return [
    ...(dues.length > 1 ? [{ id: ALL_BILLS, name: say('forAll', { count: dues.length }), note: say('stillDue', { amount: total }) }] : []),
    ...dues,
    { id: '', name: say('forOther'), note: say('forOtherNote') },
  ]
}
export const billsIn = ({ open_bills: bills = [] }: StaffScanResolution, choice: string): string[] =>
  bills.map(({ id }) => id).filter((id) => choice === ALL_BILLS || choice === id)

/** What the coupon takes off, and when it does. */
export function couponLine({ type, discount_value, min_amount, expire_at }: StaffMemberCoupon): { worth: string; terms: string } {
  const isRate = type === 'percent' || type === 'discount'
  const least = numberOf(min_amount)
  const terms = least > 0 ? say('couponFrom', { amount: yuanText(least) }) : say('couponAlways')
  const until = expire_at ? say('couponUntil', { date: expire_at.slice(0, 10) }) : ''
  return {
    worth: isRate ? say('couponRate', { value: numberOf(discount_value), p: percentOffOf(discount_value) }) : yuanText(discount_value),
    terms: ` · ${terms}${until}`,
  }
}

/** One line of the choice, and what the guest pays and gets for it. */
export function packageWords({ id, name, pay_amount, principal_amount, bonus_amount, bonus_integral }: StaffTopupPackage) {
  const [bonus, eggs] = [numberOf(bonus_amount), numberOf(bonus_integral)]
  return {
    id: String(id),
    name: `${name || say('packageNumber', { id })}  ${yuanText(pay_amount)}`,
    note: [bonus > 0 && say('plusBonus', { amount: yuanText(bonus) }), eggs > 0 && say('plusEggs', { count: eggs })]
      .filter(Boolean)
      .join(' '),
    bill: [
      say('billPaid', { amount: yuanText(pay_amount) }),
      say('billPrincipal', { amount: yuanText(principal_amount) }),
      bonus > 0 && say('billBonus', { amount: yuanText(bonus) }),
      eggs > 0 && say('billEggs', { count: eggs }),
    ]
      .filter(Boolean)
      .join(say('billMark')),
  }
}
