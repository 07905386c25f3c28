import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { sharePage } from '@/subjects/share/payload'
import ScanOrder from './scan-order.vue'

it('shares the menu of the restaurant, not the table to which friends would order', async () => {
  platform.api({ 'GET /dining/menu': { dishes: [] } })
  await uni.navigateTo({ url: '/pages/trade/dine-in/scan-order?store_id=11&table_no=A3' })
  await openPage(ScanOrder, { store_id: '11', table_no: 'A3' })
  expect(sharePage().path).toBe('/pages/trade/dine-in/scan-order?store_id=11')
})
