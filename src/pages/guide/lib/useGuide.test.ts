import { expect, test } from 'vitest'
import { platform } from '@tests/platform'
import { isFirstRunGuideDue } from '@/utils/first-run'
import { useGuide } from './useGuide'

test('the guide ends after three slides, and skipping it counts as seen', async () => {
  const { current, next, follow, finish } = useGuide()
  next()
  next()
  next()
  expect(current.value).toBe(2)
  follow({ detail: { current: 0 } })
  expect(current.value).toBe(0)

  expect(isFirstRunGuideDue()).toBe(true)
  await finish()
  expect(isFirstRunGuideDue()).toBe(false)
  expect([platform.storage.get('hasLaunched'), platform.storage.get('has_guided')]).toEqual([true, true])
  expect(platform.calls('switchTab')).toMatchObject([{ url: '/pages/home/index' }])
})

test('a full storage keeps nobody out', async () => {
  uni.setStorageSync = () => {
    throw new Error('full')
  }
  await useGuide().finish()
  expect(platform.calls('switchTab')).toHaveLength(1)
})
