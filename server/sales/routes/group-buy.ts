/** Group-buys: what is offered, who buys it together, and the member's own groups. */
import { REFUSED } from '@/api/codes'
import type { GroupBuyActivity, GroupBuyTeam, groupBuyApi } from '@/api/modules/group-buy'
import { ORDER } from '@/api/codes/order'
import { membersOf, openTeams, teamOf, type Team } from '../group-buys'
import { checkPaid, merchantFields, offerTitle, orderByNo, showAtBrands, standIn } from '../offer-record'
import { inviteTo, IS_OFFERED, offerById, orderIn, type Offer } from '../../orders/offers'
import type { Order } from '../../orders/order'
import { placeOrders, sendTo } from '../../orders/placing'
import { cancelOrder } from '../../orders/ending'
import { createPayment } from '../../eggs/payments'
import { detailFields } from '../../products/product-details'
import { productById } from '../../products/products'
import { answerOnce } from '../../eggs/requests'
import { answers, defineFamily, listPage, refuse, type Call, type Database } from '../../family'
import { yuan } from '@/utils/money'
import { timeText } from '../../time'

/** The group that the member has paid to be in. */
function ownTeam(db: Database, offer: Offer, memberId: number | undefined): Team | undefined {
  const order = orderIn(db, offer, memberId)
  return order && teamOf(db, order.id)
}

function record(db: Database, offer: Offer, memberId: number | undefined, now: number): GroupBuyActivity {
  const product = productById(db, offer.product_id)
  const joinedTeam = ownTeam(db, offer, memberId)
  return {
    id: offer.id,
    title: offerTitle(db, offer),
    image_url: product.image,
    group_price: yuan(offer.cash),
    group_price_points: offer.points,
    // What is had for eggs alone is compared in eggs.
    original_price: offer.cash ? yuan(product.worth) : 0,
    original_price_points: offer.cash ? 0 : product.points,
    current_members: joinedTeam ? membersOf(db, joinedTeam.id).length : (openTeams(db, offer, now)[0]?.members ?? 0),
    required_members: offer.size,
    stock: offer.quota,
    sales_count: offer.taken,
    start_time: timeText(offer.starts_at),
    end_time: timeText(offer.ends_at),
    pays_back: true,
    ...standIn(db, offer, memberId, now),
    ...merchantFields(db, product),
  }
}

function teamRecord(db: Database, { id, no, size, ends_at }: Team): GroupBuyTeam {
  const members = membersOf(db, id)
  return {
    id,
    group_no: no,
    members,
    current_members: members.length,
    required_members: size,
    expire_time: timeText(ends_at),
  }
}

/** The member's order, in the team that they chose: the one that still waits for its money, or a new one. */
function orderFor({ db, input, memberId, now }: Call, offer: Offer): Order {
  const had = orderIn(db, offer, memberId)
  if (had && had.status !== ORDER.unpaid) refuse(REFUSED.notNow, '你已经参团了')
  const groupNo = input.text('group_no', '', 20)
  const team_id = openTeams(db, offer, now).find(({ no }) => no === groupNo)?.id ?? 0
  if (groupNo && !team_id) refuse(REFUSED.notNow, '这个团满了或者过期了，可以拼别的')
  const addressId = input.has('address_id') ? input.id('address_id') : undefined
  if (!had) {
    const line = { productId: offer.product_id, quantity: 1, skuKey: offer.sku_key }
    return placeOrders(db, memberId, [line], { addressId, offer: { ...offer, team_id } }, now)[0]!
  }
  inviteTo(db, team_id, had.id)
  if (addressId) sendTo(db, had.id, memberId, addressId)
  return had
}

const STATUSES: Record<string, string> = { ongoing: 'starts_at <= :now AND ends_at > :now', pending: 'starts_at > :now' }
const GROUP_STATUS = { open: 'ongoing', full: 'success', over: 'expired' } as const
const TABS: Record<string, Team['status']> = { ongoing: 'open', success: 'full', failed: 'over' }

showAtBrands('group_buy', '拼团', '/pages/marketing/group-buy/detail?id=', 'group')

