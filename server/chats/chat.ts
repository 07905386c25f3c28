/**
 * Conversations between two members, or between a member and a brand, in whose name its people write. Each is one row,
 * whoever began it, and has one notice for each reader, which goes with its newest message.
 */
import type { PrivateMessage } from '@/api/modules/private-chat'
import { REFUSED } from '@/api/codes'
import { defineFamily, refuse, type Database, type PageWish, type RowOf } from '../family'
import { chatRows } from '../samples/chats'
import { timeText } from '../time'
import { brandById } from '../brands/brands'
import type { Showing } from '../messages/card-kind'
import { cardKind, readCard } from './chat-cards'
import { packetFacts } from './chat-packets'
import { areFriends, isFollowing } from '../friends/follows'
import { memberById } from '../members/members'
import { dropNotices, notify } from '../messages/notifications'
import { jobsOf } from '../staff/staff'
import { hasBlocked } from '../friends/blocks'

interface Chat extends RowOf<typeof TABLES, 'chat'> {
  /** 0 until somebody has written. */
  id: number
  /** Of two members the one with the smaller number; with a brand its guest. */
  member_id: number
  /** The other member, or 0. */
  peer_id: number
}

/** Where somebody sits in a conversation. */
export interface Seat {
  chat: Chat
  memberId: number
  /** 1 for the other member, and for the people of a brand. */
  side: 0 | 1
}

interface Row extends RowOf<typeof TABLES, 'chat_message'> {
  /** 0 for what a brand's service desk says by itself. */
  sender_id: number
  side: 0 | 1
}

const MOST_A_MINUTE = 60

const runs = (db: Database, memberId: number, brandId: number) =>
  jobsOf(db, memberId).some(({ brand_id, role }) => brand_id === brandId && (role === 'owner' || role === 'admin'))

/** Whose phones ring for a brand. */
const peopleOf = (db: Database, brandId: number): number[] =>
  db
    .all<{ id: number }>(
      `SELECT m.id FROM member m WHERE m.disabled_at IS NULL AND (m.id = (SELECT owner_id FROM brand WHERE id = :brandId)
        OR m.id IN (SELECT member_id FROM brand_staff WHERE brand_id = :brandId AND role = 'admin'))`,
      { brandId },
    )
    .map(({ id }) => id)

/** Nobody answers at brands that nobody runs. */
export const hasPeople = (db: Database, brandId: number): boolean => peopleOf(db, brandId).length > 0

/** `userId` alone is a member; with a brand it is that brand's guest, and the brand's people ask. */
export function seatAt(db: Database, memberId: number, { userId = 0, brandId = 0 }: { userId?: number; brandId?: number }): Seat {
  if (!userId && !brandId) refuse(REFUSED.badRequest, '还没有选择和谁聊')
  if (brandId) brandById(db, brandId)
  if (userId) memberById(db, userId)
  if (brandId && runs(db, memberId, brandId) !== userId > 0) refuse(REFUSED.barred, userId ? '你不在这家店工作' : '这是你自己的店')
  if (userId === memberId) refuse(REFUSED.badRequest, '不能和自己聊')
  const [member_id, peer_id] = brandId ? [userId || memberId, 0] : [Math.min(memberId, userId), Math.max(memberId, userId)]
  const between = { member_id, peer_id, brand_id: brandId }
  const chat = db.one<Chat>('SELECT * FROM chat WHERE member_id = :member_id AND peer_id = :peer_id AND brand_id = :brand_id', between)
  return { chat: chat ?? { id: 0, ...between }, memberId, side: member_id === memberId ? 0 : 1 }
}

/** Who has written at all. */
export function writtenIn(db: Database, { chat, side }: Seat): { sent: boolean; replied: boolean } {
  const sides = db
    .all<{ side: number }>('SELECT DISTINCT side FROM chat_message WHERE chat_id = :id', { id: chat.id })
    .map((row) => row.side)
  return { sent: sides.includes(side), replied: sides.includes(1 - side) }
}

const UNBLOCK_FIRST = '你屏蔽了 TA，先解除屏蔽'
const FOLLOW_FIRST = '关注 TA 以后可以发一条消息'
/** What this person can do about an obstacle. */
export const remedyFor = (obstacle: string) => (obstacle === UNBLOCK_FIRST ? 'unblock' : obstacle === FOLLOW_FIRST ? 'follow' : '')

/** Why this person can't write now; nothing where they can. */
export function obstacleFor(db: Database, seat: Seat): string {
  const { chat, memberId, side } = seat
  const { sent, replied } = writtenIn(db, seat)
  if (chat.brand_id && !side) return hasPeople(db, chat.brand_id) ? '' : '这家店还没有人回复私信'
  const otherId = chat.brand_id || side ? chat.member_id : chat.peer_id
  if (memberById(db, otherId).disabled_at) return '对方的账号已注销'
  if (chat.brand_id) return replied ? '' : '顾客写来以后才能回复'
  if (hasBlocked(db, memberId, otherId)) return UNBLOCK_FIRST
  if (hasBlocked(db, otherId, memberId)) return 'TA 现在不收私信'
  if (replied || areFriends(db, memberId, otherId)) return ''
  if (!isFollowing(db, memberId, 'member', otherId)) return FOLLOW_FIRST
  return sent ? '等 TA 回复以后再接着聊' : ''
}

