import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { callHook, openPage } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { communityApi } from '@/api/modules/community'
import { saveSession } from '@/utils/auth'
import FollowsPage from '../../follows.vue'
import ProfilePage from '../../user-profile/index.vue'
import FollowedBrand from './FollowedBrand.vue'
import { countsOf, friendOf } from './invites'
import { friendRecord, groupByLetter } from './people'
import { levelName } from '@/subjects/eggs/member-level'
import { profileCard } from './profile-card'
import ProfilePost from './ProfilePost.vue'
import { usePublicProfile } from './usePublicProfile'
import { unbroken } from '@tests/unbroken'

vi.mock('@/utils/route-guard/registered-pages', () => ({ isRegisteredPage: () => true }))

it('puts friends under the letter of their name', () => {
  const friends = ['阿栗', 'amy', 'Bo', '', '老周', '木木', '张三', '1号'].map((nickname, id) => friendRecord({ id, nickname }))
  expect(groupByLetter(friends).map(([letter, members]) => [letter, ...members.map(({ nickname }) => nickname)])).toEqual([
    ['#', '1号'],
    ['A', '阿栗', 'amy'],
    ['B', 'Bo'],
    ['H', '好友'],
    ['L', '老周'],
    ['M', '木木'],
    ['Z', '张三'],
  ])
  expect([levelName(1), levelName(9)]).toEqual(['新手', 'LV9'])
})

it('reads invitations as older servers write them', () => {
  vi.useFakeTimers({ now: Date.parse('2026-06-09'), toFake: ['Date'] })
  expect(countsOf({ total_invited: 5, pending: 'many' } as never)).toEqual({ total: 5, registered: 5, completed: undefined, pending: 0 })
  expect(countsOf({ total_invited: 5, registered: 0 })).toMatchObject({ total: 5, registered: 0 })
  expect(friendOf({ invited_at: '2026-05-20 10:00:00', statusText: '' })).toMatchObject({
    name: '微信用户',
    day: unbroken('5 月 20 日'),
    state: '待完成',
    isCompleted: false,
  })
  vi.useRealTimers()
})

it('names a shared profile after its member', () => {
  expect(profileCard()).toMatchObject({ title: 'Pembrik · 用户主页', shareTitle: 'Pembrik · 用户主页，来看看我的动态', badge: '' })
  expect(profileCard({ id: 2, nickname: ' 阿栗 ', user_level: 9, signature: '一二三四五六七八九十一二三' })).toMatchObject({
    title: '阿栗',
    shareTitle: '阿栗 主页 · Pembrik',
    promo: '一二三四五六七八九十一',
    badge: 'LV9',
    note: '动态 0 · 粉丝 0',
  })
})

async function openProfile(user: object) {
  platform.api({ 'GET /community/users/2/profile': { user: { id: 2, ...user }, list: [] }, 'GET /guide/user/2': { list: [] } })
  let page!: ReturnType<typeof usePublicProfile>
  mount(defineComponent({ setup: () => ((page = usePublicProfile()), () => h('view')) }))
  page.load('2')
  await vi.waitFor(() => expect(page.state.value).toBe('ready'))
  return page
}
const toasts = () => platform.calls('showToast').map(({ title }) => title)

it('follows once for two taps, and takes it back when the server says no', async () => {
  saveSession('a.b.c', { id: 1 })
  const page = await openProfile({ is_followed: true, followers_count: 0 })
  platform.api({ 'DELETE /community/users/2/follow': {}, 'POST /community/users/2/follow': fail(REFUSED.memberMissing, '用户不存在') })
  await Promise.all([page.toggleFollow(), page.toggleFollow()])
  expect(page.profile.value).toMatchObject({ is_followed: false, followers_count: 0 })
  const done = page.toggleFollow()
  expect(page.profile.value).toMatchObject({ is_followed: true, followers_count: 1 })
  await done
  expect(page.profile.value).toMatchObject({ is_followed: false, followers_count: 0 })
  expect(toasts()).toEqual(['用户不存在'])
})

