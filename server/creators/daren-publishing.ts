/** Members write announcements too. They pay with eggs, which are set aside when the platform is asked to look at one. */
import { REFUSED } from '@/api/codes'
import { ANNOUNCEMENT } from '@/api/codes/daren-announcement'
import { defineFamily, refuse, type Database } from '../family'
import { DAY, startOfDay } from '../time'
import { schoolById } from '../campus/partner'
import { announcementById, announcementFor, placeCost, type DarenAnnouncement } from './daren-announcements'
import { holdBudget, releaseBudget } from './daren-budgets'
import { defineReview } from '../shared/reviews'
import { DAILY_LIMIT, isBelowLeastLevel, LEAST_LEVEL_NAME, leftToGive } from '../eggs/given-eggs'
import { notify } from '../messages/notifications'
import { worksFor } from '../staff/staff'

const REVIEW_TIME = 90_000
/** Without a last day nobody would ever get back what is left. */
const LONGEST = 30 * DAY
/** The furthest day that can be chosen, until its end. */
const LAST_DAY = 91 * DAY
/** Of one member, waiting or looking for creators at the same time: the list is for everybody. */
const MOST_OPEN = 5

/** What a writer fills in. Amounts in fen, the budget null where places times eggs say it. */
export type Draft = Pick<
  DarenAnnouncement,
  | 'announcement_type'
  | 'title'
  | 'brand_name'
  | 'description'
  | 'min_fans'
  | 'total_quota'
  | 'reward_integral'
  | 'commission_rate'
  | 'gift_description'
  | 'total_budget'
  | 'school_scope'
  | 'deadline_at'
> & { platform_tags: string[]; school_ids: number[] }

const rowOf = (draft: Draft, now: number) => ({ ...draft, reward_type: draft.gift_description ? 3 : 4, updated_at: now })

export function writeDraft(db: Database, memberId: number, draft: Draft, now: number): number {
  checkSchools(draft)
  return db.insert('daren_announcement', { ...rowOf(draft, now), writer_id: memberId, created_at: now })
}

/** Only one's own; once it was sent, others rely on what it says. */
function ownDraft(db: Database, id: number, memberId: number, now: number): DarenAnnouncement {
  const announcement = announcementFor(db, id, memberId, now)
  if (announcement.writer_id !== memberId) refuse(REFUSED.barred, '这不是你发布的通告')
  return announcement
}
const isOpen = ({ status }: DarenAnnouncement) => status === ANNOUNCEMENT.draft || status === ANNOUNCEMENT.refused

export function changeDraft(db: Database, id: number, memberId: number, draft: Draft, now: number): void {
  if (!isOpen(ownDraft(db, id, memberId, now))) refuse(REFUSED.notNow, '已经提交的通告不能再修改')
  checkSchools(draft)
  db.update('daren_announcement', id, rowOf(draft, now))
}

/** A name as people read it: whatever stands between its letters, seen or not, makes no other name of it. */
const read = (name: string) =>
  name
    .normalize('NFKC')
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]|\p{Default_Ignorable_Code_Point}/gu, '')

/** Nobody speaks for a brand of ours without working there, neither by the brand's name nor by a title that says "official". */
function checkBrand(db: Database, memberId: number, { brand_name, title }: Pick<Draft, 'brand_name' | 'title'>): void {
  const [name, headline] = [read(brand_name), read(title)]
  const names = /官方|官号|官號|品牌方|总部|總部|official/.test(headline) ? [name, headline] : [name]
  const other = db
    .all<{ id: number; name: string }>('SELECT id, name FROM brand WHERE length(name) > 1')
    .find((brand) => read(brand.name) && names.some((words) => words.includes(read(brand.name))) && !worksFor(db, memberId, brand.id))
  if (other) refuse(REFUSED.barred, `只有「${other.name}」的人能用它的名字发通告`)
}

function checkOpenOnes(db: Database, memberId: number): void {
  const open = [ANNOUNCEMENT.reviewing, ANNOUNCEMENT.recruiting, ANNOUNCEMENT.paused].join()
  const count = db.value<number>(`SELECT COUNT(*) FROM daren_announcement WHERE writer_id = :memberId AND status IN (${open})`, {
    memberId,
  })!
  if (count >= MOST_OPEN) refuse(REFUSED.overLimit, `同时最多有 ${MOST_OPEN} 条进行中的通告，等一条结束再发`)
}

