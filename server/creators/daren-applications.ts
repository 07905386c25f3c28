/**
 * Creators apply to announcements, once each. A place and its reward are set aside at once; whoever is refused gives both
 * back. After the work was confirmed its money goes into the commission book, and eggs to the balance.
 */
import { REFUSED } from '@/api/codes'
import { ANNOUNCEMENT, APPLICATION } from '@/api/codes/daren-announcement'
import { defineFamily, refuse, type Database } from '../family'
import { fen, FEN_PER_EGG, shortAmount, yuan } from '@/utils/money'
import { SAMPLE_ANNOUNCEMENTS } from '../samples/daren-announcements'
import { SAMPLE_APPLICATIONS, type SampleApplication } from '../samples/daren-applications'
import { obstacle } from '../refusal'
import { DAY, dayText, lastMoment, timeText } from '../time'
import { bookCommission, settlementOf } from './commission'
import { creatorOf } from './creators'
import {
  announcementById,
  announcementFor,
  announcementRecord,
  confirmPlace,
  givePlaceBack,
  isOwnAnnouncement,
  isPublished,
  placeCost,
  rewardOf,
  takePlace,
  type DarenAnnouncement,
} from './daren-announcements'
import { hadBefore } from '../members/former-logins'
import { isBooked } from '../eggs/ledger'
import { hasBlocked } from '../friends/blocks'
import { oweCreator, owedFor } from '../eggs/unseen-work'
import { payWork, releaseBudget } from './daren-budgets'
import { cardOfMember } from './daren-cards'
import { defineReview } from '../shared/reviews'
import { claimLink } from './delivered-work'
import { addressIn, paidField, tellWriter, withCard } from './daren-writers'
import { notify } from '../messages/notifications'
import { remindsFirst } from './work-reminders'
import { TABLES, type Application } from './application'

const ANSWER_TIME = 2 * 60_000
/** A member who pays has this long to look at a work; then it counts as accepted. */
const TIME_TO_LOOK = 3 * DAY
/** After the last day to apply, for work that was accepted and never came: others get their eggs back one day. */
const DAYS_TO_WORK = 14
const REMINDED_BEFORE = 2 * DAY
/** After the last day to apply, for writers who choose themselves. */
const TIME_TO_CHOOSE = 3 * DAY

/** Until when accepted work may come: to the end of the day that creators read. Brands of ours wait as long as it takes. */
export const workDueAt = ({ writer_id, deadline_at }: DarenAnnouncement, { status, changed_at }: Application): number | undefined =>
  writer_id && status === APPLICATION.accepted ? lastMoment(Math.max(changed_at, deadline_at ?? 0), DAYS_TO_WORK) : undefined
/** For the creator: until when the work may come, then when it is paid unless somebody sends it back. */
const dueFields = (announcement: DarenAnnouncement, application: Application) => {
  const due = workDueAt(announcement, application)
  return { ...(due && { work_due_time: timeText(due) }), ...paidField(application) }
}

const refuseMissing = () => refuse(REFUSED.notThere, '报名记录不存在')

const applicationById = (db: Database, id: number): Application =>
  db.one<Application>('SELECT * FROM announcement_application WHERE id = :id', { id }) ?? refuseMissing()

export const ownApplication = (db: Database, id: number, memberId: number): Application => {
  const application = applicationById(db, id)
  return application.member_id === memberId ? application : refuseMissing()
}

const applicationTo = (db: Database, announcementId: number, memberId: number) =>
  db.one<Application>('SELECT * FROM announcement_application WHERE announcement_id = :announcementId AND member_id = :memberId', {
    announcementId,
    memberId,
  })

/** How an announcement says where the member stands with it: 0 would offer to apply once more. */
export function applyFields(
  db: Database,
  memberId: number | undefined,
  announcementId: number,
): { apply_status: number; apply_id: number; block_reason?: string; work_due_time?: string; paid_by_time?: string } {
  const application = memberId ? applicationTo(db, announcementId, memberId) : undefined
  if (!application)
    return {
      apply_status: 0,
      apply_id: 0,
      block_reason: memberId ? obstacle(() => checkMember(db, announcementById(db, announcementId), memberId)) : '',
    }
  return {
    apply_status: application.status || APPLICATION.handedIn,
    apply_id: application.id,
    ...dueFields(announcementById(db, announcementId), application),
  }
}

const reviewTimeOf = (db: Database, memberId: number) => creatorOf(db, memberId)?.level.reviewTime ?? ANSWER_TIME

