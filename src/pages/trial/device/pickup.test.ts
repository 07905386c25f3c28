import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { callHook, openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import Pickup from './pickup.vue'

it('asks for a report until there is one', async () => {
  const fetched = { id: 9, good_id: 32, pay_status: 2, claim_status: 1 }
  platform.api({ 'GET /devices/orders/9': { order: fetched } })
  const page = await openPage(Pickup, { id: '9' })
  await flushPromises()
  expect(page.findAll('.step.is-done')).toHaveLength(2)
  platform.api({ 'GET /devices/orders/9': { order: { ...fetched, report_id: 4 } } })
  await callHook(page, 'show')
  expect(page.findAll('.step.is-done')).toHaveLength(3)
})
