import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { exchangeApi } from '@/api/modules/exchange'
import { saveSession } from '@/utils/auth'
import * as dialog from '@/utils/dialog'
import { useGift } from './useGift'
import { useGiftClaim } from './useGiftClaim'
import { useGiftDraft } from './useGiftDraft'

const SHIRT = {
  title: '',
  name: '100%纯棉T恤',
  price_points_payable: 99.6,
  price_cash_payable: 0,
  cash_price: 9,
  specs: { 颜色: '白,红', 尺码: 'S,M' },
}
const toasts: string[] = []

beforeEach(() => {
  toasts.length = 0
  vi.spyOn(dialog, 'showToast').mockImplementation((title) => void toasts.push(title))
  vi.spyOn(exchangeApi, 'getProductDetail').mockResolvedValue(SHIRT as never)
})

it('orders a gift once, with what was chosen and written', async () => {
  saveSession('token', { id: 1 })
  platform.api({ 'GET /integral/account': { available_integral: 0 } })
  vi.spyOn(exchangeApi, 'getGiftConfig').mockResolvedValue({ covers: [], blessing_presets: ['天天开心'], expire_hours: 0 })
  const create = vi.spyOn(exchangeApi, 'createGift').mockResolvedValue({ order_id: 7, order_type: 'merchant', gift_token: 'ab' })
  vi.mocked(exchangeApi.getProductDetail).mockRejectedValueOnce(new Error('offline'))
  const draft = useGiftDraft()
  await draft.open({ id: '5', product_source: 'merchant' })
  await draft.reload()
  expect([draft.product.value, draft.card.blessing, draft.covers.value[0]!.id, draft.expireHours.value]).toMatchObject([
    { name: SHIRT.name, image: '', points: 99.6, cash: 0, gap: 99.6 },
    '天天开心',
    'cv1',
    24,
  ])

  draft.card.blessing = '  '
  await draft.send()
  expect(toasts).toEqual(['请写一句祝福'])
  Object.assign(draft.card, { blessing: ' 夏天快乐 ' })
  draft.choose('颜色', '红')
  draft.choose('尺码', 'S')
  await Promise.all([draft.send(), draft.send()])
  expect(create.mock.calls).toEqual([
    [
      {
        product_id: 5,
        product_source: 'merchant',
        quantity: 1,
        use_points: 100,
        cash_amount: 0,
        payment_mode: 'full_points_cash',
        cover: 'cv1',
        blessing: '夏天快乐',
        sender_name: '',
        sku_name: '红',
        sku_key: '颜色',
        idempotency_key: expect.any(String),
      },
    ],
  ])
  expect(platform.calls('redirectTo').map(({ url }) => url)).toEqual([
    '/pages/trade/payment/confirm?order_id=7&order_type=merchant&gift_token=ab&gift_sent=1',
  ])
})

it('leaves alone what is written and chosen before the covers have come', async () => {
  let answer: (config: object) => void = () => {}
  vi.spyOn(exchangeApi, 'getGiftConfig').mockReturnValue(new Promise((resolve) => (answer = resolve as never)))
  const draft = useGiftDraft()
  const opening = draft.open({ id: '5', sku_name: '红 / M' })
  await flushPromises()
  expect(draft.spec.value).toBe('红 / M')
  draft.card.blessing = '想你了'
  draft.choose('颜色', '白')
  answer({ blessing_presets: ['天天开心'] })
  await opening
  expect([draft.card.blessing, draft.spec.value]).toEqual(['想你了', '白 / M'])
})

it('takes a gift in the variant of the giver, once the address is whole', async () => {
  vi.spyOn(exchangeApi, 'getGiftCard').mockResolvedValue({
    status: 1,
    status_text: '',
    product: { id: 5, name: '', sku_text: '红 / M', source: 'integral' },
  })
  const claim = vi.spyOn(exchangeApi, 'claimGift').mockRejectedValueOnce(new Error('库存不足')).mockResolvedValue({})
  const page = useGiftClaim(useGift())
  await page.open('ab')
  await flushPromises()
  for (const phone of ['12345', '138 0000', '+861380']) {
    Object.assign(page.form, { name: '阿青', phone, region: ' 杭州市 ', detail: ' 小河路 8 号 ' })
    await page.take()
  }
  expect([toasts.length, claim.mock.calls.length]).toEqual([3, 0])
  page.form.phone = ' 123456 '
  await page.take()
  expect([page.isClaimed.value, page.form.name]).toEqual([false, '阿青'])
  await page.take()
  expect(claim).toHaveBeenLastCalledWith('ab', {
    consignee_name: '阿青',
    consignee_phone: '123456',
    consignee_address: '杭州市小河路 8 号',
    detail_address: '小河路 8 号',
    sku_text: '红 / M',
    idempotency_key: expect.any(String),
  })
  expect(page.isClaimed.value).toBe(true)
})

