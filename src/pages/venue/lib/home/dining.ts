/** What a brand's kitchen and shop offer, read from the answer about its home. */
import { bodyOf } from '@/api/helpers'
import type { BrandHomeRecord, BrandDish, BrandHomeCoupon, BrandBenefit, BrandRecord } from '@/api/modules/brand'
import type { BrandCombo } from '@/api/modules/brand-combo'
import { dishOf, isForMembers } from '@/subjects/brands/dish'
import { couponOf } from '@/subjects/sales/coupon'
import { percentOffOf } from '@/subjects/sales/percent-off'
import { countIn, flagIn, hasOwn, isPlainObject, numberIn, presentIn, recordOf, rowsOf, textIn, type Foreign } from '@/utils/fields'
import { textsOf, type TextKeys } from '@/utils/i18n'

const say = textsOf('venueBrandPage')
const imageOf = (record: Foreign<BrandDish>) => textIn(record, 'image', 'cover')

/** 12.5 stays, 12.00 is 12. */
const short = (amount: number) => String(Math.round(amount * 100) / 100)

function couponWords(coupon: Foreign<BrandHomeCoupon>) {
  const { kind, amount, least, name } = couponOf(coupon)
  const isShare = kind === 'discount' && (amount <= 10 || coupon.type === 'discount')
  return {
    name,
    value: !(amount > 0) ? '' : isShare ? say('shareOff', { n: amount, p: percentOffOf(amount) }) : say('moneyOff', { n: short(amount) }),
    condition: least > 0 ? say('leastSum', { n: short(least) }) : '',
  }
}

function couponItem(coupon: Foreign<BrandHomeCoupon>) {
  const { name, value, condition } = couponWords(coupon)
  return {
    kind: 'coupon',
    id: numberIn(coupon, 'id'),
    title: textIn(coupon, 'title') || name || say('coupon'),
    badge: say('couponBadge'),
    icon: 'wallet',
    image: imageOf(coupon),
    meta: [value, condition].filter(Boolean).join(' · ') || say('claimNow'),
    value,
    condition,
    action: 'claim',
    claimed: !!coupon.claimed,
  }
}

const PLATFORMS: Record<string, TextKeys['venueBrandPage']> = {
  store: 'platformStore',
  video: 'platformVideo',
  music: 'platformMusic',
  reading: 'platformReading',
}
function digitalItem(benefit: Foreign<BrandBenefit>) {
  const [platform, numberLeft] = [textIn(benefit, 'platform'), numberIn(benefit, 'remain_count')]
  const label = say(hasOwn(PLATFORMS, platform) ? PLATFORMS[platform]! : 'digital')
  return {
    kind: 'digital',
    id: numberIn(benefit, 'id'),
    title: textIn(benefit, 'title') || say('digital'),
    badge: say('digital'),
    icon: 'gift-filled',
    image: imageOf(benefit),
    meta: [label, numberLeft > 0 && say('left', { n: numberLeft })].filter(Boolean).join(' · '),
    value: '',
    condition: '',
    action: textIn(benefit, 'action') || 'claim',
    claimed: false,
  }
}
export type BenefitSlip = ReturnType<typeof couponItem>

const groupMeal = (meal: Foreign<BrandCombo>) => ({
  id: numberIn(meal, 'id'),
  name: textIn(meal, 'name', 'title'),
  image: imageOf(meal),
  price: countIn(meal, 'combo_price', 'price'),
  original_price: numberIn(meal, 'original_price'),
  people_count: numberIn(meal, 'people_count'),
  badge_text: textIn(meal, 'badge_text', 'tag'),
})

/** The parts of the home in the order of the record, which a brand may change; those left out of its order follow. */
const MODULES = ['member_dishes', 'redeem_products', 'benefits', 'group_meals', 'signature_dishes', 'products'] as const
export type Module = (typeof MODULES)[number]
/** The slips hold two lists of the record. */
const moduleOf = (name: unknown) => (name === 'coupons' || name === 'digital_benefits' ? 'benefits' : name) as Module

function modulesOf(brand: Foreign<BrandRecord>): Module[] {
  const order = (Array.isArray(brand.module_order) ? brand.module_order : []).map(moduleOf).filter((name) => MODULES.includes(name))
  const visible = isPlainObject(brand.module_visible) ? brand.module_visible : {}
  const hidden = new Set(
    Object.keys(visible)
      .filter((name) => presentIn(visible, name) !== undefined && !flagIn(visible, name))
      .map(moduleOf),
  )
  return [...new Set([...order, ...MODULES])].filter((name) => !hidden.has(name))
}

/** Some brands pay for staying in touch with them. */
const TOUCH = [
  { key: 'mp', title: 'followMp', to: '/pages/user/notification/subscribe' },
  { key: 'wework', title: 'addWework', to: '/pages/social/private-domain/scan' },
] as const

export function diningHome(answer: BrandHomeRecord) {
  const body: Foreign<BrandHomeRecord> = bodyOf<BrandHomeRecord>(answer)
  const brand = recordOf(body.brand)
  const gift = recordOf(recordOf(brand.restaurant).table_gift)
  const assets = recordOf(body.assets)
  const rewards = recordOf(brand.private_rewards)
  return {
    isDining: !!brand.is_dining,
    merchantId: numberIn(brand, 'merchant_id') || numberIn(body, 'merchant_id'),
    modules: modulesOf(brand),
    levelName: textIn(brand, 'member_level_name'),
    assets: { points: numberIn(assets, 'points'), coupons: numberIn(assets, 'coupons') },
    tableGift: { enabled: !!gift.enabled, title: textIn(gift, 'title'), desc: textIn(gift, 'desc') },
    touch: TOUCH.map((way) => ({ ...way, eggs: numberIn(rewards, way.key) })).filter(({ eggs }) => eggs > 0),
    memberDishes: rowsOf(body.member_dishes).map(dishOf).filter(isForMembers),
    redeemProducts: rowsOf(body.redeem_products),
    benefitItems: [...rowsOf(body.coupons).map(couponItem), ...rowsOf(body.digital_benefits).map(digitalItem)] as BenefitSlip[],
    groupMeals: rowsOf(body.group_meals).map(groupMeal),
    signatureDishes: rowsOf(body.signature_dishes).map(dishOf),
  }
}
export type DiningHome = ReturnType<typeof diningHome>
