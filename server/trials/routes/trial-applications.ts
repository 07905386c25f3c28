/** Applying for something to try, paying for it, and where it stands. */
import { REFUSED } from '@/api/codes'
import type { trialApi } from '@/api/modules/trial'
import { addressOf, addressRecord, usualAddress } from '../../members/addresses'
import { createPayment } from '../../eggs/payments'
import { productById } from '../../products/products'
import { answerOnce } from '../../eggs/requests'
import {
  acceptReport,
  applicationFor,
  applicationRecord,
  applyForTrial,
  decide,
  FIRST_APPLICATION,
  listedRecord,
  listedTrials,
  ownApplication,
  payWithEggs,
  progressOf,
  stateText,
  type Application,
} from '../trial-applications'
import { cashOf, specsOf, trialById, type Trial } from '../trials'
import { answers, defineFamily, listPage, refuse, type Call } from '../../family'
import { yuan } from '@/utils/money'
import { defineReview } from '../../shared/reviews'

/** The one that was typed in, was chosen, or is the member's usual one. */
function receiverOf({ db, memberId, input }: Call) {
  if (input.has('receiver_name'))
    return {
      consignee: input.text('receiver_name', undefined, 30),
      phone: input.text('receiver_phone', undefined, 20),
      full_address: input.text('receiver_address', undefined, 200),
    }
  const address = input.has('address_id') ? addressOf(db, memberId, input.id('address_id')) : usualAddress(db, memberId)
  const { consignee, phone, full_address } = address ? addressRecord(address) : refuse(REFUSED.addressMissing, '请先添加收货地址')
  return { consignee, phone, full_address }
}

const wishOf = (call: Call) => ({
  specId: call.input.integer('spec_id', 0, 0),
  receiver: receiverOf(call),
  reason: call.input.text('reason', '', 200),
})

const applied = ({ id, no, state, cash }: Application) => {
  const due = state === 'unpaid' ? cash : 0
  return { application_id: id, application_no: no, need_pay: Number(!!due), pay_cash: yuan(due) }
}

const apply = (call: Call, trial: Trial) =>
  answerOnce(
    call,
    () => applied(applyForTrial(call.db, call.memberId, trial, wishOf(call), call.now)),
    ({ application_id }) => ownApplication(call.db, application_id, call.memberId).state !== 'ended',
  )

/** What a trial would cost, before one has applied. */
function offerRecord({ db }: Call, trial: Trial, specId: number) {
  const { name, image } = productById(db, trial.product_id)
  return {
    id: trial.id,
    application_no: '',
    status: 0,
    type: 'online',
    source: trial.source,
    product: { name, image, spec: specsOf(db, trial.id).find(({ id }) => id === specId)?.name ?? '' },
    good_id: trial.id,
    amount: yuan(cashOf(trial)),
    shipping_fee: yuan(trial.cash && trial.shipping),
    integral: trial.points,
    cash_price: yuan(cashOf(trial)),
    integral_price: trial.points,
    created_at: '',
  }
}

/** Under the number of the application, or of its trial: whoever didn't learn that it was paid asks for that again. */
function openOf({ db, memberId, input }: Call): Application | undefined {
  const id = input.id()
  if (id >= FIRST_APPLICATION) return ownApplication(db, id, memberId)
  const application = applicationFor(db, memberId, id)
  return application?.state === 'rejected' ? undefined : application
}

/** Applies first where that was not done, so that money never comes for a place that is gone. */
function pay(call: Call) {
  const { db, memberId, input, mode, now } = call
  const method = input.oneOf('method', ['integral', 'wechat'])
  return db.transaction(() => {
    const application = openOf(call) ?? applyForTrial(db, memberId, trialById(db, input.id()), wishOf(call), now)
    const { id } = application
    if (application.state === 'ended') refuse(REFUSED.orderCancelled, '申请已结束，请重新申请')
    if (application.state !== 'unpaid') return { application_id: id, paid: true }
    if (method === 'integral' && trialById(db, application.trial_id).source === 'brand')
      refuse(REFUSED.notNow, '品牌的试用不能用金蛋代替现金')
    if (method === 'wechat') return { application_id: id, paid: false, pay_params: createPayment(db, memberId, 'trial', id, mode, now) }
    payWithEggs(db, application, now)
    return { application_id: id, paid: true }
  })
}

/** By its word a finished trial stays one after its review; the numbers keep the two apart. */
const STATUSES: Record<string, number[]> = {
  pending: [0],
  approved: [1],
  rejected: [2],
  completed: [3, 4],
  0: [0],
  1: [1],
  2: [2],
  3: [3],
  4: [4],
}

defineReview('trial', (db, id, approve, reason, now) => {
  const application =
    db.one<Application>('SELECT * FROM trial_application WHERE id = :id', { id }) ?? refuse(REFUSED.notThere, '订单不存在')
  if (application.state === 'submitted' && approve) acceptReport(db, application, now)
  else decide(db, application, approve, reason, now)
})

export default defineFamily({
  routes: {
    'POST /trial/apply': answers<typeof trialApi.applyTrial>((call) => apply(call, trialById(call.db, call.input.id('trial_id')))),
    'POST /brand/:brandId/trials/:trialId/apply': answers<typeof trialApi.applyBrandTrial>((call) => {
      const trial = trialById(call.db, call.input.id('trialId'))
      if (trial.source !== 'brand' || productById(call.db, trial.product_id).brand_id !== call.input.id('brandId'))
        refuse(REFUSED.notThere, '试用不存在')
      return apply(call, trial)
    }),
    // The provider alone says what is paid; here one hears whether it has said so.
    'POST /brand/trials/apply/confirm': answers<typeof trialApi.confirmBrandTrialPayment>(({ db, memberId, input }) => {
      if (ownApplication(db, input.id('application_id'), memberId).state === 'unpaid') refuse(REFUSED.paymentMissing, '还没有收到付款')
    }),
    'POST /trial/pay': answers<typeof trialApi.payOrder>(pay),
    'GET /trial/progress': answers<typeof trialApi.getTrialProgress>(({ db, visitorId, input, now }) => {
      const application = visitorId ? applicationFor(db, visitorId, input.id('product_id')) : undefined
      if (!application) return {}
      const { id, report_id, spec_id, state, answer } = application
      return {
        status: progressOf(application, now),
        status_text: stateText(application, now),
        application_id: id,
        report_id,
        spec_id,
        ...(state === 'rejected' && { reject_reason: answer }),
      }
    }),
    'GET /trial/my/applications': answers<typeof trialApi.getMyApplications>(({ db, memberId, input, now }) =>
      listPage(
        db,
        `SELECT * FROM (${listedTrials()}) WHERE status IN (SELECT value FROM json_each(:statuses)) ORDER BY created_at DESC, id DESC`,
        { memberId, statuses: JSON.stringify(input.pick('status', STATUSES) ?? [0, 1, 2, 3, 4]) },
        input.page(20),
        (row: { type: string; id: number }) => listedRecord(db, row, memberId, now),
      ),
    ),
    'GET /trial/my/order-detail': answers<typeof trialApi.getPayOrder>((call) => {
      const { db, input, now } = call
      const application = openOf(call)
      return application
        ? applicationRecord(db, application, now)
        : offerRecord(call, trialById(db, input.id()), input.integer('spec_id', 0, 0))
    }),
  },
})
