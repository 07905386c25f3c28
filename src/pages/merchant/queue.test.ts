import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import OrdersPage from './order-management.vue'
import QueuePage from './queue.vue'

const guest = { id: 5, queue_no: 'A005' }
const order = { id: 7, products: [{ name: '龙井' }] }

it.each([
  ['a guest who takes a number', QueuePage, { 'GET /merchant/queue/list': [guest] }, guest.queue_no],
  ['an order that is paid', OrdersPage, { 'GET /merchant/orders/deliver-list': { list: [order] } }, '龙井'],
])('shows %s while the page lies open', async (_, page, answers, words) => {
  saveSession('token', { id: 1 })
  const before = {
    'GET /merchant/queue/stats': { waiting: 0 },
    'GET /merchant/queue/list': [],
    'GET /merchant/orders/delivery-stats': { all: 3 },
    'GET /merchant/orders/deliver-list': { list: [] },
    'GET /merchant/dashboard': {},
  }
  platform.api(before)
  const opened = await openPage(page)
  expect(opened.text()).not.toContain(words)
  platform.api({ ...before, ...answers })
  uni.$emit('ws:notification', { biz_type: 'shop_order' })
  await flushPromises()
  expect(opened.text()).toContain(words)
})