it('hears how a follow ended that was under way while the page was read', async () => {
  const page = await openProfile({ is_followed: true, followers_count: 3 })
  platform.api({ 'DELETE /community/users/2/follow': {}, 'DELETE /community/users/3/follow': {} })
  await communityApi.unfollowUser(3)
  expect(page.profile.value).toMatchObject({ is_followed: true, followers_count: 3 })
  await communityApi.unfollowUser(2)
  expect(page.profile.value).toMatchObject({ is_followed: false, followers_count: 2 })
})

it('still shows a member as followed when posts arrive that were asked for before', async () => {
  saveSession('a.b.c', { id: 1 })
  const [user, pagination] = [
    { id: 2, is_followed: false },
    { total: 2, per_page: 1, last_page: 2 },
  ]
  const page = await openProfile(user)
  platform.api({
    'GET /community/users/2/profile': ({ data }: { data: { page: number } }) => ({ user, list: [{ id: data.page }], pagination }),
    'POST /community/users/2/follow': {},
  })
  await page.reload()
  await page.toggleFollow()
  await page.loadMore()
  expect([page.topics.value.length, page.profile.value!.is_followed]).toEqual([2, true])
})

it('opens a chat only with whoever may be written to', async () => {
  const page = await openProfile({})
  await page.writeMessage()
  expect(toasts()).toEqual(['请先登录'])
  saveSession('a.b.c', { id: 1 })
  const ask = async (contact: object) => {
    platform.api({ 'GET /private-chat/contact': contact })
    await page.writeMessage()
  }
  await ask({ can_send: false, permission_hint: '互相关注后才能聊' })
  await ask({ can_send: false })
  expect(toasts().slice(1)).toEqual(['互相关注后才能聊', '关注对方后才能发送私信'])
  await ask({ can_send: true, can_open: false })
  expect(platform.calls('navigateTo').map(({ url }) => url)).toEqual(['/pages/social/chat/index?to_user_id=2'])
})

it('lets a brand go only once the server says so', async () => {
  saveSession('a.b.c', { id: 1 })
  platform.answers('showModal', { confirm: true })
  platform.api({
    'GET /brand/followed-list': { list: [{ follow_id: 5, brand_id: 7, brand_name: '山野' }] },
    'POST /brand/unfollow': () => null,
  })
  const page = await openPage(FollowsPage)
  const brands = () => page.findAllComponents(FollowedBrand)
  await vi.waitFor(() => expect(brands()).toHaveLength(1))
  brands()[0]!.vm.$emit('unfollow')
  await vi.waitFor(() => expect(platform.calls('hideLoading').length).toBeGreaterThan(0))
  expect([brands().length, toasts()]).toEqual([1, []])
  platform.api({ 'GET /brand/followed-list': { list: [] }, 'POST /brand/unfollow': { is_followed: false } })
  brands()[0]!.vm.$emit('unfollow')
  await vi.waitFor(() => expect(brands()).toHaveLength(0))
})

it('shows all posts of a member, page by page', async () => {
  const posts = Array.from({ length: 25 }, (_, index) => ({ id: index + 1, content: `${index}` }))
  platform.api({
    'GET /community/users/2/profile': ({ data: { page } }: { data: { page: number } }) => ({
      user: { id: 2, topic_count: 25 },
      list: posts.slice((page - 1) * 20, page * 20),
      pagination: { total: 25, per_page: 20, last_page: 2 },
    }),
    'GET /guide/user/2': { list: [] },
  })
  const page = await openPage(ProfilePage, { id: '2' })
  await callHook(page, 'reachBottom')
  expect(page.findAllComponents(ProfilePost)).toHaveLength(25)
})

it('opens the editor of guides with the city, so that what is typed there is found again after a reload', async () => {
  platform.api({ 'GET /community/users/2/profile': { user: { id: 2, is_self: true }, list: [] }, 'GET /guide/user/2': { list: [] } })
  uni.setStorageSync('citywalk_city', '杭州')
  const page = await openPage(ProfilePage, { id: '2' })
  await page.find('.pk-sec-more').trigger('click')
  expect(platform.calls('navigateTo')[0].url).toBe(`/pages/citywalk/guide-edit?city=${encodeURIComponent('杭州')}`)
})
