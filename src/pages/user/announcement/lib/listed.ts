/** What a row of the list says about an announcement. */
import type { AnnouncementRecord } from '@/api/modules/daren-announcement'
import { normalizeAnnouncement, parseLooseDate, parseTagList, PLATFORM_LABELS } from '@/components/announcement/record'
import { finderOf, hasChinese } from '@/utils/chinese'
import { hasOwn, numberOf, wordOf } from '@/utils/fields'
import { CHINESE, getLocale, t, textsOf, type TextKeys } from '@/utils/i18n'
import { groupedYuan } from '@/utils/money'
import { serverNow } from '@/utils/server-time'

export const TYPE_TABS = [
  { id: 'all', key: 'common.all' },
  { id: 'grass', key: 'announcementListPage.typeGrass' },
  { id: 'sales', key: 'announcementListPage.typeSales' },
  { id: 'review', key: 'announcementListPage.typeReview' },
  { id: 'visit', key: 'announcementListPage.typeVisit' },
] as const

const TYPES: Record<string, TextKeys['announcementListPage']> = {
  1: 'typeGrass',
  grass: 'typeGrass',
  2: 'typeSales',
  sales: 'typeSales',
  3: 'typeReview',
  review: 'typeReview',
  visit: 'typeVisit',
  other: 'typeOther',
}

type Tone = 'is-good' | 'is-warn' | ''
const STATUSES: Record<string, [text: TextKeys['announcementListPage'], tone: Tone]> = {
  0: ['stDraft', ''],
  1: ['stPending', 'is-warn'],
  2: ['stRecruiting', 'is-good'],
  3: ['stRejected', ''],
  4: ['stPaused', 'is-warn'],
  5: ['stEnded', ''],
  6: ['stEnded', ''],
  recruiting: ['stRecruiting', 'is-good'],
  ongoing: ['stOngoing', 'is-warn'],
  ended: ['stEnded', ''],
}
const OPEN = ['2', 'recruiting', 'ongoing']

const say = textsOf('announcementListPage')
/** 0 is a status too. */
const codeOf = (value: unknown) => (value === 0 ? '0' : wordOf(value))

/** A type that has no name here comes with the server's own. */
export function typeOf({ announcement_type: type }: AnnouncementRecord): string {
  const code = codeOf(type)
  return hasOwn(TYPES, code) ? say(TYPES[code]!) : String(type || say('typeDefault'))
}

/** Its status says nothing of the last day. */
const isPast = ({ deadline_time }: AnnouncementRecord) => (parseLooseDate(deadline_time) ?? Infinity) <= serverNow()
export const isRecruiting = (announcement: AnnouncementRecord) => OPEN.includes(codeOf(announcement.status)) && !isPast(announcement)

/** Where the places, the budget or the time are gone, that counts, not that creators are still looked for. */
export function statusOf(announcement: AnnouncementRecord): { name: string; tone: Tone } {
  const code = codeOf(announcement.status)
  const { budget_status, budget_status_text: words } = announcement
  const isClosed = numberOf(budget_status) !== 0
  const why = (isClosed && words) || normalizeAnnouncement(announcement).statusLabel
  if (why && (!code || OPEN.includes(code))) return { name: why, tone: '' }
  const [text, tone] = hasOwn(STATUSES, code) ? STATUSES[code]! : (['stRecruiting', 'is-good'] as const)
  const name = hasOwn(STATUSES, code) || !code ? say(text) : String(announcement.status)
  // "平台审核中" says "审核中", too.
  return { name: words?.includes(name) ? words : [name, words].filter(Boolean).join(' · '), tone }
}

export function rewardOf({ reward_display, reward_image, reward_video, reward_integral }: AnnouncementRecord): string {
  if (reward_display) return reward_display
  const amounts = [
    ['image', numberOf(reward_image)],
    ['video', numberOf(reward_video)],
  ] as const
  const inMoney = amounts.flatMap(([form, yuan]) => (yuan > 0 ? `${t(`announcementPart.${form}`)} ${groupedYuan(yuan)}` : []))
  if (inMoney.length) return inMoney.join(' · ')
  return numberOf(reward_integral) > 0 ? say('eggs', { n: reward_integral }) : say('rewardOpen')
}

/** Not every server knows the search. Ours finds Chinese words also in what it then sends in English, and the other way round. */
export function isFound(announcement: AnnouncementRecord, word: string): boolean {
  const { title, description, brandName } = normalizeAnnouncement(announcement)
  const isTranslated = !hasChinese(getLocale() === CHINESE ? word : title)
  return isTranslated || [title, description, brandName].some(finderOf(word))
}

const isTold = (figure: unknown) => (figure ?? '') !== ''

export function budgetOf(announcement: AnnouncementRecord): string {
  const { budget_display, total_budget, budget_used, budget_eggs, budget_eggs_used } = announcement
  if (budget_display) return budget_display
  if (isTold(budget_eggs)) return say('eggsUsed', { used: numberOf(budget_eggs_used), total: numberOf(budget_eggs) })
  if (!isTold(total_budget)) return ''
  const total = groupedYuan(total_budget)
  return isTold(budget_used) ? say('budgetUsed', { used: groupedYuan(budget_used), total }) : say('budget', { total })
}

export const platformsOf = ({ platform_tags }: AnnouncementRecord): string =>
  parseTagList(platform_tags)
    .map((tag) => (hasOwn(PLATFORM_LABELS, tag.toLowerCase()) ? t(PLATFORM_LABELS[tag.toLowerCase()]!) : tag))
    .join(t('announcementListPage.comma'))

export function figuresOf({ match_score: score, total_quota, taken_count, view_count }: AnnouncementRecord): string[] {
  return [
    // Visitors, and who wrote it, have none.
    ...(isTold(score) ? [say('matchScore', { n: numberOf(score) })] : []),
    say('quotaCount', { n: numberOf(total_quota) || say('unlimited') }),
    ...(isTold(taken_count) ? [say('appliedCount', { n: numberOf(taken_count) })] : []),
    ...(isTold(view_count) ? [say('viewCount', { n: numberOf(view_count) })] : []),
  ]
}
