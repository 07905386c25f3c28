/**
 * Announcements for creators: a brand, or a member, pays for posts. Each has places and perhaps a budget. Whoever applies
 * takes a place and has the reward set aside; a refusal frees both. Amounts are in whole fen, and an egg is worth one.
 */
import { REFUSED } from '@/api/codes'
import { ANNOUNCEMENT } from '@/api/codes/daren-announcement'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { SAMPLE_ANNOUNCEMENTS } from '../samples/daren-announcements'
import { DAY, HOUR, timeText } from '../time'
import { brandById } from '../brands/brands'
import { OWN_SHOPS } from '../brands/left-alone'
import { memberById } from '../members/members'
import { studiesAt } from '../campus/students'
import { FEN_PER_EGG, shortAmount, yuan } from '@/utils/money'

/** Lists are kept as JSON texts. */
export interface DarenAnnouncement extends RowOf<typeof TABLES, 'daren_announcement'> {
  /** The member who wrote it, and pays with eggs set aside; 0 for a brand's own. */
  writer_id: number
  /** The brand wants to stay unnamed. */
  brand_hidden: number
  /** 1 to 4 as writers choose it, 5 asks to visit a shop. */
  announcement_type: number
  /** 1 pictures and text, 2 video, 3 as the creator likes. */
  content_type: number
  /** 1 a merchant here, 2 found on another platform, 3 other. */
  source_type: number
  /** Gold eggs. */
  reward_integral: number
  /** Of what is sold, in percent. */
  commission_rate: number
}

const refuseMissing = () => refuse(REFUSED.notThere, '该任务通告不存在或已被删除')

export const announcementById = (db: Database, id: number): DarenAnnouncement =>
  db.one<DarenAnnouncement>('SELECT * FROM daren_announcement WHERE id = :id', { id }) ?? refuseMissing()

const PUBLISHED: number[] = [ANNOUNCEMENT.recruiting, ANNOUNCEMENT.paused, ANNOUNCEMENT.ended, ANNOUNCEMENT.closed]
export const isPublished = ({ status }: Pick<DarenAnnouncement, 'status'>) => PUBLISHED.includes(status)

const schoolsOf = ({ school_ids }: DarenAnnouncement) => JSON.parse(school_ids) as number[]

/** One for certain schools is there for their students, and for whoever applied as one. */
const isFor = (db: Database, announcement: DarenAnnouncement, memberId: number | undefined, now: number): boolean =>
  !announcement.school_scope ||
  studiesAt(db, memberId, schoolsOf(announcement), now) ||
  db.has('SELECT 1 FROM announcement_application WHERE announcement_id = :id AND member_id = :memberId', { id: announcement.id, memberId })

/** What is not published yet is there for its writer alone. */
export function announcementFor(db: Database, id: number, memberId: number | undefined, now: number): DarenAnnouncement {
  const announcement = announcementById(db, id)
  const isThere = isPublished(announcement) && isFor(db, announcement, memberId, now)
  return isThere || announcement.writer_id === memberId ? announcement : refuseMissing()
}

/** One's own, also as the owner of the brand: nobody pays oneself. */
export const isOwnAnnouncement = (db: Database, { writer_id, brand_id }: DarenAnnouncement, memberId: number | undefined) =>
  !!memberId && (writer_id === memberId || (!!brand_id && brandById(db, brand_id).owner_id === memberId))

/** What one post brings: money in fen, or eggs. Commission is paid at its lower end, which is promised to everybody. */
export const rewardOf = (announcement: DarenAnnouncement, form: 'image' | 'video') => ({
  cash: announcement[`reward_${form}`] || announcement.reward_commission_min,
  eggs: announcement.reward_integral,
})

/** The most that one place may cost, in fen: it is set aside for whoever takes it. */
export function placeCost(announcement: DarenAnnouncement): number {
  const costOf = (form: 'image' | 'video') => {
    const { cash, eggs } = rewardOf(announcement, form)
    return cash + eggs
  }
  if (announcement.content_type === 1) return costOf('image')
  return announcement.content_type === 2 ? costOf('video') : Math.max(costOf('image'), costOf('video'))
}

/** 0 takes applications, 1 has no place left, 2 no budget for another, 3 is not open at all. */
export function budgetStatusOf(announcement: DarenAnnouncement): number {
  const { status, total_quota, taken_count, total_budget, budget_used } = announcement
  if (!isPublished(announcement) || status === ANNOUNCEMENT.paused) return 3
  if (total_quota && taken_count >= total_quota) return 1
  return total_budget !== null && budget_used + placeCost(announcement) > total_budget ? 2 : 0
}

const WHY_CLOSED: Record<number, string> = {
  [ANNOUNCEMENT.draft]: '还没有发布',
  [ANNOUNCEMENT.reviewing]: '平台审核中',
  [ANNOUNCEMENT.refused]: '审核未通过',
  [ANNOUNCEMENT.paused]: '暂停招募',
}
const BUDGET_WORDS: Record<number, string> = { 1: '名额已满', 2: '预算已用尽' }

