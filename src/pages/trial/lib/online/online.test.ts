import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { TRIAL_STATUS } from '@/api/codes/trial'
import type { TrialApplicationRecord, TrialRecord } from '@/api/modules/trial'
import { saveSession } from '@/utils/auth'
import { parseQuery } from '@/utils/query'
import { useReportForm } from '../report/useReportForm'
import { nextStep } from './next-step'
import { applyWord, canApply, priceText, timeLeft } from './offer'
import { paymentSum, type PayMethod } from './payment-sum'
import { useTrialApply } from './useTrialApply'
import { useTrialOffer } from './useTrialOffer'
import { useTrialPayment } from './useTrialPayment'
import { unbroken } from '@tests/unbroken'

const trial: TrialRecord = {
  id: 7,
  source: 'brand',
  name: '钢笔',
  brand_id: 9,
  cash_price: 5,
  integral_price: 80,
  available_stock: 3,
  status: 1,
}
const address = {
  id: 2,
  consignee: '阿栗',
  phone: '13800000002',
  province: '浙江省',
  city: '杭州市',
  district: '西湖区',
  detail: '学院路 77 号',
}
const toasts = () => platform.calls('showToast').map(({ title }) => title)
const sent = (path: string) =>
  platform.requests.filter(({ path: to, method }) => method === 'POST' && to.endsWith(path)).map(({ data }) => data)

it.each<[patch: Partial<TrialRecord>, status: string, word: string, open: boolean]>([
  [{}, '', '立即申请', true],
  [{ cash_price: 0, integral_price: 0 }, '', '免费申请', true],
  [{ status: 0 }, '', '暂不可申请', false],
  [{ status: 2, is_available: 0 }, '', '暂不可申请', false],
  [{ source: 'platform', status: 3 }, '', '暂不可申请', false],
  [{ source: 'platform', status: 4 }, '', '立即申请', true],
  [{ available_stock: 0 }, '', '库存不足', false],
  [{ available_stock: 0 }, 'unpaid', '继续支付', true],
  [{ can_apply_from: '2999-12-31 10:30:00' }, '', unbroken('2999 年 12 月 31 日 10:30 后可再申请'), false],
  [{ has_applied: 1 }, 'pending', '已申请', false],
])('a trial with %o and "%s" says "%s"', (patch, status, word, open) => {
  const record = { ...trial, ...patch }
  expect([applyWord(record, undefined, { status }), canApply(record, undefined, { status })]).toEqual([word, open])
})

it('says what it costs and how long it is open', () => {
  expect([priceText({ cash: 9.9, points: 100 }), priceText({ cash: 0, points: 0 })]).toEqual(['¥9.90 + 100金蛋', '免费'])
  expect([53 * 3600_000, 3660_000, 59_000, 0].map(timeLeft)).toEqual(['2 天 5 小时', '1 小时 1 分钟', '0 分钟', '已结束'])
})

const till = { package: 'prepay_id=p', timeStamp: 1 }
const answers = {
  'GET /trial/product/detail': trial,
  'GET /trial/progress': {},
  'GET /trial/comments': { list: [] },
  'GET /user/addresses/default': address,
  'POST /brand/9/trials/7/apply': { application_id: 100020, need_pay: 1, pay_cash: 5 },
  'POST /payment/create': till,
}

beforeEach(() => {
  vi.useFakeTimers()
  saveSession('token', { id: 2 })
  Object.assign(uni, { showModal: ({ success }: { success: (answer: object) => void }) => success({ confirm: true }) })
  return () => vi.useRealTimers()
})

