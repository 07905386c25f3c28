/** Who works for a brand, and what staff do with the codes that members show them at the counter. */
import { COUPON_REFUSED } from '@/api/codes/coupon'
import { REFUSED } from '@/api/codes'
import type { staffApi, StaffScanResolution } from '@/api/modules/staff'
import type { staffCodesApi } from '@/api/modules/staff-codes'
import { endPass, guestBefore, passAt, readPass, topUpPass } from '../../memberships/brand-passes'
import { brandById, fullStoreName, onlyStore } from '../../brands/brands'
import { counterCode, type CodeType, type CounterCode } from '../../coupons/counter-codes'
import type { HeldCoupon } from '../../coupons/coupon-use'
import { useCode } from '../../in-store/coupon-verification'
import { couponById } from '../../coupons/coupons'
import { memberById } from '../../members/members'
import { notify } from '../../messages/notifications'
import { answerOnce } from '../../eggs/requests'
import { noteTry, wrongTries } from '../../members/tries'
import { jobsOf } from '../staff'
import { billRecords, chargeForBills } from '../../in-store/open-bills'
import { staffRecord } from '../staff-cards'
import { maySee, onDuty, permissionsOf, worksIn, type Duty } from '../staff-duty'
import { lastCharge, logStaff, STAFF_ACT, verifiedAct } from '../staff-log'
import { accountAt, packagesAtCounter, topUpAtCounter, type Counter } from '../../memberships/stored-value'
import { answers, defineFamily, refuse, type Call, type Database, type Input } from '../../family'
import { fen, yuan } from '@/utils/money'
import { timeText } from '../../time'

const VERIFY = 'staff.verify'
/** Where the guest finds what was used; the others have no list. */
const listsAt = (brandId: number): Partial<Record<CodeType, string>> => ({
  coupon: '/pages/exchange/coupon/my-coupons?tab=used',
  benefit: '/pages/exchange/coupon/my-coupons?tab=used',
  // From there the guest sends the receipt, which goes to this brand.
  combo: `/pages/dining/combo/orders?brand_id=${brandId}`,
  redeem: '/pages/trade/order/list',
  activity: '/pages/activity/my-registrations',
  campus_pickup: '/pages/campus/my-rights',
})
const UNKNOWN: StaffScanResolution = { type: 'unknown', message: '没有找到这个码，也可能是别家门店的' }

/** Some codes are short: whoever tries one number after the other would find them, and use up what guests far away hold. */
const MOST_UNKNOWN = 50
/** Long numbers are printed in groups, and typed so. */
function printedCode(input: Input): string {
  const code = input.text('code', undefined, 500)
  return /^[\d\s]+$/.test(code) ? code.replace(/\s+/g, '') : code
}
function codeIn({ db, memberId, input, now }: Call): string {
  const code = printedCode(input)
  const subject = `counter:${memberId}`
  if (wrongTries(db, subject, now) >= MOST_UNKNOWN) refuse(REFUSED.overLimit, '认不出的码太多了，过 15 分钟再试')
  if (!counterCode(db, code, now)) noteTry(db, subject, false, now)
  return code
}

const couponsOf = (db: Database, brandId: number, memberId: number, now: number) =>
  db
    .all<HeldCoupon>(
      'SELECT * FROM held_coupon WHERE member_id = :memberId AND used_at IS NULL AND expires_at > :now ORDER BY expires_at',
      { memberId, now },
    )
    .map((ownCoupon) => ({ ownCoupon, coupon: couponById(db, ownCoupon.coupon_id) }))
    .filter(({ coupon }) => coupon.brand_id === brandId)
    .map(({ ownCoupon, coupon }) => ({
      id: ownCoupon.id,
      type: coupon.type === 2 ? 'percent' : 'amount',
      discount_value: yuan(coupon.value),
      min_amount: yuan(coupon.min_purchase),
      expire_at: timeText(ownCoupon.expires_at),
    }))

const guestOf = (db: Database, memberId: number) => {
  const { id, nickname, avatar } = memberById(db, memberId)
  return { id, nickname, avatar }
}

