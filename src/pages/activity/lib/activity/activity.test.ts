/*
 * Checks how activities are read from the server's records and what the pages offer for them. The
 * first tests run plain functions over small records: status, places left, order of the lists, and
 * the label of the one button. The last two open a model on a simulated platform, because there
 * the order of calls and the clock matter: the reminder has to prompt within the tap, and the
 * detail page has to notice by itself that registration has opened.
 */
import { expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { loadSubscribeTemplates } from '@/api/modules/subscribe'
import { saveSession } from '@/utils/auth'
import { activityCard, belongs, featured, statusOf } from './activity'
import { activityView, normalizeActivityStatus, normalizeActivityType, primaryButton, recordIn, rulesIn } from './detail'
import { useActivityDetail } from './useActivityDetail'
import { useReminder } from './useReminder'

// A known word wins over the number: 'ongoing' beats status 2, which alone would mean ended.
// 'soon' is no known word, so status 0 decides and gives 'upcoming'. With nothing to go by, the
// activity counts as ongoing.
it.each([
  [{ time_status: 'ongoing', status: 2 }, 'ongoing'],
  [{ time_status: 'soon', status: 0 }, 'upcoming'],
  [{ timeStatus: 'disabled' }, 'disabled'],
  [{}, 'ongoing'],
])('reads the status of %j', (record, status) => expect(statusOf({ id: 1, ...record })).toBe(status))

// The last case shows that the server's own is_full, even as 0, overrides the count of 50 out of
// 50.
it.each([
  [{ participation_limit: 50, participants: 50 }, true],
  [{ participation_limit: 0, participants: 50 }, false],
  [{ participation_limit: 50, participants: 50, is_full: 0 }, false],
])('knows whether %j has a place left', (record, isFull) => expect(activityCard({ id: 1, ...record }).isFull).toBe(isFull))

it('leaves out what has a page of its own', () => {
  expect([' auction ', '众筹', 'marketing'].map((type) => belongs({ id: 1, type }))).toEqual([false, false, true])
  // Number 4 is the newest but has ended, so it ranks behind the three that are on and falls out
  // of the top three.
  const cards = [1, 2, 3, 4].map((id) => activityCard({ id, status: id === 4 ? 2 : 1 }))
  expect(featured(cards).map(({ id }) => id)).toEqual([3, 2, 1])
})

it('understands statuses, types and rules as they come', () => {
  // 7 lies beyond the four numbered statuses and 'closed' is not a known word, so both fall back
  // to 'ongoing'.
  expect(['2', 7, 'closed', 'upcoming', ''].map(normalizeActivityStatus)).toEqual(['ended', 'ongoing', 'ongoing', 'upcoming', 'ongoing'])
  // 'constructor' is a name that every plain object inherits; it must not be found among the
  // aliases.
  expect([' Group_Buy', 'full_reduction', 'constructor'].map(normalizeActivityType)).toEqual(['groupbuy', 'promotion', 'marketing'])
  expect(rulesIn('一;二；三')).toEqual(['一', '二', '三'])
  expect(rulesIn(['一', '', null])).toEqual(['一'])
  expect(recordIn({ data: { id: 3 } })).toEqual({ id: 3 })
  expect(recordIn({})).toBeUndefined()
})

it('names no figure that the server has not named', () => {
  expect(activityView({ id: 1, source: 'brand', brand_name: 'A' })).toMatchObject({ participants: undefined, merchantLine: '' })
  // A participants of 0 gives way to the 7 under the other name.
  expect(activityView({ id: 1, participants: 0, participant_count: 7 }).participants).toBe(7)
  expect(activityCard({ id: 1 }).isCounted).toBe(false)
  expect(activityView({ id: 1, participation_limit: 50 }).quotaText).toBe('50')
})

// The order of precedence matters here: having joined outweighs a full activity, while an activity
// that has ended outweighs having joined.
it.each([
  [{ time_status: 'upcoming', status: 1 }, 'remindMe', false],
  [{ is_full: true }, 'quotaFull', true],
  [{ is_full: true, has_joined: true }, 'viewRegistration', false],
  [{ status: 2, has_joined: true }, 'statusEnded', true],
])('offers for %j the button %s', (record, label, isOff) =>
  expect(primaryButton(activityView({ id: 1, ...record }))).toEqual({ label: `activityDetailPage.${label}`, isOff }),
)

it("asks for the host's messages within the tap, before the server hears of the reminder", async () => {
  saveSession('token', {})
  platform.api({ 'GET /subscribe/templates': { list: [{ tmpl_id: 'a', scene: 'activity.changed' }] }, 'POST /activity-reminders': {} })
  await loadSubscribeTemplates()
  const order: string[] = []
  const requestSubscribeMessage = vi.fn(({ success }) => {
    // Notes the requests sent up to the moment of the prompt, so the order can be checked
    // afterwards.
    order.push(...platform.requests.map(({ path }) => path), 'prompt')
    success({ a: 'accept' })
  })
  Object.assign(uni, { requestSubscribeMessage })
  const done = vi.fn()
  const { model } = await openModel(() => useReminder(done))
  const run = model.remind(7, false)
  // Checked before run is awaited: the prompt must have come up synchronously, with only the
  // earlier loading of templates before it and no reminder sent yet.
  expect(order).toEqual(['/subscribe/templates', 'prompt'])
  await run
  expect(platform.requests.at(-1)).toMatchObject({ method: 'POST', path: '/activity-reminders', data: { activity_id: 7 } })
  expect(done).toHaveBeenCalledWith(7, true)
})

it('offers a place to whoever waits on the page until registration opens', async () => {
  vi.useFakeTimers({ now: Date.parse('2026-05-01T08:59:30.400+08:00') })
  // Its times leave out the parts of a second.
  const opens = Date.parse('2026-05-01T09:00:00.700+08:00')
  platform.api({
    'GET /activity/detail': () => ({ id: 6, status: Date.now() < opens ? 'upcoming' : 'ongoing', start_time: '2026-05-01 09:00:00' }),
  })
  const { model, page } = await openModel(useActivityDetail)
  await model.open({ id: '6' })
  const labels = [model.button.value?.label]
  // Moves the clock from 08:59:30.4 to 09:00:04.4, which leaves 3.7 seconds after the opening for
  // the page to ask again.
  await vi.advanceTimersByTimeAsync(34_000)
  labels.push(model.button.value?.label)
  // Unmounted while the clock is still simulated, so that the page can clear its timers there.
  page.unmount()
  vi.useRealTimers()
  expect(labels).toEqual(['activityDetailPage.remindMe', 'activityDetailPage.registerNow'])
})
