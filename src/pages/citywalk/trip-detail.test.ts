import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { callHook, openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import TripDetail from './trip-detail.vue'

it('ends the changing of a trip with its last open stop', async () => {
  saveSession('a.b.c', { id: 1 })
  const trip = (status: number, ...items: object[]) => ({ plan: { id: 7, title: '杭州', status }, days: [{ day_index: 1, items }] })
  const [bridge, street] = [
    { id: 1, name: '拱宸桥', status: 1 },
    { id: 2, name: '桥西', status: 0 },
  ]
  platform.api({ 'GET /trip/plans/7': trip(1, bridge, street) })
  const page = await openPage(TripDetail, { id: '7' })
  await flushPromises()
  await page.find('.edit').trigger('click')
  expect(page.text()).toContain('改好了')
  expect(page.text()).toContain('删除')
  platform.api({ 'GET /trip/plans/7': trip(2, bridge) })
  await callHook(page, 'pullDownRefresh')
  expect(page.text()).toContain('已到')
  expect(page.text()).not.toContain('删除')
})