/** Whom a card shows itself to, and who shows it. */
export const showingIn = ({ chat, memberId }: Seat, by: Pick<Row, 'sender_id' | 'side'>, now: number): Showing => ({
  senderId: by.sender_id,
  viewerId: memberId,
  now,
  brandId: chat.brand_id,
  asBrand: chat.brand_id > 0 && by.side === 1,
})

const recordFor =
  (db: Database, seat: Seat, now: number) =>
  (row: Row): PrivateMessage => {
    const { id, msg_type, content, side, read_at, created_at } = row
    const extra = JSON.parse(row.extra) as Record<string, unknown>
    const card = cardKind(msg_type)
    return {
      id,
      msg_type,
      content,
      from: side === seat.side ? 'self' : 'other',
      extra_data:
        msg_type === 'red_packet' ? packetFacts(db, id, now) : card ? readCard(db, card, extra, showingIn(seat, row, now)) : extra,
      is_read: read_at ? 1 : 0,
      created_at: timeText(created_at),
      // An app that never got the answer learns here that the message has come.
      ...(row.sender_id === seat.memberId && { idempotency_key: row.request_key }),
    }
  }

export function messageAt(db: Database, seat: Seat, id: number, now: number): PrivateMessage {
  const row = db.one<Row>('SELECT * FROM chat_message WHERE id = :id AND chat_id = :chatId', { id, chatId: seat.chat.id })
  return recordFor(db, seat, now)(row ?? refuse(REFUSED.notThere, '没有找到这条消息'))
}

/** Page 1 holds the newest, each page the oldest first. Whoever reads them has read them. */
export function historyAt(db: Database, seat: Seat, { page, size, offset }: PageWish, now: number) {
  const { chat, side, memberId } = seat
  const total = db.value<number>('SELECT COUNT(*) FROM chat_message WHERE chat_id = :id', { id: chat.id })!
  const rows = db.all<Row>('SELECT * FROM chat_message WHERE chat_id = :id ORDER BY id DESC LIMIT :size OFFSET :offset', {
    id: chat.id,
    size,
    offset,
  })
  if (page === 1 && rows.length) {
    db.run('UPDATE chat_message SET read_at = :now WHERE chat_id = :id AND side <> :side AND read_at IS NULL', { id: chat.id, side, now })
    db.run(
      "UPDATE notification SET read_at = :now WHERE member_id = :memberId AND biz_type = 'chat' AND biz_id = :id AND read_at IS NULL",
      { id: chat.id, memberId, now },
    )
  }
  return { list: rows.map(recordFor(db, seat, now)).reverse(), total }
}

export interface NewMessage {
  msg_type: string
  content: string
  extra?: object
  /** Sent again under the same key, a message stands there once, also after days. */
  key: string
  /** To the brand's service desk, which always listens, and calls the people itself. */
  toDesk?: boolean
}

/** Returns its number. `also` runs with it, where the message is new. */
export function writeMessage(db: Database, seat: Seat, message: NewMessage, now: number, also?: (id: number) => void): number {
  const { memberId, side } = seat
  return db.transaction(() => {
    const { msg_type, content, extra = {}, key, toDesk } = message
    const sentMessage = db.one<Row>('SELECT * FROM chat_message WHERE sender_id = :memberId AND request_key = :key', { memberId, key })
    if (sentMessage) return sentMessage.chat_id === seat.chat.id ? sentMessage.id : refuse(REFUSED.badRequest, '这条消息已经发给了别人')
    const obstacle = !toDesk && obstacleFor(db, seat)
    if (obstacle) refuse(REFUSED.barred, obstacle)
    const count = db.value<number>('SELECT COUNT(*) FROM chat_message WHERE sender_id = :memberId AND created_at > :since', {
      memberId,
      since: now - 60_000,
    })!
    if (count >= MOST_A_MINUTE) refuse(REFUSED.tooFast, '发得太快了，歇一会儿再发')
    seat.chat.id ||= openChat(db, seat.chat)
    const id = db.insert('chat_message', {
      chat_id: seat.chat.id,
      sender_id: memberId,
      side,
      msg_type,
      content,
      extra,
      request_key: key,
      created_at: now,
    })
    also?.(id)
    if (!toDesk) tell(db, seat, { msg_type, content }, now)
    listForSender(db, seat, { msg_type, content }, toDesk, now)
    return id
  })
}

/** What the desk says by itself. It rings nobody: whoever asked is there. */
export const answerAtDesk = (db: Database, { chat }: Seat, content: string, question: number, now: number): number =>
  db.insert('chat_message', {
    chat_id: chat.id,
    sender_id: 0,
    side: 1,
    msg_type: 'text',
    content,
    request_key: `answer:${question}`,
    created_at: now,
  })

