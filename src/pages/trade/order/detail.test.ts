import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import OrderPage from './detail.vue'

it.each([
  ['staff have accepted the code which the member holds out', 'verified_code'],
  ['the money that was asked back has come', 'after_sale'],
  ['the others have come with whom the member buys', 'order'],
])('shows at once that %s', async (_, biz_type) => {
  saveSession('a.b.c', { id: 1 })
  const order = { id: 5, order_no: 'D5', status: 1, status_text: '待使用', product_name: '双人午后茶点' }
  platform.api({ 'GET /orders/5': order })
  const page = await openPage(OrderPage, { id: '5' })
  await flushPromises()
  expect(page.text()).toContain('待使用')
  platform.api({ 'GET /orders/5': { ...order, status: 3, status_text: '已完成' } })
  uni.$emit('ws:notification', { biz_type })
  await flushPromises()
  expect(page.text()).toContain('已完成')
})
