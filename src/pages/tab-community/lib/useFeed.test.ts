import { beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { saveSession, updateStoredUserInfo } from '@/utils/auth'
import { addPost, changePosts, removePosts } from '@/components/community/feed-cache'
import { speak } from '@tests/language'
import { useFeed } from './useFeed'

const MINUTE = 60_000
const PATH = 'GET /community/all-topics'
const rows = (from: number, count = 8) => Array.from({ length: count }, (_, i) => ({ id: from + i, content: `${from + i}` }))
const pageOf = (list: object[], current_page: number, last_page = 3) => ({ list, pagination: { current_page, last_page } })
const ids = ({ items }: ReturnType<typeof useFeed>) => items.value.map(({ id }) => id)
const sentRequests = () => platform.requests.map(({ path, data }) => [path, data])

/** Each test is a member of its own: what is kept for one is not shown to another. */
let member = 0
beforeEach(() => {
  vi.useFakeTimers({ now: Date.parse('2026-05-20T10:00:00+08:00') })
  vi.spyOn(console, 'error').mockImplementation(() => {})
  saveSession('token', { id: ++member })
  return () => vi.useRealTimers()
})

async function loaded(list: object[] = rows(1)) {
  platform.api({ [PATH]: pageOf(list, 1) })
  const feed = useFeed()
  await feed.load({ showSkeleton: true })
  platform.requests.length = 0
  return feed
}

it('shows what it kept: young without asking, old until the server has answered', async () => {
  await loaded()
  platform.api({ [PATH]: pageOf(rows(50), 1) })
  vi.advanceTimersByTime(4 * MINUTE)
  const young = useFeed()
  await young.load()
  expect([ids(young)[0], young.state.value, platform.requests]).toEqual([1, 'more', []])

  vi.advanceTimersByTime(2 * MINUTE)
  const old = useFeed()
  const loading = old.load()
  expect(ids(old)[0]).toBe(1)
  await loading
  expect(ids(old)[0]).toBe(50)

  // Some of its words are the server's.
  platform.api({ [PATH]: pageOf(rows(70), 1) })
  await speak('en-US')
  await old.refreshIfOld()
  await speak('zh-CN')
  expect(ids(old)[0]).toBe(70)

  saveSession('token', { id: 'somebody else' })
  platform.api({ [PATH]: fail(500, '', 500) })
  const other = useFeed()
  await other.load({ showSkeleton: true })
  expect([ids(other), other.state.value, platform.calls('showToast').map(({ title }) => title)]).toEqual([[], 'error', []])
})

it('keeps the list, and quiet, when a silent refresh fails', async () => {
  const feed = await loaded()
  platform.api({ [PATH]: fail(500, '', 500) })
  vi.advanceTimersByTime(6 * MINUTE)
  await feed.refreshIfOld()
  expect([feed.state.value, platform.requests.length, platform.calls('showToast')]).toEqual(['more', 1, []])
})

it('adds only what is new, and asks for a failed page again', async () => {
  const feed = await loaded()
  platform.api({ [PATH]: fail(500, '', 500) })
  await feed.loadMore()
  expect(feed.state.value).toBe('error')

  platform.api({ [PATH]: pageOf(rows(6), 2, 2) })
  await feed.loadMore()
  await feed.loadMore()
  expect(ids(feed)).toEqual(Array.from({ length: 13 }, (_, i) => i + 1))
  expect([feed.state.value, sentRequests().map(([, data]) => (data as { page: number }).page)]).toEqual(['end', [2, 2]])
})

it.each([
  [8, true],
  [7, false],
])('without page numbers, %i rows mean more: %s', async (count, more) => {
  platform.api({ [PATH]: rows(1, count) })
  const feed = useFeed()
  await feed.load({ force: true })
  expect(feed.hasMore.value).toBe(more)
})

it('keeps all that a visitor has read when they log in, with their own likes', async () => {
  const feed = await loaded()
  const pagesWith = (is_liked: boolean) => ({
    [PATH]: ({ data }: { data: { page: number } }) =>
      pageOf(
        rows(data.page * 8 - 7).map((row) => ({ ...row, is_liked })),
        data.page,
      ),
  })
  platform.api(pagesWith(false))
  await feed.loadMore()
  platform.api(pagesWith(true))
  const reading = feed.reread()
  expect(ids(feed)).toHaveLength(16)
  await reading
  expect(feed.items.value.filter(({ is_liked }) => is_liked).map(({ id }) => id)).toEqual(Array.from({ length: 16 }, (_, i) => i + 1))
  await feed.loadMore()
  expect(ids(feed)).toHaveLength(24)
})

it('shows own posts with the new name as soon as there is one', async () => {
  const feed = await loaded()
  await feed.refreshIfOld()
  expect(platform.requests).toEqual([])
  updateStoredUserInfo({ nickname: '新名字' })
  platform.api({ [PATH]: pageOf([{ id: 1, author: { nickname: '新名字' } }], 1) })
  await feed.refreshIfOld()
  await feed.refreshIfOld()
  expect([feed.items.value[0]!.user_nickname, platform.requests.length]).toEqual(['新名字', 1])
})

it('shows what is new to whoever has read on when they come back, and leaves nothing out where they go on meanwhile', async () => {
  const feed = await loaded()
  let first = 1
  platform.api({ [PATH]: ({ data }: { data: { page: number } }) => pageOf(rows(first + data.page * 8 - 8), data.page, 9) })
  await feed.loadMore()
  first = 101
  vi.advanceTimersByTime(6 * MINUTE)
  await Promise.all([feed.refreshIfOld(), feed.loadMore()])
  expect(ids(feed)).toEqual(Array.from({ length: 24 }, (_, i) => i + 101))
  await Promise.all([feed.load({ force: true }), feed.loadMore()])
  expect(ids(feed)).toEqual(Array.from({ length: 16 }, (_, i) => i + 101))
  void feed.load({ force: true })
  await feed.choose('hot')
  await feed.loadMore()
  expect(ids(feed)).toHaveLength(16)
})

it('drops answers for an earlier order', async () => {
  const feed = await loaded()
  const answers: Record<string, (answer: unknown) => void> = {}
  platform.api({
    [PATH]: ({ data }: { data: { sort_by: string } }) =>
      new Promise((resolve) => {
        answers[data.sort_by] = resolve
      }),
  })
  const choices = [feed.choose('new'), feed.choose('popular')]
  await vi.advanceTimersByTimeAsync(0)
  expect(feed.state.value).toBe('loading')
  answers.popular!(pageOf(rows(30), 1))
  await vi.advanceTimersByTimeAsync(0)
  answers.new!(pageOf(rows(20), 1))
  await Promise.all(choices)
  expect([feed.sort.value, ids(feed)[0]]).toEqual(['popular', 30])
})

it('puts a new post on top, whole, remembers a like, and forgets what was deleted', async () => {
  const feed = await loaded()
  addPost({ id: 99, content: '字'.repeat(300) })
  expect([ids(feed)[0], feed.items.value[0]!.content.length, platform.requests]).toEqual([99, 300, []])

  changePosts(({ id }) => id === 2, { is_liked: true, like_count: 5 })
  removePosts(({ id }) => id === 1)
  expect(ids(feed).slice(0, 2)).toEqual([99, 2])
  const next = useFeed()
  await next.load()
  expect(next.items.value.find(({ id }) => id === 2)).toMatchObject({ is_liked: true, like_count: 5 })
  expect([ids(next).slice(0, 2), next.items.value[0]!.content.length]).toEqual([[99, 2], 240])
})

it('stops waiting after a while, and asks nothing when the feed is off', async () => {
  platform.api({ [PATH]: () => new Promise(() => {}) })
  const feed = useFeed()
  void feed.load({ showSkeleton: true })
  expect(feed.state.value).toBe('loading')
  await vi.advanceTimersByTimeAsync(6000)
  expect(feed.state.value).toBe('error')

  platform.requests.length = 0
  await useFeed(() => false).load()
  expect(platform.requests).toEqual([])
})
