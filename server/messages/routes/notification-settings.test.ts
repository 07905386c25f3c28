/*
 * Sets a member's switches, quiet hours and subscriptions through the routes, then sends notices
 * and reads from the notification table what became of them. Most checks go through reach, which
 * calls notify directly; the shop's notices come from a submitted group meal and from the passing
 * of a day. Every test opens its own server, but within a test the settings add up, so the order
 * of the steps matters. The last test sends nothing and compares the list of switches with the
 * kinds that the families name.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { noticeKinds } from '../notice-wishes'
import type { Notice } from '../notice-kind'
import { notify } from '../notifications'
import { outboxOf } from '../../members/sms'
import { allFamilies } from '../../family'
import { CREATOR, POTTERY_ANALYST, TEA_HOUSE_OWNER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

const ANN = CREATOR
let server: TestServer
beforeEach(async () => {
  server = await openServer()
})
afterEach(() => server.close())

/** What becomes of a notice: whether it counts, and how the phone tells of it. */
function reach(notice: Partial<Notice>): { isRead: boolean; phone: string } {
  // The server's clock is passed in, so that quiet hours and notice are measured by the same time.
  // The spread comes last to let a test replace the category or the texts.
  notify(server.db, ANN, { category: 'system', title: '标题', content: '内容', ...notice }, server.now())
  // Takes the newest row of the whole table, whoever it belongs to, so nothing else may send a
  // notice between these two lines.
  const { read_at, phone } = server.db.one<{ read_at: number | null; phone: string }>('SELECT * FROM notification ORDER BY id DESC')!
  return { isRead: !!read_at, phone }
}

it('counts and shows only what the member wants to hear of', async () => {
  const ann = server.logIn(ANN)
  const follow = { category: 'interaction', bizType: 'member' } as const
  const comment = { category: 'interaction', bizType: 'comment' } as const
  await ann.put('/notification-settings', { notification_type: 'follow', enabled: 0 })
  // A notice of a kind that is switched off is still stored, but already marked as read and
  // without a push. Another kind of the same category is not touched.
  expect([reach(follow), reach(comment)]).toEqual([
    { isRead: true, phone: '' },
    { isRead: false, phone: 'show sound vibrate' },
  ])
  await ann.put('/notification-settings/toggle-category', { category: 'interaction', enabled: 0 })
  expect(reach(comment).isRead).toBe(true)
  await ann.post('/notification-settings/reset')
  expect(reach(follow).isRead).toBe(false)
  // The other member has changed nothing in this test, so the answer for that account serves as
  // the defaults to which a reset must return.
  expect(await server.logIn(POTTERY_ANALYST).get('/notification-settings')).toEqual(await ann.get('/notification-settings'))
})

it('tells owners what concerns their shop by the switch of the shop', async () => {
  const owner = server.logIn(TEA_HOUSE_OWNER)
  const guest = { contact_name: '林小满', contact_phone: '13800000001', party_size: 12 }
  const wish = { ...guest, store_id: 11, meal_date: '2026-05-09', meal_time: '18:00', meal_type: '晚餐', hall_type: '包间' }
  // Sends the same wish anew each time and reads the owner's newest notice, so each call shows the
  // switches as they stand at that moment.
  const ask = async () => {
    await server.logIn(1).post('/dining/lead/group-meal/submit', wish)
    return server.db.one('SELECT phone FROM notification WHERE member_id = :me ORDER BY id DESC', { me: TEA_HOUSE_OWNER })
  }
  // The account switch is the wrong one on purpose: notices about the shop must still come through
  // until the shop switch goes off below.
  await owner.put('/notification-settings', { notification_type: 'account', enabled: 0 })
  expect(await ask()).toEqual({ phone: 'show sound vibrate' })
  server.pass(24 * 3_600_000)
  // The answer is not looked at. The request comes after the clock has moved a day and before the
  // daily report is looked up.
  await server.visitor.get('/user/levels')
  const dailyReport = "SELECT phone FROM notification WHERE member_id = :me AND title = '昨天的经营日报'"
  expect(server.db.one(dailyReport, { me: TEA_HOUSE_OWNER })).toEqual({ phone: 'show sound vibrate' })
  await owner.put('/notification-settings', { notification_type: 'shop', enabled: 0 })
  expect(await ask()).toEqual({ phone: '' })
})

it('leaves the phone alone in quiet hours and without a subscription, and the message unread', async () => {
  const ann = server.logIn(ANN)
  // Shifts the time by eight hours and cuts HH:MM out of the UTC text, which gives the clock at
  // UTC+8. At 04:30 UTC, hour(-1) is 11:30, an hour before the local 12:30.
  const hour = (hours: number) => new Date(server.now() + (8 + hours) * 3_600_000).toISOString().slice(11, 16)
  const quiet = (from: number, to: number) =>
    ann.put('/subscribe/settings', { dnd_mode: true, dnd_start_time: hour(from), dnd_end_time: hour(to), vibrate_enabled: false })
  await quiet(-1, 1)
  expect(reach({})).toEqual({ isRead: false, phone: '' })
  // Starts in an hour and ended an hour ago, so the span runs over midnight and leaves out just
  // the two hours around now. At 12:30 it is quiet from 13:30 to 11:30, and the push comes,
  // without vibration as set above.
  await quiet(1, -1)
  expect(reach({}).phone).toBe('show sound')
  await expect(ann.put('/subscribe/settings', { dnd_start_time: '24:00' })).rejects.toMatchObject({ code: REFUSED.badRequest })

  await ann.post('/unsubscribe', { notification_type: 'activity', reason: '用户主动取消' })
  expect([reach({ category: 'activity' }).phone, reach({}).phone]).toEqual(['', 'show sound'])
  await ann.post('/unsubscribe', { notification_type: 'all' })
  expect(reach({}).phone).toBe('')
  // Takes back the end of all pushes. The one for activity was ended separately and is not asked
  // about here; reach sends a system notice by default.
  await ann.post('/resubscribe', { notification_type: 'all' })
  expect(reach({}).phone).toBe('show sound')
})

it('sends a text in place of the push, not one for each of many messages', async () => {
  const ann = server.logIn(ANN)
  await expect(ann.put('/notification-settings', { notification_type: 'account', channel: 'wechat' })).rejects.toMatchObject({
    code: REFUSED.badRequest,
  })
  await ann.put('/notification-settings', { notification_type: 'account', channel: 'sms' })
  // Both notices are sent with the clock standing still: the first goes out as a text and leaves
  // the push empty, the second falls back to the push. The outbox must then hold exactly one text.
  expect([reach({}).phone, reach({}).phone]).toEqual(['', 'show sound vibrate'])
  expect(outboxOf(server.db)).toMatchObject([{ text: '【Pembrik】标题：内容' }])
})

it('has a switch for all that families name, and news for each switch', () => {
  const types = noticeKinds().flatMap(({ items }) => items.map(({ type }) => type))
  const named = allFamilies().flatMap(({ notices = {} }) => Object.values(notices).flatMap(({ kind }) => kind ?? []))
  // A family may name a kind only if a member can switch it; notices without a kind are dropped
  // from named beforehand.
  expect(named.filter((kind) => !types.includes(kind))).toEqual([])
  expect(new Set(types).size).toBe(types.length)
  // The first of a category takes what names none.
  const others = noticeKinds().flatMap(({ items }) => items.slice(1).map(({ type }) => type))
  // Any switch but the first of its category would do nothing if no family named its kind.
  expect(others.filter((type) => !named.includes(type))).toEqual([])
})
