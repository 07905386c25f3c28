/*
 * Checks what staff can do with a scanned code, from finding it in the text to charging, topping
 * up and recovering from lost or refused answers. Most cases drive useCounter in the order a
 * person would: resolve a code, type an amount or choose a package, then send. Spies or stubbed
 * routes play the server, and the request bodies they record show what would have been charged.
 * The rest cover the staff code, the reception and the figures of the staff home.
 */
import { expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { COUPON_REFUSED } from '@/api/codes/coupon'
import { staffApi } from '@/api/modules/staff'
import { staffCodesApi } from '@/api/modules/staff-codes'
import { clearSession, saveSession } from '@/utils/auth'
import { codeIn } from '@/utils/scan-code'
import './texts-codes'
import { actionFor, canConsume, purposes } from './codes'
import { readStaffCode } from './staff-code'
import { useCounter } from './useCounter'
import { useReception } from './useReception'
import { useStaffHome } from './useStaffHome'

it('finds the code in what was scanned, and the one thing to do with it', () => {
  const texts = {
    ' 53001 ': '53001',
    'https://x.cn/a?x=1&code=AB%2FC': 'AB/C',
    'code=100%': '100%',
    'https://x.cn/?barcode=1': 'https://x.cn/?barcode=1',
  }
  // AB%2FC comes out decoded as AB/C, while 100% is no valid escape and has to survive as it
  // stands. A barcode parameter is not a code parameter, so that address is kept whole.
  for (const [scanned, code] of Object.entries(texts)) expect(codeIn(scanned)).toBe(code)
  // The answer names scene_verify first, yet coupon_verify wins because it stands earlier in
  // ACTIONS.
  expect(actionFor({ type: 'coupon', actions: ['scene_verify', 'coupon_verify'] })).toBe('coupon_verify')
  expect(actionFor({ type: 'device_pickup', actions: ['open_door'] })).toBe('')
  expect(actionFor({ type: 'member_pass' })).toBe('stored_value_consume')
  // Without a list of actions the status alone decides: an empty one is not among those that are
  // over, so the pass can still be charged.
  expect(['', 'available', 'expired'].map((status) => canConsume({ type: 'member_pass', status }))).toEqual([true, true, false])
})

it('reads whose staff code was scanned, however it was passed on', () => {
  // A key has 32 characters, and the one cut by slice(1) has 31. That one is passed over for the
  // staff_key in the scene, which was encoded twice. S12 names staff member 12, whereas s0, sx and
  // the broken escape name nobody.
  const key = 'AB'.repeat(16)
  const read = { key: key.toLowerCase(), staffId: 0 }
  const nobody = { key: '', staffId: 0 }
  for (const [query, found] of [
    [{ key }, read],
    [{ key: key.slice(1), scene: encodeURIComponent(encodeURIComponent(`x=1&staff_key=${key}`)) }, read],
    [{ scene: 'S12' }, { key: '', staffId: 12 }],
    [{ scene: 's0' }, nobody],
    [{ scene_value: 'sx' }, nobody],
    [{ scene: '100%' }, nobody],
  ] as const)
    expect(readStaffCode(query)).toEqual(found)
})

// A null lbs_ok brings the toast about being elsewhere, but an answer that lacks the field does
// not: absence must not be read as null.
it.each([
  [{ lbs_ok: null }, true],
  [{ lbs_ok: 1 }, false],
  [{}, false],
])('hears from %j whether the guest stands elsewhere', async (answer, isAway) => {
  saveSession('token', { id: 1 })
  platform.api({ 'POST /staff/reception': answer })
  platform.answers('getLocation', { latitude: 30, longitude: 120 })
  const reception = useReception()
  reception.open({ scene: 's3' })
  await reception.submit()
  expect(platform.calls('showToast').some(({ title }) => title === '你好像不在店里')).toBe(isAway)
})

it('charges only the guest whose code the server has just told of, and the same wish under the same key', async () => {
  const pass = { type: 'member_pass', status: 'available', actions: ['stored_value_consume'] }
  const resolve = vi.spyOn(staffApi, 'resolveStaffScan')
  // An error without a bizCode leaves open whether the money was taken, which is why the key has
  // to stay the same on the next try.
  const verify = vi.spyOn(staffCodesApi, 'verify').mockRejectedValue(new Error('lost'))
  const counter = useCounter()
  let tellFirst: (answer: object) => void = () => {}
  // The first reading is held back until the second has failed. Its late answer belongs to a code
  // that is no longer the current one, so it must not fill the page.
  resolve.mockReturnValueOnce(new Promise((tell) => (tellFirst = tell)))
  const first = counter.resolve('first')
  resolve.mockRejectedValueOnce(new Error('unreadable'))
  await counter.resolve('second')
  tellFirst(pass)
  await first
  counter.type('5')
  counter.consume()
  expect([counter.found.value, verify.mock.calls.length]).toEqual([{}, 0])

  resolve.mockResolvedValueOnce(pass)
  await counter.resolve('third')
  // The last 5 would be a third decimal and does not count: the amount sent is 12.5.
  for (const key of '12.505') counter.type(key)
  // Two taps at once make one request. With the repeat after it and the changed amount that makes
  // the three calls counted below.
  await Promise.all([counter.consume(), counter.consume()])
  await counter.consume()
  for (const key of ['del', 'del']) counter.type(key)
  await counter.consume()
  const [lost, again, other] = verify.mock.calls.map(([body]) => body)
  expect(lost).toMatchObject({
    code: 'third',
    amount: 12.5,
    idempotency_key: expect.stringMatching(/^brand-staff:stored_value_consume:\d+:[\da-z]{1,8}$/),
  })
  // The whole body is compared, not just the key: a repeat that differed in anything would be
  // another wish.
  expect([again, verify.mock.calls.length]).toEqual([lost, 3])
  expect(other?.idempotency_key).not.toBe(lost?.idempotency_key)

  resolve.mockResolvedValueOnce({ actions: ['coupon_verify'] })
  await counter.resolve('nameless')
  expect(counter.canVerify.value).toBe(true)
})

it('charges under a new key after a no, but not where an answer got lost before it', async () => {
  vi.spyOn(staffApi, 'resolveStaffScan').mockResolvedValue({ type: 'member_pass' })
  // A bizCode marks an answer from the server itself, so this charge was surely turned down and
  // the next try may count as a new one.
  const no = Object.assign(new Error('short'), { bizCode: 30001 })
  for (const [first, isSame] of [
    [no, false],
    [new Error('lost'), true],
  ] as const) {
    // Both rounds share the spy, so it is reset to count three calls in each. In the second round
    // the later refusals say nothing about the first, lost request, hence one key for all three.
    const verify = vi.spyOn(staffCodesApi, 'verify').mockReset().mockRejectedValueOnce(first).mockRejectedValue(no)
    const counter = useCounter()
    await counter.resolve('pass')
    counter.type('5')
    for (let tries = 0; tries < 3; tries++) await counter.consume()
    const keys = verify.mock.calls.map(([body]) => body.idempotency_key)
    expect([keys.length, new Set(keys).size]).toEqual([3, isSame ? 1 : 3])
  }
})

it('asks what a charge is for where the guest owes something, and pays just that', async () => {
  const open_bills = ['meal:1', 'meal:2'].map((id) => ({ id, type: 'meal' as const, place: '9', due: 20 }))
  vi.spyOn(staffApi, 'resolveStaffScan').mockResolvedValue({ type: 'member_pass', actions: [], open_bills })
  const verify = vi.spyOn(staffCodesApi, 'verify').mockReset().mockRejectedValue(new Error('lost'))
  const counter = useCounter()
  await counter.resolve('pass')
  counter.type('5')
  await counter.consume()
  // With bills open, consume sends nothing and raises the question instead.
  expect([counter.asksWhatFor.value, verify.mock.calls.length]).toEqual([true, 0])
  // Two bills give four purposes: all, each bill by itself, and something else. Their pays_for
  // follows in that order, and the last one names no bill.
  for (const { id } of purposes(counter.found.value)) await counter.chargeFor(id)
  expect(verify.mock.calls.map(([body]) => body.pays_for)).toEqual([['meal:1', 'meal:2'], ['meal:1'], ['meal:2'], undefined])
})

it('shows what a colleague did who topped up or charged the same page first', async () => {
  const pass = { type: 'member_pass', status: 'available', brand_id: 7, actions: ['stored_value_consume', 'stored_value_topup'] }
  const resolve = vi.spyOn(staffApi, 'resolveStaffScan').mockResolvedValueOnce(pass)
  vi.spyOn(staffCodesApi, 'getPackages').mockResolvedValue({ packages: [{ id: 70 }] })
  vi.spyOn(staffCodesApi, 'topUp').mockRejectedValue(Object.assign(new Error('done'), { bizCode: COUPON_REFUSED.codeOver }))
  const counter = useCounter()
  await counter.resolve('one')
  await counter.openTopUp()
  counter.choose('70')
  // This is what the reading after the refusal finds: the balance is up by a colleague's hand and
  // topping up is no longer allowed, so the chosen package has to go.
  resolve.mockResolvedValueOnce({ ...pass, balance: 100, actions: ['stored_value_consume'] })
  await counter.topUp()
  expect([counter.chosen.value, counter.found.value.balance]).toEqual([undefined, 100])

  const verify = vi.spyOn(staffCodesApi, 'verify').mockRejectedValue(Object.assign(new Error('done'), { bizCode: COUPON_REFUSED.codeOver }))
  resolve.mockResolvedValueOnce({ ...pass, status: 'expired', actions: [] })
  counter.type('5')
  await counter.consume()
  // The new reading may end after consume does, so the case waits for it.
  await vi.waitFor(() => expect(counter.found.value.status).toBe('expired'))
  expect(verify).toHaveBeenLastCalledWith(expect.objectContaining({ brand_id: 7 }))
})

it('says what became of a top-up, which no overlay hides while the code is read again', async () => {
  // Spies left on staffApi by the cases above would keep the calls from reaching the routes
  // stubbed here.
  vi.restoreAllMocks()
  const pass = { type: 'member_pass', status: 'available', actions: ['stored_value_consume', 'stored_value_topup'] }
  platform.api({
    'POST /staff/brand/scan-resolve': pass,
    'GET /staff/brand/stored-value/packages': { packages: [{ id: 70, pay_amount: 200 }] },
  })
  const counter = useCounter()
  // The sum in the answer goes before the price of the package: 300 is shown where the server says
  // so, 200 where it is silent. A refusal is shown in the server's own words.
  for (const [answer, words] of [
    [{ pay_amount: 300 }, '充值成功 ¥300.00'],
    [{}, '充值成功 ¥200.00'],
    [fail(COUPON_REFUSED.codeOver, '这个会员码已经充过值了'), '这个会员码已经充过值了'],
  ] as const) {
    platform.api({ 'POST /staff/brand/stored-value/topup': answer })
    await counter.resolve('one')
    await counter.openTopUp()
    counter.choose('70')
    await counter.topUp()
    expect(platform.calls('showToast').at(-1)).toMatchObject({ title: words })
  }
  // Each of the three rounds may raise one overlay; a further one for the reading after the top-up
  // would make this count larger.
  expect(platform.calls('showLoading')).toHaveLength(3)
})

it('shows no figure that did not load, and keeps what a colleague may open while that is unknown', async () => {
  saveSession('token', { id: 1 })
  platform.api({
    'GET /staff/my-qrcode': { staff: { brand_id: 7, brand_logo: '/tea.png' }, qrcode: { qr_image: '/own.png' } },
    'GET /staff/my-performance': fail(500, '', 500),
    'GET /staff/brand/me': { is_staff: true, permissions: ['staff.verify'] },
  })
  const home = useStaffHome()
  await home.load()
  // The failed figures stay undefined instead of turning into zeros, and the rest of the page is
  // ready all the same.
  expect([home.isReady.value, home.figures.value, home.problem.value]).toEqual([true, undefined, '服务器内部错误，请稍后再试'])
  platform.api({ 'GET /staff/my-performance': { daily: { tickets: 3 } }, 'GET /staff/brand/me': fail(500, '', 500) })
  await home.load()
  // The permissions come from the first load, as the second one failed to bring any.
  expect([home.figures.value?.daily.tickets, home.permissions.value]).toEqual([3, ['staff.verify']])
  expect(home.problem.value).not.toBe('')

  // Somebody else logs in over the open page.
  clearSession()
  saveSession('other', { id: 2 })
  platform.api({ 'GET /staff/my-qrcode': fail(403, ''), 'GET /staff/my-performance': fail(403, '') })
  await home.load()
  // What the former person left must not outlive the session, even though nothing new has loaded
  // to replace it.
  expect([home.isReady.value, home.figures.value, home.profile.brand_id]).toEqual([false, undefined, 0])
  expect([home.qrcode.qr_image, home.profile.brand_logo]).toEqual(['', ''])
})

it('empties the page when the next guest is scanned, and brings the former one back only after going back', async () => {
  const pass = { type: 'member_pass', status: 'available', actions: ['stored_value_consume'] }
  vi.spyOn(staffApi, 'resolveStaffScan').mockResolvedValue(pass)
  const counter = useCounter()
  for (const [errMsg, shown] of [
    ['scanCode:fail', ''],
    ['scanCode:fail cancel', 'first'],
  ] as const) {
    await counter.resolve('first')
    let end: (result: object) => void = () => {}
    // Keeping the fail callback lets the case look at the page while the scanner is still open.
    vi.stubGlobal('uni', { ...uni, scanCode: ({ fail }: { fail: typeof end }) => void (end = fail), showToast: () => {} })
    const scan = counter.scan()
    // The former guest is gone as soon as the scanner opens, so no charge can reach them in the
    // meantime.
    expect(counter.found.value).toEqual({})
    end({ errMsg })
    await scan
    // Going back ends with a cancel and restores the first guest; a scan that failed otherwise
    // leaves the page empty.
    await vi.waitFor(() => expect([counter.code.value, counter.found.value]).toEqual([shown, shown ? pass : {}]))
  }
  vi.unstubAllGlobals()
})
