/**
 * What members say about what they have tried: a report after the trial, and once that is accepted a short review. For a
 * sample out of a machine the report is all there is.
 */
import { REFUSED } from '@/api/codes'
import type { TrialProductReview, TrialReportRecord, TrialVoice } from '@/api/modules/trial'
import { defineFamily, listPage, refuse, type Call, type Database } from '../family'
import { SAMPLE_REPORT_COMMENTS, SAMPLE_REPORTS } from '../samples/trial-reports'
import { HOUR, MINUTE, timeText } from '../time'
import { recordPost } from '../community/new-post'
import { productById } from '../products/products'
import { needOpen } from '../members/publishing'
import { obstacle } from '../refusal'
import { applicationFor, handInReport, isOwnTrial, markReviewed, ownApplication, progressOf } from './trial-applications'
import { NEARBY, TRIAL_CATEGORIES, trialById } from './trials'
import { needWelcome, notBlocked } from '../friends/blocks'
import { fetchedSample, isReported } from './machine-samples'

interface Report {
  id: number
  member_id: number
  /** Of the trial, or of the order at a machine; the other one is 0. */
  application_id: number
  order_id: number
  trial_id: number
  product_id: number
  /** The later one of the two. */
  is_review: number
  rating: number
  title: string
  content: string
  images: string
  /** Where it also stands in the community, 0 for nowhere. */
  post_id: number
  created_at: number
  nickname: string
  avatar: string
  is_shared: number
}

export const MOST_REPORT_PICTURES = 6
const SHORTEST_REPORT = 10
const LONGEST_COMMENT = 200
const MOST_COMMENTS_A_MINUTE = 10
/** Where reports stand among the posts: "测评", under the topic for honest reviews. */
const REPORT_POST = { category_id: 1, tags: ['说真话的评价'] }

const REPORTS = `
  SELECT r.*, m.nickname, m.avatar, EXISTS (SELECT 1 FROM post p WHERE p.id = r.post_id AND p.review <> 'rejected') AS is_shared
  FROM trial_report r JOIN member m ON m.id = r.member_id`

/** Whoever offers a trial, its number is one of the same range; a sample goes by the number of its product. */
interface Subject {
  isSample: boolean
  id: number
  /** Of a sample that may have been fetched more than once. */
  orderId?: number
}
export const subjectOf = ({ input }: Call): Subject => ({
  isSample: input.oneOf('biz_type', ['trial', 'platform', 'brand', 'device']) === 'device',
  id: input.id('biz_id'),
  orderId: input.integer('order_id', 0, 0),
})
/** For the reader `:me`. */
const about = ({ isSample }: Subject) =>
  `${isSample ? 'r.trial_id = 0 AND r.product_id = :id' : 'r.trial_id = :id'} AND ${notBlocked('r.member_id')}`

const imagesOf = ({ images }: Report) => JSON.parse(images) as string[]

export const voices = ({ db, input, visitorId = 0 }: Call, subject: Subject) =>
  listPage(
    db,
    `${REPORTS} WHERE ${about(subject)} ORDER BY r.created_at DESC, r.id DESC`,
    { id: subject.id, me: visitorId },
    input.page(),
    (report: Report): TrialVoice => ({
      id: report.id,
      user_name: report.nickname,
      avatar: report.avatar,
      rating: report.rating,
      title: report.title,
      content: report.content,
      images: imagesOf(report),
      is_report: !report.is_review,
      created_at: timeText(report.created_at),
    }),
  )

/** The newest for the page of a trial, which names things in its own way. */
export function trialReviews(db: Database, id: number, readerId = 0): { reviews: TrialProductReview[]; reviewCount: number } {
  const { list, total } = listPage(
    db,
    `${REPORTS} WHERE ${about({ isSample: false, id })} ORDER BY r.created_at DESC, r.id DESC`,
    { id, me: readerId },
    { page: 1, size: 5, offset: 0 },
    (report: Report) => ({
      id: report.id,
      avatarChar: [...report.nickname][0] ?? '',
      avatar: report.avatar,
      name: report.nickname,
      isReport: !report.is_review,
      score: report.rating,
      content: report.content,
      images: imagesOf(report),
      time: timeText(report.created_at),
      syncToCommunity: !!report.is_shared,
    }),
  )
  return { reviews: list, reviewCount: total }
}

const productOf = (db: Database, { isSample, id }: Subject): number => (isSample ? id : trialById(db, id).product_id)

function checkGuest(db: Database, memberId: number, product_id: number): void {
  if (isOwnTrial(db, memberId, { product_id })) refuse(REFUSED.notNow, '自己店里的商品，留给客人来评价')
}

