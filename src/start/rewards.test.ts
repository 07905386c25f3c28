import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { platform } from '@tests/platform'
import { useUserStore } from '@/stores/user'
import { appHide, appShow } from '@/utils/app-hooks'
import { saveSession } from '@/utils/auth'
import '@/start/rewards'

it('counts on with the gold eggs that a friend has just sent, but leaves those that come while the phone lies aside for home to tell', async () => {
  saveSession('a.b.c', { id: 1 })
  const balanceAfter = async (eggs: number, step: () => unknown) => {
    platform.api({ 'GET /integral/account': { available_integral: eggs } })
    step()
    await flushPromises()
    return useUserStore().integralBalance
  }
  const send = () => uni.$emit('ws:notification', { biz_type: 'eggs' })
  expect(await balanceAfter(12, send)).toBe(12)
  appHide.run()
  expect(await balanceAfter(30, send)).toBe(12)
  expect(await balanceAfter(30, appShow.run)).toBe(30)
})
