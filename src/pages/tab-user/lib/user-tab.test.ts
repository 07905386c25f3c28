import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { openPage } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { useUserStore } from '@/stores/user'
import { clearSession, saveSession } from '@/utils/auth'
import { applyUnreadCounts } from '@/utils/badges'
import UserPage from '../index.vue'
import { cardChanges, checkinChanges, emptyCard } from './card'
import { assignMenuIcons, buildMenuEntries, DEFAULT_MENU, groupsOf, titleOf } from './menu'
import { useUserTab } from './useUserTab'

beforeEach(() => saveSession('a.b.c', { id: 1 }))

it('changes only what an answer tells', () => {
  expect(cardChanges({ nickname: '', level: 3, integral: 12, is_verified: 1, avatar: '' })).toEqual({
    levelName: 'Lv.3',
    points: 12,
    isVerified: false,
  })
  expect(cardChanges({ nickname: 'ming', avatar: '/a.png', available_integral: '0', integral: 9 })).toEqual({
    name: 'ming',
    avatarUrl: '/a.png',
    avatarText: 'M',
    points: '0',
  })
  expect(checkinChanges({ data: [{}] })).toEqual({})
  expect(checkinChanges([{ continuous_days: '4', signed: 0 }])).toEqual({ checkinDays: 4, checkedToday: false })
})

it('gives each entry a picture of its own, and merchants theirs', () => {
  const items = [
    { id: 1, title: '我的订单', link: '/pages/a', extra: { icon: 'package' } },
    { id: 2, title: '全部订单', link: '/pages/b', extra: { icon: 'package', merchant_only: '0' } },
    { id: 3, title: '商家', link: '/pages/c', extra: { merchant_only: 1 } },
    { id: 4, title: '店员', link: '/pages/d', extra: { staff_only: 1 } },
    { id: 5, title: '版主', link: '/pages/e', extra: { moderator_only: 1 } },
  ]
  const menu = (merchantVerified: boolean, isStaff: boolean, isModerator = false) =>
    assignMenuIcons(
      buildMenuEntries({ user_menu: { code: 'user_menu', items } } as never, 'user_menu', DEFAULT_MENU, {
        merchantVerified,
        isStaff,
        isModerator,
      }),
    )
  expect(menu(false, false).map(({ title }) => title)).toEqual(['我的订单', '全部订单'])
  expect(menu(false, true).at(-1)?.title).toBe('店员')
  expect(menu(false, false, true).at(-1)?.title).toBe('版主')
  expect(new Set(menu(true, true).map(({ icon }) => icon)).size).toBe(4)
})

it('leads to what the areas name, each in its place, until the server publishes a menu', () => {
  const menu = (merchantVerified: boolean) =>
    buildMenuEntries(undefined, 'user_menu', DEFAULT_MENU, { merchantVerified, isStaff: false, isModerator: false })
  expect(groupsOf(menu(false)).map(({ name, entries }) => [name, titleOf(entries[0]!)])).toEqual([
    ['mine', '钱包'],
    ['out', '预约排队'],
    ['circle', '邀请好友'],
    ['earning', '达人中心'],
  ])
  expect(menu(false).at(-1)).toMatchObject({ key: 'settings', group: undefined })
  expect(menu(true).filter(({ only }) => only)).toMatchObject([{ key: 'merchant', link: '/pages/merchant/index' }])
})

it('shows what loaded, keeps it when a later load fails, and forgets it with the session', async () => {
  platform.api({
    'GET /user/profile': { id: 1, nickname: '小满', available_integral: 88 },
    'GET /exchanges/order-status-counts': { total: 3, pending_ship: 1 },
    'GET /notifications/unread-count': fail(500, '', 500),
    'GET /signin/status': { checkin_days: 2 },
  })
  const { card, orderCounts, loadUserTab } = useUserTab()
  await loadUserTab()
  expect([card.name, card.points, card.checkinDays, orderCounts.pending_ship]).toEqual(['小满', 88, 2, 1])

  platform.api({ 'GET /user/profile': fail(500, '', 500) })
  await expect(loadUserTab()).rejects.toBeTruthy()
  expect(card.name).toBe('小满')

  clearSession()
  await loadUserTab()
  expect([card, orderCounts.total]).toEqual([emptyCard(), 0])
})

it('leaves a member whose profile never comes their orders and the sign-in', async () => {
  platform.api({
    'GET /user/profile': fail(404, '', 404),
    'GET /exchanges/order-status-counts': { pending_ship: 1 },
    'GET /notifications/unread-count': {},
    'GET /signin/status': { checkin_days: 2 },
  })
  const { card, orderCounts, isLoading, loadUserTab } = useUserTab()
  await expect(loadUserTab()).rejects.toBeTruthy()
  expect([card.checkinDays, card.checkedToday, orderCounts.pending_ship, isLoading.value]).toEqual([2, false, 1, false])
})

it('lets a member sign in, and leaves the balance alone, when the server says nothing of them', async () => {
  useUserStore().init()
  useUserStore().userInfo.available_integral = 1500
  platform.api({
    'GET /user/profile': { id: 1, nickname: '小满' },
    'GET /exchanges/order-status-counts': {},
    'GET /notifications/unread-count': {},
    'GET /signin/status': null,
  })
  const { card, loadUserTab } = useUserTab()
  await loadUserTab()
  expect([card.checkedToday, card.points, useUserStore().integralBalance]).toEqual([false, 1500, 1500])

  platform.api({ 'GET /user/profile': { id: 1, integral: '1,600' }, 'GET /signin/status': fail(500, '', 500) })
  const later = useUserTab()
  await later.loadUserTab()
  expect([later.card.checkedToday, useUserStore().integralBalance]).toEqual([false, 1600])
})

it('counts messages as the tab bar does, also those that come while the page is open', async () => {
  platform.api({ 'GET /user/profile': { id: 1 }, 'GET /notifications/unread-count': { unread_count: 3 } })
  const page = await openPage(UserPage)
  applyUnreadCounts({ all: 4 })
  await nextTick()
  expect(page.findAll('.pk-badge').map((badge) => badge.text())).toEqual(['4'])
})

it('counts what shops do while the page lies open', async () => {
  platform.api({ 'GET /user/profile': { id: 1, coupon_count: 4 }, 'GET /exchanges/order-status-counts': { pending_ship: 1 } })
  const page = await openPage(UserPage)
  platform.api({ 'GET /user/profile': { id: 1, coupon_count: 3 }, 'GET /exchanges/order-status-counts': { pending_receive: 7 } })
  uni.$emit('ws:notification', { category: 'order', biz_type: 'verified_code' })
  await vi.waitFor(() => expect(page.text()).toMatch(/3\s*优惠券/))
  expect(page.findAll('.pk-badge').map((badge) => badge.text())).toContain('7')
})
