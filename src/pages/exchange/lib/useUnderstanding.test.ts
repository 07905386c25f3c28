import { beforeEach, expect, it } from 'vitest'
import { fail, platform } from '@tests/platform'
import { clearSession, saveSession } from '@/utils/auth'
import { eggHint, gradeKey, sourceKey, useUnderstanding } from './useUnderstanding'

const FOUND = { found: true, product: { title: '茶壶', integral_price: 100 } }
const page = () => platform.pages.at(-1)?.$page?.fullPath

beforeEach(() => saveSession('token', { id: 1 }))

it("reads a product once, with the member's session, and says nothing when there is none", async () => {
  platform.api({
    'GET /products/3/101/understand': { ...FOUND, notes: { count: 0, list: [], empty_hint: '写一句得 50 金蛋' } },
    'GET /products/1/0/understand': fail(0, '', 200),
    'GET /products/2/5/understand': FOUND,
  })
  const understanding = useUnderstanding()
  await understanding.open({ type: '3', id: '101' })
  expect([understanding.record.value?.product?.title, understanding.reward.value, platform.requests[0]!.header.Authorization]).toEqual([
    '茶壶',
    50,
    'Bearer token',
  ])
  await understanding.openDetail()
  expect(page()).toBe('/pages/exchange/detail?id=101&source=merchant')

  const nothing = useUnderstanding()
  await nothing.open({})
  expect([nothing.record.value, nothing.isLoading.value, nothing.reward.value, platform.calls('showToast')]).toEqual([
    undefined,
    false,
    20,
    [],
  ])

  const elsewhere = useUnderstanding()
  await elsewhere.open({ type: '2', id: '5' })
  await elsewhere.openDetail()
  expect(page()).toBe('/pages/exchange/detail?id=101&source=merchant')
})

it('does not say that a product is gone when the server says nothing', async () => {
  const path = 'GET /products/1/7/understand'
  const product = useUnderstanding()
  platform.api({ [path]: fail(0, '', 500) })
  await product.open({ id: '7' })
  expect([product.hasFailed.value, product.record.value]).toEqual([true, undefined])
  platform.api({ [path]: FOUND })
  await product.loadProductUnderstanding()
  platform.api({ [path]: fail(0, '', 500) })
  await product.loadProductUnderstanding()
  expect(product.record.value).toEqual(FOUND)
})

it.each([
  [30, 100, { kind: 'short', text: '还差 70 金蛋，去赚一点' }],
  ['250', 100, { kind: 'enough', text: '你还有 250 金蛋，够兑 2 件' }],
  [null, 100, { kind: 'login', text: '登录后看你还差多少' }],
  [0, 100, { kind: 'short', text: '还差 100 金蛋，去赚一点' }],
  [30, 0, undefined],
])('with %s eggs and a price of %s the hint is %o', (my_integral, integral_price, expected) => {
  expect(eggHint({ found: true, product: { integral_price }, actions: { my_integral, enough_to_buy: 2 } })).toEqual(expected)
})

it('asks a visitor without eggs to log in', () => {
  clearSession()
  expect(eggHint({ found: true, product: { integral_price: 100 }, actions: { my_integral: 0 } })?.kind).toBe('login')
})

it('names how well something is known', () => {
  expect(
    [gradeKey('A'), gradeKey('E'), gradeKey(), sourceKey({ completeness_score: 56 }), sourceKey({ completeness_score: 55 })].map(
      (key) => key.split('.')[1],
    ),
  ).toEqual(['gradeA', 'gradeD', 'gradeD', 'sourceRule', 'sourceManual'])
})
