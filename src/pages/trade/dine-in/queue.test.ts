import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { sharePage } from '@/subjects/share/payload'
import Queue from './queue.vue'

it('shares the queue of the store that is shown', async () => {
  platform.storage.set('last_store_id', '12')
  platform.api({ 'GET /geo/square/store/12': { id: 12 }, 'GET /store/queue/status': {} })
  await uni.navigateTo({ url: '/pages/trade/dine-in/queue' })
  await openPage(Queue)
  expect(sharePage().path).toBe('/pages/trade/dine-in/queue?store_id=12')
})
