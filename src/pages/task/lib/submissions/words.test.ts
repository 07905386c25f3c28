/*
 * Drives the store review and the visit submission without any view, by calling open and submit
 * and reading their refs. platform.api sets the replies, platform.requests holds what was sent,
 * and only the upload of a file is replaced by a mock. That mock is shared by all tests here, so
 * its calls add up until they are cleared.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { avatarColourOf } from '../rankings/useTaskRanking'
import { useStoreReview } from './useStoreReview'
import { useVisitSubmission } from './useVisitSubmission'

/**
 * vi.mock is moved above the imports, so its factory could not reach an ordinary const; vi.hoisted
 * moves this one up too. 'a.jpg' comes back as '/uploads/a.jpg'.
 */
const { send } = vi.hoisted(() => ({ send: vi.fn(async (path: string) => ({ url: '', path: `/uploads/${path}`, fullUrl: '' })) }))
vi.mock('@/utils/upload', async (original) => ({ ...(await original<object>()), uploadImageFile: send }))

const sent = (path: string) => platform.requests.filter((request) => request.path.endsWith(path)).map(({ data }) => data)

it('finds the brand through the store, and sends a review with the addresses of its photos', async () => {
  platform.api({
    'GET /geo/square/store/5': { store: { id: 5, merchant_id: 3 } },
    'GET /brand-store/list': { list: [{ id: 5, store_name: '一店' }, { id: 6 }] },
    'POST /review/store': {},
  })
  const page = useStoreReview()
  await page.open({ store_id: '5' })
  // Store 6 has no name and is left out. Store 5, from the query, is already chosen.
  expect([page.stores.value, page.form.storeId]).toEqual([[{ id: 5, name: '一店', address: '', isGuess: false }], 5])
  // Six characters with the spaces but four without, so this fails only if the text is trimmed
  // before it is counted.
  page.form.content = '还不错啊  '
  await page.submit()
  expect(page.error.value).toBe('至少写 5 个字')
  // Exactly five characters once trimmed, the least that passes.
  Object.assign(page.form, { content: ' 真的很不错 ', photos: ['a.jpg'] })
  await page.submit()
  expect(sent('/review/store')).toMatchObject([{ store_id: 5, rating: 5, content: '真的很不错', images: ['/uploads/a.jpg'] }])
})

it.each([
  [true, 'howToVisit'],
  [false, 'howTomorrow'],
])('leads to the check-in only while one is left today: %s', async (can_check_in, how) => {
  saveSession('a.b.c', { id: 7 })
  platform.api({
    'GET /brand-store/list': { list: [{ id: 5, store_name: '一店' }] },
    'GET /review/store/visits': { store_ids: [], reward: 100, can_check_in },
  })
  const page = useStoreReview()
  await page.open({ brand_id: '3' })
  // No store was visited, so writing is closed in both cases, and can_check_in alone decides which
  // hint is shown.
  expect([page.canWrite.value, page.how.value]).toEqual([false, how])
})

it('says when no brand is known', async () => {
  const page = useStoreReview()
  await page.open({})
  expect([page.stores.value, page.error.value]).toEqual([[], '门店没有加载出来'])
})

it('keeps what was written when handing in fails, and sends each photo once', async () => {
  // The review test above has already used the mock, and the count at the end must cover this test
  // only.
  send.mockClear()
  platform.api({ 'GET /tasks/detail/9': { id: 9, title: '喝茶', reward_integral: 30 } })
  const page = useVisitSubmission()
  await page.open({ taskId: '9', reward: '500' })
  expect([page.title.value, page.reward.value, page.form.place]).toEqual(['喝茶', 30, ''])
  Object.assign(page.form, { content: '好喝', photos: ['a.jpg'] })
  // No reply is set for the submit path yet, so this first try fails after the photo has been
  // uploaded.
  await page.submit()
  expect([page.error.value, page.form.content, page.submitting.value]).toEqual(['没有提交成功，内容还在，请重试', '好喝', false])
  platform.api({ 'POST /tasks/9/submit': {} })
  await page.submit()
  await flushPromises()
  expect(sent('/tasks/9/submit').at(-1)).toEqual({ content: '好喝', photos: ['/uploads/a.jpg'], location: '' })
  // Two tries, one upload: the second takes the address remembered from the first.
  expect(send).toHaveBeenCalledTimes(1)
})

it('gives everybody without a picture a colour that stays', () =>
  expect([13, 'x', -1].map(avatarColourOf)).toEqual(['#DB2777', '#4B3FE3', '#15A877']))
