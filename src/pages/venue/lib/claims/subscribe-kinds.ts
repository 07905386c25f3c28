/** What each kind of message brings, in the words of the card that asks for it. */
import { SUBSCRIBE_EVENT_TYPES } from '@/api/modules/subscribe'
import { t, type KeyPart } from '@/utils/i18n'

const { ORDER_PAID, TASK_REVIEW, INTEGRAL_EXPIRE, TRIAL_RESULT, LOGISTICS_UPDATE, COUPON_ARRIVED } = SUBSCRIBE_EVENT_TYPES

/** Names of texts, and an icon for each of the three things that one will hear of. */
const KINDS = new Map<string, { name: KeyPart<'subscribeGuide', '', '.title'>; icons: [string, string, string] }>([
  [ORDER_PAID, { name: 'order', icons: ['notification', 'truck', 'checkmarkempty'] }],
  [TASK_REVIEW, { name: 'task', icons: ['compose', 'eye', 'checkmarkempty'] }],
  [INTEGRAL_EXPIRE, { name: 'eggs', icons: ['star', 'warning', 'gift'] }],
  [TRIAL_RESULT, { name: 'trial', icons: ['paperplane', 'checkmarkempty', 'star'] }],
  [LOGISTICS_UPDATE, { name: 'parcel', icons: ['truck', 'navigate', 'home'] }],
  [COUPON_ARRIVED, { name: 'coupon', icons: ['ticket', 'timer', 'shop'] }],
])
const OTHER = { name: 'other', icons: ['notification', 'timer', 'checkmarkempty'] } as const

export interface Feature {
  icon: string
  text: string
}

export function subscribeKind(scene: string) {
  const { name, icons } = KINDS.get(scene) ?? OTHER
  return {
    title: t(`subscribeGuide.${name}.title`),
    subtitle: t(`subscribeGuide.${name}.subtitle`),
    features: ([1, 2, 3] as const).map((no): Feature => ({ icon: icons[no - 1]!, text: t(`subscribeGuide.${name}.feature${no}`) })),
    button: t(`subscribeGuide.${name}.button`),
  }
}