it('pays the open application after a cancelled payment, and waits for the notice', async () => {
  let [status, hasCome] = ['', false]
  platform.api({
    ...answers,
    'GET /trial/progress': () => (status ? { status, application_id: 100020 } : {}),
    'POST /brand/9/trials/7/apply': () => {
      status = 'unpaid'
      return answers['POST /brand/9/trials/7/apply']
    },
    'POST /brand/trials/apply/confirm': () => (hasCome ? {} : fail(REFUSED.paymentMissing, '还没有收到付款')),
  })
  const pay = vi.fn(({ fail: refuse }: { fail: (error: object) => void; success: (result: object) => void }) =>
    refuse({ errMsg: 'requestPayment:fail cancel' }),
  )
  Object.assign(uni, { requestPayment: pay })
  const page = useTrialOffer()
  await page.open({ id: '7', source: 'brand' })
  await page.apply()
  expect([toasts().pop(), page.applyText.value]).toEqual(['支付未完成，可稍后在「我的试用」继续支付', '继续支付'])

  pay.mockImplementation(({ success }) => success({}))
  const paying = page.apply()
  await vi.advanceTimersByTimeAsync(6000)
  await paying
  void page.apply()
  expect([sent('/apply').filter((body) => (body as { receiver_name?: string }).receiver_name).length, pay.mock.calls.length]).toEqual([
    1, 2,
  ])
  expect(page.applyText.value).toBe('付款确认中')
  hasCome = true
  status = 'pending'
  await vi.advanceTimersByTimeAsync(4000)
  expect(page.applyText.value).toBe('已申请')
})

it.each([
  [undefined, true],
  [{ can_comment: 0 }, false],
])('takes a report on an approved trial, unless the server says %o', async (my, isDue) => {
  platform.api({ ...answers, 'GET /trial/progress': { status: 'approved' }, 'GET /trial/comments': { list: [], my } })
  const page = useTrialOffer()
  await page.open({ id: '7', source: 'brand' })
  expect(page.isReportDue.value).toBe(isDue)
})

it('keeps the form when the application was not sent, and shows the number of the server when it was', async () => {
  let answer: unknown = fail(REFUSED.soldOut, '名额已满，下次早点来')
  platform.api({ ...answers, 'POST /trial/apply': () => answer })
  const page = useTrialApply()
  await page.open({ id: '7', spec_id: '71' })
  Object.assign(page.reason, { value: '想试试' })
  page.isAgreed.value = true
  page.step.value = 1
  await page.submit()
  expect([page.step.value, page.reason.value, page.applicationNo.value]).toEqual([1, '想试试', ''])
  answer = { application_id: 100021, application_no: 'T1', need_pay: 0 }
  await page.submit()
  expect([page.step.value, page.applicationNo.value]).toEqual([2, 'T1'])
  expect(sent('/trial/apply').at(-1)).toMatchObject({ trial_id: 7, spec_id: 71, address_id: 2, reason: '想试试' })
})

it.each([{ application_id: 100022, paid: true }, {}])(
  'pays a trial once, and only with an order and a yes to the terms',
  async (answer) => {
    platform.api({
      'GET /trial/my/order-detail': { id: 9, amount: 9.9, integral: 100, product: { name: '伞' } },
      'GET /payment/user-integral': { integral: 1000 },
      'POST /trial/pay': answer,
    })
    const page = useTrialPayment()
    await page.pay()
    page.open({ id: '9', spec_id: '91' })
    await vi.advanceTimersByTimeAsync(50)
    await page.pay()
    expect([toasts().pop(), sent('/trial/pay').length, page.missingEggs.value]).toEqual(['请先同意试用约定', 0, 90])
    page.isAgreed.value = true
    void page.pay()
    void page.pay()
    await vi.advanceTimersByTimeAsync(1600)
    expect(sent('/trial/pay')).toMatchObject([{ id: 9, spec_id: '91', method: 'wechat' }])
    expect(platform.calls('redirectTo')).toMatchObject([{ url: '/pages/trial/my/list' }])
  },
)

it.each<[order: Parameters<typeof paymentSum>[0], method: PayMethod, eggs: number | undefined, parts: string[]]>([
  [{ amount: 9.9, integral: 100, shipping_fee: 5 }, 'wechat', undefined, ['另用 100 金蛋', '含运费 ¥5']],
  [{ amount: 9.9, integral: 100 }, 'integral', 1090, ['其中 990 金蛋代替 ¥9.90']],
  [{ amount: 9.9 }, 'integral', 990, []],
  [{ order_no: 'T1' }, 'integral', undefined, []],
  // The eggs of an application were set aside when it was sent.
  [{ amount: 9.9, integral: 100, progress: 'unpaid' }, 'integral', 990, ['申请时已留出 100 金蛋']],
  [{ amount: 9.9, integral: 100, progress: 'pending' }, 'integral', undefined, []],
  [{ integral: 100, progress: 'pending' }, 'wechat', 100, []],
  // As text.
  [{ amount: '9.90', integral: '100', shipping_fee: '0.00' } as never, 'integral', 1090, ['其中 990 金蛋代替 ¥9.90']],
])('says of %o by %s what is due', (order, method, eggs, parts) => expect(paymentSum(order, method)).toMatchObject({ eggs, parts }))

