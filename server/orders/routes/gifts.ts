/** What members buy for a friend. The order tells how far a gift has come; what is written on its card is kept here. */
import type { exchangeApi } from '@/api/modules/exchange'
import { REFUSED } from '@/api/codes'
import { GIFT_STATUS } from '@/api/codes/exchange'
import { ORDER } from '@/api/codes/order'
import { isReceiverPhone } from '@/utils/phone'
import { answers, defineFamily, listPage, refuse, type Call, type Database } from '../../family'
import { isReserved, memberById } from '../../members/members'
import { dropNotices, notify } from '../../messages/notifications'
import { orderStatusText } from '../order-record'
import { GIFT, GIFT_LIFE, orderOnce, type Order } from '../order'
import { claimGift } from '../handing-over'
import { parcelOf } from '../parcels'
import { skusOf } from '../../products/products'
import { answerOnce } from '../../eggs/requests'
import { wrapGift } from '../wrapped-gifts'
import { fen, yuan } from '@/utils/money'
import { SAMPLE_GIFTS, SAMPLE_ORDERS } from '../../samples/orders'
import { obstacle } from '../../refusal'
import { HOUR, timeText } from '../../time'
import { hasBlocked } from '../../friends/blocks'

const COVERS = [
  { id: 'cv1', name: '生日快乐', bg: '#F0850B' },
  { id: 'cv2', name: '一切顺利', bg: '#4B7BE5' },
  { id: 'cv3', name: '想你啦', bg: '#E05B84' },
  { id: 'cv4', name: '谢谢你', bg: '#2E9E72' },
]
const BLESSINGS = ['辛苦啦，记得好好照顾自己', '生日快乐，愿你天天开心', '谢谢你一直都在', '看到它就想起了你']
const REMIND_PAUSE = HOUR

interface Gift extends Order {
  order_id: number
  token: string
  cover: string
  blessing: string
  sender_name: string
  /** The friend who opened the card last, and in the end the one who took the gift. */
  receiver_id: number | null
  /** When the card went out; `sent_at` is the parcel's. */
  card_sent_at: number | null
  reminded_at: number | null
  claimed_at: number | null
}

/** What was not paid for in time was never a gift. */
const GIFTS = `SELECT g.*, o.*, g.sent_at AS card_sent_at FROM gift g
  JOIN purchase o ON o.id = g.order_id AND (o.paid_at IS NOT NULL OR o.status = ${ORDER.unpaid})`

const giftBy = (db: Database, token: string): Gift =>
  db.one<Gift>(`${GIFTS} WHERE g.token = :token`, { token }) ?? refuse(REFUSED.orderMissing, '礼物不存在')

function giftOf({ db, input, memberId }: Call): Gift {
  const gift = giftBy(db, input.text('token'))
  return gift.payer_id === memberId ? gift : refuse(REFUSED.orderMissing, '礼物不存在')
}

function statusOf({ gift, status }: Gift): number {
  if (gift === GIFT.claimed) return GIFT_STATUS.claimed
  return status === ORDER.cancelled ? GIFT_STATUS.returned : status === ORDER.unpaid ? GIFT_STATUS.unpaid : GIFT_STATUS.waiting
}

function statusText(db: Database, gift: Gift): string {
  switch (statusOf(gift)) {
    case GIFT_STATUS.waiting:
      return '等待好友收下'
    case GIFT_STATUS.returned:
      return '已退回'
    default:
      return orderStatusText(db, gift)
  }
}

const momentText = (moment: number | null) => (moment ? timeText(moment) : '')
const orderTypeOf = ({ source }: Order) => (source === 'merchant' ? 'merchant' : 'exchange')

function progress(db: Database, gift: Gift, readerId: number | undefined, now: number) {
  const status = statusOf(gift)
  const isTheirs = readerId !== undefined && [gift.payer_id, gift.member_id].includes(readerId)
  const parcel = isTheirs && parcelOf(gift, now)
  return {
    status,
    status_text: statusText(db, gift),
    remain_seconds: status === GIFT_STATUS.waiting ? Math.max(0, Math.ceil((gift.paid_at! + GIFT_LIFE - now) / 1000)) : 0,
    claimed_at: momentText(gift.claimed_at),
    ...(status === GIFT_STATUS.claimed && (gift.status === ORDER.cancelled || gift.status === ORDER.refunded) && { is_undone: true }),
    // Without the address: both sides may know how far it is.
    ...(parcel && { parcel: { company: parcel.company, tracking_number: parcel.tracking_number, latest_status: parcel.latest_status } }),
  }
}

