/*
 * Opens the receipt desk for one brand and checks that a pushed notification makes it show a new
 * slip.
 */
import { expect, it, vi } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import ReceiptDesk from './ReceiptDesk.vue'

it('shows a slip that a guest sends while the page stands open at the counter', async () => {
  platform.pages.push({ route: 'pages/staff/dining-orders', options: {} })
  const slips: object[] = []
  platform.api({ 'GET /staff/brand/receipts': () => ({ list: slips }) })
  const page = await openPage(ReceiptDesk, { brandId: '7' })
  expect(page.text()).toBe('')
  // The answer hands out this same array, so the next reading of the desk finds the slip.
  slips.push({ id: 1, amount: 80 })
  uni.$emit('ws:notification', { category: 'order', route: '/pages/staff/dining-orders?brand_id=7&store_id=11' })
  await vi.waitFor(() => expect(page.text()).toContain('1'))
})
