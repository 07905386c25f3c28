/*
 * Checks that a cooperation is read alike whatever names and wrapping the server uses. The same
 * served record goes straight through `cooperationOf` and then, in several wrappings, through
 * `useCooperation`.
 */
import { expect, it } from 'vitest'
import { fail, platform } from '@tests/platform'
import { openModel } from '@tests/open-page'
import { saveSession } from '@/utils/auth'
import { cooperationOf } from './cooperation'
import { useCooperation } from './useCooperation'

const served = {
  id: 7,
  brand_name: '慢渡咖啡',
  task_title: '写一篇新品',
  cooperation_type: '图文',
  reward_amount: '1,500.00',
  base_reward: '900',
  bonus_reward: '500-800',
  commission: 12,
  products: [{ product_name: '拿铁', description: '桂花', price: '1,299', commission: 15 }, null],
  requirements: null,
}

it('reads a cooperation by its second names', () => {
  // '1,500.00' becomes 1500, while the range '500-800' is no number and stays as text. An amount
  // that is absent stays undefined; the null product is dropped, and null requirements become an
  // empty list.
  expect(cooperationOf(served as never)).toMatchObject({
    merchant_name: '慢渡咖啡',
    title: '写一篇新品',
    type: '图文',
    reward: 1500,
    expected_reward: 1500,
    base_reward: 900,
    sales_reward: undefined,
    bonus_reward: '500-800',
    commission_rate: 12,
    products: [{ name: '拿铁', desc: '桂花', price: 1299, commission_rate: 15 }],
    requirements: [],
  })
})

// In the last answer another cooperation comes first, so the row has to be found by its id, 7, and
// not by its place.
it.each([[{ info: served }], [{ data: { detail: served } }], [[served]], [{ data: [served] }], [{ list: [{ id: 9 }, served] }]])(
  'finds the cooperation in %j',
  async (answer) => {
    saveSession('token', { id: 2 })
    platform.api({ 'GET /daren/cooperations': answer })
    const { model } = await openModel(useCooperation)
    model.start({ id: '7' })
    await expect.poll(() => model.record.value?.title).toBe('写一篇新品')
  },
)

it.each([[{ list: [] }], [{}], [fail(404, '', 404)]])('says that there is none for %j', async (answer) => {
  platform.api({ 'GET /daren/cooperations': answer })
  const { model } = await openModel(useCooperation)
  model.start({ id: '7' })
  await expect.poll(() => model.state.value).toBe('missing')
})