export const closedText = (announcement: DarenAnnouncement): string =>
  BUDGET_WORDS[budgetStatusOf(announcement)] ?? WHY_CLOSED[announcement.status] ?? ''

export const isPast = ({ deadline_at }: Pick<DarenAnnouncement, 'deadline_at'>, now: number) => deadline_at !== null && deadline_at <= now

/** Takes a place and sets `rewardFen` aside, or refuses: two who come at once never get the same one. */
export function takePlace(db: Database, { id }: Pick<DarenAnnouncement, 'id'>, rewardFen: number, now: number): void {
  const { changes } = db.run(
    `UPDATE daren_announcement SET taken_count = taken_count + 1, budget_used = budget_used + :rewardFen
      WHERE id = :id AND status = ${ANNOUNCEMENT.recruiting} AND (deadline_at IS NULL OR deadline_at > :now)
        AND (total_quota = 0 OR taken_count < total_quota) AND (total_budget IS NULL OR budget_used + :rewardFen <= total_budget)`,
    { id, rewardFen, now },
  )
  if (changes) return
  const announcement = announcementById(db, id)
  refuse(REFUSED.notNow, closedText(announcement) || (isPast(announcement, now) ? '报名已经截止' : '现在不能报名'))
}

/** For an application that was refused, or ended otherwise. */
export const givePlaceBack = (db: Database, id: number, rewardFen: number) =>
  void db.run(
    'UPDATE daren_announcement SET taken_count = taken_count - 1, budget_used = budget_used - :rewardFen WHERE id = :id AND taken_count > confirmed_count',
    { id, rewardFen },
  )

/** The work was accepted. What was set aside for the place and not paid is free again. */
export const confirmPlace = (db: Database, id: number, rewardFen: number, paidFen = rewardFen) =>
  void db.run('UPDATE daren_announcement SET confirmed_count = confirmed_count + 1, budget_used = budget_used - :rest WHERE id = :id', {
    id,
    rest: rewardFen - paidFen,
  })

/** All that one may get, in words. */
function rewardDisplay(announcement: DarenAnnouncement): string {
  const { reward_image, reward_video, reward_commission_min: least, reward_commission_max: most } = announcement
  const { reward_integral, commission_rate, gift_description } = announcement
  return [
    reward_image && `图文 ¥${shortAmount(yuan(reward_image))}`,
    reward_video && `视频 ¥${shortAmount(yuan(reward_video))}`,
    least && `佣金 ¥${shortAmount(yuan(least))}${most > least ? `-${shortAmount(yuan(most))}` : ''}`,
    reward_integral && `${reward_integral} 金蛋`,
    commission_rate && `佣金 ${commission_rate}%`,
    gift_description,
  ]
    .filter(Boolean)
    .join(' · ')
}

const SPOKEN_TYPES: Record<number, string> = { 4: '校园任务', 5: 'visit' }
const texts = (list: string) => JSON.parse(list) as string[]

/** As lists and the detail show it. A brand that stays unnamed is named in no field. */
export function announcementRecord(db: Database, announcement: DarenAnnouncement, now: number) {
  const { writer_id, brand_id, brand_hidden, brand_name, deadline_at, published_at, announcement_type } = announcement
  const { total_budget, budget_used } = announcement
  const brand = brand_id && !brand_hidden ? brandById(db, brand_id) : undefined
  // Creators want to know for whom they would work.
  const author = writer_id && !brand_name ? memberById(db, writer_id).nickname : announcement.source_author
  const display = rewardDisplay(announcement)
  const why = closedText(announcement)
  return {
    id: announcement.id,
    title: announcement.title,
    description: announcement.description,
    announcement_type: SPOKEN_TYPES[announcement_type] ?? announcement_type,
    brand_hidden,
    is_certified: Number(!!brand_id),
    ...(!brand_hidden && { brand_name: brand?.name ?? brand_name, source_author: author }),
    ...(brand && { brand_id, merchant_id: brand_id, merchant_name: brand.name, brand_logo: brand.logo }),
    product_image: announcement.image,
    status: announcement.status,
    budget_status: budgetStatusOf(announcement),
    ...(why && { budget_status_text: why }),
    total_quota: announcement.total_quota,
    taken_count: announcement.taken_count,
    confirmed_count: announcement.confirmed_count,
    ...(total_budget !== null && { total_budget: yuan(total_budget), budget_used: yuan(budget_used) }),
    // Members type it in eggs, and pay with them.
    ...(total_budget !== null && writer_id && { budget_eggs: total_budget / FEN_PER_EGG, budget_eggs_used: budget_used / FEN_PER_EGG }),
    reward_image: yuan(announcement.reward_image),
    reward_video: yuan(announcement.reward_video),
    reward_commission_min: yuan(announcement.reward_commission_min),
    reward_commission_max: yuan(announcement.reward_commission_max),
    reward_integral: announcement.reward_integral,
    // Nobody of a brand looks at the work here, see eggs/unseen-work.
    pays_eggs_only: !writer_id && placeCost(announcement) > 0,
    ...(display && { reward_display: display }),
    platform_tags: texts(announcement.platform_tags),
    content_type: announcement.content_type,
    source_type: announcement.source_type,
    min_fans: announcement.min_fans,
    max_fans: announcement.max_fans,
    required_level: announcement.required_level,
    province: announcement.province,
    city: announcement.city,
    view_count: announcement.view_count,
    ...(deadline_at !== null && { deadline_time: timeText(deadline_at) }),
    created_at: timeText(published_at ?? announcement.created_at),
    updated_at: timeText(Math.min(announcement.updated_at, now)),
  }
}