/** The scan on the home page names no brand, so all that this person works for count. */
function resolve(call: Call): StaffScanResolution {
  const { db, memberId, input, now } = call
  const askedBrandId = input.integer('brand_id', 0, 0)
  const jobs = jobsOf(db, memberId).filter(({ brand_id }) => !askedBrandId || brand_id === askedBrandId)
  if (!jobs.length) refuse(REFUSED.barred, '只有店员可以核销')
  const able = jobs.filter(({ role }) => maySee(role, VERIFY))
  if (!able.length) refuse(REFUSED.barred, '你的岗位不能核销')
  const code = codeIn(call)
  const found = counterCode(db, code, now)
  const job = found && able.find((job) => worksIn({ brand: brandById(db, job.brand_id), job }, fixedAt(found, job.store_id)))
  if (!job) return UNKNOWN
  const { type, action, brand_id, title, worth, reason } = found
  const pass = type === 'member_pass' ? readPass(db, code, memberId, now) : undefined
  const status = pass ? 'available' : found.status
  const facts = { type, status, brand_id, title, worth: yuan(worth), member: guestOf(db, found.member_id) }
  const last = type === 'member_pass' ? lastCharge(db, brand_id, found.member_id, now) : undefined
  const last_charge = last && {
    amount: yuan(last.amount),
    time: timeText(last.created_at).slice(11, 16),
    is_top_up: last.action_type === STAFF_ACT.topUp,
  }
  if (status !== 'available') return { ...facts, actions: [], message: reason, last_charge }
  if (!pass) return { ...facts, actions: action ? [action] : [] }
  const { available_amount } = accountAt(db, brand_id, found.member_id)
  return {
    ...facts,
    actions: [action, ...(pass.topped_up ? [] : ['stored_value_topup'])],
    balance: available_amount,
    open_bills: billRecords(db, { brand: brandById(db, brand_id), storeId: job.store_id }, found.member_id, now),
    last_charge,
    member_coupons: couponsOf(db, brand_id, found.member_id, now),
  }
}

/** What no store is named for can be used in each. */
const fixedAt = ({ brand_id, store_id }: CounterCode, staffStoreId: number) => ({ brand_id, store_id: store_id || staffStoreId })

const notOneself = (staffId: number, memberId: number) => {
  if (staffId === memberId) refuse(REFUSED.badEntry, '自己的码请同事来扫')
}

/** Where it happens, as far as anybody can know. */
const placeOf = (db: Database, { brand, storeId }: Duty) => storeId || onlyStore(db, brand.id)

function verify({ db, memberId, input, now }: Call, duty: Duty, action: string) {
  const code = printedCode(input)
  const found = counterCode(db, code, now)
  if (!found || !worksIn(duty, fixedAt(found, duty.job.store_id))) return refuse(REFUSED.notThere, UNKNOWN.message!)
  notOneself(memberId, found.member_id)
  // One that is used up already says so below.
  if (found.status === 'available' && found.action !== action) refuse(COUPON_REFUSED.codeOver, '该凭证当前不可核销')
  const store_id = found.store_id || placeOf(db, duty)
  const { used, bill, verification } = useCode(db, code, { store_id, is_here: true, by_staff: true }, now)
  const place = { brand_id: duty.brand.id, store_id, staff_id: memberId }
  logStaff(db, { ...verifiedAct(used, verification.points), ...place }, now)
  const where = store_id ? fullStoreName(db, store_id) : duty.brand.name
  const notice = { title: '店员核销了你的码', content: `「${found.title}」在${where}用掉了。`, route: listsAt(found.brand_id)[found.type] }
  notify(db, found.member_id, { category: 'order', bizType: 'verified_code', ...notice }, now)
  const rest =
    bill &&
    `${bill.name}减 ${yuan(bill.discount)} 元，${bill.isPaid ? `客人付过了，请退 ${yuan(bill.discount)} 元` : `还要付 ${yuan(bill.due)} 元`}`
  // Goods on the counter are in no bill.
  const byHand = found.type === 'coupon' ? '。账单上没有减，请当面减' : ''
  return { message: `已核销：${rest ?? found.title + byHand}`, points: verification.points }
}

