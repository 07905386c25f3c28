import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import FoodShop from './food-shop.vue'

it('keeps what a member has shared, from a button of ours as by the menu of a host', async () => {
  saveSession('a.b.c', { id: 1 })
  const interact = 'POST /citywalk/food/shop/7/interact'
  platform.api({ 'GET /citywalk/food/shop/7': { shop: { id: 7, name: '面馆' } }, [interact]: { active: true, count: 1 } })
  const page = await openPage(FoodShop, { id: '7' })
  await flushPromises()
  await page
    .findAll('button')
    .find((button) => button.text() === '分享')!
    .trigger('click')
  await flushPromises()
  expect(platform.requests.filter(({ path }) => path.endsWith('/interact')).map(({ data }) => data)).toEqual([{ action: 'share' }])
})