const TABLES = `
  CREATE TABLE daren_announcement (
    id INTEGER PRIMARY KEY AUTOINCREMENT, writer_id INTEGER NOT NULL DEFAULT 0, brand_id INTEGER NOT NULL DEFAULT 0, brand_name TEXT NOT NULL DEFAULT '',
    brand_hidden INTEGER NOT NULL DEFAULT 0, announcement_type INTEGER NOT NULL, title TEXT NOT NULL, description TEXT NOT NULL DEFAULT '',
    image TEXT NOT NULL DEFAULT '', status INTEGER NOT NULL DEFAULT 0, refused_reason TEXT NOT NULL DEFAULT '',
    content_type INTEGER NOT NULL DEFAULT 3, source_type INTEGER NOT NULL DEFAULT 3, source_author TEXT NOT NULL DEFAULT '',
    platform_tags TEXT NOT NULL DEFAULT '[]', min_fans INTEGER NOT NULL DEFAULT 0, max_fans INTEGER NOT NULL DEFAULT 0,
    required_level INTEGER NOT NULL DEFAULT 0, province TEXT NOT NULL DEFAULT '', city TEXT NOT NULL DEFAULT '',
    reward_image INTEGER NOT NULL DEFAULT 0, reward_video INTEGER NOT NULL DEFAULT 0,
    reward_commission_min INTEGER NOT NULL DEFAULT 0, reward_commission_max INTEGER NOT NULL DEFAULT 0,
    reward_integral INTEGER NOT NULL DEFAULT 0, commission_rate REAL NOT NULL DEFAULT 0, gift_description TEXT NOT NULL DEFAULT '',
    reward_type INTEGER NOT NULL DEFAULT 4, total_quota INTEGER NOT NULL DEFAULT 0, taken_count INTEGER NOT NULL DEFAULT 0 CHECK (taken_count >= 0),
    confirmed_count INTEGER NOT NULL DEFAULT 0, total_budget INTEGER, budget_used INTEGER NOT NULL DEFAULT 0 CHECK (budget_used >= 0),
    writing_rules TEXT NOT NULL DEFAULT '[]', highlights TEXT NOT NULL DEFAULT '[]', requirements TEXT NOT NULL DEFAULT '[]',
    school_scope INTEGER NOT NULL DEFAULT 0, school_ids TEXT NOT NULL DEFAULT '[]', view_count INTEGER NOT NULL DEFAULT 0,
    deadline_at INTEGER, created_at INTEGER NOT NULL, published_at INTEGER, updated_at INTEGER NOT NULL);
  CREATE INDEX daren_announcement_writer ON daren_announcement (writer_id);
`

export default defineFamily({
  tables: TABLES,
  personal: {
    // Creators keep the title of what they worked for.
    daren_announcement: 'keep',
  },
  onShopClosed: (db, brandId) =>
    void db.run(
      `UPDATE daren_announcement SET status = ${ANNOUNCEMENT.ended} WHERE brand_id = :brandId AND writer_id = 0 AND status = ${ANNOUNCEMENT.recruiting}`,
      { brandId },
    ),
  // What a member wrote is paid by that member, once.
  renews: {
    daren_announcement: `writer_id > 0 OR brand_id IN ${OWN_SHOPS} OR COALESCE(deadline_at, created_at + ${30 * DAY}) > :now`,
  },
  firstData: (now) => ({
    daren_announcement: SAMPLE_ANNOUNCEMENTS.map(({ daysLeft, hoursAgo, ...announcement }) => {
      const created_at = now - hoursAgo * HOUR
      return {
        ...announcement,
        // The last minute of a day, as writers choose it.
        deadline_at: daysLeft === undefined ? null : Math.floor((now + 8 * HOUR) / DAY) * DAY + (daysLeft + 1) * DAY - 8 * HOUR - 1000,
        created_at,
        published_at: isPublished(announcement) ? created_at : null,
        updated_at: created_at,
      }
    }),
  }),
})
