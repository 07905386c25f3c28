import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { sharePage } from '@/subjects/share/payload'
import { saveSession } from '@/utils/auth'
import ConfirmPage from './exchange-confirm.vue'

it('leads friends to the thing that its card shows, and not to an exchange of theirs', async () => {
  saveSession('a.b.c', { id: 1 })
  platform.api({ 'GET /community/product/15': { id: 15, title: '纸鸢', integral_price: 280, stock: 3 } })
  await openPage(ConfirmPage, { product_id: '15' })
  await flushPromises()
  expect(sharePage()).toMatchObject({ title: '纸鸢', path: '/pages/community/product-detail?id=15' })
})
