import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import AppPage from '@/components/common/AppPage.vue'
import { saveSession } from '@/utils/auth'
import QrCode from '../qrcode.vue'

it('shares the code with its key, whatever else its address says', async () => {
  platform.api({ 'GET /salesperson/qrcode': { qr_code_key: 'abc', qr_code_url: '/s/abc' } })
  saveSession('token', { id: 1 })
  const page = await openPage(QrCode, { share: '1' })
  expect(page.getComponent(AppPage).props('share')?.()).toMatchObject({ query: 'sales_key=abc' })
})
