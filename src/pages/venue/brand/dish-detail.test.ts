import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import DishDetail from './dish-detail.vue'

it('speaks of members only where a dish is cheaper for them, also at a brand with a look of its own', async () => {
  platform.api({
    'GET /community/brand-home/7': {
      signature_dishes: [
        { id: 1, name: '炒饭', price: 28 },
        { id: 2, name: '汤圆', price: 14, member_price: 11 },
      ],
    },
  })
  const open = async (item_id: string) => {
    const page = await openPage(DishDetail, { homepage_id: '7', item_id, scene_code: 'cold_start' })
    await flushPromises()
    return page.text()
  }
  expect(await open('1')).toMatch(/^(?!.*会员).*¥28/s)
  expect(await open('2')).toMatch(/会员价.*¥11.*免费入会/s)
})
