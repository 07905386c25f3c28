/*
 * Mounts the bar against a fake platform and checks which entries it draws, what it emits and
 * where taps lead. Each test sets the server's answers before it mounts, and pushes pages where
 * the result depends on which one is in front.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { callHook } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import BrandBottomNav from './BrandBottomNav.vue'

// Any path with "/products" counts as unregistered, so the third of the five default entries drops
// out and four are expected below.
vi.mock('@/utils/route-guard/registered-pages', () => ({ isRegisteredPage: (path: string) => !path.includes('/products') }))

async function openBar(props: object) {
  const bar = mount(BrandBottomNav, { props })
  await flushPromises()
  return bar
}

it('shows our entries when the brand has none, without pages that this build lacks', async () => {
  platform.api({ 'GET /brand/bottom-nav': fail(500, '', 500) })
  const bar = await openBar({ brandId: 7 })
  expect(bar.findAll('.name').map((name) => name.text())).toEqual(['首页', '预定', '会员', '我的'])
  expect(bar.emitted('loaded')).toEqual([[true]])

  // Here only the bar is not found while the brand itself answers, so the default entries stand in
  // again.
  platform.api({ 'GET /brand/bottom-nav': fail(404), 'GET /brand/detail': { id: 8 } })
  expect((await openBar({ brandId: 8 })).findAll('.entry')).toHaveLength(4)

  // With the brand not found either, nothing is drawn, and `missing` is emitted once without
  // arguments, which reads as [[]].
  platform.api({ 'GET /brand/bottom-nav': fail(404, '品牌不存在'), 'GET /brand/detail': fail(404, '品牌不存在') })
  const gone = await openBar({ brandId: 999 })
  expect([gone.find('.entry').exists(), gone.emitted('missing')]).toEqual([false, [[]]])

  const none = await openBar({})
  expect([none.find('.entry').exists(), none.emitted('loaded')]).toEqual([false, [[false]]])
})

it('replaces the page, carries the brand’s look along, and stays on the page that is shown', async () => {
  const items = [
    { link_type: 'home', name: '首页', path: '/pages/venue/brand/index?id=7', sort: 0 },
    { link_type: 'coupon', name: '券', path: '/pages/venue/brand/coupons', sort: 1 },
    { link_type: 'x', name: '专题', path: '/pages/x/index?scene_code=holiday', sort: 2 },
  ]
  // The template's "cold-start" reaches the address as scene_code=cold_start, but a path with a
  // scene_code of its own keeps that one.
  platform.api({ 'GET /brand/bottom-nav': { enabled: 1, items, template_code: 'cold-start' } })
  // This page matches the first entry by route and id, so the first tap below must not redirect.
  platform.pages.push({ route: 'pages/venue/brand/index', options: { id: '7' } })
  const bar = await openBar({ brandId: 7, homepageId: '70' })
  // The homepage id comes in as the string '70' and has to go out as a number.
  expect(platform.requests[0]).toMatchObject({ data: { brand_id: 7, homepage_id: 70 } })

  const tap = async (index: number) => {
    await bar.findAll('.entry')[index]!.trigger('tap')
    await flushPromises()
  }
  await tap(0)
  expect(platform.calls('redirectTo')).toEqual([])
  await tap(1)
  await tap(2)
  expect(platform.calls('redirectTo').map(({ url }) => url)).toEqual([
    '/pages/venue/brand/coupons?scene_code=cold_start',
    '/pages/x/index?scene_code=holiday',
  ])

  // All three ways of opening a page fail here, so the tap has to end in exactly one toast.
  for (const way of ['redirectTo', 'navigateTo', 'reLaunch']) platform.fails(way, 'page not found')
  await tap(0)
  expect(platform.calls('showToast')).toMatchObject([{ title: '加载失败' }])
})

it('marks the page in front alone, also for whoever was on the next one before the bar had come', async () => {
  platform.api({ 'GET /brand/bottom-nav': {} })
  platform.pages.push({ route: 'pages/venue/brand/profile', options: {} })
  const bar = mount(BrandBottomNav, { props: { brandId: 7, active: 'profile' } })
  // Pushed while the answer is still under way, so another page is in front when the entries
  // arrive. Using openBar would wait too early for that.
  platform.pages.push({ route: 'pages/venue/brand/member', options: {} })
  await flushPromises()
  platform.pages.pop()
  await callHook(bar, 'show')
  expect(bar.findAll('.on .name').map((entry) => entry.text())).toEqual(['我的'])
})
