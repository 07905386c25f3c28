import { flushPromises } from '@vue/test-utils'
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
    'GET /notification-settings': fail(500, '', 500),
    'PUT /notification-settings': { notification_type: 'trial' },
    'PUT /notification-settings/toggle-category': { category: 'order' },
  })
  await switchItem(second!, true)
  expect([second!.enabled, toast()]).toEqual([1, '已开启'])
  await switchCategory(categories.value[0]!, false)
  expect(platform.requests.at(-2)).toMatchObject({ data: { category: 'order', enabled: 0 } })
  await flushPromises()
  expect(toast()).toBe('这一类已全部关闭')
})

it.each([null, false])('shows what the server holds, and claims nothing, where its answer to a change is %s', async (answer) => {
  setMemoryToken('a.b.c')
  platform.api({ 'GET /notification-settings': SETTINGS, 'PUT /notification-settings': () => answer })
  const { categories, load, switchItem } = useNotificationSettings()
  await load()
  const heldSettings = [{ ...SETTINGS[0], items: [item('order', 0), item('trial', 0)] }]
  platform.api({ 'GET /notification-settings': heldSettings, 'PUT /notification-settings': () => answer })
  await switchItem(categories.value[0]!.items[0]!, false)
  expect([categories.value[0]!.items[0]!.enabled, platform.calls('showToast')]).toEqual([0, []])
})
