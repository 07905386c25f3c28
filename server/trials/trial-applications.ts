/**
 * Members apply for something to try, once for each offer. Its eggs are set aside until the merchant has decided, its place
 * is taken at once; whatever ends without a parcel gives both back, and the money too.
 */
import type { TrialApplicationRecord } from '@/api/modules/trial'
import { randomInt } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import { ORDER } from '@/api/codes/order'
import { TRIAL_STATUS } from '@/api/codes/trial'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { FEN_PER_EGG, PAY_WITHIN, yuan } from '@/utils/money'
import { sampleAddress } from '../samples/members'
import { SAMPLE_APPLICATIONS, trialBookings } from '../samples/trials'
import { DAY, dayText, HOUR, timeText } from '../time'
import { addressRecord, hasReceived } from '../members/addresses'
import type { Brand } from '../brands/brands'
import { hadBefore } from '../members/former-logins'
import { checkPause, pausedUntil } from '../members/pauses'
import { book } from '../eggs/ledger'
import { bookReward } from '../eggs/reward-news'
import { notify } from '../messages/notifications'
import type { Receiver } from '../orders/order'
import { deliveryFields, type Sent } from '../orders/parcels'
import { definePayable, payBack, type Payable } from '../eggs/payments'
import { productById } from '../products/products'
import { worksFor } from '../staff/staff'
import { cashOf, givePlaceBack, isOver, specsOf, takePlace, trialById, type Trial } from './trials'

/** "ended" was not paid for in time, and does not count. "submitted" has its report handed in, "completed" accepted. */
type State = 'unpaid' | 'pending' | 'approved' | 'submitted' | 'completed' | 'reviewed' | 'rejected' | 'ended'

export interface Application extends RowOf<typeof TABLES, 'trial_application'> {
  /** All that is due in money, in fen, and the eggs; `cash_points` were given in place of the money. */
  cash: number
  state: State
  /** Why it was rejected. */
  answer: string
}

/** Smaller numbers are those of trials. */
export const FIRST_APPLICATION = 100001
/** The merchant's patience is played by the clock. */
const REVIEW_TIME = 2 * 60_000
const REPORT_TIME = 60_000

export const ownApplication = (db: Database, id: number, memberId: number): Application =>
  db.one<Application>('SELECT * FROM trial_application WHERE id = :id AND member_id = :memberId', { id, memberId }) ??
  refuse(REFUSED.orderMissing, '订单不存在')

/** The one that counts; one for each member and trial. */
export const applicationFor = (db: Database, memberId: number, trialId: number) =>
  db.one<Application>("SELECT * FROM trial_application WHERE member_id = :memberId AND trial_id = :trialId AND state <> 'ended'", {
    memberId,
    trialId,
  })

/** Also with a former account; while money is open the member can still go on. */
export function hasApplied(db: Database, memberId: number | undefined, trialId: number): boolean {
  if (!memberId) return false
  const application = applicationFor(db, memberId, trialId)
  return application ? application.state !== 'unpaid' : hadBefore(db, memberId, 'trial', trialId)
}

export interface ApplicationWish {
  specId: number
  receiver: Receiver
  reason?: string
}

/** Reports and reviews of its goods are for a shop's guests to write, whoever offers the trial. */
export const isOwnTrial = (db: Database, memberId: number | undefined, { product_id }: Pick<Trial, 'product_id'>): boolean =>
  !!memberId && worksFor(db, memberId, productById(db, product_id).brand_id)

/** Where this trial went, or will go, for others. */
const SENT_TO = `SELECT address ->> 'phone' AS phone, address ->> 'full_address' AS place FROM trial_application
  WHERE trial_id = :trialId AND member_id <> :memberId AND state NOT IN ('rejected', 'ended')`

