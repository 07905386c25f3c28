/** Messages of the service desk as its page shows them, whatever way they came. */
import type { ServiceMessageRecord } from '@/api/modules/customer-service'
import { pageOfCard } from '@/components/chat/cards'
import { cardView, packetState, type CardView } from '@/components/chat/kinds'
import { tokenizeEmoji, type EmojiSegment } from '@/utils/emoji'
import { isPlainObject, recordOf, textIn, type PlainRecord } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'

export interface ServiceChatMessage {
  id: number | string
  role: 'user' | 'brand'
  type: string
  content: string
  /** Of a card. */
  extra: PlainRecord | null
  is_read: number
  created_at: string
  segs: EmojiSegment[]
  /** The one that the member's message was sent with. */
  key: string
  /** Of a message that the server has not taken yet. */
  state?: 'waiting' | 'failed'
  /** Why not. */
  problem?: string
}

export function readServiceMessage(record: ServiceMessageRecord & { type?: string; extra?: unknown }): ServiceChatMessage {
  const { id, role, msg_type, content, extra_data, is_read, created_at, idempotency_key } = record
  const type = msg_type || record.type || 'text'
  const extra = recordOf(extra_data ?? record.extra)
  return {
    id,
    type,
    content: content ?? '',
    role: role === 'user' ? 'user' : 'brand',
    extra: Object.keys(extra).length ? extra : null,
    is_read: Number(is_read) || 0,
    created_at: created_at ?? '',
    segs: type === 'text' ? tokenizeEmoji(content) : [],
    key: idempotency_key ?? '',
  }
}

export const SERVICE_CARDS = [
  { kind: 'coupon', name: 'aiCustomerServicePage.sendTicket' },
  { kind: 'activity', name: 'aiCustomerServicePage.sendActivity' },
  { kind: 'trial', name: 'aiCustomerServicePage.sendTrial' },
  { kind: 'task', name: 'aiCustomerServicePage.sendTask' },
  { kind: 'exchange', name: 'aiCustomerServicePage.sendExchange' },
] as const

const LABELS = new Map<string, TextKey>([
  ['product', 'aiCustomerServicePage.cardProduct'],
  ['activity_goods', 'aiCustomerServicePage.cardTypeProduct'],
  ['coupon', 'aiCustomerServicePage.cardTypeCoupon'],
  ['activity', 'aiCustomerServicePage.cardTypeActivity'],
  ['trial', 'aiCustomerServicePage.cardTypeTrial'],
  ['task', 'aiCustomerServicePage.cardTypeTask'],
  ['exchange', 'aiCustomerServicePage.cardTypeExchange'],
])
/** What the app doesn't know looks like a link. */
export const cardKind = (type: string): string => (LABELS.has(type) || type === 'store' ? type : 'link')
export const cardLabel = (type: string): string => t(LABELS.get(type) ?? 'aiCustomerServicePage.cardTypeOther')

/** What the server says of it, else what it is worth and until when, or what kind it is. */
export function serviceCard({ type, extra }: Pick<ServiceChatMessage, 'type' | 'extra'>): CardView {
  const card = cardView(extra)
  const record = extra ?? {}
  const amount = textIn(record, 'amount')
  const worth = [card.note || (amount && t('aiCustomerServicePage.yuan', { n: amount })), textIn(record, 'expire_time').slice(0, 10)]
  return {
    ...card,
    title: card.title || cardLabel(type),
    note: type === 'coupon' ? worth.filter(Boolean).join(' · ') : card.note || textIn(record, 'type_label', 'activity_type', 'order_no'),
    url: card.url || pageOfCard(type, record),
  }
}

/** How far a store is; nothing where that is not known. */
export function storeDistance(extra: unknown): string {
  const metres = isPlainObject(extra) ? Number(extra.distance_m ?? 0) : 0
  if (!(metres > 0)) return ''
  return metres < 1000
    ? t('aiCustomerServicePage.metres', { n: metres })
    : t('aiCustomerServicePage.kilometres', { n: (metres / 1000).toFixed(1) })
}

const PACKETS = {
  claimed: 'aiCustomerServicePage.rpOpened',
  expired: 'aiCustomerServicePage.rpExpired',
  pending: 'aiCustomerServicePage.rpClaim',
} as const
export const packetLabel = (extra: unknown): string => t(PACKETS[packetState(extra)])
