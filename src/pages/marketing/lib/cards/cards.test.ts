import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { usePunchCardUse } from './usePunchCardUse'

it('uses a card that only the list of cards knows, and shows the till what the page worked out', async () => {
  saveSession('token', { id: 1 })
  const card = { id: 7, name: '拿铁卡', status: 'available', remaining: 1, total_uses: 10, used_count: 9, current_discount: 8.5 }
  const usable = [card]
  let isCounted = false
  platform.api({
    'GET /punch-card/my/7': fail(400, '请求无效'),
    'GET /punch-card/my-list': () => ({ list: [...usable] }),
    'POST /punch-card/use/7': () => (isCounted ? { message: `用完了 ${usable.pop()!.name}` } : null),
  })
  const { model } = await openModel(usePunchCardUse)
  await model.open('7')
  model.typed.value = '19.99'
  expect(model.preview.value).toEqual({ amount: 19.99, discount: 3, payable: 16.99 })
  await model.confirm()
  expect(model.done.value).toBeUndefined()
  isCounted = true
  await model.confirm()
  expect(model.done.value).toMatchObject({ use_number: 10, final_price: 16.99 })
  await model.open()
  expect([model.state.value, model.card.value?.name]).toEqual(['ready', '拿铁卡'])
})