/** An open application is gone on with: nobody has two for the same. */
export function applyForTrial(db: Database, memberId: number, trial: Trial, wish: ApplicationWish, now: number): Application {
  return db.transaction(() => {
    const formerApplication = applicationFor(db, memberId, trial.id)
    if (formerApplication?.state === 'unpaid') return formerApplication
    if (formerApplication || hadBefore(db, memberId, 'trial', trial.id)) refuse(REFUSED.notNow, '你已经申请过这个试用了')
    if (isOwnTrial(db, memberId, trial)) refuse(REFUSED.notNow, '自己店里的试用，留给客人来申请')
    if (isOver(trial, now)) refuse(REFUSED.notNow, '这个试用已经结束')
    const specs = specsOf(db, trial.id)
    const spec = specs.find(({ id }) => id === wish.specId)
    if (specs.length && !spec) refuse(REFUSED.choiceMissing, '请选择规格')
    const { phone, full_address: place } = wish.receiver
    if (hasReceived(db, SENT_TO, { trialId: trial.id, memberId }, { phone, place }))
      refuse(REFUSED.notNow, '这个电话或地址已经申请过这个试用，每个收货人一份')
    const cash = cashOf(trial)
    if (cash) checkPause(db, productById(db, trial.product_id).name, LAPSED, { memberId, trialId: trial.id }, now)
    takePlace(db, trial, spec?.id ?? 0)
    const id = db.insert('trial_application', {
      no: `T${dayText(now).replaceAll('-', '')}${randomInt(1e7).toString().padStart(7, '0')}`,
      member_id: memberId,
      trial_id: trial.id,
      spec_id: spec?.id ?? 0,
      spec_name: spec?.name ?? '',
      cash,
      points: trial.points,
      address: wish.receiver,
      reason: wish.reason ?? '',
      state: cash ? 'unpaid' : 'pending',
      created_at: now,
      changed_at: now,
    })
    if (trial.points) setAside(db, memberId, trial, `trial:${id}`, trial.points, now)
    return ownApplication(db, id, memberId)
  })
}

/** Applied for, and then not paid for. */
const LAPSED = `SELECT created_at AS since, changed_at AS until, 0 AS used FROM trial_application
  WHERE member_id = :memberId AND trial_id = :trialId AND state = 'ended'`

/** From when on the member may apply again, after too many times without paying; nothing where that is now. */
export const canApplyFrom = (db: Database, memberId: number, trialId: number, now: number) =>
  pausedUntil(db, LAPSED, { memberId, trialId }, now)

function setAside(db: Database, memberId: number, trial: Trial, source: string, amount: number, now: number): void {
  const { name: title, brand_id: brandId } = productById(db, trial.product_id)
  book(db, { memberId, amount: -amount, kind: 'exchange', title, source, brandId }, now)
  book(db, { memberId, amount, account: 'frozen', kind: 'exchange', title, source: `${source}:held` }, now)
}

/** Eggs in place of the money that is due. */
export function payWithEggs(db: Database, application: Application, now: number): void {
  const eggs = Math.ceil(application.cash / FEN_PER_EGG)
  db.transaction(() => {
    setAside(db, application.member_id, trialById(db, application.trial_id), `trial:${application.id}:cash`, eggs, now)
    db.update('trial_application', application.id, { cash: 0, cash_points: eggs })
    markPaid(db, application.id, now)
  })
}

const markPaid = (db: Database, id: number, now: number) =>
  db.update('trial_application', id, { state: 'pending', paid_at: now, changed_at: now })

const trialPayable: Payable = {
  due: (db, id, memberId) => {
    const { state, cash } = ownApplication(db, id, memberId)
    if (state === 'unpaid') return cash
    return state === 'ended' ? refuse(REFUSED.orderCancelled, '申请已结束，请重新申请') : refuse(REFUSED.notNow, '这次申请已经付过款')
  },
  paid: markPaid,
}
definePayable('brand_trial', trialPayable)
definePayable('trial', trialPayable)

/** Eggs that were set aside are spent, or the member's again. */
function settleEggs(db: Database, application: Application, isSpent: boolean, now: number): void {
  const { id, member_id: memberId, points, cash_points } = application
  const { name: title, brand_id: brandId } = productById(db, trialById(db, application.trial_id).product_id)
  for (const [source, amount] of [[`trial:${id}`, points] as const, [`trial:${id}:cash`, cash_points] as const]) {
    if (!amount) continue
    book(db, { memberId, amount: -amount, account: 'frozen', kind: 'exchange', title, source: `${source}:released` }, now)
    if (!isSpent) book(db, { memberId, amount, kind: 'refund', title, source: `${source}:refund`, returns: source, brandId }, now)
  }
}

function endApplication(db: Database, application: Application, state: 'ended' | 'rejected', now: number, answer = ''): void {
  settleEggs(db, application, false, now)
  if (application.paid_at && application.cash) payBack(db, application.member_id, application.id, application.cash, now, 'trial')
  givePlaceBack(db, application.trial_id, application.spec_id)
  db.update('trial_application', application.id, { state, answer, changed_at: now })
}

const nameOf = (db: Database, { trial_id }: Application) => productById(db, trialById(db, trial_id).product_id).name

const tell = (db: Database, { id, member_id }: Application, words: { title: string; content: string }, now: number) =>
  notify(db, member_id, { ...words, category: 'order', route: '/pages/trial/my/list', bizType: 'trial', bizId: id }, now)

