import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { useUserStore } from '@/stores/user'
import { saveSession } from '@/utils/auth'
import { useLuckyWheel } from './useLuckyWheel'
import { usePrizeAddress } from './usePrizeAddress'

it('lets the balance tell a prize no sooner than the wheel does', async () => {
  vi.useFakeTimers()
  saveSession('token', { id: 1 })
  const user = useUserStore()
  user.init()
  let balance = 250
  platform.api({
    'GET /lucky-wheel/config': { prizes: [{ id: 1, name: '188 枚金蛋', type: 'integral' }], remaining_free: 1 },
    'GET /payment/user-integral': () => ({ integral: balance }),
    'POST /lucky-wheel/draw': () => {
      balance = 438
      return { id: 7, prize_index: 0, is_win: true, remaining_free: 0 }
    },
  })
  const { model: wheel } = await openModel(useLuckyWheel)
  await wheel.open({})
  await flushPromises()
  expect(wheel.eggs.value).toBe(250)

  void wheel.spin()
  await flushPromises()
  // Where a task was done by it, all pages hear of the new balance at once.
  user.userInfo.available_integral = balance
  await flushPromises()
  expect([wheel.spinning.value, wheel.eggs.value]).toEqual([true, 250])
  await vi.advanceTimersByTimeAsync(3200)
  expect([wheel.isTold.value, wheel.eggs.value]).toEqual([true, 438])
})

it('keeps a half-written address for its prize until it is sent', async () => {
  saveSession('token', { id: 1 })
  platform.api({ 'POST /lucky-wheel/address': { id: 1 } })
  const addressOf = async (prize: string) => {
    const { model } = await openModel(usePrizeAddress)
    model.open(prize)
    return model
  }
  const { form } = await addressOf('7')
  Object.assign(form, { name: '小满', phone: '13800000001', address: '小河路 3 号' })
  await flushPromises()
  expect((await addressOf('8')).form.address).toBe('')
  const again = await addressOf('7')
  expect(again.form.address).toBe('小河路 3 号')
  void again.submit()
  await flushPromises()
  expect((await addressOf('7')).form.address).toBe('')
})
