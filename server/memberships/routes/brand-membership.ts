/** The free membership of a brand: its centre, joining, and the pass for the counter. */
import type { BrandMemberCenter, brandApi } from '@/api/modules/brand'
import { REFUSED } from '@/api/codes'
import { BRAND_LEVELS, brandLevelOf, givesJoinGift, JOIN_GIFT, joinBrand, membershipAt } from '../brand-members'
import { issuePass, PASS_SECONDS } from '../brand-passes'
import { mustBeRun, namedBrand } from '../../brands/brands'
import { memberDishesOf } from '../../dining/menus'
import { buyerOf, productRecord } from '../../products/product-record'
import { hasTag, priceFor, type Product } from '../../products/products'
import { answers, defineFamily, refuse, type Call } from '../../family'
import { yuan } from '@/utils/money'
import { timeText } from '../../time'

/** No till takes anything off for a level yet, so none is promised. */
const LEVELS = BRAND_LEVELS.map(({ value, name, minGrowth }, index) => ({
  level_value: value,
  level_name: name,
  min_growth: minGrowth,
  /** 0 where the ladder ends. */
  max_growth: (BRAND_LEVELS[index + 1]?.minGrowth ?? 1) - 1,
  discount_rate: 1,
  integral_rate: 1,
  upgrade_value: minGrowth,
}))

/**
 * Serves visitors and members alike: without a membership, growth counts as 0 and the member
 * fields come back empty, while the levels, the progress and the products are still filled in.
 */
function center(call: Call): BrandMemberCenter {
  const { db, visitorId, now } = call
  const brand = namedBrand(call)
  mustBeRun(db, brand.id)
  const membership = membershipAt(db, brand.id, visitorId)
  const growth = membership?.growth ?? 0
  // Also worked out for somebody who has not joined, because the progress below needs a level to
  // start from. The answer shows it to members alone.
  const level = brandLevelOf(growth)
  // The first level above the growth, or undefined at the top, where progress is 100. With growth
  // 650 the level starts at 300 and the next at 1000, so progress is 350 / 700, or 50.
  const next = LEVELS.find(({ min_growth }) => min_growth > growth)
  const buyer = buyerOf(db, visitorId)
  const dishes = memberDishesOf(db, brand.id)
  // Checked for the membership first, so whoever has joined is not offered the gift again, even if
  // givesJoinGift would say yes.
  const hasGift = !membership && givesJoinGift(db, brand.id, visitorId, now)
  return {
    brand: { name: brand.name, logo: brand.logo },
    member: {
      is_member: !!membership,
      level_value: membership ? level.value : 0,
      level_name: membership ? level.name : '',
      growth,
      growth_value: growth,
      join_time: membership ? timeText(membership.joined_at) : '',
    },
    levels: LEVELS,
    next_level: next,
    growth_progress: next ? Math.floor(((growth - level.minGrowth) / (next.min_growth - level.minGrowth)) * 100) : 100,
    highlights: [
      ...(hasGift ? [{ key: 'join', title: `入会送 ${JOIN_GIFT} 枚金蛋` }] : []),
      { key: 'growth', title: '每消费 1 元，成长值加 1' },
      { key: 'pass', title: '到店出示会员码，店员就认得你' },
    ],
    // No shop gives more eggs at a higher level or on a birthday yet.
    perks: [...(dishes.length ? ['dishes'] : []), 'booking', ...(hasGift ? ['gift'] : [])],
    member_dishes: dishes,
    exclusive_products: db
      .all<Product>('SELECT * FROM product WHERE brand_id = :id AND on_shelf AND stock > 0 ORDER BY sales DESC, id', { id: brand.id })
      .filter((product) => hasTag(product, 'member'))
      .map((product) => {
        // These two are spread over the product record last, so that the price for this buyer's
        // level wins over what the record carries. Cash turns from fen into yuan here.
        const { points, cash } = priceFor(product, buyer.level)
        return { ...productRecord(db, product, buyer), points, cash: yuan(cash) }
      }),
  }
}

export default defineFamily({
  spoken: { '/brand/member-center': 'level_name highlights.title', '/brand/member-pass': 'member_level_name' },
  routes: {
    'GET /brand/member-center': answers<typeof brandApi.getBrandMemberCenter>(center),
    'POST /brand/member-join': answers<typeof brandApi.joinBrandMember>((call) => {
      // Answers the same whether this call made the membership or found it, so a repeated request
      // does no harm.
      joinBrand(call.db, namedBrand(call), call.memberId, call.now)
      return { message: '已加入会员' }
    }),
    'GET /brand/member-pass': answers<typeof brandApi.getBrandMemberPass>((call) => {
      const { db, memberId, now } = call
      const { id } = namedBrand(call)
      mustBeRun(db, id)
      // The refusal ends the request, so below this line the membership is there and its growth
      // can be read. It also comes before issuePass, which writes two rows.
      const membership = membershipAt(db, id, memberId) ?? refuse(REFUSED.barred, '先加入会员，才有会员码')
      const { qr, bars } = issuePass(db, id, memberId, now)
      // The member number pads both ids: brand 7 and member 42 give 0070000042. Longer ids are not
      // cut, they make the number longer. The QR code goes into its address unescaped, which works
      // because base64url has no characters with a meaning there.
      return {
        merchant_id: id,
        brand_id: id,
        member_no: `${String(id).padStart(3, '0')}${String(memberId).padStart(7, '0')}`,
        member_level_name: brandLevelOf(membership.growth).name,
        code: bars,
        qr_url: `/api/v1/qrcode/generate?size=480&code=${qr}`,
        barcode_url: `/api/v1/barcode/generate?code=${bars}`,
        expires_in: PASS_SECONDS,
      }
    }),
  },
})