function turnDown(db: Database, application: Application, reason: string, now: number): void {
  endApplication(db, application, 'rejected', now, reason)
  const content = `「${nameOf(db, application)}」：${reason || '这次名额给了别人'}。付过的都已退回。`
  tell(db, application, { title: '试用申请没有通过', content }, now)
}

/** The merchant's decision. */
export function decide(db: Database, application: Application, approve: boolean, answer: string, now: number): void {
  if (application.state !== 'pending') refuse(REFUSED.notNow, '这次申请现在不用审核')
  db.transaction(() => {
    if (!approve) return turnDown(db, application, answer, now)
    settleEggs(db, application, true, now)
    db.update('trial_application', application.id, { state: 'approved', approved_at: now, changed_at: now })
    tell(db, application, { title: '试用申请通过了', content: `「${nameOf(db, application)}」已经寄出，试过以后写一份报告。` }, now)
  })
}

/** Once the parcel is there, and only once. The caller keeps the report itself. */
export function handInReport(db: Database, application: Application, reportId: number, now: number): void {
  if (application.report_id) refuse(REFUSED.notNow, '这次试用的报告已经交过了')
  if (application.state !== 'approved') refuse(REFUSED.notNow, '申请通过以后才能写报告')
  if (progressOf(application, now) !== 'in_progress') refuse(REFUSED.notNow, '试用品送到以后才能写报告')
  db.update('trial_application', application.id, { state: 'submitted', report_id: reportId, changed_at: now })
}

/** The report brings its eggs once. */
export function acceptReport(db: Database, application: Application, now: number): void {
  if (application.state !== 'submitted') refuse(REFUSED.notNow, '还没有交试用报告')
  db.transaction(() => {
    const { product_id, reward } = trialById(db, application.trial_id)
    const { name, brand_id: brandId } = productById(db, product_id)
    db.update('trial_application', application.id, { state: 'completed', changed_at: now })
    const source = `trial:${application.id}:reward`
    bookReward(db, { memberId: application.member_id, amount: reward, kind: 'activity', title: '试用报告', source, brandId }, now)
    tell(db, application, { title: '试用报告通过了', content: `「${name}」的报告得了 ${reward} 枚金蛋。` }, now)
  })
}

/** After the report was accepted, once. */
export function markReviewed(db: Database, application: Application, now: number): void {
  if (application.state !== 'completed')
    refuse(REFUSED.notNow, application.state === 'reviewed' ? '这次试用已经评价过了' : '报告通过以后才能评价')
  db.update('trial_application', application.id, { state: 'reviewed', changed_at: now })
}

/** For an account that closes. */
export function endOpenApplications(db: Database, memberId: number, now: number): void {
  for (const application of db.all<Application>(
    "SELECT * FROM trial_application WHERE member_id = :memberId AND state IN ('unpaid', 'pending')",
    { memberId },
  ))
    endApplication(db, application, 'ended', now)
}

/** For a shop that closes: what it has not sent yet never comes, and nobody else applies. */
function endShopTrials(db: Database, brandId: number, now: number): void {
  const ofShop = "(SELECT t.id FROM trial t JOIN product p ON p.id = t.product_id WHERE t.source = 'brand' AND p.brand_id = :brandId)"
  const open = `SELECT * FROM trial_application WHERE state IN ('unpaid', 'pending') AND trial_id IN ${ofShop}`
  for (const application of db.all<Application>(open, { brandId })) turnDown(db, application, '店铺关了', now)
  db.run(`UPDATE trial SET ends_at = :now WHERE ends_at > :now AND id IN ${ofShop}`, { brandId, now })
}

/** Only the carrier says that it has arrived. */
const sentOf = ({ no, approved_at, changed_at }: Application): Sent => ({
  order_no: no,
  status: ORDER.shipped,
  changed_at,
  sent_at: approved_at,
})

export const deliveryOf = (application: Application, now: number) =>
  deliveryFields(sentOf(application), JSON.parse(application.address) as Receiver, now)

/** The same as a word for the page of the trial: a parcel that has arrived is being tried. */
export function progressOf(application: Application, now: number): string {
  if (application.state === 'reviewed') return 'completed'
  return application.state === 'approved' && deliveryOf(application, now).express.status === 'delivered' ? 'in_progress' : application.state
}

