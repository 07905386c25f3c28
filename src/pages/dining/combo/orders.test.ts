import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { clearSession, saveSession } from '@/utils/auth'
import ComboOrders from './orders.vue'

it('asks whoever is not logged in to do so, at a restaurant with a look of its own too, before it says that nothing was bought', async () => {
  platform.api({ 'GET /brand-combo/orders': { list: [] } })
  const open = async () => {
    const page = await openPage(ComboOrders, { brand_id: '7', scene_code: 'cold_start' })
    await flushPromises()
    return page.text()
  }
  clearSession()
  expect(await open()).toContain('去登录')
  saveSession('a.b.c', { id: 7 })
  expect(await open()).toContain('暂无餐饮套餐兑换记录')
})
