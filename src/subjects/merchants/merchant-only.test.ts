import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { merchantOnly } from './merchant-only'

it('leads whoever has no shop to one, but replaces no page that they went back to meanwhile', async () => {
  const refused = Object.assign(new Error('无权限'), { bizCode: REFUSED.notAllowed })
  const refusals: ((error: Error) => void)[] = []
  const ask = () => merchantOnly(new Promise((_, reject) => refusals.push(reject))).catch(() => {})
  await uni.navigateTo({ url: '/pages/user/settings' })
  await uni.navigateTo({ url: '/pages/merchant/tasks' })
  void ask()
  await uni.navigateBack()
  refusals[0]!(refused)
  await flushPromises()
  expect(platform.calls('redirectTo')).toEqual([])

  await uni.navigateTo({ url: '/pages/merchant/tasks' })
  void ask()
  void ask()
  refusals.slice(1).forEach((refuse) => refuse(refused))
  await flushPromises()
  expect(platform.calls('redirectTo')).toMatchObject([{ url: '/pages/merchant/onboarding-guide' }])
})