export function applyTo(db: Database, memberId: number, wish: { announcementId: number; cardId: number; message: string }, now: number) {
  return db.transaction(() => {
    const announcement = announcementFor(db, wish.announcementId, memberId, now)
    if (applicationTo(db, announcement.id, memberId)) refuse(REFUSED.notNow, '你已经报过名了')
    checkMember(db, announcement, memberId)
    const card = (wish.cardId && cardOfMember(db, memberId, wish.cardId)) || refuse(REFUSED.badRequest, '请先选一张自己的达人名片')
    checkFans(announcement, card.fans_count ?? 0)
    if (sendsSample(announcement) && !addressIn(wish.message)) refuse(REFUSED.badRequest, '请填写收样品的地址')
    const heldEggs = placeCost(announcement)
    takePlace(db, announcement, heldEggs, now)
    // Where the writer chooses, more may apply than there are places.
    if (isChosen(announcement)) givePlaceBack(db, announcement.id, heldEggs)
    tellWriter(db, announcement, '有人报名了', `${card.nickname}报名了「${announcement.title}」。`, now, memberId)
    return db.insert('announcement_application', {
      announcement_id: announcement.id,
      member_id: memberId,
      card_platform: card.platform,
      card_platform_name: card.platform_name,
      message: withCard(wish.message, card),
      status: APPLICATION.applied,
      held: heldEggs,
      // That takes a writer who wants them, not only time.
      due_at: isChosen(announcement) ? null : now + reviewTimeOf(db, memberId),
      created_at: now,
      changed_at: now,
    })
  })
}

/** A member who gives eggs or goods chooses to whom; else any four accounts could take all of it. */
const isChosen = ({ writer_id, gift_description, reward_integral }: DarenAnnouncement) =>
  !!writer_id && (!!gift_description || reward_integral > 0)
/** Somebody here has to send it, and needs to know where to. */
export const sendsSample = ({ writer_id, gift_description }: DarenAnnouncement) => !!writer_id && !!gift_description

/** Refuses whoever an announcement is not for, whichever card they would choose. */
function checkMember(db: Database, announcement: DarenAnnouncement, memberId: number): void {
  const { id, required_level, writer_id } = announcement
  if (hadBefore(db, memberId, 'announcement', id)) refuse(REFUSED.notNow, '每人一次，你以前的账号已经报过名')
  if (isOwnAnnouncement(db, announcement, memberId)) refuse(REFUSED.notNow, '不能接自己发布的通告')
  if (hasBlocked(db, writer_id, memberId)) refuse(REFUSED.notNow, '暂时不能报名 TA 的通告')
  if ((creatorOf(db, memberId)?.level.level ?? 0) < required_level) refuse(REFUSED.notNow, `达人等级到 Lv.${required_level} 才能接`)
}

function checkFans({ min_fans, max_fans }: DarenAnnouncement, fans: number): void {
  if (fans < min_fans) refuse(REFUSED.notNow, `这张名片有 ${fans} 位粉丝，通告需要 ${min_fans} 位`)
  if (max_fans && fans > max_fans) refuse(REFUSED.notNow, `这条通告找粉丝不超过 ${max_fans} 位的达人`)
}

const tell = (db: Database, { id, member_id }: Application, title: string, content: string, now: number) =>
  notify(db, member_id, { title, content, category: 'task', route: '/pages/user/announcement/my', bizType: 'announcement', bizId: id }, now)

const move = (db: Database, { id }: Application, status: number, now: number, fields: Partial<Application> = {}) =>
  db.update('announcement_application', id, { due_at: null, remark: '', ...fields, status, changed_at: now })

/** Ends without work: the place is free again. */
function end(db: Database, application: Application, status: 4 | 5, remark: string, now: number): void {
  const { announcement_id: id, held: heldEggs } = application
  if (application.status !== APPLICATION.applied || !isChosen(announcementById(db, id))) givePlaceBack(db, id, heldEggs)
  move(db, application, status, now, { remark })
}

function decide(db: Database, application: Application, approve: boolean, reason: string, now: number): void {
  if (application.status !== APPLICATION.applied) refuse(REFUSED.notNow, '这次报名现在不用审核')
  const announcement = announcementById(db, application.announcement_id)
  const { title } = announcement
  db.transaction(() => {
    if (approve) {
      // There is time to choose after the last day to apply.
      if (isChosen(announcement)) takePlace(db, announcement, application.held, application.created_at)
      move(db, application, APPLICATION.accepted, now)
      const due = workDueAt(announcementById(db, application.announcement_id), applicationById(db, application.id))
      const until = due ? `「${title}」选了你，作品最晚 ${dayText(due)} 交。` : `「${title}」选了你，做好以后交上作品。`
      tell(db, application, '报名通过了', until, now)
    } else {
      end(db, application, APPLICATION.refused, reason || '这次名额给了别人', now)
      tell(db, application, '报名没有通过', `「${title}」：${reason || '这次名额给了别人'}。`, now)
    }
  })
}

