/** Messages of a conversation as its page knows them, whatever way they came. */
import type { PrivateMessage } from '@/api/modules/private-chat'
import { cardView, isCard, packetState, type CardView, type PacketState } from '@/components/chat/kinds'
import { tokenizeEmoji, type EmojiSegment } from '@/utils/emoji'
import { numberIn, recordOf, textIn, textOf, type PlainRecord } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'
import { clockAt, clockText, daysBetween, parseServerTime, serverNow, twoDigits } from '@/utils/server-time'

export interface PrivateChatMessage {
  /** Below 0 until the server has given it a number. */
  id: number
  from: 'self' | 'other'
  msg_type: string
  content: string
  segs: EmojiSegment[]
  /** Of a card or a red packet. */
  extra: PlainRecord
  is_read: number
  created_at: string
  /** The one it was sent with. */
  key: string
  /** Of a message that the server has not taken yet. */
  state?: 'waiting' | 'failed'
}

export function readMessage(record: PrivateMessage): PrivateChatMessage {
  const { id, from, msg_type, content, extra_data, is_read, created_at, idempotency_key } = record
  return {
    id,
    from: from === 'self' ? 'self' : 'other',
    msg_type: msg_type || 'text',
    content: content ?? '',
    segs: tokenizeEmoji(content),
    extra: recordOf(extra_data),
    is_read: Number(is_read) || 0,
    created_at: created_at ?? '',
    key: idempotency_key ?? '',
  }
}

const looksOf = ({ from, is_read, content, extra }: PrivateChatMessage) => JSON.stringify([from, is_read, content, extra])

/** All of both, oldest first; of the same message the newer record counts. Unchanged messages give the same list back. */
export function mergeMessages(shown: PrivateChatMessage[], newer: PrivateChatMessage[]): PrivateChatMessage[] {
  const all = new Map(shown.map((message) => [message.id, message]))
  let isChanged = false
  for (const message of newer) {
    const knownMessage = all.get(message.id)
    if (knownMessage && looksOf(knownMessage) === looksOf(message)) continue
    all.set(message.id, message)
    isChanged = true
  }
  return isChanged ? [...all.values()].sort((one, other) => one.id - other.id) : shown
}

export function timeLabel(created_at: string, now = serverNow()): string {
  const time = parseServerTime(created_at)
  if (time === undefined) return created_at.slice(11, 16)
  const [clock, days] = [clockText(time), daysBetween(time, now)]
  if (days <= 0) return clock
  if (days === 1) return t('chatPage.yesterdayAt', { time: clock })
  const { month, day } = clockAt(time)
  return `${twoDigits(month)}-${twoDigits(day)} ${clock}`
}

const SILENCE = 5 * 60_000
/** Whether a time stands above a message: only where nobody wrote for a while. */
export function comesAfterSilence({ created_at }: PrivateChatMessage, before: PrivateChatMessage | undefined): boolean {
  if (!before) return true
  return (parseServerTime(created_at) ?? 0) - (parseServerTime(before.created_at) ?? 0) > SILENCE
}

/** Some servers send it as words with an amount. Coupons have an amount too. */
export const isPacket = ({ msg_type, extra }: PrivateChatMessage): boolean => !isCard(msg_type) && numberIn(extra, 'amount') > 0

const PACKET_LABELS: Record<PacketState, TextKey> = {
  claimed: 'chatPage.statusClaimed',
  expired: 'chatPage.statusExpired',
  pending: 'chatPage.statusClickClaim',
}
export function packetLabel({ from, extra }: Pick<PrivateChatMessage, 'from' | 'extra'>): string {
  const state = packetState(extra)
  return t(state === 'pending' && from === 'self' ? 'chatPage.statusAwaitClaim' : PACKET_LABELS[state])
}

export const senderName = ({ from, extra }: Pick<PrivateChatMessage, 'from' | 'extra'>, other: string): string =>
  textIn(extra, 'sender_name') || (from === 'self' ? t('chatPage.me') : textOf(other) || t('chatPage.otherParty'))

/** The name of a web page that has no other. Phones have no ready way to take an address apart. */
export function hostOf(address: string): string {
  const [, host] = /^https?:\/\/(?:[^/?#@]*@)?([^/?#:]+)/i.exec(address) ?? []
  return host ? host.replace(/^www\./i, '') : address.slice(0, 40)
}

/** A link that came without its card still has its address. */
export function cardOf({ msg_type, content, extra }: PrivateChatMessage): CardView {
  const card = cardView(extra)
  return msg_type === 'link' ? { ...card, url: card.url || content, title: card.title || hostOf(card.url || content) } : card
}
