import { expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { setMemoryToken } from '@/utils/auth'
import { isAllOn } from './choices'
import { useNotificationSettings } from './useNotificationSettings'

const item = (notification_type: string, enabled: number) => ({
  notification_type,
  enabled,
  type_name: '',
  description: '',
  channel: 'in_app',
})
const SETTINGS = [{ category: 'order', category_name: '订单', items: [item('order', 1), item('trial', 0)] }]
const toast = () => platform.calls('showToast').at(-1)!.title

it('goes back with the reason when the server has not taken a change', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  setMemoryToken('a.b.c')
  platform.api({ 'GET /notification-settings': SETTINGS, 'PUT /notification-settings': fail(400, '先绑定手机号，才能收短信') })
  const { categories, moved, load, switchItem, chooseChannel, switchCategory } = useNotificationSettings()
  await load()
  const [first, second] = categories.value[0]!.items
  expect(isAllOn(categories.value[0]!)).toBe(false)

  await chooseChannel(first!, 2)
  expect([first!.channel, toast()]).toEqual(['in_app', '先绑定手机号，才能收短信'])
  platform.api({ 'GET /notification-settings': SETTINGS, 'PUT /notification-settings': fail(0, '', 500) })
  const change = switchItem(first!, false)
  expect(moved).toEqual({ order: false })
  await change
  expect([moved, first!.enabled, toast()]).toEqual([{}, 1, '没有成功，请检查网络后再试'])

  platform.api({
    'GET /notification-settings': SETTINGS,
    // An answer without a word is a yes.
    'PUT /notification-settings': () => null,
    'PUT /notification-settings/toggle-category': { category: 'order' },
  })
  await switchItem(second!, true)
  expect([second!.enabled, toast()]).toEqual([1, '已开启'])
  await switchCategory(categories.value[0]!, false)
  expect(platform.requests.at(-2)).toMatchObject({ data: { category: 'order', enabled: 0 } })
  expect(toast()).toBe('这一类已全部关闭')
})