export default defineFamily({
  spoken: { '/group-buy': 'block_reason' },
  routes: {
    'GET /group-buy/list': answers<typeof groupBuyApi.getList>(({ db, input, visitorId, now }) =>
      listPage(
        db,
        `SELECT * FROM offer WHERE kind = 'group' AND ${IS_OFFERED} AND ${input.pick('status', STATUSES) ?? '1'} ORDER BY ends_at <= :now, starts_at > :now, taken >= quota, ends_at, id`,
        { now },
        input.page(20),
        (offer: Offer) => record(db, offer, visitorId, now),
      ),
    ),
    'GET /group-buy/detail/:id': answers<typeof groupBuyApi.getDetail>(({ db, input, visitorId, now }) => {
      const offer = offerById(db, 'group', input.id())
      const product = productById(db, offer.product_id)
      const order = orderIn(db, offer, visitorId)
      // Before it is paid for, nobody has joined.
      const team = order && teamOf(db, order.id)
      return {
        activity: {
          ...record(db, offer, visitorId, now),
          product: { main_image: product.image, detail_html: detailFields(db, product).detail_html, description: product.subtitle },
        },
        available_teams: openTeams(db, offer, now).map((each) => teamRecord(db, each)),
        my_team: team ? teamRecord(db, team) : null,
        my_order: team ? { id: order.id, order_no: order.order_no } : null,
      }
    }),
    'GET /group-buy/teams': answers<typeof groupBuyApi.getJoinRecords>(({ db, input }) =>
      listPage(
        db,
        `SELECT s.order_id AS id, m.nickname, m.avatar, s.joined_at FROM seat s JOIN team t ON t.id = s.team_id JOIN member m ON m.id = s.member_id
          WHERE t.offer_id = :id AND t.status <> 'over' AND t.round = (SELECT round FROM offer WHERE id = :id) ORDER BY s.joined_at DESC, s.order_id DESC`,
        { id: input.id('activity_id') },
        input.page(10),
        ({ joined_at, ...member }: { id: number; nickname: string; avatar: string; joined_at: number }) => ({
          ...member,
          created_at: timeText(joined_at),
        }),
      ),
    ),
    'GET /group-buy/my-groups': answers<typeof groupBuyApi.getMyGroups>(({ db, input, memberId, now }) =>
      listPage(
        db,
        `SELECT t.*, s.order_id, s.joined_at FROM seat s JOIN team t ON t.id = s.team_id
          WHERE s.member_id = :memberId AND :status IN ('', t.status)
            AND NOT (t.status = 'full' AND EXISTS (SELECT 1 FROM purchase WHERE id = s.order_id AND status IN (${ORDER.cancelled}, ${ORDER.refunded})))
          ORDER BY s.joined_at DESC, s.order_id DESC`,
        { memberId, status: input.pick('status', TABS) ?? '' },
        input.page(20),
        ({ order_id, joined_at, ...team }: Team & { order_id: number; joined_at: number }) => {
          const { name, image, sku_name, cash, points, product_id, source } = db.one<Order>('SELECT * FROM purchase WHERE id = :order_id', {
            order_id,
          })!
          const { on_shelf } = productById(db, product_id)
          const offer = offerById(db, 'group', team.offer_id)
          return {
            ...teamRecord(db, team),
            id: order_id,
            order_id,
            activity_id: team.offer_id,
            pays_back: true,
            ...standIn(db, offer, memberId, now),
            product_id: on_shelf ? product_id : 0,
            source,
            product_image: image,
            product_name: name + (sku_name && `（${sku_name}）`),
            group_price: yuan(cash),
            group_price_points: points,
            group_status: GROUP_STATUS[team.status],
            created_at: timeText(joined_at),
          }
        },
      ),
    ),
    'POST /group-buy/order/create': answers<typeof groupBuyApi.createOrder>((call) =>
      answerOnce(call, () => {
        const { db, input, memberId, mode, now } = call
        if (input.integer('quantity', 1) !== 1) refuse(REFUSED.badRequest, '拼团每人限购一件')
        const offer = offerById(db, 'group', input.id('activity_id'))
        const { id, order_no, status, source } = orderFor(call, offer)
        if (status !== ORDER.unpaid) return { need_pay: false, order_no }
        const payment = createPayment(db, memberId, source === 'merchant' ? 'merchant' : 'exchange', id, mode, now)
        return { need_pay: true, pay_params: { ...payment, out_trade_no: order_no }, order_no }
      }),
    ),
    'POST /group-buy/order/confirm': answers<typeof groupBuyApi.confirmOrder>(({ db, input, memberId }) => {
      checkPaid(orderByNo(db, input.text('order_no'), memberId))
      return { message: '参团成功' }
    }),
    /** The money may have come after all: then the member has joined. */
    'POST /group-buy/order/cancel': answers<typeof groupBuyApi.cancelOrder>(({ db, input, memberId, now }) => {
      const { id, status } = orderByNo(db, input.text('order_no'), memberId)
      if (status !== ORDER.unpaid) return { message: '已经付款，订单没有变化' }
      cancelOrder(db, id, memberId, now)
      return { message: '已取消' }
    }),
  },
})
