/** What goes on at a brand, as its list shows it, and the page that each kind has. */
import type { BrandActivity } from '@/api/modules/brand'
import { activityPage } from '@/subjects/brands/activity-page'
import { figureIn, numberIn, textIn, type Foreign } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'
import { saySpan } from '@/utils/say-time'

export const ACTIVITY_TABS = ['all', 'trial', 'group_buy', 'seckill', 'flash', 'activity', 'promotion', 'recycle', 'rental'] as const
export type ActivityTab = (typeof ACTIVITY_TABS)[number]

export const TAB_NAMES: Record<ActivityTab, TextKey> = {
  all: 'brandActivityPage.tabAll',
  trial: 'brandActivityPage.tabTrial',
  group_buy: 'brandActivityPage.tabGroupBuy',
  seckill: 'brandActivityPage.tabSeckill',
  flash: 'brandActivityPage.tabFlash',
  activity: 'brandActivityPage.tabActivity',
  promotion: 'brandActivityPage.tabPromotion',
  recycle: 'brandActivityPage.tabRecycle',
  rental: 'brandActivityPage.tabRental',
}

const ICONS = new Map([
  ['trial', 'gift'],
  ['group_buy', 'staff'],
  ['seckill', 'fire'],
  ['auction', 'medal'],
  ['flash', 'shop'],
  ['activity', 'flag'],
  ['promotion', 'wallet'],
  ['crowdfunding', 'wallet'],
  ['recycle', 'loop'],
  ['rental', 'calendar'],
])

const STATUS = new Map<string, TextKey>([
  ['upcoming', 'brandActivityPage.statusUpcoming'],
  ['ongoing', 'brandActivityPage.statusOngoing'],
  ['pending', 'brandActivityPage.statusPending'],
  ['ended', 'brandActivityPage.statusEnded'],
])

export function activityRow(record: Foreign<BrandActivity>, brandId: number) {
  const type = textIn(record, 'type') || 'activity'
  const id = numberIn(record, 'id')
  const statusKey = textIn(record, 'status_key')
  const status = STATUS.get(statusKey)
  const [joined, joinedText] = [figureIn(record, 'participant_count'), textIn(record, 'participant_text')]
  return {
    id,
    type,
    typeName: textIn(record, 'type_name'),
    icon: ICONS.get(type) ?? 'gift',
    title: textIn(record, 'title') || t('brandActivityPage.title'),
    image: textIn(record, 'image'),
    time: saySpan(record.time_text),
    price: textIn(record, 'price_text'),
    facts: [
      // Some servers say it in words alone.
      joinedText && (joined === undefined ? joinedText : t('brandActivityPage.joinedCount', { n: joined })),
      textIn(record, 'extra_text'),
    ]
      .filter(Boolean)
      .join(' · '),
    statusKey,
    status: status ? t(status) : textIn(record, 'status_text'),
    page: activityPage(record, brandId),
  }
}
export type ActivityRow = ReturnType<typeof activityRow>