it('takes eggs from whoever may have enough, when the balance did not load', async () => {
  platform.api({
    'GET /trial/my/order-detail': { id: 9, amount: 9.9, integral: 100, product: { name: '伞' } },
    'GET /payment/user-integral': fail(500),
  })
  const page = useTrialPayment()
  void page.open({ id: '9' })
  await vi.advanceTimersByTimeAsync(50)
  page.method.value = 'integral'
  expect([page.order.value?.id, page.missingEggs.value, page.lacking.value]).toEqual([9, 0, 0])
})

it.each([fail(404), {}])('takes the price from the trial where the server has no order before one applies', async (noOrder) => {
  platform.api({
    'GET /trial/my/order-detail': noOrder,
    'GET /trial/product/detail': { ...trial, source: 'platform' },
    'GET /payment/user-integral': { integral: 1000 },
  })
  const page = useTrialPayment()
  void page.open({ id: '7' })
  await vi.advanceTimersByTimeAsync(50)
  expect(page.order.value).toMatchObject({ id: 7, amount: 5, integral: 80, product: { name: '钢笔' } })
  void page.open({ id: '7', applied: '1' })
  await vi.advanceTimersByTimeAsync(50)
  expect(page.state.value).toBe('missing')
})

it('says which eggs are missing before one applies, and leads to earning them', async () => {
  platform.api({ ...answers, 'GET /payment/user-integral': { integral: 30 } })
  const page = useTrialOffer()
  await page.open({ id: '7', source: 'brand' })
  expect(page.applyText.value).toBe('还差 50 金蛋，去攒')
  await page.apply()
  expect(sent('/apply')).toEqual([])
  expect([...platform.calls('switchTab'), ...platform.calls('navigateTo')]).toMatchObject([{ url: '/pages/tab-task/index' }])
})

it('offers the trial anew once the time to pay is over', async () => {
  const offer = { id: 9, good_id: 9, amount: 9.9, integral: 100, product: { name: '伞' } }
  let progress = 'unpaid'
  platform.api({
    'GET /trial/my/order-detail': ({ data }: { data: { id: number } }) =>
      Number(data.id) === 9 ? offer : { ...offer, id: 100022, spec_id: 91, progress },
    'GET /payment/user-integral': { integral: 5000 },
    'POST /trial/pay': () => fail(REFUSED.orderCancelled, '申请已结束，请重新申请'),
  })
  const page = useTrialPayment()
  void page.open({ id: '100022' })
  await vi.advanceTimersByTimeAsync(50)
  page.method.value = 'integral'
  expect([page.order.value?.id, page.sum.value.eggs]).toEqual([100022, 990])
  progress = 'ended'
  page.isAgreed.value = true
  void page.pay()
  await vi.advanceTimersByTimeAsync(50)
  expect([page.order.value?.id, page.sum.value.eggs, page.isPaid.value]).toEqual([9, 1090, false])
})

it('writes the report of the sample that it was opened for, also where the same was fetched twice', async () => {
  platform.api({ 'GET /trial/comments': {}, 'POST /trial/comment': { id: 1 } })
  const sample = { type: 'device', status: TRIAL_STATUS.completed, good_id: 32 } as TrialApplicationRecord
  const open = async (id: number) => {
    const page = useReportForm()
    await page.open(parseQuery(nextStep({ ...sample, id })!.url.split('?')[1]!))
    return page
  }
  const older = await open(5)
  Object.assign(older.form, { title: '好喝', content: '冲了三次，每次都香' })
  await nextTick()
  expect((await open(6)).form.title).toBe('')
  void older.submit()
  await vi.advanceTimersByTimeAsync(50)
  expect(sent('/comment')).toMatchObject([{ biz_id: '32', order_id: '5' }])
})
