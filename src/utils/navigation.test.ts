import { expect, it } from 'vitest'
import { platform } from '@tests/platform'
import { backTo, goBack, goBackOr, openPage, pageUrl } from './navigation'
import { openLink } from './open-link'

const MODES = ['navigateTo', 'redirectTo', 'switchTab', 'reLaunch', 'navigateBack']
const opened = () => MODES.flatMap((mode) => platform.calls(mode).map(({ url = '' }) => `${mode} ${url}`.trim()))

it.each([
  ['/pages/task/list?category=a', {}, 'navigateTo /pages/task/list?category=a'],
  ['/pages/task/list', { replace: true }, 'redirectTo /pages/task/list'],
  ['/pages/tab-task/index?from=push', { replace: true }, 'switchTab /pages/tab-task/index'],
  ['/pages/tab-task/index?from=push', { relaunch: true }, 'reLaunch /pages/tab-task/index?from=push'],
])('opens %s with %o', async (url, opening, expected) => {
  expect(await openPage(url, opening)).toBe(true)
  expect(opened()).toEqual([expected])
})

it('says once that a page does not open, in the words of the caller if there are any', async () => {
  platform.fails('navigateTo', 'page not registered')
  expect(await openPage('/pages/nowhere/index')).toBe(false)
  await openPage('/pages/nowhere/index', { missing: '敬请期待' })
  await openPage('/pages/nowhere/index', { missing: '' })
  expect(platform.calls('showToast').map(({ title }) => title)).toEqual(['页面暂时无法打开', '敬请期待'])
})

it('writes a query that any text survives, without what is empty', () => {
  expect(pageUrl('/pages/nowhere/index', { name: '鸭 & co', page: 0, tab: '', from: undefined, isNew: false })).toBe(
    '/pages/nowhere/index?name=%E9%B8%AD%20%26%20co&page=0',
  )
  expect(pageUrl('/pages/nowhere/index', {})).toBe('/pages/nowhere/index')
})

it('goes back, or on to a tab when nothing lies below', () => {
  goBackOr('/pages/tab-task/index')
  goBackOr('/pages/game/index')
  platform.pages.push({ route: 'pages/task/list', options: {} })
  goBack()
  expect(opened()).toEqual(['redirectTo /pages/game/index', 'switchTab /pages/tab-task/index', 'navigateBack'])
})

it.each([
  [['pages/home/index', 'pages/game/index', 'pages/game/detail', 'pages/game/link-game/index'], 'navigateBack', { delta: 2 }],
  [['pages/home/index', 'pages/game/link-game/index'], 'redirectTo', { url: '/pages/game/index' }],
])('goes back past the pages between, in %j', (routes, mode, call) => {
  platform.pages.splice(0, platform.pages.length, ...routes.map((route) => ({ route, options: {} })))
  backTo('/pages/game/index')
  expect(platform.calls(mode)).toMatchObject([call])
})

it('goes back to the page that shows the same thing, not to another of its kind', () => {
  const trip = (id: string) => ({ route: 'pages/citywalk/trip-detail', options: { id, from: 'list' } })
  platform.pages.splice(0, platform.pages.length, trip('1'), trip('2'), { route: 'pages/citywalk/trip-next', options: { id: '1' } })
  backTo('/pages/citywalk/trip-detail?id=1')
  expect(platform.calls('navigateBack')).toMatchObject([{ delta: 2 }])
})

it('opens what a text leads to above the tenth page in its place, where the host keeps no more', async () => {
  const ten = Array.from({ length: 10 }, () => ({ route: 'pages/task/detail', options: {} }))
  platform.pages.splice(0, platform.pages.length, ...ten)
  platform.fails('navigateTo', 'webview count limit exceed')
  expect(await openLink('/pages/task/list')).toBe(true)
  expect(opened().at(-1)).toBe('redirectTo /pages/task/list')
})