/** Whoever sends a sample says to whom, and whoever pays with their eggs says for what. */
export function choose(db: Database, id: number, writerId: number, approve: boolean, reason: string, now: number): number {
  const application = applicationById(db, id)
  const announcement = announcementById(db, application.announcement_id)
  const isWork = application.status === APPLICATION.handedIn
  if (announcement.writer_id !== writerId || !(isWork || isChosen(announcement))) refuseMissing()
  // Else the work could be had for nothing.
  if (isWork && !approve && application.sent_back) refuse(REFUSED.notNow, '只能退回一次，3 天内没有点通过也会付给达人')
  if (isWork) judge(db, application, approve, reason, now)
  else decide(db, application, approve, reason, now)
  return applicationById(db, id).status
}

export interface Work {
  url: string
  screenshot: string
  /** What the creator says it is; counts only where the announcement leaves it open. */
  contentType: number
}

export function handIn(db: Database, application: Application, { url, screenshot, contentType }: Work, now: number): void {
  if (application.status !== APPLICATION.accepted) refuse(REFUSED.notNow, '当前状态不可提交作品')
  const announcement = announcementById(db, application.announcement_id)
  const { content_type: askedType, title } = announcement
  const content_type = askedType === 3 ? contentType : askedType
  if (content_type !== 1 && content_type !== 2) refuse(REFUSED.badRequest, '请选择内容形式')
  claimLink(db, url, `application:${application.id}`)
  const due_at = now + (announcement.writer_id ? TIME_TO_LOOK : reviewTimeOf(db, application.member_id))
  move(db, application, APPLICATION.handedIn, now, { content_url: url, content_screenshot: screenshot, content_type, due_at })
  tellWriter(
    db,
    announcement,
    '作品交上来了',
    url ? `「${title}」的作品：${url}，3 天内没有退回就算通过。` : `「${title}」有了作品，点开看截图，3 天内没有退回就算通过。`,
    now,
    application.member_id,
  )
}

/** Where no person has seen the work of a brand's announcement, it brings eggs in place of money. */
function judge(db: Database, application: Application, approve: boolean, reason: string, now: number, isSeen = true): void {
  if (application.status !== APPLICATION.handedIn) refuse(REFUSED.notNow, '还没有交作品')
  const { id, member_id: memberId, held: heldEggs } = application
  const announcement = announcementById(db, application.announcement_id)
  const { title } = announcement
  db.transaction(() => {
    if (!approve) {
      const remark = reason || '作品和要求不太一样，改一改再交'
      move(db, application, APPLICATION.accepted, now, { remark, sent_back: application.sent_back + 1 })
      return tell(db, application, '作品还差一点', `「${title}」：${remark}。`, now)
    }
    const { cash, eggs } = rewardOf(announcement, application.content_type === 2 ? 'video' : 'image')
    const event = `application:${id}`
    const multiplier = creatorOf(db, memberId)?.level.multiplier
    if (!isSeen && cash + eggs) {
      const worth = Math.round((cash * (multiplier ?? 1)) / FEN_PER_EGG) + eggs
      confirmPlace(db, announcement.id, heldEggs, cash + eggs)
      move(db, application, APPLICATION.confirmed, now)
      const news = oweCreator(db, { source: event, member_id: memberId, brand_id: announcement.brand_id, title, eggs: worth }, now)
      return tell(db, application, '作品通过了', news, now)
    }
    const paid = cash ? bookCommission(db, memberId, { event, fen: cash, title, multiplier }, now) : 0
    if (eggs) payWork(db, announcement, memberId, eggs, event, now)
    confirmPlace(db, announcement.id, heldEggs, cash + eggs)
    move(db, application, APPLICATION.confirmed, now, { paid })
    tell(
      db,
      application,
      '作品通过了',
      `「${title}」${paid ? `得了 ¥${shortAmount(yuan(paid))}` : eggs ? `得了 ${eggs} 枚金蛋` : '完成了'}。`,
      now,
    )
    tellWriter(db, announcement, '一份作品完成了', eggs ? `「${title}」付给达人 ${eggs} 枚金蛋。` : `「${title}」完成了一份。`, now)
  })
}

