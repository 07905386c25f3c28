/** The hot activities: their cards, where each kind leads, and the trial among them that shows a real product. */
import { extractList } from '@/api/helpers'
import type { HomeActivity } from '@/api/modules/home'
import { trialApi, type TrialRecord } from '@/api/modules/trial'
import { hasOwn, numberOf, textIn, textOf, type PlainRecord, type Foreign } from '@/utils/fields'
import { t, sayIfKnown } from '@/utils/i18n'
import { appendActivityInvite, getInviteCode } from '@/subjects/members/invite'
import { appendQuery } from '@/utils/query'
import { buildTrialRoute, normalizeTrialImageUrl } from '@/subjects/trials/trials'
import { firstImage } from './feed-rows'

interface Kind {
  route: string
  icon: string
  from: string
  to: string
}
const kind = (route: string, icon: string, from: string, to: string): Kind => ({ route, icon, from, to })

/** Page, icon and colours of each kind of activity. */
const KINDS: Record<string, Kind> = {
  trial: kind('/pages/trial/index', 'package', '#5FB49C', '#2F7D68'),
  groupbuy: kind('/pages/marketing/group-buy/index', 'staff-filled', '#F0A35E', '#C96A2B'),
  seckill: kind('/pages/marketing/seckill/index', 'lightning-filled', '#EF7D6B', '#C2412D'),
  recycle: kind('/pages/integral/integral-recycle/index', 'loop', '#8DB36B', '#557A36'),
  bargain: kind('/pages/marketing/bargain', 'tag', '#E39AB5', '#B0557A'),
  marketing: kind('/pages/activity/index', 'flag-filled', '#7FA6D6', '#456FA6'),
  promotion: kind('/pages/activity/promotion', 'share', '#B79AD6', '#7C5AA6'),
}
export const ACTIVITY_PAGES = Object.values(KINDS).map(({ route }) => route)
const OTHER = kind('', 'star-filled', '#94A3B8', '#475569')

const kindOf = (type: string): Kind => (hasOwn(KINDS, type) ? KINDS[type]! : OTHER)

export interface HomeActivityCard extends PlainRecord {
  id: number | string
  activity_type: string
  title: string
  type_name: string
  image: string
  route: string
  participant_count: number
}

export function normalizeHomeActivity(item: Foreign<HomeActivity>): HomeActivityCard {
  const activity_type = textOf(item.activity_type)
  const usual = kindOf(activity_type).route
  return {
    ...item,
    id: item.id as number,
    activity_type,
    title: textIn(item, 'title', 'name'),
    type_name: textOf(item.type_name),
    image: firstImage(item.image),
    route: activity_type === 'promotion' ? usual : textOf(item.route) || usual,
    participant_count: numberOf(item.participant_count ?? item.join_count),
  }
}

export const routeOf = (card: HomeActivityCard): string => (card.route || kindOf(card.activity_type).route).trim()

export function lookOf({ activity_type, type_name }: HomeActivityCard) {
  const { icon, from, to } = kindOf(activity_type)
  const label = sayIfKnown(`homePage.activity_${activity_type}`, type_name || t('homePage.activityOther'))
  return { icon, label, ground: `linear-gradient(135deg, ${from}, ${to})`, dot: `background:${to}` }
}

async function trialProducts(): Promise<Foreign<TrialRecord>[]> {
  const inCategory = extractList(
    await trialApi
      .getCategoryProducts({ category_id: 0, filter: 'all', page: 1, limit: 10 }, { silentBizError: true })
      .catch(() => undefined),
  ).slice(0, 10)
  return inCategory.length ? inCategory : extractList(await trialApi.getHotProducts({ limit: 10 }).catch(() => undefined)).slice(0, 10)
}

/** The first trial shows one of the products that can be tried; any of them, so that none is always first. */
export async function enrichTrial(cards: HomeActivityCard[], chance = Math.random): Promise<HomeActivityCard[]> {
  const place = cards.findIndex(({ activity_type }) => activity_type === 'trial')
  const products = place < 0 ? [] : await trialProducts()
  const product = products[Math.floor(chance() * products.length)]
  if (!product) return cards
  const card = cards[place]!
  const enriched: HomeActivityCard = {
    ...card,
    title: textOf(product.name || product.title || card.title),
    description: [t(product.type === 'device' ? 'homePage.deviceTrial' : 'homePage.onlineTrial'), textOf(product.price_text)]
      .filter(Boolean)
      .join(' · '),
    image: normalizeTrialImageUrl(product.image || product.product_image),
    participant_count: numberOf(product.received_count ?? product.applied_count ?? product.participant_count ?? card.participant_count),
    item_count: 0,
    review_count: 0,
    review_avg: 0,
    route: buildTrialRoute(product),
  }
  return cards.map((other, index) => (index === place ? enriched : other))
}

export interface SharedActivity {
  title: string
  path: string
  inviteCode: string
}

/** What a shared activity is opened with: its page, and who sent it. */
export function activityShare(card?: HomeActivityCard): SharedActivity {
  const inviteCode = getInviteCode()
  const share = { title: card?.title || t('homePage.shareTitle'), path: '/pages/home/index', inviteCode }
  const route = card ? routeOf(card) : ''
  if (!card || !route.startsWith('/pages/')) return share
  const path = appendQuery(route, inviteCode && `invite_code=${encodeURIComponent(inviteCode)}`)
  const activity = {
    activityType: card.activity_type || card.activityType,
    activityId: card.id || card.activity_id || card.activityId,
    channel: 'friend',
  }
  return { ...share, path: appendActivityInvite(path, activity) }
}