/** Only a friend who has opened the card can be reached, and not every minute. */
function checkReminder(db: Database, gift: Gift, now: number): number {
  if (statusOf(gift) !== GIFT_STATUS.waiting) refuse(REFUSED.notNow, '这份礼物现在不用提醒')
  if (gift.reminded_at && gift.reminded_at + REMIND_PAUSE > now) refuse(REFUSED.notNow, '刚刚提醒过，过一会儿再试')
  if (gift.receiver_id && hasBlocked(db, gift.receiver_id, gift.payer_id)) refuse(REFUSED.notNow, '暂时不能提醒 TA')
  return gift.receiver_id ?? refuse(REFUSED.notNow, gift.card_sent_at ? '好友还没有打开卡片，再分享一次吧' : '先把礼物卡片发给好友吧')
}

/** Nobody but the giver learns what a gift has cost. */
const paidBy = ({ payer_id, points, cash }: Gift, readerId: number | undefined) =>
  payer_id === readerId && { amount: { points, cash: yuan(cash) } }

const listed =
  ({ db, memberId, now }: Call) =>
  (gift: Gift) => ({
    id: gift.id,
    order_type: orderTypeOf(gift),
    gift_token: gift.token,
    product_name: gift.name,
    product_image: gift.image,
    sku_text: gift.sku_name,
    sender_name: gift.sender_name,
    // Of whoever has only looked at the card the giver learns that there is somebody, not who.
    ...(gift.gift === GIFT.claimed
      ? { receiver_id: gift.member_id, receiver_name: memberById(db, gift.member_id).nickname }
      : gift.receiver_id && { receiver_id: true as const }),
    ...progress(db, gift, memberId, now),
    ...paidBy(gift, memberId),
    created_at: timeText(gift.created_at),
  })

