/** A restaurant's brand as its guests see it, read from the answer about its home. */
import { bodyOf } from '@/api/helpers'
import type { BrandHomeRecord, StoreRecord, BrandNewsPost } from '@/api/modules/brand'
import type { ProductRecord } from '@/api/modules/exchange'
import { brandOf } from '@/subjects/brands/brand'
import { dishOf } from '@/subjects/brands/dish'
import { isOpenAt } from '@/subjects/brands/opening-hours'
import { storeOf } from '@/subjects/brands/store'
import { normalizeCommunityImageUrl } from '@/subjects/community/images'
import { withoutMarkup } from '@/subjects/community/topic'
import { productOf } from '@/subjects/products/product'
import { withoutTokens } from '@/utils/emoji/table'
import { figureIn, flagIn, numberIn, numberOf, recordOf, rowsOf, textIn, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'

/** This merchant ran restaurants before brands said what they are. */
const FIRST_RESTAURANT = 2
/** Minutes until a table is free. */
const MINUTES_A_TABLE = 15

/** Links name the brand in four ways. */
export const brandKeyOf = (query: Record<string, string | undefined>): string =>
  query.brandId || query.homepageId || query.homepage_id || query.id || ''

const pictured = <Thing extends { image: string }>(thing: Thing): Thing => ({ ...thing, image: normalizeCommunityImageUrl(thing.image) })

function goodOf(record: Foreign<ProductRecord>) {
  const { id, source, name, image, points, cash } = pictured(productOf(record))
  // What this guest pays, where the server has worked it out.
  return {
    id,
    source,
    name,
    image,
    eggs: numberOf(record.price_points_payable, points),
    price: numberOf(record.price_cash_payable, cash),
  }
}
export type Good = ReturnType<typeof goodOf>

const topicOf = (topic: Foreign<BrandNewsPost>) => ({
  id: numberIn(topic, 'id'),
  title: textIn(topic, 'title'),
  text: withoutTokens(textIn(topic, 'content_text')) || withoutMarkup(topic.content),
  images: Array.isArray(topic.images) ? topic.images.map(normalizeCommunityImageUrl).filter(Boolean) : [],
  time: textIn(topic, 'created_at'),
})

/** Three ways to stay in touch; what one brings in gold eggs is named where the brand has said so. */
const TOUCH = [
  { key: 'mp', icon: 'chatbubble', text: 'followMp', note: 'followMpDesc', to: '/pages/user/notification/subscribe' },
  { key: 'wework', icon: 'staff-filled', text: 'addWework', note: 'addWeworkDesc', to: '/pages/social/private-domain/scan' },
  { key: 'group', icon: 'chat-filled', text: 'joinGroup', note: 'joinGroupDesc', to: '/pages/social/private-domain/scan' },
] as const

function touchOf(rewards: Partial<Record<(typeof TOUCH)[number]['key'], unknown>>) {
  return TOUCH.map(({ key, text, note, ...row }) => {
    const eggs = numberOf(rewards[key])
    const other = t(key === 'group' ? 'restaurantPage.rewardGroup' : 'restaurantPage.rewardPoints')
    const reward = eggs && key !== 'group' ? `+${eggs} ${t('common.points')}` : other
    return { ...row, key, title: t(`restaurantPage.${text}`), note: `${t(`restaurantPage.${note}`)} · ${reward}` }
  })
}

export function restaurantHome(answer: unknown) {
  const body: Foreign<BrandHomeRecord> = bodyOf(answer as BrandHomeRecord)
  const record = recordOf(body.brand)
  const brand = brandOf(record)
  const gift = recordOf(recordOf(record.restaurant).table_gift)
  const assets = recordOf(body.assets)
  const merchantId = brand.merchantId || numberIn(body, 'merchant_id')
  return {
    id: brand.id,
    merchantId,
    homepageId: brand.homepageId || numberIn(body, 'homepage_id'),
    name: brand.name,
    slogan: brand.slogan,
    logo: normalizeCommunityImageUrl(brand.logo),
    cover: normalizeCommunityImageUrl(brand.cover),
    isFollowed: brand.isFollowed,
    followers: brand.fans,
    isDining: flagIn(record, 'dining_enabled') || record.industry_code === 'dining' || merchantId === FIRST_RESTAURANT,
    level: { name: brand.levelName, color: brand.levelColor },
    /** Members of most brands get more eggs, and twice as many on their birthday. */
    givesMoreEggs: !Array.isArray(body.perks) || body.perks.includes('eggs'),
    assets: { points: figureIn(assets, 'points'), coupons: figureIn(assets, 'coupons') },
    gift: { enabled: flagIn(gift, 'enabled'), title: textIn(gift, 'title'), desc: textIn(gift, 'desc') },
    touch: touchOf(recordOf(record.private_rewards)),
    memberDishes: rowsOf(body.member_dishes).map(dishOf).map(pictured),
    redeemProducts: rowsOf(body.redeem_products).map(goodOf),
    products: rowsOf(body.products).map(goodOf),
    topics: rowsOf(body.topics).map(topicOf),
  }
}
export type RestaurantHome = ReturnType<typeof restaurantHome>

/** Only the times, where the owner wrote more around them. A kitchen that rests at noon has two. */
export function hoursText(hours: unknown): string {
  const text = String(hours ?? '').trim()
  const spans = [...text.matchAll(/(\d{1,2}:\d{2})\s*[-~—至]\s*(\d{1,2}:\d{2})/g)]
  return spans.map(([, from, to]) => `${from}-${to}`).join(', ') || text
}

export function guestStore(record: Foreign<StoreRecord>) {
  const { id, fullName, address, hours, paused, hasQueue, waiting, hasMenu } = storeOf(record)
  return {
    id,
    name: textIn(record, 'short_name') || fullName.replace(/（([^（）]*)）|\(([^()]*)\)/g, '$1$2'),
    address,
    hours: paused ? '' : hoursText(hours),
    paused,
    isOpen: isOpenAt(hours, undefined, true),
    hasQueue,
    waiting,
    hasMenu,
  }
}
export type GuestStore = ReturnType<typeof guestStore>

export function queueText(waiting?: number): string {
  if (waiting === undefined) return ''
  const [ahead, tables, about, minutes, free] = (['Ahead', 'Table', 'Estimate', 'Minute', 'Free'] as const).map((word) =>
    t(`restaurantPage.queue${word}`),
  )
  return waiting > 0 ? `${ahead} ${waiting} ${tables} · ${about} ${MINUTES_A_TABLE * waiting} ${minutes}` : free!
}