defineReview('application', (db, id, ...decision) => decide(db, applicationById(db, id), ...decision))
defineReview('work', (db, id, ...decision) => judge(db, applicationById(db, id), ...decision))

/** What the work may bring in money, in fen, with the level's share: one sum, or two until its form is known. */
function feesFor(db: Database, announcement: DarenAnnouncement, { member_id, content_type }: Application): number[] {
  const form = content_type || announcement.content_type
  const multiplier = creatorOf(db, member_id)?.level.multiplier ?? 1
  const fees = (['image', 'video'] as const)
    .filter((_, index) => form !== 2 - index)
    .map((each) => Math.round(rewardOf(announcement, each).cash * multiplier))
  return [...new Set(fees)].filter(Boolean).sort((one, other) => one - other)
}

/** What is in it for the creator: what was paid, or may be. */
function rewardText(fees: number[], { paid, status }: Application, display = ''): string {
  const sums = status === APPLICATION.confirmed && paid ? [paid] : fees
  return sums.length ? `¥${sums.map((sum) => shortAmount(yuan(sum))).join('-')}` : display
}

/** Samples and shares of what is sold come from the writer: our books know nothing of them, so nothing is called settled. */
function settledFields(db: Database, { id, paid }: Application, now: number) {
  const event = `application:${id}`
  if (paid) return { settlement_status: settlementOf(db, event, now)?.isPending ? 1 : 2, reward_cash_issued: yuan(paid) }
  const owed = owedFor(db, event)
  const eggs = owed && `${owed.eggs} 金蛋`
  if (owed) return { settlement_status: owed.rest ? 1 : 2, reward: eggs, reward_display: eggs, eggs_to_come: owed.rest }
  return isBooked(db, event) ? { settlement_status: 2 } : {}
}

export function applicationRecord(db: Database, application: Application, now: number) {
  const { id, announcement_id, status, remark, content_url, content_screenshot, card_platform, card_platform_name } = application
  const announcement = announcementById(db, announcement_id)
  const record = announcementRecord(db, announcement, now)
  const fees = feesFor(db, announcement, application)
  return {
    id,
    announcement_id,
    status,
    remark,
    content_url,
    content_screenshot,
    card_platform,
    card_platform_name,
    reward: rewardText(fees, application, record.reward_display),
    ...(status === APPLICATION.confirmed ? settledFields(db, application, now) : fees.length === 1 && { quoted_price: yuan(fees[0]!) }),
    ...dueFields(announcement, application),
    created_at: timeText(application.created_at),
    updated_at: timeText(application.changed_at),
    announcement: record,
  }
}

const openOnes = (db: Database, column: 'announcement_id' | 'member_id', id: number) =>
  db.all<Application>(`SELECT * FROM announcement_application WHERE ${column} = :id AND status < ${APPLICATION.confirmed}`, { id })

/** What is left of the writer's eggs comes back once nobody works for them any more. */
function endAnnouncement(db: Database, announcement: DarenAnnouncement, now: number, more: Partial<DarenAnnouncement> = {}): void {
  db.update('daren_announcement', announcement.id, { ...more, status: ANNOUNCEMENT.ended, updated_at: now })
  const [{ title }, back] = [announcement, releaseBudget(db, announcement, now)]
  tellWriter(db, announcement, '通告结束了', back ? `「${title}」没用完的 ${back} 枚金蛋退回来了。` : `「${title}」不再招募达人。`, now)
}

/** Nobody loses a place without hearing of it. */
function lapse(db: Database, application: Application, title: string, reason: string, now: number): void {
  end(db, application, APPLICATION.cancelled, reason, now)
  tell(db, application, title, `「${announcementById(db, application.announcement_id).title}」：${reason}。`, now)
}

