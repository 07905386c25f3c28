import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import PointsPage from './index.vue'

it('asks guests for their receipts, and not the people of the restaurant, whose own bring nothing', async () => {
  saveSession('a.b.c', { id: 1 })
  const offersFor = async (is_own: boolean) => {
    platform.api({
      'GET /user/integral/balance': { available_integral: 5 },
      'GET /tasks': { list: [] },
      'GET /community/brand-home/7': { brand: { merchant_id: 7, is_own } },
    })
    const page = await openPage(PointsPage, { brand_id: '7' })
    await flushPromises()
    return ['传小票', '拍小票，金蛋到手', '去兑换'].filter((words) => page.text().includes(words))
  }
  expect([await offersFor(false), await offersFor(true)]).toEqual([['传小票', '拍小票，金蛋到手', '去兑换'], ['去兑换']])
})
