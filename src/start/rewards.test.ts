import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { platform } from '@tests/platform'
import { useUserStore } from '@/stores/user'
import { saveSession } from '@/utils/auth'
import '@/start/rewards'

it('counts on with the gold eggs that a friend has just sent', async () => {
  saveSession('a.b.c', { id: 1 })
  platform.api({ 'GET /integral/account': { available_integral: 12 } })
  uni.$emit('ws:notification', { biz_type: 'eggs' })
  await flushPromises()
  expect(useUserStore().integralBalance).toBe(12)
})
