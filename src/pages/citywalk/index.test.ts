import { expect, it, vi } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import WalkPage from './index.vue'

it('leads whoever looked for a district to it on the map', async () => {
  const zones = ['上城区', '西湖区'].map((district) => ({ zone_key: district, name: district, district }))
  platform.api({ 'GET /citywalk/zones': { list: zones }, 'GET /citywalk/zones/map': { city: '杭州', list: zones } })
  // In place of a map that needs a real page.
  platform.answers('getNetworkType', { networkType: 'none' })
  const page = await openPage(WalkPage, { city: '杭州', keyword: '西湖区' })
  const scrolled = await vi.waitFor(() => platform.calls('pageScrollTo')[0]!)
  expect(page.get(`${scrolled.selector} + .pk-card .is-on`).text()).toBe('西湖区')
})