/** Whether this member may write a report now, or which one there is. */
export function ownStand(db: Database, memberId: number | undefined, { isSample, id, orderId }: Subject, now: number) {
  const block_reason = memberId ? obstacle(() => checkGuest(db, memberId, productOf(db, { isSample, id }))) : ''
  const stand = (canWrite: boolean, report_id = 0) => ({
    can_comment: Number(canWrite && !block_reason),
    has_commented: Number(!!report_id),
    report_id,
    block_reason,
  })
  if (!memberId) return stand(false)
  if (isSample) {
    const order = fetchedSample(db, memberId, id, orderId)
    const report = order && db.one<{ id: number }>('SELECT id FROM trial_report WHERE order_id = :orderId', { orderId: order.id })
    return stand(!!order && !report, report?.id)
  }
  const application = applicationFor(db, memberId, id)
  return stand(!!application && progressOf(application, now) === 'in_progress', application?.report_id)
}

/** What is written about, and what a report brings. */
export function subjectRecord(db: Database, { isSample, id }: Subject) {
  const trial = isSample ? undefined : trialById(db, id)
  const { name, image } = productById(db, trial?.product_id ?? id)
  return { name, image, reward: trial?.reward ?? 0 }
}

function postReport(db: Database, report: Report, now: number): number {
  needOpen(db, 'community')
  const { member_id, title, content, images, product_id } = report
  const related = [{ type: 'product', target_id: product_id }]
  const id = db.insert('post', { member_id, title, content, images, related, ...REPORT_POST, created_at: now })
  recordPost(db, member_id, id, imagesOf(report), now)
  return id
}

/** One for each application, and for each sample that was fetched. Belongs into a transaction. */
export function writeReport(call: Call): { id: number } {
  const { db, memberId, input, now } = call
  needOpen(db, 'trial_review')
  const subject = subjectOf(call)
  const { isSample, id: subjectId, orderId } = subject
  const product_id = productOf(db, subject)
  checkGuest(db, memberId, product_id)
  const order = isSample
    ? (fetchedSample(db, memberId, subjectId, orderId) ?? refuse(REFUSED.notNow, '取到试用品以后才能写报告'))
    : undefined
  if (order && isReported(db, order.id)) refuse(REFUSED.notNow, '这次试用的报告已经交过了')
  const application = order
    ? undefined
    : (applicationFor(db, memberId, trialById(db, subjectId).id) ?? refuse(REFUSED.notNow, '申请通过以后才能写报告'))
  const content = input.text('content', undefined, 500)
  if ([...content].length < SHORTEST_REPORT) refuse(REFUSED.badRequest, `试用感受至少写 ${SHORTEST_REPORT} 个字`)
  const id = db.insert('trial_report', {
    member_id: memberId,
    application_id: application?.id ?? 0,
    order_id: order?.id ?? 0,
    trial_id: application?.trial_id ?? 0,
    product_id,
    rating: input.integer('rating', undefined, 1, 5),
    title: input.text('title', undefined, 50),
    content,
    images: input.pictures('images', MOST_REPORT_PICTURES),
    created_at: now,
  })
  if (application) handInReport(db, application, id, now)
  if (input.flag('sync_to_community')) db.update('trial_report', id, { post_id: postReport(db, reportById(db, id), now) })
  return { id }
}

const DIMENSIONS = ['effect', 'exp', 'value', 'design']

/** Once the report is accepted. Belongs into a transaction. */
export function writeReview(call: Call): { id: number } {
  const { db, memberId, input, now } = call
  needOpen(db, 'trial_review')
  const application = ownApplication(db, input.id(input.has('application_id') ? 'application_id' : 'id'), memberId)
  const { product_id } = trialById(db, application.trial_id)
  checkGuest(db, memberId, product_id)
  markReviewed(db, application, now)
  const givenScores = input.record('scores', {})
  const scores = DIMENSIONS.filter(
    (name) => Number.isInteger(givenScores[name]) && Number(givenScores[name]) >= 1 && Number(givenScores[name]) <= 5,
  )
  return {
    id: db.insert('trial_report', {
      member_id: memberId,
      application_id: application.id,
      trial_id: application.trial_id,
      product_id,
      is_review: true,
      rating: input.integer('rating', undefined, 1, 5),
      scores: Object.fromEntries(scores.map((name) => [name, givenScores[name]])),
      content: input.text('content', undefined, 1000),
      images: input.pictures('images', MOST_REPORT_PICTURES),
      created_at: now,
    }),
  }
}

const reportById = (db: Database, id: number) =>
  db.one<Report>(`${REPORTS} WHERE r.id = :id`, { id }) ?? refuse(REFUSED.notThere, '没有找到这份报告')

/** Its product leads to where it can be tried: a sample to the machine that it came from. */
function originOf(db: Database, { application_id, order_id, trial_id, product_id }: Report) {
  const categoryOf = (categoryId: number) => TRIAL_CATEGORIES.find(({ id }) => id === categoryId)?.name ?? ''
  if (!trial_id) {
    const order = db.one<{ device_id: number }>('SELECT device_id FROM purchase WHERE id = :order_id', { order_id })
    return { type: 'device', product_id, device_id: order?.device_id, tags: [categoryOf(NEARBY)] }
  }
  const spec_name = db.value<string>('SELECT spec_name FROM trial_application WHERE id = :application_id', {
    application_id,
  })!
  const tags = [categoryOf(trialById(db, trial_id).category_id), spec_name].filter(Boolean)
  return { type: 'online', product_id: trial_id, tags }
}

