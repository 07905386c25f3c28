/** Writing to a member, or to the people of a brand. They answer in its name, with the guest's and the brand's number. */
import type { privateChatApi } from '@/api/modules/private-chat'
import { looksWorn } from '../../products/props'
import { isBelowLeastLevel, LEAST_LEVEL } from '../../eggs/given-eggs'
import { REFUSED } from '@/api/codes'
import { brandById } from '../../brands/brands'
import {
  hasPeople,
  historyAt,
  messageAt,
  obstacleFor,
  remedyFor,
  seatAt,
  showingIn,
  writeMessage,
  writtenIn,
  type NewMessage,
  type Seat,
} from '../chat'
import { cardKind, cardsOf, thingOf } from '../chat-cards'
import { fillPacket, leftForPackets, openPacket, PACKET_HOURS } from '../chat-packets'
import { isCreator } from '../../creators/creators'
import { areFriends, isFollowing } from '../../friends/follows'
import { balanceOf } from '../../eggs/ledger'
import { memberById } from '../../members/members'
import { answers, defineFamily, refuse, type Call, type Database } from '../../family'

const MOST_WORDS = 500

export function seatOf({ db, memberId, input }: Call): Seat {
  return seatAt(db, memberId, { userId: input.integer('to_user_id', 0, 0), brandId: input.integer('merchant_id', 0, 0) })
}

/** How the other side shows itself. */
function facing(db: Database, { chat, side }: Seat) {
  if (chat.brand_id && !side) {
    const { name, logo } = brandById(db, chat.brand_id)
    return { nickname: name, avatar: logo, daren_status: 0 as const }
  }
  const { id, nickname, avatar } = memberById(db, side ? chat.member_id : chat.peer_id)
  return { nickname, avatar, daren_status: isCreator(db, id) ? (1 as const) : (0 as const) }
}

/** Between members nobody is led out of the app. */
const goesInto = ({ chat }: Seat, kind: string) => chat.brand_id > 0 || kind === 'text' || !!cardKind(kind)?.betweenMembers
const ownShowing = (seat: Seat, now: number) => showingIn(seat, { sender_id: seat.memberId, side: seat.side }, now)

/** Of a card only its number is taken: the rest is read from the thing itself. */
function wordsOf({ db, input, now }: Call, seat: Seat, kind: string): Pick<NewMessage, 'content' | 'extra'> {
  if (!goesInto(seat, kind)) refuse(REFUSED.badRequest, '不能发这种消息')
  if (kind === 'text') return { content: input.text('content', undefined, MOST_WORDS) }
  const extra = input.record('extra_data', {})
  if (kind !== 'link') return { content: '', extra: thingOf(db, kind, extra, ownShowing(seat, now)) }
  const url = input.text('content', undefined, MOST_WORDS)
  if (!/^https?:\/\/[^/\s]+/i.test(url)) refuse(REFUSED.badRequest, '链接要以 http:// 或 https:// 开头')
  const [title, desc] = [extra.title, extra.desc].map((words) => String(words ?? '').slice(0, MOST_WORDS))
  return { content: url, extra: { url, title, desc } }
}

const keyOf = ({ input }: Call) => input.text('idempotency_key', undefined, 200)

/** The people of a brand write in its name. */
function ownFace(db: Database, brandId: number) {
  const { name, logo } = brandById(db, brandId)
  return { own_name: name, own_avatar: logo }
}

export default defineFamily({
  spoken: { '/private-chat': 'permission_hint extra_data.desc list.desc' },
  routes: {
    'GET /private-chat/contact': answers<typeof privateChatApi.getPrivateContact>((call) => {
      const { db, memberId, now } = call
      const seat = seatOf(call)
      const { chat, side } = seat
      if (chat.brand_id && !side && !hasPeople(db, chat.brand_id)) refuse(REFUSED.notThere, '这家店还没有人回复私信')
      const { sent, replied } = writtenIn(db, seat)
      const obstacle = obstacleFor(db, seat)
      const otherId = side ? chat.member_id : chat.peer_id
      const { nickname, avatar, daren_status } = facing(db, seat)
      return {
        nickname,
        avatar,
        daren_status,
        ...(chat.brand_id && side && ownFace(db, chat.brand_id)),
        available_integral: leftForPackets(db, memberId, now),
        packet_hours: PACKET_HOURS,
        ...(isBelowLeastLevel(db, memberId) && { packets_from_level: LEAST_LEVEL }),
        effect: looksWorn(db, memberId).chat_effect,
        can_send: !obstacle,
        can_open: !obstacle || sent || replied,
        permission_hint: obstacle,
        remedy: remedyFor(obstacle),
        is_followed: isFollowing(db, memberId, 'member', otherId),
        is_mutual: areFriends(db, memberId, otherId),
        has_sent: sent,
        has_replied: replied,
        level_allowed: true,
      }
    }),
    'GET /private-chat/messages': answers<typeof privateChatApi.getPrivateHistory>((call) =>
      historyAt(call.db, seatOf(call), call.input.page(30), call.now),
    ),
    'GET /private-chat/cards': answers<typeof privateChatApi.getCards>((call) => {
      const [seat, type] = [seatOf(call), call.input.text('msg_type')]
      const kind = cardKind(type)
      if (!kind || !goesInto(seat, type)) return refuse(REFUSED.badRequest, '不能发这种消息')
      return { list: cardsOf(call.db, kind, ownShowing(seat, call.now)) }
    }),
    'POST /private-chat/messages': answers<typeof privateChatApi.sendPrivate>((call) => {
      const { db, input, now } = call
      const [seat, msg_type] = [seatOf(call), input.text('msg_type', 'text', 20)]
      const message = { ...wordsOf(call, seat, msg_type), msg_type, key: keyOf(call) }
      return messageAt(db, seat, writeMessage(db, seat, message, now), now)
    }),
    'POST /private-chat/red-packet': answers<typeof privateChatApi.sendRedPacket>((call) => {
      const { db, memberId, input, now } = call
      const seat = seatOf(call)
      const [amount, greeting] = [input.number('amount'), input.text('greeting', '', 50).trim()]
      const message = { msg_type: 'red_packet', content: greeting, key: keyOf(call) }
      const { nickname: to } = facing(db, seat)
      const id = writeMessage(db, seat, message, now, (id) => fillPacket(db, id, { memberId, amount, greeting, to }, now))
      return { ...messageAt(db, seat, id, now), balance: balanceOf(db, memberId) }
    }),
    'POST /private-chat/red-packet/:id/claim': answers<typeof privateChatApi.claimRedPacket>((call) => {
      const { db, memberId, input, now } = call
      const [seat, id] = [seatOf(call), input.id()]
      const { from, msg_type } = messageAt(db, seat, id, now)
      if (msg_type !== 'red_packet') refuse(REFUSED.notThere, '没有找到这个红包')
      if (from === 'self') refuse(REFUSED.nothingDue, '自己发的红包，等对方来领')
      // What guests give to a brand belongs to its owner, whoever opens it.
      const { brand_id } = seat.chat
      openPacket(db, id, (brand_id && seat.side && brandById(db, brand_id).owner_id) || memberId, facing(db, seat).nickname, now)
      return { ...messageAt(db, seat, id, now), balance: balanceOf(db, memberId) }
    }),
  },
})