const STATUS: Record<State, number> = {
  unpaid: TRIAL_STATUS.pending,
  pending: TRIAL_STATUS.pending,
  ended: TRIAL_STATUS.rejected,
  rejected: TRIAL_STATUS.rejected,
  approved: TRIAL_STATUS.approved,
  submitted: TRIAL_STATUS.approved,
  completed: TRIAL_STATUS.completed,
  reviewed: TRIAL_STATUS.reviewed,
}
const STATUS_TEXT: Record<string, string> = {
  unpaid: '待付款',
  pending: '审核中',
  approved: '寄送中',
  in_progress: '试用中',
  submitted: '报告审核中',
  completed: '待评价',
  reviewed: '已评价',
  rejected: '未通过',
  ended: '已结束',
}

export const stateText = (application: Application, now: number): string =>
  STATUS_TEXT[application.state === 'reviewed' ? 'reviewed' : progressOf(application, now)]!

/** What the member has written of it. */
export const reportFields = (db: Database, id: number) => ({
  report_id: id,
  ...(id &&
    db.one<{ report_title: string; report_rating: number }>(
      'SELECT title AS report_title, rating AS report_rating FROM trial_report WHERE id = :id',
      { id },
    )),
})

export function applicationRecord(db: Database, application: Application, now: number): TrialApplicationRecord {
  const { id, no, state, cash, points, cash_points } = application
  const trial = trialById(db, application.trial_id)
  const product = productById(db, trial.product_id)
  const progress = progressOf(application, now)
  const isOpen = state === 'ended' && !isOver(trial, now) && trial.applied < trial.stock
  const pause = isOpen && cashOf(trial) ? canApplyFrom(db, application.member_id, trial.id, now) : undefined
  return {
    id,
    application_no: no,
    order_no: no,
    status: STATUS[state],
    status_text: stateText(application, now),
    progress,
    type: 'online',
    source: trial.source,
    product: { name: product.name, image: product.image, spec: application.spec_name },
    brand_name: db.one<Brand>('SELECT * FROM brand WHERE id = :id', { id: product.brand_id })?.name ?? '',
    good_id: trial.id,
    good_available: 1,
    cash_price: yuan(cashOf(trial)),
    integral_price: trial.points,
    shipping_fee: yuan(cash && trial.shipping),
    amount: yuan(cash),
    integral: points + cash_points,
    spec_id: application.spec_id,
    ...reportFields(db, application.report_id),
    can_review: Number(state === 'completed'),
    reviewed: Number(state === 'reviewed'),
    reject_reason: state === 'rejected' ? application.answer : '',
    can_apply: Number(isOpen && !pause),
    can_apply_from: pause ? timeText(pause) : '',
    pay_until: state === 'unpaid' ? timeText(application.changed_at + PAY_WITHIN) : '',
    created_at: timeText(application.created_at),
  }
}

/**
 * What a member tries in other ways stands in the same list. `rows` is SQL for the member's (:memberId) ids with `status`, as
 * above, and `created_at`.
 */
interface Listed {
  rows: string
  record: (db: Database, id: number, memberId: number, now: number) => TrialApplicationRecord
}
const listed = new Map<string, Listed>()
export const defineTrialList = (type: string, source: Listed) => void listed.set(type, source)

/** One that lapsed gives way to the next for the same trial. */
const IS_LISTED = `(state <> 'ended' OR id = (SELECT MAX(id) FROM trial_application later
  WHERE later.member_id = :memberId AND later.trial_id = trial_application.trial_id))`
const statusSql = Object.entries(STATUS).map(([state, status]) => `WHEN '${state}' THEN ${status}`)
defineTrialList('online', {
  rows: `SELECT id, CASE state ${statusSql.join(' ')} END AS status, created_at FROM trial_application WHERE member_id = :memberId AND ${IS_LISTED}`,
  record: (db, id, memberId, now) => applicationRecord(db, ownApplication(db, id, memberId), now),
})

const ORDER_STATUS: Record<State, number> = {
  unpaid: ORDER.unpaid,
  pending: ORDER.paid,
  approved: ORDER.shipped,
  submitted: ORDER.completed,
  completed: ORDER.completed,
  reviewed: ORDER.completed,
  rejected: ORDER.cancelled,
  ended: ORDER.cancelled,
}
/** In SQL, the applications of a member where orders of all kinds stand together. */
export const TRIAL_ORDER_ROWS = `SELECT id, no AS order_no, created_at,
  (SELECT p.name FROM trial t JOIN product p ON p.id = t.product_id WHERE t.id = trial_id) AS name,
  CASE state ${Object.entries(ORDER_STATUS)
    .map(([state, status]) => `WHEN '${state}' THEN ${status}`)
    .join(' ')} END AS status
  FROM trial_application WHERE member_id = :memberId AND ${IS_LISTED}`

