import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import ShareSheet from '@/components/common/ShareSheet.vue'
import { saveSession } from '@/utils/auth'
import { siteRoot } from '@/utils/server-address'
import ProductPage from './detail.vue'

it('invites with the code on the poster for the member who shares, not for the friend who brought them', async () => {
  saveSession('a.b.c', { id: 1, invite_code: 'OWN' })
  platform.api({ 'GET /exchanges/products/3': { id: 3, title: '茶壶', integral_price: 300 } })
  await uni.navigateTo({ url: '/pages/exchange/detail?id=3&invite_code=FRIEND' })
  const page = await openPage(ProductPage, { id: '3', invite_code: 'FRIEND' })
  await page.find('.share').trigger('click')
  const code = new URL(page.findComponent(ShareSheet).props('qrCode')!).searchParams.get('code')
  expect(code).toBe(`${siteRoot}/pages/exchange/detail?id=3&invite_code=OWN`)
})