it('begins with the usual address, but leaves alone what is being typed', async () => {
  saveSession('token', { id: 1 })
  platform.api({
    'GET /user/addresses/default': {
      id: 4,
      consignee: '阿青',
      phone: '13800000003',
      province: '北京市',
      city: '北京市',
      district: '东城区',
      detail_address: '1 号',
    },
  })
  vi.spyOn(exchangeApi, 'getGiftCard').mockResolvedValue({ status: 1 } as never)
  const [page, typed] = [useGiftClaim(useGift()), useGiftClaim(useGift())]
  typed.form.name = '小满'
  await Promise.all([page.open('ab'), typed.open('ab')])
  await flushPromises()
  expect(page.form).toEqual({ name: '阿青', phone: '13800000003', region: '北京市东城区', detail: '1 号' })
  expect(typed.form).toMatchObject({ name: '小满', phone: '' })

  // Left half written, it comes back whole, whatever is the usual address by then.
  page.form.detail = '2 号'
  await flushPromises()
  const later = useGiftClaim(useGift())
  await later.open('ab')
  await flushPromises()
  expect(later.form).toEqual({ name: '阿青', phone: '13800000003', region: '北京市东城区', detail: '2 号' })
})

it('sends what the friend chose instead, also after one step back', async () => {
  saveSession('token', { id: 1 })
  platform.api({
    'GET /user/addresses/default': { id: 4, consignee: '阿青', phone: '13800000003', city: '杭州市', detail_address: '1 号' },
  })
  const product = { id: 5, name: '', sku_text: '红 / M', source: 'integral' }
  vi.spyOn(exchangeApi, 'getGiftCard').mockResolvedValue({ status: 1, status_text: '', product })
  const claim = vi.spyOn(exchangeApi, 'claimGift').mockResolvedValue({})
  const opened = async () => {
    const page = useGiftClaim(useGift())
    await page.open('ef')
    await flushPromises()
    return page
  }
  ;(await opened()).choose('颜色', '白')
  await flushPromises()
  await opened()
  await (await opened()).take()
  expect(claim).toHaveBeenLastCalledWith('ef', expect.objectContaining({ consignee_name: '阿青', sku_text: '白 / M' }))
})

it('marks what is sold out, but not what lies ready for the friend', async () => {
  const sku = (颜色: string, 尺码: string, stock: number) => ({ key: 颜色 + 尺码, values: { 颜色, 尺码 }, stock })
  const skus = [sku('白', 'S', 3), sku('白', 'M', 0), sku('红', 'S', 0), sku('红', 'M', 0)]
  vi.mocked(exchangeApi.getProductDetail).mockResolvedValue({ ...SHIRT, has_sku_stock: true, skus } as never)
  const product = { id: 5, name: '', sku_text: '红 / M', source: 'integral' }
  vi.spyOn(exchangeApi, 'getGiftCard').mockResolvedValue({ status: 1, status_text: '', product })
  const { open, groups, isOpen, choose } = useGiftClaim(useGift())
  await open('gh')
  await flushPromises()
  const marked = () => groups.value.flatMap((group) => group.values.filter((value) => !isOpen(group, value)))
  expect(marked()).toEqual(['白', 'S'])
  choose('颜色', '白')
  expect(marked()).toEqual(['白', 'M'])
})

it('says why there is no gift, and warns before an address is typed in vain', async () => {
  const card = vi
    .spyOn(exchangeApi, 'getGiftCard')
    .mockRejectedValueOnce({ message: '礼物不存在', bizCode: REFUSED.orderMissing })
    .mockResolvedValue({ status: 3 } as never)
  const gift = useGift()
  await gift.open()
  expect([gift.problem.value, card.mock.calls.length]).toEqual(['礼物链接不完整', 0])
  await gift.open('ab')
  expect([gift.problem.value, gift.canRetry.value]).toEqual(['礼物不存在或已过期', false])
  const claim = useGiftClaim(gift)
  await claim.open('ab')
  expect([claim.problem.value, toasts]).toEqual(['', ['礼物已过期']])
  // Nobody has said that there is none: whoever has its token may try to take it.
  for (const unsaid of [new Error('offline'), { message: '', statusCode: 404 }]) {
    card.mockRejectedValueOnce(unsaid)
    await claim.open('cd')
    expect([claim.problem.value, gift.isThere.value, toasts.length]).toEqual(['', false, 1])
  }
  card.mockResolvedValue({ status: 2, is_receiver: false } as never)
  await claim.open('ab')
  expect(claim.problem.value).toBe('这份礼物已被收下')
})

it.each([
  [{ status: 1, is_owner: false }, true],
  [{ status: 2, is_owner: false, is_receiver: false }, true],
  [{ status: 2, is_owner: false }, false],
  [{ status: 1, is_owner: true }, false],
])('leads friends from the pages of the giver to the gift: %o', async (card, isLed) => {
  vi.spyOn(exchangeApi, 'getGiftCard').mockResolvedValue(card as never)
  await useGift({ own: true }).open('ab')
  await flushPromises()
  expect(platform.calls('redirectTo').map(({ url }) => url)).toEqual(isLed ? ['/pages/exchange/gift/receive?token=ab'] : [])
})