export function trialOrderRecord(db: Database, application: Application, now: number) {
  const { id, status_text, product, integral, amount, created_at } = applicationRecord(db, application, now)
  return {
    id,
    order_no: application.no,
    status: ORDER_STATUS[application.state],
    status_text,
    type: 'trial',
    channel: 'online',
    products: [{ name: product?.name ?? '', image: product?.image }],
    total_price: integral,
    total_cash: amount,
    created_at,
  }
}

/** In SQL, all of them; `type` leads to their record. */
export const listedTrials = () =>
  [...listed].map(([type, { rows }]) => `SELECT '${type}' AS type, id, status, created_at FROM (${rows})`).join(' UNION ALL ')
export const listedRecord = (db: Database, { type, id }: { type: string; id: number }, memberId: number, now: number) =>
  listed.get(type)!.record(db, id, memberId, now)

function passTime(db: Database, now: number): void {
  const due = (state: State, since: number) =>
    db.all<Application>('SELECT * FROM trial_application WHERE state = :state AND changed_at <= :since', { state, since })
  for (const application of due('unpaid', now - PAY_WITHIN))
    db.transaction(() => {
      endApplication(db, application, 'ended', now)
      const content = `「${nameOf(db, application)}」15 分钟没有付款，名额让给了别人。用掉的金蛋都已退回。`
      tell(db, application, { title: '试用申请已结束', content }, now)
    })
  for (const application of due('pending', now - REVIEW_TIME)) decide(db, application, true, '', now)
  for (const application of due('submitted', now - REPORT_TIME)) acceptReport(db, application, now)
}

const TABLES = `
  CREATE TABLE trial_application (
    id INTEGER PRIMARY KEY AUTOINCREMENT, no TEXT NOT NULL, member_id INTEGER NOT NULL, trial_id INTEGER NOT NULL, spec_id INTEGER NOT NULL, spec_name TEXT NOT NULL,
    cash INTEGER NOT NULL, points INTEGER NOT NULL, cash_points INTEGER NOT NULL DEFAULT 0, address TEXT NOT NULL, reason TEXT NOT NULL, state TEXT NOT NULL,
    answer TEXT NOT NULL DEFAULT '', report_id INTEGER NOT NULL DEFAULT 0, created_at INTEGER NOT NULL, paid_at INTEGER, changed_at INTEGER NOT NULL, approved_at INTEGER);
  CREATE UNIQUE INDEX trial_application_once ON trial_application (member_id, trial_id) WHERE state <> 'ended';
  CREATE INDEX trial_application_trial ON trial_application (trial_id);
  CREATE INDEX trial_application_state ON trial_application (state, changed_at);
  CREATE INDEX trial_application_time ON trial_application (created_at, member_id, state, approved_at);
`

export default defineFamily({
  deeds: { trials: 'member_id, created_at AS at FROM trial_application' },
  noticeKinds: [{ category: 'order', type: 'trial', name: '试用申请', note: '结果和领取方式', place: 40 }],
  notices: { trial: { kind: 'trial', tab: 'trial' } },
  tables: TABLES,
  personal: { trial_application: { address: {}, reason: '' } },
  once: {
    trial: `SELECT trial_id AS id FROM trial_application
      WHERE member_id = :memberId AND state <> 'ended' AND (:goesOn OR state NOT IN ('unpaid', 'pending'))`,
  },
  onLeave: endOpenApplications,
  onShopClosed: endShopTrials,
  openingEggs: trialBookings,
  firstData: (now) => ({
    trial_application: SAMPLE_APPLICATIONS.map(({ id, member, trial, state, points, hoursAgo, report }) => {
      const created_at = now - hoursAgo * HOUR
      const { consignee, phone, full_address } = addressRecord({ id: member, ...sampleAddress(member), is_default: 1 })
      return {
        id,
        no: `T${dayText(created_at).replaceAll('-', '')}${String(id).padStart(7, '0')}`,
        member_id: member,
        trial_id: trial,
        spec_id: 0,
        spec_name: '',
        cash: 0,
        points,
        address: { consignee, phone, full_address },
        reason: '',
        state,
        answer: state === 'rejected' ? '这次申请的人很多，名额给了第一次试用的人' : '',
        report_id: report,
        created_at,
        changed_at: report ? created_at + 4 * DAY : created_at,
        approved_at: state === 'rejected' ? null : created_at,
      }
    }),
  }),
  passTime,
})
