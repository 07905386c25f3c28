/*
 * Mounts the whole orders page with one commission, so that reading the record and writing its
 * price are tried together.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import Orders from '../orders.vue'

it('names the whole price of what a friend ordered, in gold eggs and money', async () => {
  saveSession('token', { id: 1 })
  platform.api({ 'GET /distribution/commissions': { list: [{ id: 1, product_points: 100, product_price: 12, quantity: 2 }] } })
  const page = await openPage(Orders)
  await flushPromises()
  // The quantity of 2 multiplies neither the eggs nor the money.
  expect(page.get('.gold-egg-price').text()).toBe('100+ ¥12.00')
})
