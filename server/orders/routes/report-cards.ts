/** Report cards: each paid order in a few lines, for its member and for friends who are shown it. */
import { randomInt } from 'node:crypto'
import type { reportCardApi } from '@/api/modules/report-card'
import { REFUSED } from '@/api/codes'
import { ORDER } from '@/api/codes/order'
import type { Store } from '../../brands/brands'
import { findProducts } from '../../products/find-products'
import { balanceOf } from '../../eggs/ledger'
import { memberById } from '../../members/members'
import { orderRecord } from '../order-record'
import { GIFT, ownOrder, type Order } from '../order'
import { LISTED, orderNoOf, wholeOrder } from '../whole-orders'
import { answers, defineFamily, listPage, refuse, type Call, type RowOf } from '../../family'
import { Input } from '../../input'
import { DAY, timeText } from '../../time'
import { distance } from '../../places/distance'

interface ReportCard extends RowOf<typeof TABLES, 'report_card'> {
  /** Too large to be guessed: whoever knows it may see the card. */
  id: number
}

const PAID: number[] = [ORDER.paid, ORDER.shipped, ORDER.completed, ORDER.refunding]
const missing = () => refuse(REFUSED.notThere, '战报不存在')

/** The card with its order, as long as that is paid for and its member is here. A gift that waits belongs to nobody yet. */
function openCard({ db, input }: Call) {
  const card = db.one<ReportCard>('SELECT * FROM report_card WHERE id = :id', { id: input.id() }) ?? missing()
  const order = db.one<Order>('SELECT * FROM purchase WHERE id = :id', { id: card.order_id })
  if (!order || !PAID.includes(order.status) || order.gift === GIFT.waiting) return missing()
  return memberById(db, order.member_id).disabled_at ? missing() : { card, order }
}

/** A foreign card is answered like one that does not exist. */
function ownCard(call: Call) {
  const { memberId } = call
  const found = openCard(call)
  return found.order.member_id === memberId ? found : missing()
}

/** How much the member's eggs buy without money, and the finest of it. */
function withinReach({ db }: Call, memberId: number) {
  const wish = { free_cash: 1, stock: 'in_stock', max_integral: balanceOf(db, memberId), sort: 'points', limit: 1 }
  const { list, total } = findProducts(
    { db, visitorId: memberId, input: new Input([wish]) },
    ({ member_only, is_newbie_exclusive, fulfillment_type }) => !member_only && !is_newbie_exclusive && fulfillment_type !== 'digital',
  )
  return { count: total, best: list[0]?.name ?? '' }
}

/** A phone that does not know where it is says 0, 0. */
function nearestShop({ db, input }: Call): string {
  const place = { latitude: input.number('latitude', 0), longitude: input.number('longitude', 0) }
  if (!place.latitude && !place.longitude) return ''
  const [nearest] = db
    .all<Store & { brand: string }>(
      'SELECT store.*, brand.name AS brand FROM store JOIN brand ON brand.id = store.brand_id AND NOT store.is_guess AND NOT store.is_paused',
    )
    .map((store) => ({ ...store, metres: distance(place, store) }))
    .sort((a, b) => a.metres - b.metres)
  if (!nearest) return ''
  const { brand, name, metres } = nearest
  return metres < 1000 ? `附近：${brand}（${name}），${metres} 米` : `附近：${brand}（${name}），${(metres / 1000).toFixed(1)} 公里`
}

/** Made when somebody first looks at it. What the member's eggs buy stays as it was then: friends need not follow their balance. */
function cardOf(call: Call, order: Order): ReportCard {
  const { db } = call
  const find = () => db.one<ReportCard>('SELECT * FROM report_card WHERE order_id = :id', { id: order.id })
  if (!find()) db.insert('report_card', { id: randomInt(1e12, 2 ** 47), order_id: order.id, created_at: order.paid_at })
  const card = find()!
  if (card.reach !== null) return card
  const { count: reach, best } = withinReach(call, order.member_id)
  db.update('report_card', card.id, { reach, best })
  return { ...card, reach, best }
}

function summary(call: Call, order: Order) {
  const { db } = call
  const { id, reach, best, created_at } = cardOf(call, order)
  // What a gift has cost is the giver's secret: here it is 0.
  const { total_cash: cash, total_points: points, product_id, product_name, product_image, source } = orderRecord(db, order, call.now)
  return {
    id,
    user_id: order.member_id,
    cash_amount: cash,
    points_amount: points,
    redeemable_count: reach ?? 0,
    recommended_benefit: { name: best },
    recommended_benefit_name: best,
    product: { id: product_id, name: product_name, image: product_image, source },
    created_at: timeText(created_at),
  }
}