/** For an account that closes: its own work ends, and who works for it is paid or let go. */
export function leaveAnnouncements(db: Database, memberId: number, now: number): void {
  for (const application of openOnes(db, 'member_id', memberId)) end(db, application, APPLICATION.cancelled, '', now)
  for (const announcement of db.all<DarenAnnouncement>('SELECT * FROM daren_announcement WHERE writer_id = :memberId', { memberId })) {
    for (const application of openOnes(db, 'announcement_id', announcement.id)) {
      // Also work that was sent back: whoever leaves would have had it for nothing.
      if (application.status === APPLICATION.handedIn || application.sent_back)
        judge(db, { ...application, status: APPLICATION.handedIn }, true, '', now)
      else lapse(db, application, '通告取消了', '发布的人注销了账号', now)
    }
    // Creators keep the title of what they worked for.
    if (isPublished(announcement)) endAnnouncement(db, announcement, now, { brand_name: '', description: '' })
    else {
      releaseBudget(db, announcement, now)
      db.run('DELETE FROM daren_announcement WHERE id = :id', { id: announcement.id })
    }
  }
  db.run(
    `UPDATE announcement_application SET message = '{}', card_platform = '', card_platform_name = '', content_url = '', content_screenshot = ''
      WHERE member_id = :memberId`,
    { memberId },
  )
}

function sampleRow({ announcement, daysAgo, paid = 0, remark = '', url = '', isVideo, ...row }: SampleApplication, now: number) {
  const { budget_used, taken_count } = SAMPLE_ANNOUNCEMENTS.find(({ id }) => id === announcement)!
  return {
    ...row,
    announcement_id: announcement,
    member_id: 2,
    held: budget_used / taken_count,
    paid: fen(paid),
    remark,
    content_url: url,
    content_type: url ? 1 + Number(!!isVideo) : 0,
    // Here somebody of the brand decides, so that the sample member keeps work in every state.
    due_at: null,
    created_at: now - (daysAgo + 1) * DAY,
    changed_at: now - daysAgo * DAY,
  }
}

const OVER = `status = ${ANNOUNCEMENT.recruiting} AND writer_id > 0 AND (deadline_at <= :now OR (total_quota > 0 AND confirmed_count >= total_quota))`

function passTime(db: Database, now: number): void {
  for (const application of db.all<Application>('SELECT * FROM announcement_application WHERE due_at <= :now', { now })) {
    if (application.status === APPLICATION.applied) decide(db, application, true, '', now)
    else judge(db, application, true, '', now, announcementById(db, application.announcement_id).writer_id > 0)
  }
  for (const announcement of db.all<DarenAnnouncement>(`SELECT * FROM daren_announcement WHERE ${OVER}`, { now }))
    db.transaction(() => {
      const open = openOnes(db, 'announcement_id', announcement.id)
      const late = open.filter((application) => (workDueAt(announcement, application) ?? Infinity) <= now)
      for (const application of late) lapse(db, application, '名额收回了', '作品没有按时交', now)
      const isChosenLate = (announcement.deadline_at ?? 0) + TIME_TO_CHOOSE <= now
      const isComplete = announcement.total_quota > 0 && announcement.confirmed_count >= announcement.total_quota
      const forgotten = open.filter(
        ({ status, due_at }) => (isComplete || isChosenLate) && status === APPLICATION.applied && due_at === null,
      )
      for (const application of forgotten) decide(db, application, false, isComplete ? '' : '发布的人没有按时选人', now)
      if (late.length + forgotten.length === open.length) endAnnouncement(db, announcement, now)
    })
  remind(db, now)
}

function remind(db: Database, now: number): void {
  const soon = db.all<Application>(
    `SELECT a.* FROM announcement_application a JOIN daren_announcement n ON n.id = a.announcement_id
      WHERE a.status = ${APPLICATION.accepted} AND n.writer_id > 0 AND MAX(a.changed_at, COALESCE(n.deadline_at, 0)) <= :since`,
    { since: now - DAYS_TO_WORK * DAY + REMINDED_BEFORE },
  )
  for (const application of soon) {
    if (!remindsFirst(db, application.id, application.changed_at)) continue
    const announcement = announcementById(db, application.announcement_id)
    const day = dayText(workDueAt(announcement, application)!)
    tell(db, application, '作品快到期了', `「${announcement.title}」的作品最晚 ${day} 交。`, now)
  }
}

export default defineFamily({
  noticeKinds: [{ category: 'task', type: 'creator_work', name: '通告和合作', note: '报名结果和品牌的邀请', place: 20 }],
  notices: { announcement: { kind: 'creator_work' } },
  tables: TABLES,
  personal: {
    announcement_application: { message: {}, card_platform: '', card_platform_name: '', content_url: '', content_screenshot: '' },
  },
  once: { announcement: 'SELECT announcement_id AS id FROM announcement_application WHERE member_id = :memberId' },
  onLeave: leaveAnnouncements,
  firstData: (now) => ({ announcement_application: SAMPLE_APPLICATIONS.map((sample) => sampleRow(sample, now)) }),
  passTime,
})
