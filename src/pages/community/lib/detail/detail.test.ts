import { beforeEach, expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { readFeed, saveFeed } from '@/components/community/feed-cache'
import { saveSession } from '@/utils/auth'
import { useContentDetail } from './useContentDetail'
import { usePostMenu } from './usePostMenu'

const post = { id: 7, user_id: 3, like_count: 4, is_liked: false, is_followed: false, content: '晚风' }

beforeEach(() => {
  saveSession('token', { id: 1 })
  platform.api({ 'GET /content/detail': post })
})

async function opened() {
  const { model: page } = await openModel(useContentDetail)
  await page.load('7')
  return page
}

it('shows a like at once, then what the server counts, and how it stands when the answer fails', async () => {
  const { figures, toggleLike } = await opened()
  platform.api({ 'POST /community/like': { is_liked: true, like_count: 12 } })
  const liking = toggleLike()
  expect(figures.value).toMatchObject({ is_liked: true, like_count: 5 })
  await liking
  expect(figures.value.like_count).toBe(12)

  platform.api({ 'POST /community/like': fail(504, '', 504), 'GET /content/detail': { ...post, is_liked: false, like_count: 11 } })
  await toggleLike()
  await vi.waitFor(() => expect(figures.value).toMatchObject({ is_liked: false, like_count: 11 }))
})

it('tells the lists below what it has just read', async () => {
  saveFeed('hot', [{ ...post, like_count: 1 }])
  await opened()
  expect(readFeed('hot')!.list).toMatchObject([{ id: 7, like_count: 4 }])
})

it('follows the brand that speaks, not the member behind it', async () => {
  platform.api({ 'GET /content/detail': { ...post, _user_type: 'brand', brand_id: 5 }, 'POST /brand/follow': {} })
  const { figures, toggleFollow } = await opened()
  await toggleFollow()
  expect([figures.value.is_followed, platform.requests.at(-1)]).toMatchObject([true, { path: '/brand/follow', data: { brand_id: 5 } }])
})

it('stays followed where an answer comes that was asked for before the tap', async () => {
  const { figures, toggleFollow, reload } = await opened()
  platform.api({ 'GET /content/detail': { ...post }, 'POST /community/users/3/follow': reload })
  await toggleFollow()
  expect(figures.value.is_followed).toBe(true)
})

it('keeps a post, reports for a reason, and blocks only who is sure', async () => {
  vi.useFakeTimers()
  const page = await opened()
  const menu = usePostMenu(page)
  const openMenu = async () => {
    const choosing = menu.openMenu()
    await vi.runAllTimersAsync()
    await choosing
  }
  const postedRequests = () => platform.requests.filter(({ method }) => method === 'POST').map(({ path, data }) => [path, data])
  platform.api({ 'POST /community/contents/7/report': {}, 'POST /community/users/3/block': {} })

  platform.answers('showActionSheet', { tapIndex: 1 })
  await openMenu()
  expect(postedRequests()).toEqual([['/community/contents/7/report', { reason: '色情低俗', content_type: 'post' }]])

  platform.answers('showActionSheet', { tapIndex: 2 })
  platform.answers('showModal', { confirm: false })
  await openMenu()
  expect(postedRequests()).toHaveLength(1)
  platform.answers('showModal', { confirm: true })
  await openMenu()
  expect(postedRequests().at(-1)).toEqual(['/community/users/3/block', { reason: '用户主动屏蔽' }])

  platform.answers('showActionSheet', { tapIndex: 0 })
  platform.api({ 'POST /community/favorite': { favorited: true } })
  await openMenu()
  expect([postedRequests().at(-1), page.figures.value.is_favorited]).toEqual([['/community/favorite', { id: 7 }], true])
  vi.useRealTimers()
})
