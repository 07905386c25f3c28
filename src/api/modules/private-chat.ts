import type { PropLook } from '@/subjects/eggs/prop-kinds'
import type { Flag, Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** A member, or a brand. The people of a brand name both: they answer that member in the brand's name. */
export interface PrivateTarget {
  to_user_id?: Id
  merchant_id?: Id
}

/** Whoever the member wants to write to, and whether they may. */
export interface PrivateContact {
  nickname?: string
  avatar?: string
  /** How the member shows here: the people of a brand write in its name. */
  own_name?: string
  own_avatar?: string
  /** 1 for a creator. */
  daren_status?: number
  user_daren_status?: number
  /** How many gold eggs the member may still put into red packets. */
  available_integral?: number
  /** So long a packet waits for being opened, and then comes back. */
  packet_hours?: number
  /** Only for members below it, who may send none yet. */
  packets_from_level?: number
  /** What the member's own messages bring with them. */
  effect?: PropLook
  can_open?: Flag
  can_send?: Flag
  /** Why not. */
  permission_hint?: string
  /** What the member can do about it. */
  remedy?: 'follow' | 'unblock' | ''
  is_followed?: Flag
  is_mutual?: Flag
  has_sent?: Flag
  has_replied?: Flag
  level_allowed?: Flag
}

export interface PacketFacts {
  amount: number
  greeting?: string
  /** "pending", "opened" or "expired". */
  status?: string
  /** In seconds since 1970. */
  expire_time?: number
}

/** A thing that somebody shows; without a name when it is gone. Each kind has fields of its own. */
export interface ChatCard {
  id: number
  name?: string
  title?: string
  desc?: string
  /** The page or web page that it leads to. */
  url?: string
  [field: string]: unknown
}

export interface PrivateMessage {
  id: number
  /** "self" for the member's own. */
  from?: string
  msg_type?: string
  content?: string
  /** Of a card or a red packet; an object or its JSON text. */
  extra_data?: ChatCard | PacketFacts | Record<string, unknown> | string | null
  is_read?: number
  created_at?: string
  /** Of the member's own: the key that it was sent with. */
  idempotency_key?: string
}

/** With what the member has after it. */
export interface PacketAnswer extends PrivateMessage {
  balance: number
}

interface Keyed {
  /** Sent again under its old key, a message stands there once. */
  idempotency_key: string
}

/** The page shows that something is on its way, and says why it did not get there. */
const send = <Answer,>(url: string, data: object, isSettled?: () => boolean) =>
  requestClient.request<Answer>({ url, method: 'POST', data, showLoading: false, silentBizError: true, isSettled })

/** Messages between two members, or a member and a brand. */
export const privateChatApi = {
  /** `isQuiet` for a page that says by itself what is wrong, and asks again and again. */
  getPrivateContact: (target: PrivateTarget, isQuiet = false) =>
    requestClient.request<PrivateContact | null>({
      url: '/private-chat/contact',
      data: target,
      ...(isQuiet && { silentBizError: true, silentFail: true }),
    }),
  /** Page 1 holds the newest, each page the oldest first. */
  getPrivateHistory: (query: PrivateTarget & { page: number; limit: number }) =>
    requestClient.request<{ list: PrivateMessage[]; total: number }>({
      url: '/private-chat/messages',
      data: query,
      showLoading: false,
      // It is asked every few seconds.
      silent401: true,
      silentBizError: true,
      silentFail: true,
    }),
  /** What the member can show in this conversation. */
  getCards: (query: PrivateTarget & { msg_type: string }) => requestClient.get<{ list: ChatCard[] }>('/private-chat/cards', query),
  sendPrivate: (body: PrivateTarget & Keyed & { msg_type: string; content?: string; extra_data?: object }, isSettled?: () => boolean) =>
    send<PrivateMessage>('/private-chat/messages', body, isSettled),
  sendRedPacket: (body: PrivateTarget & Keyed & { amount: number; greeting: string }) =>
    send<PacketAnswer>('/private-chat/red-packet', body),
  claimRedPacket: (id: Id, target: PrivateTarget) => send<PacketAnswer>(encodePath`/private-chat/red-packet/${id}/claim`, target),
}