/** Else nobody would ever see it. */
function checkSchools({ school_scope, school_ids }: Pick<Draft, 'school_scope' | 'school_ids'>): void {
  if (!school_scope) return
  if (!school_ids.length) refuse(REFUSED.badRequest, '选择定向院校时请填写院校 ID')
  const unknown = school_ids.find((id) => !schoolById(id))
  if (unknown) refuse(REFUSED.badRequest, `没有编号是 ${unknown} 的学校`)
}

/** Sent twice, it is looked at once and holds its budget once. */
export function sendForReview(db: Database, id: number, memberId: number, now: number): void {
  db.transaction(() => {
    const announcement = ownDraft(db, id, memberId, now)
    if (announcement.status === ANNOUNCEMENT.reviewing) return
    if (!isOpen(announcement)) refuse(REFUSED.notNow, '已经提交的通告不能再修改')
    const { deadline_at, total_quota, total_budget, reward_integral } = announcement
    checkSchools({ ...announcement, school_ids: JSON.parse(announcement.school_ids) as number[] })
    if (deadline_at !== null && deadline_at <= now) refuse(REFUSED.notNow, '报名截止日已经过了，换一天吧')
    if (deadline_at !== null && deadline_at > now + LAST_DAY) refuse(REFUSED.notNow, '报名最多开放 90 天，换一天吧')
    checkBrand(db, memberId, announcement)
    checkOpenOnes(db, memberId)
    const eggs = total_budget ?? total_quota * reward_integral
    if (eggs < placeCost(announcement)) refuse(REFUSED.notNow, '总预算还不够付一个人的金蛋')
    if (isBelowLeastLevel(db, memberId)) {
      if (eggs) refuse(REFUSED.overLimit, `升到${LEAST_LEVEL_NAME}就能用金蛋发布通告`)
      // Whoever promises one learns where creators live.
      if (announcement.gift_description) refuse(REFUSED.overLimit, `升到${LEAST_LEVEL_NAME}就能用样品发布通告`)
    }
    const limit = Math.max(0, leftToGive(db, memberId, now))
    if (eggs > limit) refuse(REFUSED.overLimit, `送给别人和发通告，每天一共最多 ${DAILY_LIMIT} 枚金蛋，今天还剩 ${limit} 枚`)
    holdBudget(db, announcement, eggs, now)
    db.update('daren_announcement', id, {
      status: ANNOUNCEMENT.reviewing,
      refused_reason: '',
      deadline_at: deadline_at ?? startOfDay(now + LONGEST) + DAY - 1000,
      updated_at: now,
    })
  })
}

function decide(db: Database, id: number, approve: boolean, reason: string, now: number): void {
  const announcement = announcementById(db, id)
  if (announcement.status !== ANNOUNCEMENT.reviewing) refuse(REFUSED.notNow, '这条通告现在不用审核')
  db.transaction(() => {
    const refused_reason = approve ? '' : reason || '内容不太清楚，写得再具体一点'
    db.update('daren_announcement', id, {
      status: approve ? ANNOUNCEMENT.recruiting : ANNOUNCEMENT.refused,
      published_at: approve ? now : null,
      refused_reason,
      updated_at: now,
    })
    if (!approve) releaseBudget(db, announcement, now)
    const [title, content] = approve
      ? ['通告发布了', `「${announcement.title}」开始招募达人。`]
      : ['通告没有通过审核', `「${announcement.title}」：${refused_reason}。金蛋已退回。`]
    const route = `/pages/user/announcement/detail?id=${id}`
    notify(db, announcement.writer_id, { title, content, category: 'task', route, bizType: 'announcement', bizId: id }, now)
  })
}
defineReview('announcement', decide)

export default defineFamily({
  passTime(db, now) {
    const due = { since: now - REVIEW_TIME, reviewing: ANNOUNCEMENT.reviewing }
    for (const { id } of db.all<{ id: number }>(
      'SELECT id FROM daren_announcement WHERE status = :reviewing AND updated_at <= :since',
      due,
    ))
      decide(db, id, true, '', now)
  },
})
