import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import UnderstandPage from './understand.vue'

it('tells a visitor that a sample is free, and leads on to it', async () => {
  platform.api({ 'GET /products/1/31/understand': { found: true, product: { title: '小样', integral_price: 0, cash_price: 0 } } })
  const page = await openPage(UnderstandPage, { type: '1', id: '31' })
  expect(page.find('.price').text()).toBe('免费')
  expect(page.text()).not.toContain('登录后看你还差多少')
  await page.find('.app-button').trigger('click')
  expect(platform.pages.at(-1)?.$page?.fullPath).toBe('/pages/exchange/detail?id=31')
})
