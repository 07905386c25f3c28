/** What the assistant can answer about orders. */
import type { TextPair } from '@/utils/i18n'
import { ORDER } from '@/api/codes/order'
import { type Asker, page } from '../messages/assistant-topic'
import { defineFamily } from '../family'
import { HOUR } from '../time'
import { inEnglish } from '../translation'
import { orderStatusText } from './order-record'
import { GIFT_LIFE, type Order } from './order'
import { LISTED, nameOf, wholeOrder } from './whole-orders'

/**
 * Shared by the four topics about orders; the one about gifts opens a list of its own.
 */
const MY_ORDERS = page('trade/order/list', '我的订单', 'My orders')

/**
 * Counts orders and not rows, because LISTED keeps the first row of each. An unpaid cart of four
 * things takes one of the three places, but once paid, its parcels take one each.
 */
const MOST_NAMED = 3

/**
 * Given to a topic as its answer in place of a fixed pair, so the text is made from the orders of
 * whoever asks. It returns Chinese first and English second, like the fixed ones.
 */
function ownOrders({ db, memberId }: Asker): TextPair {
  // LISTED brings the :memberId that is bound here. It also leaves out a paid gift that still
  // waits for its friend, so the giver doesn't find it in this answer. The id settles the order of
  // rows placed at the same moment.
  const rows = db.all<Order>(
    `SELECT * FROM purchase WHERE ${LISTED} AND status IN (${[ORDER.unpaid, ORDER.paid, ORDER.shipped, ORDER.refunding].join()})
    ORDER BY created_at DESC, id DESC LIMIT ${MOST_NAMED}`,
    { memberId },
  )
  // Completed, cancelled and refunded orders are not asked for above, so a member with nothing but
  // those ends here instead of getting a heading with no lines below it.
  if (!rows.length) return ['你没有进行中的订单。以前的都在“我的订单”里。', 'No order is under way. Earlier ones are under "My orders".']
  // The row found is only the first of its order; wholeOrder fetches the rest for the name. Its
  // status can stand for all of them, since ONE_ORDER never joins rows of different status.
  const openOrders = rows.map((order) => ({ name: nameOf(wholeOrder(db, order)), status: orderStatusText(db, order) }))
  // Names and statuses are stored or made in Chinese, so the second text translates both.
  return [
    ['你最近的订单：', ...openOrders.map(({ name, status }) => `· ${name}：${status}`)].join('\n'),
    ['Your latest orders:', ...openOrders.map(({ name, status }) => `· ${inEnglish(name)}: ${inEnglish(status).toLowerCase()}`)].join('\n'),
  ]
}

/**
 * Neighbouring topics share words, and the patterns have to be changed together. "我的订单怎么取消" fits
 * `named` of both the cancelling and the parcel topic, but also `unless` of the latter. "退货退款"
 * likewise fits `named` and `unless` of the refund topic, and `named` of the one about returns.
 */
export default defineFamily({
  topics: [
    {
      place: 30,
      asked: ['怎么退款？', 'How do I get a refund?'],
      named: /退款|退钱|refund|money back/,
      unless: /退货|换货|红包|packet/,
      about: /退(?!出|订)/,
      answer: [
        '还没有发货的订单，在“我的订单”里直接取消，金蛋和现金都会退回。已经发货或收到的，打开订单点“申请售后”，进度会写在那里。',
        'Until it is shipped, cancel the order under "My orders" and get your gold eggs and money back. After that, open the order and tap "Return or refund". It also shows how far your request has come.',
      ],
      page: MY_ORDERS,
    },
    {
      place: 40,
      asked: ['怎么退货或换货？', 'How do I return something?'],
      named:
        /退货|换货|退换|收到.{0,8}(?:坏|破|错|不对|有问题)|(?:东西|商品).{0,3}[坏破]了|\breturn (?:an?|my|the|it|this|something)\b|how do(?:es)? (?:a )?returns? work|arrived (?:broken|damaged)/,
      answer: [
        '打开“我的订单”里的那笔订单，点“申请售后”，选退货或换货，写上原因。没有这个按钮的订单不能退换，有问题可以找客服。',
        'Open the order under "My orders", tap "Return or refund" and say what is wrong. An order without this button can\'t be returned; our people can tell you more.',
      ],
      page: MY_ORDERS,
    },
    {
      place: 50,
      asked: ['怎么取消订单？', 'How do I cancel an order?'],
      named: /取消.{0,6}(?:订单|下单|购买|兑换)|(?:订单|下单|买|兑换).{0,8}取消|cancel.{0,14}order|order.{0,14}cancel/,
      answer: [
        '还没有发货就可以在“我的订单”里取消，金蛋和现金都会退回。',
        'Until it is shipped, cancel it under "My orders". Your gold eggs and your money come back.',
      ],
      page: MY_ORDERS,
    },
    {
      place: 60,
      asked: ['我的订单到哪了？', 'Where is my order?'],
      named:
        /到哪|(?:什么时候|几时|何时)能?(?:到(?!账)|发货|收到)|(?:快递|物流|包裹).{0,6}(?:查|哪|几天|多久|没到)|没(?:收到货|到货|发货)|我的(?:订单|快递|包裹)|my (?:orders?|parcel|package|delivery)|where(?: is|'s) my|track (?:an?|my|the)|when (?:will|does).{0,24}(?:arrive|ship|come)/,
      unless:
        /取消|[改换退]|地址|任务|提现|金蛋|红包|验证码|短信|券|奖励|发票|cancel|change|refund|return|address|task|withdraw|eggs?|packet|code|coupon|voucher|reward|money|level|invoice/,
      about: /订单|快递|物流|包裹|发货|order|parcel|deliver|shipp/,
      answer: ownOrders,
      page: MY_ORDERS,
    },
    {
      place: 630,
      asked: ['怎么给朋友送礼物？', 'How do I send a gift to a friend?'],
      named: /礼物|送礼|(?:商品|东西).{0,4}送(?:给)?(?:朋友|好友|别?人)|\bgifts?\b/,
      unless: /换(?:商品|东西|礼品|礼物)|生日|红包|birthday|packet/,
      answer: [
        `在商品页点“送给朋友”，付好后把链接发过去，朋友自己填地址。${GIFT_LIFE / HOUR} 小时没人收下，金蛋和钱都会退回。送出和收到的都在“我的礼物”里。`,
        `On a product's page, tap "Send it to a friend", pay, and send them the link: they give the address themselves. If nobody accepts it within ${GIFT_LIFE / HOUR} hours, your gold eggs and your money come back. All gifts are under "My gifts".`,
      ],
      page: page('exchange/gift/list', '我的礼物', 'My gifts'),
    },
  ],
})
