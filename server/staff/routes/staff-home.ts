/** What staff see on their own page, and the guests whom they receive by their own code. */
import { REFUSED } from '@/api/codes'
import type { staffCodesApi, StaffFigures } from '@/api/modules/staff-codes'
import { onlyStore, type Store, isIn } from '../../brands/brands'
import { answerOnce } from '../../eggs/requests'
import { PAID, TOPPED_UP_AT_COUNTER } from '../../merchants/merchant-figures'
import { worksFor } from '../staff'
import { cardOf, staffBehind, staffRecord } from '../staff-cards'
import { dayIn, daysIn, jobFor, maySee, onDuty, type Duty } from '../staff-duty'
import { guestName, IS_STORED_VALUE, IS_VERIFIED, logStaff, STAFF_ACT, STANDS, type StaffAct } from '../staff-log'
import { answers, defineFamily, listPage, refuse, type Call, type Database } from '../../family'
import { yuan } from '@/utils/money'
import { DAY, dayAfter, dayText, isDay, momentOf, timeText } from '../../time'

const ownJob = ({ db, memberId }: Call) => jobFor(db, memberId, 0)

function figuresOf(db: Database, staffId: number, brandId: number, since: number, until: number): StaffFigures {
  const { face_value, ...counts } = db.one<StaffFigures>(
    `SELECT TOTAL(${IS_VERIFIED}) AS tickets, TOTAL(CASE WHEN ${IS_VERIFIED} THEN amount END) AS face_value,
      COUNT(DISTINCT CASE WHEN is_new THEN member_id END) AS new_customers,
      COUNT(DISTINCT CASE WHEN action_type = '${STAFF_ACT.reception}' THEN member_id END) AS old_customers
    FROM staff_act WHERE staff_id = :staffId AND brand_id = :brandId AND created_at >= :since AND created_at < :until`,
    { staffId, brandId, since, until },
  )!
  return { ...counts, face_value: yuan(face_value), old_customers: counts.old_customers - counts.new_customers }
}

type LogRow = StaffAct & { staff_name: string; store_name: string | null }
const AT_COUNTER = 'brand_id = :brandId AND :storeId IN (0, store_id)'
const placeOf = ({ brand, storeId }: Duty) => ({ brandId: brand.id, storeId })

function reconcile(call: Call) {
  const { db } = call
  const duty = onDuty(call, 'staff.reconcile.view')
  const { from, to, since, until } = daysIn(call)
  const values = { ...placeOf(duty), since, until }
  const paid = db.all<{ amount: number; paid_at: number }>(`SELECT amount, paid_at ${TOPPED_UP_AT_COUNTER}`, values)
  const logged = db.value<number>(
    `SELECT COUNT(*) FROM staff_act WHERE ${AT_COUNTER} AND action_type = '${STAFF_ACT.topUp}' AND created_at >= :since AND created_at < :until`,
    values,
  )!
  const sumOf = (rows: typeof paid) => yuan(rows.reduce((sum, { amount }) => sum + amount, 0))
  const days = Array.from({ length: Math.round((until - since) / DAY) }, (_, index) => dayAfter(from, index))
  return {
    date_from: from,
    date_to: to,
    totals: { pay_amount: sumOf(paid), cnt: paid.length },
    reconcile: { order_count: paid.length, log_count: logged, matched: paid.length === logged, diff: Math.abs(paid.length - logged) },
    metric_scope: { primary: '到店收款' },
    trend: days.map((date) => ({ date, pay_amount: sumOf(paid.filter(({ paid_at }) => dayText(paid_at) === date)) })),
  }
}

/** Whether the phone stands in the staff member's store, or in any of the brand's; nobody knows without a place of both. */
function isThere({ db, input }: Call, brandId: number, storeId: number): boolean | undefined {
  if (!input.has('lat') || !input.has('lng')) return undefined
  const place = { latitude: input.number('lat'), longitude: input.number('lng') }
  const found = db
    .all<Store>('SELECT * FROM store WHERE brand_id = :brandId AND :storeId IN (0, id)', { brandId, storeId })
    .map((store) => isIn(store, place))
  return found.includes(true) || (found.includes(undefined) ? undefined : false)
}

/** Somebody has received them there before, or they have paid for something. */
const isKnown = (db: Database, brandId: number, memberId: number) =>
  db.has(
    `SELECT 1 FROM staff_act WHERE brand_id = :brandId AND member_id = :memberId AND action_type = '${STAFF_ACT.reception}'
    UNION ALL SELECT 1 FROM (${PAID}) WHERE payer = :memberId`,
    { brandId, memberId },
  )

