/**
 * An announcement for creators as pages show it, made of what the server sends: the announcement itself, or a member's
 * application with the announcement inside. Nothing in a record makes this fail; what is missing stays empty.
 */
import type { AnnouncementRecord, AnnouncementApplicationRecord } from '@/api/modules/daren-announcement'
import type { Pagination } from '@/api/types'
import { isPlainObject, numberOf, textOf, type Foreign } from '@/utils/fields'
import { t, textsOf, type TextKey, type TextKeys } from '@/utils/i18n'
import { sayAgo } from '@/utils/say-time'
import { resolveImageUrl } from '@/utils/server-address'
import { dayText, parseServerTime, serverNow } from '@/utils/server-time'
import { shortCount } from '@/utils/short-count'
import './texts'

const say = textsOf('announcementPart')
const DAY = 86_400_000

/**
 * For "image" and "video" the `key` equals that of the badge from `contentTypesOf`; `badgesOf`
 * relies on this to drop a badge whose amount is already shown.
 */
export interface RewardOption {
  key: 'image' | 'video' | 'commission'
  label: string
  /** In yuan, for a range both ends. */
  amountText: string
}

export interface AnnouncementBadge {
  key: string
  text: string
  icon: string
  tone: string
}

interface ShownAnnouncement {
  id: number
  /** 0 unless the record is an application. */
  applicationId: number
  title: string
  brandName: string
  brandLogo: string
  brandInitial: string
  isCertified: boolean
  description: string
  createdDaysText: string
  image: string
  rewardOptions: RewardOption[]
  rewardText: string
  rewardInlineText: string
  quotaText: string
  progressText: string
  quotaRequirementText: string
  hasQuota: boolean
  /**
   * From 0 to 100 with at most one decimal; 0 also where there is no quota.
   */
  quotaProgressPercent: number
  quotaProgressStyle: { width: string }
  totalBudgetText: string
  remainingText: string
  deadlineStatusText: string
  deadlineStatusTone: '' | 'success' | 'warning' | 'danger'
  matchText: string
  matchPercentText: string
  hasMatchScore: boolean
  metaChips: { key: string; text: string }[]
  thresholdText: string
  fanRequirementText: string
  regionText: string
  platformTags: string[]
  platformBadges: AnnouncementBadge[]
  contentTypes: AnnouncementBadge[]
  contentType: number
  settlementType: number
  sourceType: number
  viewCountText: string
  /** Why nobody can apply; empty while it is open. */
  statusLabel: string
  disabled: boolean
  /**
   * Undefined when the status is absent or not numeric, since 0 is a status of its own.
   */
  applicationStatus?: number
  applicationStatusText: string
  settlementStatus?: number
  settlementStatusText: string
  applicationRewardText: string
  applicationTimeText: string
  isSettled: boolean
}

/** All that the server sent, with the fields above over it. */
export type NormalizedAnnouncement = Omit<AnnouncementRecord, keyof ShownAnnouncement> & ShownAnnouncement

/** Keys of texts by the status of an application. */
export const APPLICATION_STATUS_LABELS: Record<number, TextKey> = {
  0: 'announcementPart.applied',
  1: 'announcementPart.workDue',
  2: 'announcementPart.underway',
  3: 'announcementPart.done',
  4: 'announcementPart.refused',
  5: 'announcementPart.cancelled',
  6: 'announcementPart.appealing',
}

/** The same for the payment of its reward. */
export const SETTLEMENT_STATUS_LABELS: Record<number, TextKey> = {
  0: 'announcementPart.settlementDue',
  1: 'announcementPart.settlementPending',
  2: 'announcementPart.settled',
  3: 'announcementPart.cancelled',
  4: 'announcementPart.settlementFailed',
}

/** Keys of texts by the name of a platform, in small letters. */
export const PLATFORM_LABELS: Record<string, TextKey> = {
  xiaohongshu: 'announcementPart.xiaohongshu',
  xhs: 'announcementPart.xiaohongshu',
  douyin: 'announcementPart.douyin',
  tiktok: 'announcementPart.douyin',
  wechat: 'announcementPart.wechat',
  shipinhao: 'announcementPart.shipinhao',
  bilibili: 'announcementPart.bilibili',
  weibo: 'announcementPart.weibo',
  kuaishou: 'announcementPart.kuaishou',
  other: 'announcementPart.otherPlatform',
}

