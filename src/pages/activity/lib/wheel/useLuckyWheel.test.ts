import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { useUserStore } from '@/stores/user'
import { saveSession } from '@/utils/auth'
import { useLuckyWheel } from './useLuckyWheel'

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
