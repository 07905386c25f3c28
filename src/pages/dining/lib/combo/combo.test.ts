import { expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import '../texts-combo'
import { coverWord, dialled, savingOf } from './combo'
import { useCombo } from './useCombo'

it.each([
  [{ people_count: 6, name: '十人宴' }, '6 人餐'],
  [{ name: '十 人团圆宴' }, '十人餐'],
  [{ name: '后院雅集会' }, '后院雅集'],
  [{}, '团餐套餐'],
])('names the cover of %j', (combo, word) => expect(coverWord(combo)).toBe(word))

it('reckons savings as numbers, and leaves only what a phone can dial', () => {
  expect([savingOf({ original_price: 88, combo_price: 68 }), savingOf({ original_price: 68, combo_price: 68 })]).toEqual([20, 0])
  expect(dialled(' +86 (571) 8800-1234 转 2')).toBe('+86(571)8800-12342')
})

const COMBO = { id: 2, name: '四人茶席', combo_price: 208, merchant: { name: '茶社', phone: '0571 88' } }
const PAY = { timeStamp: '1', nonceStr: 'n', package: 'prepay_id=1', paySign: 's' }
function server(orders: object[]) {
  platform.api({
    'GET /brand-combo/detail': COMBO,
    'POST /brand-combo/order': { id: 7, order_no: 'N7' },
    'POST /brand-combo/pay': { pay_params: PAY },
    'GET /brand-combo/orders': { list: orders },
  })
}
/** The host has taken the money, or says why not. */
function host(problem = '') {
  const pay = vi.fn((options: { success: (done: object) => void; fail: (error: object) => void }) =>
    problem ? options.fail({ errMsg: `requestPayment:fail ${problem}` }) : options.success({}),
  )
  Object.assign(uni, { requestPayment: pay })
  return pay
}
const dialogs = () => platform.calls('showModal').map(({ title }) => title)
const placed = () => platform.requests.filter(({ path }) => path === '/brand-combo/order').length

it('buys once for two quick taps, and shows the code that the server has', async () => {
  saveSession('a.b.c', { id: 7 })
  server([{ id: 7, status: 1, verify_code: '123456' }])
  platform.answers('showModal', ({ title }: { title?: string }) => ({ confirm: title === '购买套餐' }))
  const pay = host()
  const { open, buy } = useCombo()
  await open(2)
  await Promise.all([buy(), buy()])
  await vi.waitFor(() => expect(dialogs()).toEqual(['购买套餐', '付款成功']))
  expect(platform.calls('showModal').at(-1)!.content).toContain('123456')
  expect([placed(), pay.mock.calls[0]![0]]).toMatchObject([1, { signType: 'MD5', paySign: 's' }])
})

it('shows no success for a cancelled payment, and a new tap begins a new order', async () => {
  saveSession('a.b.c', { id: 7 })
  server([])
  platform.answers('showModal', { confirm: true })
  host('cancel')
  const { open, buy } = useCombo()
  await open(2)
  await buy()
  await buy()
  const keys = platform.requests
    .filter(({ path }) => path === '/brand-combo/order')
    .map(({ data }) => (data as { idempotency_key: string }).idempotency_key)
  expect([dialogs(), new Set(keys).size]).toEqual([['购买套餐', '购买套餐'], 2])
  expect(platform.calls('showToast').at(-1)!.title).toBe('没有付款，随时可以再买')
})

it('calls the shop where there is no price', async () => {
  platform.api({ 'GET /brand-combo/detail': { ...COMBO, combo_price: 0 } })
  platform.answers('showModal', { confirm: true })
  const { open, buy } = useCombo()
  await open(2)
  await buy()
  expect([platform.calls('makePhoneCall')[0], placed()]).toMatchObject([{ phoneNumber: '057188' }, 0])
})