const OTHER_PLATFORM = { icon: 'flag-filled', tone: 'other' }
/**
 * Looked up by the same lower-case names as `PLATFORM_LABELS`. A new platform needs an entry in
 * both tables, or it shows its raw tag or the style of `OTHER_PLATFORM`.
 */
export const PLATFORM_BADGE_STYLES: Record<string, { icon: string; tone: string }> = {
  xiaohongshu: { icon: 'images-filled', tone: 'xhs' },
  xhs: { icon: 'images-filled', tone: 'xhs' },
  douyin: { icon: 'videocam-filled', tone: 'douyin' },
  tiktok: { icon: 'videocam-filled', tone: 'douyin' },
  wechat: { icon: 'weixin', tone: 'wechat' },
  shipinhao: { icon: 'videocam', tone: 'wechat' },
  bilibili: { icon: 'videocam', tone: 'bilibili' },
  weibo: { icon: 'chatbubble-filled', tone: 'weibo' },
  kuaishou: { icon: 'videocam-filled', tone: 'kuaishou' },
  other: OTHER_PLATFORM,
}

/**
 * 0 and false count as present, so a value sent as 0 can be told from one that was not sent.
 */
const isPresent = (value: unknown) => value !== undefined && value !== null && value !== ''
/**
 * Negative values become 0, which the functions below treat as "nothing stated".
 */
const positive = (value: unknown) => Math.max(0, numberOf(value))
/** Of a table that is read by a name from outside: "constructor" is no entry. */
const entryOf = <Entry,>(table: Record<string, Entry>, key: unknown): Entry | undefined =>
  Object.prototype.hasOwnProperty.call(table, String(key)) ? table[String(key)] : undefined
/**
 * The tables hold keys and the text is looked up here, at the time a record is normalised. An
 * unknown or undefined key gives an empty text.
 */
const labelOf = (table: Record<string, TextKey>, key: unknown) => {
  const text = entryOf(table, key)
  return text ? t(text) : ''
}

/** A list of texts or of records with a name, however it came: as itself, as JSON, or with commas. */
export function parseTagList(value: unknown): string[] {
  let list = value
  if (typeof value === 'string') {
    try {
      list = JSON.parse(value)
    } catch {
      // "douyin, XHS" is no JSON, so parsing throws and the text is split at its commas; the
      // spaces go further down.
      list = value.split(',')
    }
  }
  // Text such as "5" is valid JSON but no list, so it ends here with no tags rather than as a tag
  // "5".
  if (!Array.isArray(list)) return []
  // Of a record the first filled field of `label`, `name` and `value` is taken. One that has none
  // of them becomes an empty text and is dropped with the other blanks.
  return list
    .map((entry: unknown) => (isPlainObject(entry) ? entry.label || entry.name || entry.value : entry))
    .map((text) => String(text ?? '').trim())
    .filter(Boolean)
}

/** In milliseconds; undefined for what is no time. */
export const parseLooseDate = (value: unknown): number | undefined => (value ? parseServerTime(value) : undefined)

export function formatDateOnly(value: unknown): string {
  const time = parseLooseDate(value)
  return time === undefined ? '' : dayText(time)
}

export const formatMoney2 = (value: unknown): string => numberOf(value).toFixed(2)

/** 12.50 → "12.5", 12 → "12" */
export function formatMoneyTrimmed(value: unknown): string {
  const amount = Number(value)
  // Two decimals are written first, so that the pattern meets a decimal point before it strips
  // zeros: "100.00" becomes "100" and not "1", and "12.50" becomes "12.5".
  return Number.isFinite(amount) ? amount.toFixed(2).replace(/\.?0+$/, '') : ''
}

/**
 * The currency sign is added here, so `amountText` must stay without one. `write` lets the same
 * options appear in full or with trimmed decimals.
 */
const joinAmounts = (options: RewardOption[], write: (text: string) => string) =>
  options.map(({ label, amountText }) => `${label} ¥${write(amountText)}`).join(' · ')

/** "图文 ¥12.50 · 视频 ¥30.00" */
export const joinRewardOptions = (options: RewardOption[]): string => joinAmounts(options, (text) => text)

