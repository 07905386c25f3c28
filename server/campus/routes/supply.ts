/** Recommending goods on campus: what there is, a member's own codes, and what they have brought. */
import { REFUSED } from '@/api/codes'
import type { campusSupplyApi } from '@/api/modules/campus-supply'
import { FEN_PER_EGG, yuan } from '@/utils/money'
import { brandById } from '../../brands/brands'
import { shareSums } from '../../distribution/order-commission'
import { answers, defineFamily, membersOnly, pageFrom, refuse, unsigned, type Call } from '../../family'
import type { Product } from '../../products/products'
import { SAMPLE_CATEGORIES } from '../../samples/products'
import { leadIn } from '../../shared/lead-in'
import { DAY } from '../../time'
import {
  behindCode,
  codeOf,
  goodById,
  goodsIn,
  goodsLink,
  mayPromote,
  noteLead,
  promotionsOf,
  takeCode,
} from '../../distribution/campus-supply'

/** What the commission is a part of, where gold eggs pay the rest. */
const baseOf = ({ cash, points }: Product) => (points ? yuan(cash) : undefined)
/**
 * The whole price in yuan, with the eggs converted to fen and added to the cash. Without eggs it
 * is the cash alone: 2500 fen give 25.
 */
const retailOf = ({ cash, points }: Product) => yuan(cash + points * FEN_PER_EGG)

/** The small page behind a link counts who opens it, and leads to the thing itself. */
function openLink({ db, input, now }: Call) {
  // A missing code becomes an empty text, so a damaged link ends on the home page instead of in an
  // error.
  const code = input.text('c', '', 40)
  const found = behindCode(db, code)
  if (!found) return leadIn('/pages/home/index', {})
  const { id, source, brand_id } = found.good.product
  // The 1 adds a click to the code's owner; the route that hands out codes leaves it out. It comes
  // after the check above, so unknown codes count nowhere.
  takeCode(db, found.memberId, found.good.id, now, 1)
  // The code travels on to the page of the thing, where it is needed to report the visit that ties
  // a later order to its owner.
  return leadIn('/pages/exchange/detail', { id: String(id), source, brand_id: String(brand_id), goods_code: code })
}

/**
 * Joins two sources: the totals come from the commission shares of the campus kind, clicks and
 * orders from the member's own codes. Frozen shares are shown as pending, booked ones as settled:
 * 300 fen frozen appear as 3.
 */
function earnings({ db, memberId, origin }: Call) {
  const promotions = promotionsOf(db, memberId)
  const { booked, frozen } = shareSums(db, memberId, 'campus')
  return {
    summary: {
      settled: yuan(booked),
      pending: yuan(frozen),
      orders: promotions.reduce((sum, { orders }) => sum + orders, 0),
      links: promotions.length,
    },
    links: promotions.map(({ goodId, code, clicks, orders, fen }) => {
      // A good or its product may be gone by now. Its name, picture and price are then left
      // undefined, but the row stays, so what it earned does not vanish from the list.
      const good = goodById(db, goodId)
      return {
        id: goodId,
        item_image: good?.product?.image,
        item_title: good?.product?.name,
        commission_rate: good?.percent,
        retail_price: good?.product && retailOf(good.product),
        click_count: clicks,
        order_count: orders,
        commission_total: yuan(fen),
        code,
        url: goodsLink(origin, code),
      }
    }),
    note: '好友打开链接后 7 天内下单算你的，过了退货期结算',
  }
}

export default defineFamily({
  spoken: { '/campus/supply/my': 'note', '/campus/partner/supply': 'category source' },
  siteRoutes: { 'GET /campus/goods.html': unsigned(openLink) },
  routes: {
    'GET /campus/supply/items': answers<typeof campusSupplyApi.getItems>(
      membersOnly(({ db, memberId, input }: Call) => {
        // Read once and kept by good, so the rows below need no query each; goods without a code
        // get an empty text.
        const ownCodes = new Map(promotionsOf(db, memberId).map(({ goodId, code }) => [goodId, code]))
        // Goods of the member's own shop are taken out before paging; doing it later would leave
        // pages short.
        const goods = goodsIn(db).filter((good) => mayPromote(db, memberId, good))
        return pageFrom(goods, input.page(30), ({ id, product, percent, commission }) => ({
          id,
          item_image: product.image,
          item_title: product.name,
          retail_price: retailOf(product),
          stock_available: product.stock,
          sold_count: product.sales,
          commission_rate: percent,
          commission_value: commission,
          commission_base: baseOf(product),
          my_code: ownCodes.get(id) ?? '',
        }))
      }),
    ),
    'POST /campus/supply/link': answers<typeof campusSupplyApi.takeCode>(
      membersOnly(({ db, memberId, input, now, origin }: Call) => {
        // The good may be in the pool while its product is not available, so both are checked.
        // Whether the member may promote it comes next, and the code is taken last: a refused
        // request leaves nothing behind.
        const good = goodById(db, input.id('pool_id'))
        if (!good?.product) return refuse(REFUSED.notThere, '这件商品现在不能推广')
        if (!mayPromote(db, memberId, good)) refuse(REFUSED.barred, '自己店里的商品不能领推广码')
        takeCode(db, memberId, good.id, now)
        const code = codeOf(db, memberId, good.id)
        return { code, url: goodsLink(origin, code) }
      }),
    ),
    'GET /campus/supply/my': answers<typeof campusSupplyApi.getEarnings>(membersOnly(earnings)),
    'POST /campus/supply/visit': answers<typeof campusSupplyApi.visit>(
      membersOnly(({ db, memberId, input, now }: Call) => {
        // At most seven days, 604800 seconds; DAY is in milliseconds and so is divided by 1000.
        const ago = input.integer('seconds_ago', 0, 0, (7 * DAY) / 1000)
        // The client sends an age and not a time, so a wrong clock on the phone does no harm: 3600
        // becomes the server's now less 3600000 milliseconds. is_known tells whether the code was
        // accepted for this member.
        return { is_known: noteLead(db, memberId, input.text('code', undefined, 40), now - ago * 1000) }
      }),
    ),
    'GET /campus/partner/supply': answers<typeof campusSupplyApi.getPool>(({ db, visitorId, input, origin }) => {
      const goods = goodsIn(db)
      // Fewest days first. Any other value for sort keeps the order in which the goods come.
      if (input.text('sort', '') === 'new') goods.sort((one, other) => one.days - other.days)
      const page = pageFrom(goods, input.page(30), (good) => {
        const { id, product, percent, commission, source } = good
        // Visitors see the pool too, but get no link, and neither do people of the shop that sells
        // the thing. The link is worked out from the member and the good without taking the code,
        // so looking through the pool does not sign anybody up.
        const hasLink = visitorId !== undefined && mayPromote(db, visitorId, good)
        return {
          id,
          image: product.image,
          title: product.name,
          retail_price: retailOf(product),
          stock: product.stock,
          source,
          category: SAMPLE_CATEGORIES.find((category) => category.id === product.category_id)?.name,
          commission_text: `${percent}% · ¥${commission.toFixed(2)}`,
          commission_base: baseOf(product),
          supplier: brandById(db, product.brand_id).name,
          promo_url: hasLink ? goodsLink(origin, codeOf(db, visitorId, id)) : '',
        }
      })
      // The same rows go out under two names, list from the paging and items beside it.
      return { ...page, items: page.list }
    }),
  },
})