export default defineFamily({
  tables: `CREATE TABLE gift (
    order_id INTEGER PRIMARY KEY, token TEXT NOT NULL UNIQUE, cover TEXT NOT NULL, blessing TEXT NOT NULL, sender_name TEXT NOT NULL,
    receiver_id INTEGER, sent_at INTEGER, reminded_at INTEGER, claimed_at INTEGER);`,
  personal: {
    gift: (db, memberId) =>
      void db.run("UPDATE gift SET sender_name = '' WHERE order_id IN (SELECT id FROM purchase WHERE payer_id = :memberId)", { memberId }),
  },
  // Whoever knows the token may take a gift, so none that everybody knows leaves the workshop.
  firstData: (now, mode) => ({
    gift:
      mode === 'production'
        ? []
        : SAMPLE_GIFTS.map(({ order, token, cover, blessing, signature }) => {
            const [, , , , , hours, friend] = SAMPLE_ORDERS.find(([id]) => id === order)!
            const paidAt = now - hours * HOUR
            return {
              order_id: order,
              token,
              cover,
              blessing,
              sender_name: signature,
              receiver_id: friend || null,
              sent_at: paidAt,
              claimed_at: friend ? paidAt + HOUR : null,
            }
          }),
  }),
  spoken: { '/exchanges/gifts/config': 'covers.name blessing_presets', '/exchanges/gifts': 'company latest_status remind_block_reason' },
  routes: {
    'GET /exchanges/gifts/config': answers<typeof exchangeApi.getGiftConfig>(() => ({
      covers: COVERS,
      blessing_presets: BLESSINGS,
      expire_hours: GIFT_LIFE / HOUR,
    })),

    'POST /exchanges/gifts': answers<typeof exchangeApi.createGift>((call) =>
      orderOnce(call, () => {
        const { db, input, memberId, now } = call
        const card = {
          cover: input.oneOf(
            'cover',
            COVERS.map(({ id }) => id),
          ),
          blessing: input.text('blessing', undefined, 40),
          sender_name: input.text('sender_name', '', 12),
        }
        if (isReserved(card.sender_name)) refuse(REFUSED.badEntry, '这个昵称不能用，换一个吧')
        // The page names the groups it chose from where a key would stand, so the choice itself counts.
        const line = { productId: input.id('product_id'), quantity: 1, skuName: input.text('sku_name', '') }
        const shown = {
          usePoints: input.has('use_points') ? input.integer('use_points', undefined, 0) : undefined,
          shownCash: input.has('cash_amount') ? fen(input.number('cash_amount')) : undefined,
        }
        const { order, token } = wrapGift(db, memberId, line, card, now, shown)
        return { order_id: order.id, order_type: orderTypeOf(order), gift_token: token }
      }),
    ),

    /** Friends open the card before they are members. */
    'GET /exchanges/gifts/:token': answers<typeof exchangeApi.getGiftCard>(({ db, input, visitorId, now }) => {
      const gift = giftBy(db, input.text('token'))
      const is_owner = gift.payer_id === visitorId
      if (visitorId && !is_owner && statusOf(gift) === GIFT_STATUS.waiting)
        db.run('UPDATE gift SET receiver_id = :visitorId WHERE order_id = :id', { visitorId, id: gift.id })
      return {
        ...progress(db, gift, visitorId, now),
        expire_hours: GIFT_LIFE / HOUR,
        is_owner,
        ...(is_owner && { remind_block_reason: obstacle(() => checkReminder(db, gift, now)) }),
        is_receiver: gift.gift === GIFT.claimed && gift.member_id === visitorId,
        cover: gift.cover,
        blessing: gift.blessing,
        sender_name: gift.sender_name,
        product: {
          id: gift.product_id,
          name: gift.name,
          image: gift.image,
          sku_text: gift.sku_name,
          source: gift.source,
          can_swap: skusOf(db, gift.product_id).length > 1,
        },
        paid_at: momentText(gift.paid_at),
        // Until it is taken it is the giver's to pay, then the friend's to follow.
        ...(gift.member_id === visitorId && { order_id: gift.id, order_type: orderTypeOf(gift) }),
        ...paidBy(gift, visitorId),
      }
    }),

    'POST /exchanges/gifts/:token/claim': answers<typeof exchangeApi.claimGift>((call) =>
      answerOnce(call, () => {
        const { db, input, memberId, now } = call
        const gift = giftBy(db, input.text('token'))
        // The form is filled in from the address book: what that takes is taken here.
        const receiver = {
          consignee: input.text('consignee_name', undefined, 30),
          phone: input.text('consignee_phone'),
          full_address: input.text('consignee_address', undefined, 200),
        }
        if (!isReceiverPhone(receiver.phone)) refuse(REFUSED.badRequest, '手机号不正确')
        claimGift(db, gift.id, memberId, receiver, input.text('sku_text', ''), now)
        db.run('UPDATE gift SET receiver_id = :memberId, claimed_at = :now WHERE order_id = :id', { memberId, now, id: gift.id })
        notify(
          db,
          gift.payer_id,
          {
            category: 'order',
            title: `${memberById(db, memberId).nickname}收下了礼物`,
            content: `「${gift.name}」很快就会寄给好友。`,
            route: `/pages/exchange/gift/detail?token=${gift.token}`,
            bizType: 'order',
            bizId: gift.id,
            from: memberId,
          },
          now,
        )
        return { message: '礼物已收下' }
      }),
    ),

    'POST /exchanges/gifts/:token/sent': answers<typeof exchangeApi.notifyGiftSent>((call) => {
      call.db.run('UPDATE gift SET sent_at = COALESCE(sent_at, :now) WHERE order_id = :id', { now: call.now, id: giftOf(call).id })
      return { message: '已记录' }
    }),

    'POST /exchanges/gifts/:token/remind': answers<typeof exchangeApi.remindGift>((call) => {
      const { db, now } = call
      const gift = giftOf(call)
      const receiverId = checkReminder(db, gift, now)
      db.run('UPDATE gift SET reminded_at = :now WHERE order_id = :id', { now, id: gift.id })
      // The last one says it all.
      dropNotices(db, 'gift', ':id', { id: gift.id })
      notify(
        db,
        receiverId,
        {
          category: 'order',
          title: '有一份礼物在等你',
          content: `${gift.sender_name || '好友'}送你的「${gift.name}」还没有收下。`,
          route: `/pages/exchange/gift/receive?token=${gift.token}`,
          bizType: 'gift',
          bizId: gift.id,
        },
        now,
      )
      return { message: '已提醒对方' }
    }),

    'GET /exchanges/gifts/sent': answers<typeof exchangeApi.getSentGifts>((call) =>
      listPage(
        call.db,
        `${GIFTS} WHERE o.payer_id = :memberId ORDER BY o.id DESC`,
        { memberId: call.memberId },
        call.input.page(30),
        listed(call),
      ),
    ),
    'GET /exchanges/gifts/received': answers<typeof exchangeApi.getReceivedGifts>((call) =>
      listPage(
        call.db,
        `${GIFTS} WHERE o.member_id = :memberId AND o.gift = ${GIFT.claimed} ORDER BY g.claimed_at DESC`,
        { memberId: call.memberId },
        call.input.page(30),
        listed(call),
      ),
    ),
  },
})