/** The guest who holds out a member pass. */
function guestAt({ db, memberId, input, now }: Call, duty: Duty) {
  const pass = passAt(db, printedCode(input), duty.brand.id, memberId, now)
  notOneself(memberId, pass.member_id)
  const counter: Counter = { brand: duty.brand, storeId: placeOf(db, duty), staffId: memberId, memberId: pass.member_id }
  return { pass, counter }
}

function consume(call: Call, duty: Duty) {
  const yuans = call.input.number('amount')
  const amount = fen(yuans)
  if (amount <= 0 || Math.abs(amount - yuans * 100) > 1e-6) refuse(REFUSED.badRequest, '请输入正确的消费金额')
  const { pass, counter } = guestAt(call, duty)
  const { points, paid, last } = chargeForBills(call.db, duty, counter, amount, call.input.texts('pays_for', 40), call.now)
  endPass(call.db, pass, call.now)
  const sum = yuan(amount).toFixed(2)
  if (!last) return { message: `已扣款 ¥${sum}`, points }
  const { name, due } = last
  if (due) return { message: `已扣款 ¥${sum}，${name}还要付 ${yuan(due)} 元`, points }
  return { message: paid > 1 ? `已扣款 ¥${sum}，${paid} 笔账付清了` : `已扣款 ¥${sum}，${name}付清了`, points }
}

export default defineFamily({
  notices: { verified_code: { kind: 'visit' } },
  routes: {
    'GET /staff/brand/me': answers<typeof staffApi.getStaffBrandProfile>(({ db, memberId, input }) => {
      const askedBrandId = input.integer('brand_id', 0, 0)
      const job = jobsOf(db, memberId).find(({ brand_id }) => !askedBrandId || brand_id === askedBrandId)
      if (!job) return { is_staff: false, permissions: [], role: '', brand_id: askedBrandId, store_id: 0 }
      const staff = staffRecord(db, memberId, job)
      return {
        is_staff: true,
        permissions: permissionsOf(job.role),
        staff,
        role: job.role,
        brand_id: staff.brand_id,
        brand_name: staff.brand_name,
        store_id: staff.store_id,
        store_name: staff.store_name,
      }
    }),
    'POST /staff/brand/scan-resolve': answers<typeof staffApi.resolveStaffScan>(resolve),
    'POST /staff/brand/verify': answers<typeof staffCodesApi.verify>((call) => {
      const duty = onDuty(call, VERIFY)
      const action = call.input.text('action', undefined, 40)
      codeIn(call)
      return answerOnce(call, () => (action === 'stored_value_consume' ? consume(call, duty) : verify(call, duty, action)))
    }),
    'GET /staff/brand/stored-value/packages': answers<typeof staffCodesApi.getPackages>((call) => {
      const { db, memberId, now } = call
      const { brand } = onDuty(call, VERIFY)
      return {
        packages: packagesAtCounter(db, brand, guestBefore(db, brand.id, memberId, now)).map(({ id, amount, bonus, eggs }) => ({
          id,
          name: `储值 ${yuan(amount)} 元`,
          pay_amount: yuan(amount),
          principal_amount: yuan(amount),
          bonus_amount: yuan(bonus),
          bonus_integral: eggs,
        })),
      }
    }),
    'POST /staff/brand/stored-value/topup': answers<typeof staffCodesApi.topUp>((call) => {
      const duty = onDuty(call, VERIFY)
      return answerOnce(call, () => {
        const { pass, counter } = guestAt(call, duty)
        topUpPass(call.db, pass)
        return { pay_amount: yuan(topUpAtCounter(call.db, counter, call.input.id('package_id'), call.now)) }
      })
    }),
  },
  spoken: { '/staff/brand/stored-value/packages': 'packages.name', '/staff/brand/scan-resolve': 'title' },
})