function rewardOptionsOf({
  reward_image,
  reward_video,
  reward_commission_min,
  reward_commission_max,
}: Foreign<AnnouncementRecord>): RewardOption[] {
  const option = (key: RewardOption['key'], amountText: string) => ({ key, label: say(key), amountText })
  const [image, video] = [positive(reward_image), positive(reward_video)]
  // Fixed fees take precedence: once either is above 0, the commission is not looked at.
  if (image || video)
    return [...(image ? [option('image', formatMoney2(image))] : []), ...(video ? [option('video', formatMoney2(video))] : [])]
  const [least, most] = [positive(reward_commission_min), positive(reward_commission_max)]
  if (least && most && least !== most) return [option('commission', `${formatMoney2(least)}-${formatMoney2(most)}`)]
  // Reached when both ends are equal or only one is given, so the larger is the one that was
  // stated: 15 and 15, or 0 and 15, both give "15.00".
  return least || most ? [option('commission', formatMoney2(Math.max(least, most)))] : []
}

function totalBudgetOf({ total_budget, budget_eggs }: Foreign<AnnouncementRecord>): string {
  // An amount in eggs wins whenever it was sent, even as 0: a `total_budget` of 1 beside 100 eggs
  // is shown as the eggs alone.
  if (isPresent(budget_eggs)) return say('eggs', { n: numberOf(budget_eggs) })
  // The test for presence is needed because `Number` reads null and blank text as 0, which would
  // show a budget of "¥0" that nobody stated.
  return isPresent(total_budget) && Number.isFinite(Number(total_budget)) ? `¥${formatMoneyTrimmed(total_budget)}` : ''
}

/** Followers from and up to a count. */
function fanRange({ min_fans, max_fans }: Foreign<AnnouncementRecord>): string {
  // A bound of 0 is open. 10000 and 50000 give "1万-5万", a lower bound alone gives "≥", an upper
  // one alone "≤".
  const [least, most] = [positive(min_fans), positive(max_fans)]
  if (least && most && least !== most) return `${shortCount(least)}-${shortCount(most)}`
  if (least) return `≥ ${shortCount(least)}`
  return most ? `≤ ${shortCount(most)}` : ''
}

/** What a creator needs, in one line. */
export function buildThresholdText(input: unknown): string {
  const record = isPlainObject(input) ? input : {}
  const range = fanRange(record)
  const level = positive(record.required_level)
  // A level of 0 leaves the number 0 in the list, and the filter removes it together with an empty
  // range.
  return [range && say('fansBetween', { range }), level && say('levelFrom', { n: level })].filter(Boolean).join(' · ')
}

function regionOf({ province, city }: Foreign<AnnouncementRecord>): string {
  // The set keeps a city that bears the name of its province from appearing twice. `conditionsOf`
  // splits this text at the same " · " to find the city, so the separator must change in both
  // places.
  return [...new Set([textOf(province), textOf(city)].filter(Boolean))].join(' · ')
}

/** The state of the deadline, and whether and why nobody can apply. */
function deadlineOf(record: Foreign<AnnouncementRecord>) {
  // An empty key leaves the text empty, for announcements without a deadline.
  const deadline = (key: TextKeys['announcementPart'] | '', deadlineStatusTone: ShownAnnouncement['deadlineStatusTone'], n?: number) => ({
    deadlineStatusText: key && say(key, { n }),
    deadlineStatusTone,
  })
  const budget = numberOf(record.budget_status)
  const quota = positive(record.total_quota)
  // Budget and places are judged before the time, so an announcement that is both used up and past
  // its deadline names the budget.
  if (budget === 2) return { ...deadline('budgetUsed', 'warning'), statusLabel: say('budgetUsed') }
  if (budget === 1 || (quota && positive(record.taken_count) >= quota))
    return { ...deadline('quotaFull', 'warning'), statusLabel: say('quotaFull') }
  // A missing deadline counts as infinitely far away: it never ends the announcement, and below it
  // is recognised by the same Infinity.
  const msLeft = (parseLooseDate(record.deadline_time) ?? Infinity) - serverNow()
  const isEnded = [5, 6].includes(numberOf(record.status)) || msLeft <= 0
  // A budget status other than 0, 1 and 2 closes the announcement without touching the deadline
  // text: with status 3 and 108 hours left, the text says five days while the label says that it
  // is closed.
  const statusLabel = budget ? say('closed') : isEnded ? say('ended') : ''
  if (isEnded) return { ...deadline('ended', 'danger'), statusLabel }
  // Days are rounded up, so 4.5 days read as 5 and the last minutes still as 1, never as 0.
  return { ...(msLeft === Infinity ? deadline('', '') : deadline('daysLeft', 'success', Math.ceil(msLeft / DAY))), statusLabel }
}