const COMMENTS = `
  SELECT c.id, m.nickname AS user_name, m.avatar, c.content, c.created_at FROM trial_report_comment c JOIN member m ON m.id = c.member_id
  WHERE c.report_id = :id AND ${notBlocked('c.member_id')} ORDER BY c.created_at DESC, c.id DESC LIMIT 200`

export function reportRecord(db: Database, id: number, readerId: number | undefined): TrialReportRecord {
  const report = reportById(db, id)
  const { name, image } = productById(db, report.product_id)
  const state = report.application_id
    ? db.value<string>('SELECT state FROM trial_application WHERE id = :id', { id: report.application_id })!
    : ''
  const comments = db.all<{ id: number; user_name: string; avatar: string; content: string; created_at: number }>(COMMENTS, {
    id,
    me: readerId ?? 0,
  })
  return {
    id,
    user_name: report.nickname,
    user_avatar: report.avatar,
    created_at: timeText(report.created_at),
    status: Number(state !== 'submitted'),
    rating: report.rating,
    title: report.title,
    product_name: name,
    product_image: image,
    content: report.content,
    images: imagesOf(report),
    ...originOf(db, report),
    comment_count: comments.length,
    // People like and pass on the post, where there is one.
    ...(report.is_shared && {
      like_count: countOf(db, 'post_like', report.post_id),
      share_count: countOf(db, 'post_share', report.post_id),
    }),
    comments: comments.map(({ created_at, ...comment }) => ({ ...comment, time: timeText(created_at) })),
  }
}

const countOf = (db: Database, table: 'post_like' | 'post_share', postId: number) =>
  db.value<number>(`SELECT COUNT(*) FROM ${table} WHERE post_id = :postId`, { postId })!

/** Belongs into a transaction. */
export function commentReport({ db, memberId, input, now }: Call): { id: number } {
  needOpen(db, 'trial_review')
  const report = reportById(db, input.id('report_id'))
  needWelcome(db, memberId, [report])
  const commentCount = db.value<number>('SELECT COUNT(*) FROM trial_report_comment WHERE member_id = :memberId AND created_at > :since', {
    memberId,
    since: now - MINUTE,
  })!
  if (commentCount >= MOST_COMMENTS_A_MINUTE) refuse(REFUSED.tooOften, '发得太快了，过一会儿再来')
  const content = input.text('content', undefined, LONGEST_COMMENT)
  return { id: db.insert('trial_report_comment', { report_id: report.id, member_id: memberId, content, created_at: now }) }
}

export default defineFamily({
  tables: `
    CREATE TABLE trial_report (
      id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, application_id INTEGER NOT NULL DEFAULT 0, order_id INTEGER NOT NULL DEFAULT 0,
      trial_id INTEGER NOT NULL DEFAULT 0, product_id INTEGER NOT NULL, is_review INTEGER NOT NULL DEFAULT 0, rating INTEGER NOT NULL, scores TEXT NOT NULL DEFAULT '{}',
      title TEXT NOT NULL DEFAULT '', content TEXT NOT NULL, images TEXT NOT NULL, post_id INTEGER NOT NULL DEFAULT 0, created_at INTEGER NOT NULL);
    CREATE INDEX trial_report_member ON trial_report (member_id);
    CREATE INDEX trial_report_post ON trial_report (post_id) WHERE post_id > 0;
    CREATE INDEX trial_report_subject ON trial_report (trial_id, product_id);
    CREATE TABLE trial_report_comment (
      id INTEGER PRIMARY KEY AUTOINCREMENT, report_id INTEGER NOT NULL, member_id INTEGER NOT NULL, content TEXT NOT NULL, created_at INTEGER NOT NULL);
    CREATE INDEX trial_report_comment_report ON trial_report_comment (report_id);
  `,
  personal: {
    trial_report: { images: [] },
    trial_report_comment: 'delete',
  },
  firstData: (now) => ({
    trial_report: SAMPLE_REPORTS.map(({ member, application, trial, product, hoursAgo, pictures = [], ...report }) => ({
      ...report,
      member_id: member,
      application_id: application,
      trial_id: trial,
      product_id: product,
      images: pictures.map((name) => `/static/images/${name}.png`),
      created_at: now - hoursAgo * HOUR,
    })),
    trial_report_comment: SAMPLE_REPORT_COMMENTS.map(([report_id, member_id, hoursAgo, content]) => ({
      report_id,
      member_id,
      content,
      created_at: now - hoursAgo * HOUR,
    })),
  }),
})
