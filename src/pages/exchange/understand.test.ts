import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import UnderstandPage from './understand.vue'

it('tells a visitor that a sample is free and brings nothing for a review, and leads on to it', async () => {
  const notes = { count: 0, list: [], empty_hint: '写一条评价，可得 0 金蛋' }
  platform.api({ 'GET /products/1/31/understand': { found: true, product: { title: '小样', integral_price: 0, cash_price: 0 }, notes } })
  const page = await openPage(UnderstandPage, { type: '1', id: '31' })
  expect(page.find('.price').text()).toBe('免费')
  expect(page.text()).not.toMatch(/登录后看你还差多少|可得/)
  await page.find('.app-button').trigger('click')
  expect(platform.pages.at(-1)?.$page?.fullPath).toBe('/pages/exchange/detail?id=31')
})
