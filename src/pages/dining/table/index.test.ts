import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import TableLanding from './index.vue'

it('leaves reviews, receipts and tasks to guests, in the usual look and in one of the brand', async () => {
  const offersFor = async (scene_code: string, is_own: boolean) => {
    platform.api({ 'GET /geo/square/store/11': { store: { id: 11, is_own } } })
    const page = await openPage(TableLanding, { store_id: '11', scene_code })
    await flushPromises()
    return ['评价得金蛋', '上传小票', '做点小事'].filter((words) => page.text().includes(words))
  }
  expect([await offersFor('normal', false), await offersFor('cold_start', false)]).toEqual([['评价得金蛋'], ['上传小票', '做点小事']])
  expect([await offersFor('normal', true), await offersFor('cold_start', true)]).toEqual([[], []])
})
