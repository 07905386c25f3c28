/*
 * Checks where authors and cards lead, and how a like is shown before and after the server
 * answers. The feed cache is mocked, so the like tests read the changes handed to changePosts
 * rather than a changed list. Navigation is read from the platform's recorded calls.
 */
import { expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { normalizeTopic } from '@/subjects/community/topic'
import { changePosts } from './feed-cache'
import { openAuthor, openCard, useTopicActions } from './useTopicActions'

vi.mock('./feed-cache', () => ({ changePosts: vi.fn() }))
// Addresses with unknown in them play the pages that do not exist.
vi.mock('@/utils/route-guard/registered-pages', () => ({ isRegisteredPage: (url: string) => !url.includes('unknown') }))

/**
 * A page that was opened wins over a tab, and a tab over a message, so a toast shown besides a
 * navigation goes unseen here.
 */
const outcome = () => platform.calls('navigateTo')[0]?.url ?? platform.calls('switchTab')[0]?.url ?? platform.calls('showToast')[0]?.title

it.each([
  [{ _user_type: 'brand', brand_id: 12 }, '/pages/venue/brand/index?homepage_id=12'],
  [{ _user_type: 'brand' }, '该品牌暂无主页'],
  [{ _user_type: 'user', user_id: 3 }, '/pages/user/user-profile/index?userId=3'],
  [{ _user_type: 'user', user_id: 0 }, '暂无用户信息'],
])('finds the author %j', (author, found) => {
  openAuthor(author)
  expect(outcome()).toBe(found)
})

// A tab page is opened without its query, since switchTab takes none. An empty code, an
// unregistered route or no route at all ends in the message.
it.each([
  ['game', { game: { code: 'sudoku' } }, '/pages/game/detail?id=sudoku'],
  ['game', { game: { code: '' } }, '内容暂不支持跳转'],
  ['user', { user_card: { user_id: 2 } }, '/pages/user/user-profile/index?userId=2'],
  ['task', { card: { kind: 'task', task_id: 5 } }, '/pages/task/detail?id=5'],
  ['checkin', { card: { kind: 'checkin', route: '/pages/tab-task/index?a=1', route_type: 'tab' } }, '/pages/tab-task/index'],
  ['citywalk', { source_type: 'citywalk_x', task_link: '/pages/citywalk/index' }, '/pages/citywalk/index'],
  ['exchange', { card: { kind: 'exchange', route: '/pages/unknown' } }, '内容暂不支持跳转'],
  ['activity', { card: { kind: 'activity' } }, '内容暂不支持跳转'],
] as const)('opens what a card of kind %s leads to', (type, item, found) => {
  openCard({ type, item: item as never })
  expect(outcome()).toBe(found)
})

it('says that a task is over before it opens it', () => {
  openCard({ type: 'task', item: { card: { kind: 'task', task_id: 5, degraded: true } } })
  // Both calls are read, because the message must not keep the page from opening.
  expect([platform.calls('showToast'), platform.calls('navigateTo')]).toMatchObject([
    [{ duration: 2500 }],
    [{ url: '/pages/task/detail?id=5' }],
  ])
})

it('shows a like at once, then what the server counts, and one tap counts once', async () => {
  saveSession('token', { id: 1 })
  platform.api({ 'POST /community/like': { is_liked: true, like_count: 8 } })
  const change = vi.mocked(changePosts)
  const { toggleLike } = useTopicActions()
  const item = normalizeTopic({ id: 4 })!
  // The second tap comes while the first is still under way, and sends nothing.
  const likes = [toggleLike(item), toggleLike(item)]
  await Promise.all(likes)
  const shown = () => change.mock.calls.map(([, changes]) => changes)
  // First the guess, 0 + 1 = 1, then the server's 8.
  expect([platform.requests.length, shown()]).toEqual([
    1,
    [
      { is_liked: true, like_count: 1 },
      { is_liked: true, like_count: 8 },
    ],
  ])

  change.mockClear()
  platform.api({ 'POST /community/unlike': fail(500, '', 500) })
  // Like and count are set by hand, as the mocked cache changed no post. The failure turns 7 back
  // into 8.
  await toggleLike({ ...item, is_liked: true, like_count: 8 })
  expect(shown()).toEqual([
    { is_liked: false, like_count: 7 },
    { is_liked: true, like_count: 8 },
  ])
})