function receive(call: Call) {
  const { db, memberId, input, now } = call
  const staff = staffBehind(db, input.text('scan_key', '', 32).toLowerCase(), input.integer('staff_id', 0, 0))
  const { brand_id } = staff
  const is_there = isThere(call, brand_id, staff.store_id)
  // Nobody is one's own guest, nor that of a colleague.
  if (!worksFor(db, memberId, brand_id)) {
    const place = { brand_id, store_id: staff.store_id || onlyStore(db, brand_id), staff_id: staff.member_id }
    const act = { ...place, member_id: memberId, action_type: STAFF_ACT.reception, title: '到店接待', amount: 0, points: 0 }
    logStaff(db, { ...act, is_new: Number(!isKnown(db, brand_id, memberId)) }, now)
  }
  return { ...(is_there !== undefined && { lbs_ok: Number(is_there) }), merchant_id: brand_id, brand_id, homepage_id: brand_id }
}

export default defineFamily({
  spoken: { '/staff/brand/logs': 'list.title', '/staff/brand/stored-value/reconcile': 'metric_scope.primary' },
  routes: {
    'GET /staff/my-qrcode': answers<typeof staffCodesApi.getMyCode>((call) => {
      const job = ownJob(call)
      const { id, scan_key } = cardOf(call.db, call.memberId, job.brand_id)
      const qr_code_url = `${call.origin}/pages/staff/scan-entry?key=${scan_key}`
      const qr_image = `/api/v1/qrcode/generate?size=600&code=${encodeURIComponent(qr_code_url)}`
      return { staff: staffRecord(call.db, call.memberId, job), qrcode: { qr_code_key: scan_key, qr_code_url, qr_image, scene: `s${id}` } }
    }),
    'GET /staff/my-performance': answers<typeof staffCodesApi.getMyPerformance>((call) => {
      const { db, memberId, input, now } = call
      const job = ownJob(call)
      const date = dayIn(input, 'date', now)
      const month = input.text('month', '') || dayText(now).slice(0, 7)
      if (!isDay(`${month}-01`)) refuse(REFUSED.badRequest, '没有这一天')
      const next = dayAfter(`${month}-01`, 31).slice(0, 7)
      const figures = (from: string, until: number) => figuresOf(db, memberId, job.brand_id, momentOf(from), until)
      return {
        staff: staffRecord(db, memberId, job),
        daily: { ...figures(date, momentOf(date) + DAY), date },
        monthly: { ...figures(`${month}-01`, momentOf(`${next}-01`)), month },
      }
    }),
    // A code for guests: it opens the brand's member page, and makes nobody staff.
    'GET /staff/brand/bind-code': answers<typeof staffCodesApi.getBindCode>((call) => ({
      url: `/pages/venue/brand/member?brand_id=${onDuty(call).brand.id}`,
    })),
    'GET /staff/brand/logs': answers<typeof staffCodesApi.getLogs>((call) => {
      const { db, input } = call
      const duty = onDuty(call, 'staff.verify', 'staff.reconcile.view')
      const seesGuests = maySee(duty.job.role, 'staff.member.view')
      const { since, until } = daysIn(call, Infinity)
      const values = { ...placeOf(duty), since, until, action: input.text('action_type', '', 40) }
      const rows = `FROM staff_act WHERE ${AT_COUNTER} AND created_at >= :since AND created_at < :until AND :action IN ('', action_type)
        AND (${IS_VERIFIED} OR ${IS_STORED_VALUE})`
      return {
        ...listPage(
          db,
          `SELECT *, (SELECT nickname FROM member WHERE id = staff_id) AS staff_name,
            (SELECT name FROM store WHERE id = store_id) AS store_name ${rows} ORDER BY created_at DESC, id DESC`,
          values,
          input.page(20),
          ({ id, created_at, action_type, title, store_id, store_name, staff_name, member_id, amount, points }: LogRow) => ({
            id,
            action_type,
            title,
            store_id,
            store_name: store_name ?? '',
            staff_name,
            points,
            guest: seesGuests ? guestName(db, member_id).trim() : '',
            created_at: timeText(created_at),
            amount: yuan(amount),
          }),
        ),
        summary: db.one<{ total: number; points: number }>(
          `SELECT COUNT(*) AS total, CAST(TOTAL(points * (${STANDS})) AS INTEGER) AS points ${rows}`,
          values,
        )!,
      }
    }),
    'GET /staff/brand/stored-value/reconcile': answers<typeof staffCodesApi.getReconcile>(reconcile),
    'POST /staff/reception': answers<typeof staffCodesApi.recordReception>((call) => answerOnce(call, () => receive(call))),
  },
})
