/*
 * Checks how rewards share one popup and how a sign-in is told. The popup's state and its queues
 * belong to the module of `useRewardPopup`, so they outlive a test: what one opens it must also
 * close.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { showToast } from '@/utils/dialog'
import RewardPopup from './RewardPopup.vue'
import { showSigned } from './show-signed'
import { useRewardPopup } from './useRewardPopup'

const { popup, showPopup, showNews, closePopup } = useRewardPopup()
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('tells in one moment what one answer has brought, and alone what no page speaks of', async () => {
  showNews('金蛋到账', 5, '每日签到', false)
  // Neither is in ad coins, so the popup takes the waiting news as `beside`, named by its
  // description.
  showPopup('签到成功', 10)
  expect(popup).toMatchObject({ title: '签到成功', amount: 10, beside: { name: '每日签到', amount: 5 } })
  closePopup()
  // The news still has its 600 ms timer, which must find it taken and add nothing.
  await vi.advanceTimersByTimeAsync(5000)
  expect(popup.visible).toBe(false)

  showNews('金蛋到账', 5, '每日签到', false)
  showToast('已保存', { done: true })
  expect(platform.calls('hideToast')).toEqual([])
  // No page reward has claimed the news by now, so it ends the toast and opens alone.
  await vi.advanceTimersByTimeAsync(600)
  expect(platform.calls('hideToast')).toHaveLength(1)
  expect(popup).toMatchObject({ visible: true, title: '金蛋到账', amount: 5, beside: undefined })
  closePopup()
})

it.each([
  [10, undefined, true, true],
  [10, undefined, false, false],
  [10, { name: '每日签到', amount: 10 }, true, false],
])('%i eggs, with %j beside them, on a page in front: %s; goes by itself: %s', async (amount, beside, inFront, goes) => {
  const wrapper = mount(RewardPopup, { props: { visible: true, title: '签到成功', amount, beside, inFront } })
  await vi.advanceTimersByTimeAsync(3000)
  expect(!!wrapper.emitted('update:visible')).toBe(goes)
})

it('tells of a sign-in also where the answer says nothing of eggs', () => {
  showSigned(null)
  expect([useRewardPopup().popup.visible, platform.calls('showToast')]).toMatchObject([false, [{ icon: 'success' }]])
})