function platformsOf({ platform_tags }: Foreign<AnnouncementRecord>): AnnouncementBadge[] {
  return parseTagList(platform_tags).map((tag) => {
    const key = tag.toLowerCase()
    // The lower-case key finds label and style, so "XHS" shows as "小红书". An unlisted platform
    // keeps the spelling it was sent with.
    return { key, text: labelOf(PLATFORM_LABELS, key) || tag, ...(entryOf(PLATFORM_BADGE_STYLES, key) ?? OTHER_PLATFORM) }
  })
}

/**
 * Type 3 stands for both forms and yields two badges; a type outside 1 to 3 yields none.
 */
function contentTypesOf(type: number): AnnouncementBadge[] {
  const image = { key: 'image', text: say('image'), icon: 'images-filled', tone: 'image' }
  const video = { key: 'video', text: say('video'), icon: 'videocam-filled', tone: 'video' }
  return [...(type === 1 || type === 3 ? [image] : []), ...(type === 2 || type === 3 ? [video] : [])]
}

function applicationOf(record: Foreign<AnnouncementApplicationRecord>, status: unknown) {
  // Turns numeric text such as "2" into a number, and keeps a missing code undefined; as 0 it
  // would be labelled with the first entry of the status tables.
  const codeOf = (value: unknown) => (isPresent(value) && Number.isFinite(Number(value)) ? Number(value) : undefined)
  const applicationStatus = codeOf(status)
  const settlementStatus = codeOf(record.settlement_status)
  // Cash already issued decides. Before that the larger of two amounts counts, the first of which
  // arrives in cents: 1500 cents beside a quoted 20 give 20 yuan.
  const reward = positive(record.reward_cash_issued) || Math.max(positive(record.reward_amount_cents) / 100, positive(record.quoted_price))
  // A known settlement status has the last word on `isSettled`, and only 2 means paid.
  // `reward_status` is consulted only when there is none and the application is done.
  return {
    applicationStatus,
    applicationStatusText: labelOf(APPLICATION_STATUS_LABELS, applicationStatus),
    settlementStatus,
    settlementStatusText: labelOf(SETTLEMENT_STATUS_LABELS, settlementStatus),
    // Two forms pay two fees until the work is there: the server names both.
    applicationRewardText: reward ? `¥${formatMoney2(reward)}` : textOf(record.reward),
    applicationTimeText: formatDateOnly(record.updated_at || record.created_at),
    isSettled:
      settlementStatus === 2 || (applicationStatus === 3 && settlementStatus === undefined && numberOf(record.reward_status) === 1),
  }
}

/**
 * Merges the nested announcement with the outer record, lets the helpers above derive the shown
 * fields, and lays these over a copy of the raw ones. Input that is no record is read as an empty
 * one, and the input itself is not changed.
 */
