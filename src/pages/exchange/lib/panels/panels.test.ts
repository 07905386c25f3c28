/*
 * Runs the product panels against canned answers: platform.api sets what each address returns, and
 * platform.calls and platform.requests show what the code did with it. The expectations cover the
 * results as well as the number and order of requests, because asking once or stopping early is
 * part of the behaviour. Those counts need a record that starts empty for each test. Texts are
 * compared in Chinese, as the member would read them.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it } from 'vitest'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { saveSession } from '@/utils/auth'
import { tipSupportQuery } from './buy-tip'
import { findRankHonour } from './rank-honour'
import { findRelated } from './related'
import { useDevicePickup } from './useDevicePickup'
import { useReviews } from './useReviews'

const toasts = () => platform.calls('showToast').map((options) => (options as { title: string }).title)
const point = (id: number) => ({ id, name: '', address: '', hours: '' })

// The session is saved before each test, so the code under test runs for a signed-in member.
beforeEach(() => saveSession('token', { id: 1 }))

it('publishes a whole review once, and keeps a refused one', async () => {
  let refused = true
  platform.api({
    'POST /exchanges/products/7/reviews': () => (refused ? fail(REFUSED.notNow, '每单评价一次') : {}),
    'GET /exchanges/products/7/reviews': { list: [], total: 3, avg_rating: 4.5 },
  })
  const { summary, draft, loadReviews, submit } = useReviews()
  await loadReviews('7')
  // Two drafts that stop before any request: blank text first, then text with reputation still at
  // 0.
  Object.assign(draft, { isOpen: true, content: ' ' })
  await submit()
  Object.assign(draft, { content: ' 很好 ', quality: 5, service: 4 })
  await submit()
  expect(toasts()).toEqual(['请输入评价内容', '请完成品质/服务/口碑三项评分'])

  draft.reputation = 3
  await submit()
  expect(toasts().at(-1)).toBe('每单评价一次')
  // A refusal leaves the sheet open and the text as typed, spaces included, while the submitting
  // flag is released.
  expect(draft).toMatchObject({ isOpen: true, submitting: false, content: ' 很好 ' })
  refused = false
  // Two submits at the same moment must send one request. With the refused one before, that makes
  // the two POSTs counted below, both with trimmed text.
  await Promise.all([submit(), submit()])
  await flushPromises()
  expect(platform.requests.filter(({ method }) => method === 'POST').map(({ data }) => data)).toEqual(
    Array(2).fill({ content: '很好', quality: 5, service: 4, reputation: 3 }),
  )
  // The last request is the reload that follows publishing, and the total of 3 comes from the
  // server although its list is empty.
  expect([draft.isOpen, draft.content, summary.value.total, platform.requests.at(-1)]).toMatchObject([
    false,
    '',
    3,
    { method: 'GET', data: { page: 1, limit: 20 } },
  ])
})

it("takes the reviews of a brand's shop from its product", () => {
  const { summary, takeReviews } = useReviews()
  takeReviews({
    id: 101,
    reviews: [
      { rating: 5, nickname: '阿栗' },
      { rating: '4', quality: 5, service: 3 },
      { rating: 4, quality: 4, overall: 1 },
    ],
  })
  // The average rating is (5 + 4 + 4) / 3 = 4.33, shown as 4.3. The row marked overall stays out
  // of the other means: quality is (5 + 5) / 2, service (5 + 3) / 2, and reputation (5 + 4) / 2,
  // each missing score taking the row's rating.
  expect(summary.value).toMatchObject({
    total: 3,
    avgRating: 4.3,
    avgQuality: 5,
    avgService: 4,
    avgReputation: 4.5,
    list: [{ user: '阿栗' }, { user: '匿名用户', rating: 4 }, {}],
  })
  takeReviews({ id: 102 })
  expect(summary.value).toMatchObject({ total: 0, avgRating: 0 })
})

it('finds the best board under the first name that a product has there', async () => {
  const boards = [
    { board_code: 'b', board_name: '热榜', scope_key: '生活', rank_no: 4, score: 0 },
    { board_code: 'a', board_name: '新榜', scope_key: '杭州', rank_no: 2, score: 8.25 },
  ]
  platform.api({
    'GET /rank/subject': ({ data }: { data: { type: string } }) => (data.type === 'integral_product' ? { rankings: boards } : fail(404)),
  })
  expect(await findRankHonour('7', 'tea', false)).toMatchObject({
    type: 'integral_product',
    rankNo: 2,
    score: '8.3',
    summary: '杭州新榜第 2 名，共上 2 个榜',
  })
  // The search stops at the third name, which has boards, so "product" is not asked for.
  expect(platform.requests.map(({ data }) => data)).toEqual(
    ['tea', 'merchant_product', 'integral_product'].map((type) => ({ type, id: 7 })),
  )
  expect(await findRankHonour('0', '', true)).toBeUndefined()
})

it('shows other products, from the same category where nothing is related', async () => {
  // The first item has no source and counts as "integral", so it is the product itself; the second
  // shares its number but comes from a brand's shop and stays.
  const list = [{ id: 7 }, { id: 7, source: 'merchant' }, ...[1, 2, 3, 4, 5, 6].map((id) => ({ id }))]
  platform.api({
    'GET /exchanges/products/7/related': { list },
    'GET /exchanges/products/8/related': fail(500),
    'GET /exchanges/products': { list },
  })
  const found = async (id: string) => (await findRelated(id, 'integral', 3, { scene: 'detail' })).map((item) => item.id)
  expect(await found('7')).toEqual([7, 1, 2, 3, 4, 5])
  // The failed request leads to the category's list, where nothing has the id 8, so the first six
  // rows remain.
  expect(await found('8')).toEqual([7, 7, 1, 2, 3, 4])
  expect(platform.requests.at(-1)).toMatchObject({ path: '/exchanges/products', data: { page: 1, limit: 6, category_id: 3 } })
})

it('asks once where the member is, and only when a machine has a place', async () => {
  platform.api({
    'GET /devices/locations': {
      locations: [
        { id: 1, latitude: 31.2304, longitude: 121.4837 },
        { id: 2, latitude: null, longitude: null },
      ],
    },
  })
  const { toggle, distanceOf } = useDevicePickup()
  await toggle([point(2)])
  expect([platform.calls('getLocation').length, distanceOf(point(2))]).toEqual([0, '位置还没有登记'])
  // The list is open by now, so these four calls close, open, close and open it. The first opening
  // asks for the position and the second must not.
  for (let i = 0; i < 4; i++) await toggle([point(1), point(2)])
  expect([platform.calls('getLocation').length, distanceOf(point(1))]).toEqual([1, '离你 564 米'])
  expect(platform.requests).toHaveLength(1)
})

it.each([
  [{ kind: 'stock', has_tip: true, recommend_qty: 2 }, ['兑 2 件一起发货吗？', 'stock', '2']],
  [{ kind: 'size', has_tip: true, recommend_size: 'XL' }, ['推荐我穿 XL，合适吗？', 'size', 'XL']],
  [{ kind: 'size', has_tip: false, recommend_size: 'XL' }, [null, null, null]],
])('asks the shop about %o', (tip, expected) => {
  // The query starts with "&", which URLSearchParams skips; an empty query gives null for each
  // name.
  const query = new URLSearchParams(tipSupportQuery(tip))
  expect(['ask', 'tip_kind', 'tip_value'].map((name) => query.get(name))).toEqual(expected)
})