export const openChat = (db: Database, { member_id, peer_id, brand_id }: Chat): number =>
  db.insert('chat', { member_id, peer_id, brand_id })

const NAMES: Record<string, string> = { red_packet: '金蛋红包', link: '链接' }

type Words = Pick<NewMessage, 'msg_type' | 'content'>
function wordsOf({ msg_type, content }: Words): string {
  const name = NAMES[msg_type] ?? cardKind(msg_type)?.name
  return [name && `[${name}]`, (msg_type === 'text' || msg_type === 'red_packet') && content.slice(0, 60)].filter(Boolean).join(' ')
}

/** Among the messages of those who sit on `side`: whom they talk with, and where. Whoever runs a shop may know its guests as friends, too. */
function lookFrom(db: Database, { member_id, peer_id, brand_id }: Chat, side: 0 | 1) {
  const shop = brand_id ? brandById(db, brand_id).name : ''
  const otherId = side ? member_id : peer_id
  const query = [otherId && `to_user_id=${otherId}`, brand_id && `merchant_id=${brand_id}`].filter(Boolean).join('&')
  return {
    title: [otherId && memberById(db, otherId).nickname, shop].filter(Boolean).join(' · '),
    route: `/pages/social/chat/index?${query}`,
  }
}

const dropNotice = (db: Database, memberId: number, chatId: number) =>
  db.run("DELETE FROM notification WHERE member_id = :memberId AND biz_type = 'chat' AND biz_id = :chatId", { memberId, chatId })

/** Whoever writes finds the conversation again among their own messages. */
function listForSender(db: Database, { chat, side, memberId }: Seat, message: Words, toDesk: boolean | undefined, now: number): void {
  const { id, brand_id } = chat
  dropNotice(db, memberId, id)
  db.insert('notification', {
    member_id: memberId,
    category: 'chat',
    biz_type: 'chat',
    biz_id: id,
    ...lookFrom(db, chat, side),
    ...(toDesk && { route: `/pages/ai/customer-service/index?brand_id=${brand_id}&merchant_id=${brand_id}` }),
    content: `我：${wordsOf(message)}`,
    read_at: now,
    created_at: now,
  })
}

/** The other side reads the newest words among their messages, once for the whole conversation. */
export function tell(db: Database, { chat, side, memberId }: Seat, message: Words, now: number): void {
  const { id, member_id, peer_id, brand_id } = chat
  const look = lookFrom(db, chat, side ? 0 : 1)
  for (const reader of side ? [member_id] : brand_id ? peopleOf(db, brand_id) : [peer_id]) {
    dropNotice(db, reader, id)
    notify(db, reader, { ...look, category: 'chat', content: wordsOf(message), bizType: 'chat', bizId: id, from: memberId }, now)
  }
}

/** Whoever leaves takes their words along, and what a service desk told them about their orders. */
function forgetChats(db: Database, memberId: number): void {
  db.run(
    `UPDATE chat_message SET content = '', extra = '{}' WHERE sender_id = :memberId
      OR (sender_id = 0 AND chat_id IN (SELECT id FROM chat WHERE member_id = :memberId AND brand_id > 0))`,
    { memberId },
  )
  dropNotices(db, 'chat', 'SELECT id FROM chat WHERE :memberId IN (member_id, peer_id)', { memberId })
  // What they wrote for a shop last is quoted among the guest's messages.
  db.run("UPDATE notification SET content = '', from_id = 0 WHERE biz_type = 'chat' AND from_id = :memberId", { memberId })
}

const TABLES = `
  CREATE TABLE chat (
    id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, peer_id INTEGER NOT NULL, brand_id INTEGER NOT NULL, UNIQUE (member_id, peer_id, brand_id));
  CREATE TABLE chat_message (
    id INTEGER PRIMARY KEY AUTOINCREMENT, chat_id INTEGER NOT NULL, sender_id INTEGER NOT NULL, side INTEGER NOT NULL, msg_type TEXT NOT NULL,
    content TEXT NOT NULL, extra TEXT NOT NULL DEFAULT '{}', request_key TEXT NOT NULL DEFAULT '', read_at INTEGER, created_at INTEGER NOT NULL);
  CREATE INDEX chat_message_chat ON chat_message (chat_id, id);
  CREATE INDEX chat_message_sender ON chat_message (sender_id, created_at);
  CREATE UNIQUE INDEX chat_message_key ON chat_message (sender_id, request_key) WHERE request_key <> '';
`

export default defineFamily({
  noticeKinds: [{ category: 'chat', type: 'chat', name: '私信', note: '好友和商家发来的消息', place: 10 }],
  tables: TABLES,
  personal: {
    // The other side keeps its own words.
    chat: 'keep',
    chat_message: forgetChats,
  },
  firstData: chatRows,
})