export function normalizeAnnouncement(input: unknown): NormalizedAnnouncement {
  const ownRecord = isPlainObject(input) ? input : {}
  const nested = isPlainObject(ownRecord.announcement) ? ownRecord.announcement : {}
  // What the application says itself counts, also when it is empty.
  const record: Foreign<AnnouncementRecord> = { ...nested, ...ownRecord }
  // For an application, `id` must name the announcement: an outer id of 9 around an announcement 4
  // gives `id` 4 and `applicationId` 9. The own id serves only when neither of the others is
  // filled.
  const id = numberOf(nested.id || ownRecord.announcement_id || ownRecord.id)
  const isNamed = numberOf(record.brand_hidden) !== 1
  const brandName = isNamed ? textOf(record.brand_name) : ''
  const rewardOptions = rewardOptionsOf(record)
  const [quota, taken] = [positive(record.total_quota), positive(record.taken_count)]
  const quotaText = quota ? `${taken}/${quota}` : ''
  // Rounded to a tenth, so 1 of 3 gives 33.3, and held at 100 when more places are taken than
  // offered. Without a quota the division is skipped.
  const quotaProgressPercent = quota ? Math.min(100, Math.round((taken / quota) * 1000) / 10) : 0
  const deadline = deadlineOf(record)
  const score = Number(record.match_score)
  // Null would convert to 0, so presence is checked too; otherwise a missing score would read as
  // "0%" instead of "—".
  const hasMatchScore = isPresent(record.match_score) && Number.isFinite(score)
  const matchText = hasMatchScore ? say('match', { n: score }) : ''
  const platformBadges = platformsOf(record)
  const contentType = numberOf(record.content_type)

  // The raw fields are spread first so that the derived ones replace those of the same name. Raw
  // ones such as `match_score` and `deadline_time` must survive, as sorting and the countdown read
  // them.
  return {
    ...(record as AnnouncementRecord),
    id,
    applicationId: numberOf(ownRecord.id),
    title: textOf(record.announcement_title, record.notice_title, record.brief_title, record.title, record.product_name),
    brandName,
    brandLogo: resolveImageUrl(record.brand_logo || record.brand_logo_url || record.logo || ''),
    brandInitial: [...brandName][0] ?? '',
    isCertified: numberOf(record.is_certified) === 1,
    description: textOf(record.description, record.summary),
    createdDaysText: sayAgo(record.created_at || record.published_at),
    image: resolveImageUrl(record.product_image || record.cover_image || record.image || ''),
    rewardOptions,
    rewardText: joinRewardOptions(rewardOptions),
    rewardInlineText: joinAmounts(rewardOptions, (text) => (text.includes('-') ? text : formatMoneyTrimmed(text))),
    quotaText,
    progressText: quotaText,
    quotaRequirementText: quota ? String(quota) : '',
    hasQuota: quota > 0,
    quotaProgressPercent,
    quotaProgressStyle: { width: `${quotaProgressPercent}%` },
    totalBudgetText: totalBudgetOf(record),
    remainingText: deadline.deadlineStatusText,
    ...deadline,
    matchText,
    matchPercentText: hasMatchScore ? `${score}%` : '—',
    hasMatchScore,
    metaChips: [
      { key: 'deadline', text: deadline.deadlineStatusText },
      { key: 'match', text: matchText },
    ].filter(({ text }) => text),
    thresholdText: buildThresholdText(record),
    fanRequirementText: fanRange(record),
    regionText: regionOf(record),
    platformTags: platformBadges.map(({ text }) => text),
    platformBadges,
    contentTypes: contentTypesOf(contentType),
    contentType,
    settlementType: numberOf(record.settlement_type),
    sourceType: numberOf(record.source_type),
    viewCountText: isPresent(record.view_count) ? say('views', { n: positive(record.view_count) }) : '',
    disabled: numberOf(record.budget_status) !== 0 || !!deadline.statusLabel,
    ...applicationOf(record, id > 0 ? record.status : ownRecord.status),
  }
}

/**
 * `map` also passes the index, so `normalizeAnnouncement` cannot gain a second parameter without a
 * change here.
 */
export const normalizeAnnouncements = (list: unknown): NormalizedAnnouncement[] =>
  Array.isArray(list) ? list.map(normalizeAnnouncement) : []

/** Reads a list answer, wrapped once more or not. */
export function splitListAndPagination(answer: unknown): { list: unknown[]; pagination: Partial<Pagination> } {
  const body = isPlainObject(answer) ? answer : {}
  const data = isPlainObject(body.data) ? body.data : {}
  // The first array found is used: the answer itself, then its `list`, then the `list` inside
  // `data`; failing all three, an empty one.
  const list = [answer, body.list, data.list].find(Array.isArray) ?? []
  // A block whose `last_page` is 0 or missing is passed over, so callers get either a usable page
  // count or an empty object.
  const pagination = [body.pagination, data.pagination].find((part) => isPlainObject(part) && part.last_page) ?? {}
  return { list, pagination }
}
