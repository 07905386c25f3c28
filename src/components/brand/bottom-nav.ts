/** The entries of a brand's bottom bar and their icons. */
import type { BrandNavItem } from '@/api/modules/brand'
import { t, type TextKeys } from '@/utils/i18n'

/**
 * Builds the five default entries, with `sort` taken from their position. An id of 0 counts as
 * absent, and with both absent the list is empty, since no entry could say whose page it opens.
 */
export function buildDefaultItems(brandId: number, homepageId: number): BrandNavItem[] {
  const query = [brandId && `brand_id=${brandId}`, homepageId && `homepage_id=${homepageId}`].filter(Boolean).join('&')
  if (!query) return []
  // The home page takes the brand as `id`, the other pages as `brand_id`: 7 and 70 give
  // index?id=7, but member?brand_id=7&homepage_id=70.
  const home = brandId ? `id=${brandId}` : `homepage_id=${homepageId}`
  const entries: [name: TextKeys['brandNav'], icon: string, link: string, path: string][] = [
    ['home', 'home-filled', 'home', `/pages/venue/brand/index?${home}`],
    ['book', 'calendar-filled', 'reservation_entry', `/pages/tab-booking/index?${query}`],
    ['products', 'gift-filled', 'products', `/pages/venue/brand/products?${query}`],
    ['member', 'vip-filled', 'member_card', `/pages/venue/brand/member?${query}`],
    ['profile', 'person-filled', 'profile', `/pages/venue/brand/profile?${query}`],
  ]
  return entries.map(([name, icon_type, link_type, path], sort) => ({
    name: t(`brandNav.${name}`),
    icon_type,
    link_type,
    path,
    nav_type: 'navigate',
    sort,
  }))
}

/**
 * A Map, because link types come from outside: looking up "constructor" in a plain object would
 * find an inherited function.
 */
const LINK_ICONS = new Map(
  Object.entries({
    home: 'home-filled',
    reservation_entry: 'calendar-filled',
    tasks: 'flag-filled',
    my_tasks: 'list',
    products: 'shop-filled',
    mall: 'gift-filled',
    exchange_mall: 'gift-filled',
    member_card: 'vip-filled',
    member_center: 'vip-filled',
    member_dishes: 'shop-filled',
    stored_value: 'wallet-filled',
    benefit: 'gift-filled',
    profile: 'person-filled',
    topic: 'chatboxes-filled',
    store: 'location-filled',
    stores: 'location-filled',
    cart: 'cart-filled',
    coupon: 'wallet-filled',
    my_coupons: 'wallet-filled',
  }),
)

/** The names under which brands pick icons on the server. */
const SERVER_ICONS = new Map(
  Object.entries({
    'bi-house': 'home-filled',
    'bi-house-door': 'home-filled',
    'bi-check2-square': 'checkbox-filled',
    'bi-list-check': 'checkbox-filled',
    'bi-bag': 'shop-filled',
    'bi-shop': 'shop-filled',
    'bi-person': 'person-filled',
    'bi-person-circle': 'person-filled',
    'bi-wallet': 'wallet-filled',
    'bi-wallet2': 'wallet-filled',
    'bi-calendar-event': 'calendar-filled',
    'bi-calendar-check': 'calendar-filled',
    'bi-gift': 'gift-filled',
    'bi-star': 'star-filled',
    'bi-cart': 'cart-filled',
    'bi-chat-dots': 'chatbubble-filled',
    'bi-headset': 'headphones',
    'bi-ticket-perforated': 'wallet-filled',
    'bi-geo-alt': 'location-filled',
    'restaurant-filled': 'shop-filled',
  }),
)

/**
 * Link type and name are asked before the icon that was picked, so a tasks entry gets the flag
 * even with icon_type "list".
 */
export function iconOf({ link_type, name, icon_type }: Pick<BrandNavItem, 'link_type' | 'name' | 'icon_type'>): string {
  if (link_type === 'tasks') return 'flag-filled'
  if (/兑换|商城/.test(name ?? '')) return 'gift-filled'
  // `||` rather than `??`, so that an icon of nothing but spaces also falls through to the link
  // type.
  const icon = icon_type?.trim() || LINK_ICONS.get(link_type) || 'more-filled'
  const word = icon.toLowerCase()
  // "BI-Geo-Alt" is found in lower case, "house" only once "bi-" is put before it. What is in
  // neither form is returned trimmed, with its capitals kept.
  return SERVER_ICONS.get(word) ?? SERVER_ICONS.get(`bi-${word}`) ?? icon
}

/** A breath of the colour, for the ground behind an icon. */
export function tintOf(colour: string): string {
  // Only three or six hex digits after "#" pass; names such as "gold" and forms with an alpha part
  // get the fixed tint.
  const digits = /^#([\da-f]{3}|[\da-f]{6})$/i.exec(colour)?.[1]
  if (!digits) return 'rgba(245,166,35,.12)'
  // Each digit is doubled, so FA0 becomes FFAA00, which the next line cuts into pairs: 255, 170,
  // 0.
  const full = digits.length === 3 ? digits.replace(/./g, '$&$&') : digits
  return `rgba(${[0, 2, 4].map((start) => Number.parseInt(full.slice(start, start + 2), 16)).join(', ')}, .13)`
}
