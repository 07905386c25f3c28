/*
 * Checks that new messages reach the phone's notifications once, in the right order and within the
 * member's choices. Mocks take the place of the request client and of `plus.push`, so a test sets
 * the stored last id or the list, calls the module, and reads the ids back from what
 * `createMessage` was given. The module keeps its sync time and its running sync in variables that
 * outlast a test, which is why the syncs that must run are forced.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { setMemoryToken } from '@/utils/auth'
import { requestClient } from '@/utils/request'
import {
  handleRealtimeMessage,
  keepNotificationChoice,
  MESSAGE_NOTIFICATION_STATE_KEY,
  pureNormalizeMessage,
  syncMessageNotifications,
} from './message-notifications'

/**
 * `vi.mock` is lifted above the imports, so what its factory uses has to be hoisted with it.
 * Asking puts the promise's `resolve` into `answer`, and a test calls that to play the member's
 * reply.
 */
const question = vi.hoisted(() => ({ answer: () => {} }))
vi.mock('@/utils/android-permissions', () => ({
  allowOnAndroid: () => new Promise<void>((resolve) => (question.answer = resolve)),
  wasRefusedOnAndroid: () => false,
}))

const createMessage = vi.fn()
const shownIds = () => createMessage.mock.calls.map(([, extras]) => JSON.parse(extras).id)
const message = (id: number, fields = {}) => ({ id, content: `message ${id}`, ...fields })
const lastId = (id: number) => platform.storage.set(MESSAGE_NOTIFICATION_STATE_KEY, { lastId: id })

let listed: object[]
const request = vi.spyOn(requestClient, 'request')

beforeEach(() => {
  setMemoryToken('a.b.c')
  vi.stubGlobal('plus', { push: { createMessage } })
  request.mockImplementation(async ({ url }) => (url === '/notifications/list' ? { list: listed } : {}))
})

// With 6 as the last id, 5 falls out, and 9 and 7 come sorted as 7, 9. In the last row nothing
// shows, as 9 is read and 8 blank, yet the last id still moves to 9.
it.each([
  ['the new ones, oldest first', 6, [message(5), message(9), message(7)], [7, 9], 9],
  ['the newest three of many', 0, [5, 4, 3, 2, 1].map((id) => message(id)), [3, 4, 5], 5],
  ['none that was read', 6, [message(9, { is_read: 1 }), message(8, { content: ' ' })], [], 9],
])('shows %s', async (_, last, list, shown, newest) => {
  lastId(last)
  listed = list
  expect(await syncMessageNotifications({ force: true })).toEqual({ shown: shown.length, lastId: newest })
  expect(shownIds()).toEqual(shown)
  expect(platform.storage.get(MESSAGE_NOTIFICATION_STATE_KEY)).toMatchObject({ lastId: newest })
})

it('asks once a minute, and survives a server that fails', async () => {
  lastId(4)
  request.mockRejectedValue(new Error('offline'))
  // The second call joins the first one's request, so both get the same answer. The failed try
  // still uses up the minute, and the unforced call below is skipped.
  const results = await Promise.all([syncMessageNotifications({ force: true }), syncMessageNotifications({ force: true })])
  expect(results).toEqual([
    { shown: 0, lastId: 4 },
    { shown: 0, lastId: 4 },
  ])
  expect(await syncMessageNotifications()).toEqual({ shown: 0, skipped: true })
  expect(request).toHaveBeenCalledTimes(1)
})

it('shows a live message once, and counts anew', () => {
  lastId(9)
  handleRealtimeMessage(message(4))
  expect(request).not.toHaveBeenCalled()
  handleRealtimeMessage({ payload: message(10, { type: 'order', biz_id: '3' }) })
  // 10 is the last id by now, so the repeat ends before the unread count is asked for again.
  handleRealtimeMessage(message(10))
  expect(shownIds()).toEqual([10])
  expect(JSON.parse(createMessage.mock.calls[0]![1])).toEqual({
    id: 10,
    route: '/pages/trade/order/list',
    type: 'order',
    category: '',
    biz_id: 3,
    source: 'app_message_sync',
  })
  expect(request.mock.calls.map(([{ url }]) => url)).toEqual(['/notifications/unread-count'])
})

// A blank title gives way to the payload's, while `read: 0` is an answer and wins over its
// `is_read: 1`.
it('reads a message before its payload', () => {
  expect(
    pureNormalizeMessage({
      notification_id: '8',
      title: ' ',
      body: '到了',
      read: 0,
      payload: { title: '快递', content: '旧', is_read: 1, redirect_url: '/pages/a' },
    }),
  ).toMatchObject({ id: 8, title: '快递', content: '到了', isRead: false, route: '/pages/a' })
})

it('shows on the phone only what the member wants to see there', () => {
  // A telephone number is no way to tell of a message, so the default applies, with sound.
  handleRealtimeMessage(message(10, { category: 'chat', phone: '13800000001' }))
  keepNotificationChoice('activities', false)
  keepNotificationChoice('privateMessages', false)
  handleRealtimeMessage(message(11, { category: 'activity' }))
  handleRealtimeMessage(message(12, { category: 'order', phone: 'show' }))
  // Quiet hours, or a kind that is off.
  handleRealtimeMessage(message(13, { phone: '' }))
  handleRealtimeMessage(message(14, { category: 'chat' }))
  keepNotificationChoice('messages', false)
  handleRealtimeMessage(message(15))
  expect(createMessage.mock.calls.map(([text, , { sound }]) => [text, sound])).toEqual([
    ['message 10', 'system'],
    ['message 12', 'none'],
  ])
})

it('keeps the first messages until the member has answered whether Android may show them', async () => {
  vi.stubGlobal('plus', { push: { createMessage }, os: { name: 'Android' }, android: { runtimeMainActivity: () => ({}) } })
  handleRealtimeMessage(message(21))
  handleRealtimeMessage(message(22))
  expect(shownIds()).toEqual([])
  question.answer()
  await vi.waitFor(() => expect(shownIds()).toEqual([21, 22]))
  // The answer has ended the wait, so this one shows at once.
  handleRealtimeMessage(message(23))
  expect(shownIds()).toEqual([21, 22, 23])
})
