/** What people can send each other besides words, and how it is shown. */
import { type TextKey, type TextKeys } from '@/utils/i18n'
import type { PacketFacts } from '@/api/modules/private-chat'
import { numberIn, textIn, type PlainRecord, type Foreign } from '@/utils/fields'
import { saySpan } from '@/utils/say-time'
import { serverNow } from '@/utils/server-time'
import './texts'

export interface CardKind {
  kind: string
  /** Key of its name. */
  name: TextKey
  icon: string
  /** Between two members, and not only with a brand. */
  withMembers: boolean
  gradient: [from: string, to: string]
}

const kindOf = (
  kind: string,
  name: TextKeys['chatPage'],
  icon: string,
  withMembers: boolean,
  ...gradient: CardKind['gradient']
): CardKind => ({
  kind,
  name: `chatPage.${name}`,
  icon,
  withMembers,
  gradient,
})

/** In the order of the panel. */
export const CHAT_CARD_KINDS: CardKind[] = [
  kindOf('red_packet', 'typeRedPacket', 'wallet-filled', true, '#FB7185', '#E11D48'),
  kindOf('coupon', 'typeCoupon', 'ticket', true, '#FBBF24', '#D97706'),
  kindOf('trial', 'typeTrial', 'gift-filled', false, '#22D3EE', '#0891B2'),
  kindOf('activity_goods', 'typeGoods', 'shop-filled', false, '#FF8A3D', '#F43F5E'),
  kindOf('exchange', 'typeExchange', 'package', true, '#34D399', '#059669'),
  kindOf('activity', 'typeActivity', 'flag-filled', true, '#FB923C', '#EA580C'),
  kindOf('task', 'typeTask', 'task-filled', true, '#60A5FA', '#2563EB'),
  kindOf('link', 'typeLink', 'link', false, '#94A3B8', '#64748B'),
]

export interface CardStyle extends Pick<CardKind, 'name' | 'icon' | 'gradient'> {
  accent: string
  light: string
}
const styleOf = (kind: string, accent: string, light: string): CardStyle => ({
  ...CHAT_CARD_KINDS.find((entry) => entry.kind === kind)!,
  accent,
  light,
})

export const CHAT_CARD_STYLES: Record<string, CardStyle> = {
  coupon: styleOf('coupon', '#D97706', '#FDF1DC'),
  trial: styleOf('trial', '#0891B2', '#DFF6FA'),
  goods: styleOf('activity_goods', '#F43F5E', '#FDE7EA'),
  exchange: styleOf('exchange', '#059669', '#E5F9EF'),
  activity: styleOf('activity', '#EA580C', '#FDEBE0'),
  task: styleOf('task', '#2563EB', '#E3ECFE'),
}
const GOODS = ['activity_goods', 'product']

export const cardStyle = (kind: string): CardStyle =>
  (GOODS.includes(kind) ? CHAT_CARD_STYLES.goods : CHAT_CARD_STYLES[kind]) ?? CHAT_CARD_STYLES.exchange!

/** Whether a message shows a thing, and is neither words nor a red packet. */
export const isCard = (kind: string): boolean => ['store', ...GOODS, ...Object.keys(CHAT_CARD_STYLES), 'link'].includes(kind)

const STORE = { name: 'chatPage.typeLink', icon: 'location-filled', accent: '#4F46E5' } as const

export function cardLook(kind: string): Pick<CardStyle, 'name' | 'icon' | 'accent'> {
  if (kind === 'store') return STORE
  const link = CHAT_CARD_KINDS.find((entry) => entry.kind === 'link')!
  return kind === 'link' ? { ...link, accent: link.gradient[1] } : cardStyle(kind)
}

/** A card as its bubble and its row show it, read from whatever names its kind has. */
export interface CardView {
  id: number
  title: string
  note: string
  image: string
  /** The page or web page that it leads to; empty where there is none. */
  url: string
  /** What it costs, in gold eggs and money; what a task brings. */
  eggs: number
  cash: number
  reward: number
}

export function cardView(extra: unknown): CardView {
  const record = (extra ?? {}) as PlainRecord
  return {
    id: numberIn(record, 'id'),
    title: textIn(record, 'title', 'name', 'product_name'),
    note: saySpan(textIn(record, 'desc', 'subtitle')),
    image: textIn(record, 'image', 'cover', 'product_image'),
    url: textIn(record, 'url'),
    eggs: numberIn(record, 'integral', 'points'),
    cash: numberIn(record, 'cash_price'),
    reward: numberIn(record, 'reward_points'),
  }
}

export type PacketState = 'pending' | 'claimed' | 'expired'

/** `expire_time` counts seconds; 0 is no end. */
export function packetState(extra: unknown, now = serverNow()): PacketState {
  const record: Foreign<PacketFacts> = extra ?? {}
  const [status, end] = [textIn(record, 'status') || 'pending', numberIn(record, 'expire_time') * 1000]
  if (status === 'opened') return 'claimed'
  return status === 'expired' || (end > 0 && end < now) ? 'expired' : 'pending'
}