function view(call: Call, order: Order) {
  const { db } = call
  const card = summary(call, order)
  const { cash_amount: cash, points_amount: points, redeemable_count: reach, recommended_benefit_name: best } = card
  const isGift = order.gift === GIFT.claimed
  const shop = nearestShop(call)
  const { nickname, avatar, invite_code } = memberById(db, order.member_id)
  const lines = [
    { key: 'cash', text: isGift ? '朋友请客，没有花钱' : cash ? `付了 ¥${cash.toFixed(2)}` : '没有花钱' },
    { key: 'points', text: points ? `用了 ${points} 枚金蛋` : '' },
    { key: 'redeemable', text: reach ? `余下的金蛋还能换 ${reach} 种好物` : '再攒一些金蛋，就能换好物' },
    { key: 'nearby', text: shop },
    { key: 'recommended', text: best && `推荐换：${best}` },
  ]
  return {
    ...card,
    lines: lines.filter(({ text }) => text),
    generated_at: card.created_at,
    sender: { nickname, avatar },
    share: { invite_code, inviter_user_id: order.member_id },
  }
}

const ownView = (call: Call, order: Order) => ({ ...view(call, order), order_no: orderNoOf(call.db, order) })

/** Friends who came by the card: those who joined on the way, and what all of them have bought since. */
function receipt({ db }: Call, { id, shares }: ReportCard, inviterId: number) {
  const came = `FROM activity_invite a JOIN member m ON m.id = a.member_id
    WHERE a.inviter_id = :inviterId AND a.activity_type = 'report_card' AND a.activity_id = :id`
  const count = (sql: string) => db.value<number>(sql, { inviterId, id: String(id) })!
  return {
    share_count: shares,
    registered_count: count(`SELECT COUNT(*) ${came} AND m.created_at > a.created_at - ${DAY}`),
    consumption_count: count(
      `SELECT COUNT(*) AS count FROM purchase p JOIN (SELECT a.member_id, a.created_at ${came}) friend
      ON friend.member_id = p.payer_id AND p.paid_at >= friend.created_at WHERE p.status IN (${PAID.join()})`,
    ),
  }
}

const TABLES = `
  CREATE TABLE report_card (id INTEGER PRIMARY KEY, order_id INTEGER NOT NULL UNIQUE, shares INTEGER NOT NULL DEFAULT 0,
    reach INTEGER, best TEXT NOT NULL DEFAULT '', created_at INTEGER NOT NULL);
`

export default defineFamily({
  tables: TABLES,
  // That of the first sample order has an address that can be written down.
  firstData: (now) => ({ report_card: [{ id: 1_000_000_000_001, order_id: 1, shares: 3, created_at: now - 40 * DAY }] }),
  spoken: { '/consumer-report-cards': 'lines.text' },
  routes: {
    'GET /consumer-report-cards/mine': answers<typeof reportCardApi.getMyReportCards>((call) => {
      const { db, memberId, input } = call
      return listPage(
        db,
        `SELECT * FROM purchase WHERE ${LISTED} AND status IN (${PAID.join()}) ORDER BY paid_at DESC, id DESC`,
        { memberId },
        input.page(),
        (order: Order) => ({ ...summary(call, order), order_no: orderNoOf(db, order) }),
      )
    }),
    // The ids of all kinds of orders are of one range, so the kind that is asked for says nothing new.
    'GET /consumer-report-cards/by-order/:orderId': answers<typeof reportCardApi.getReportCardByOrder>((call) => {
      const { db, input, memberId } = call
      const [order] = wholeOrder(db, ownOrder(db, input.id('orderId'), memberId))
      return PAID.includes(order.status) && order.gift !== GIFT.waiting ? ownView(call, order) : missing()
    }),
    'GET /consumer-report-cards/:id': answers<typeof reportCardApi.getReportCard>((call) => ownView(call, ownCard(call).order)),
    'GET /consumer-report-cards/:id/preview': answers<typeof reportCardApi.getReportCardPreview>((call) =>
      view(call, openCard(call).order),
    ),
    'GET /consumer-report-cards/:id/receipt': answers<typeof reportCardApi.getReportCardReceipt>((call) => {
      const { card, order } = ownCard(call)
      return receipt(call, card, order.member_id)
    }),
    // Friends pass it on too.
    'POST /consumer-report-cards/:id/share': answers<typeof reportCardApi.shareReportCard>((call) => {
      call.db.run('UPDATE report_card SET shares = shares + 1 WHERE id = :id', { id: openCard(call).card.id })
      return {}
    }),
  },
})
