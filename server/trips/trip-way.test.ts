/*
 * Asks a running test server for a trip's offline package and its plan for rain, as a logged-in
 * member would. A call to `rain` without `apply` only reports, with `apply` it swaps outdoor stops
 * for others, and with `force` it does so in spite of a long detour. The tests share one server,
 * so its data and the hours that were passed carry on from one test to the next.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import type { OfflinePackage, RainReport } from '@/api/modules/trip-way'
import type { TripPlanDetail } from '@/api/modules/trip'
import { CREATOR, PLAIN_MEMBER, TEA_HOUSE_ANALYST } from '../samples/members'
import { openServer, type TestServer } from '../testing'
import { dayAfter, dayText, momentOf } from '../time'
import { weatherOn } from './weather'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

/** The sample trip that is under way: two of its six stops are reached. */
const ON_ITS_WAY = 2

it('packs a trip for its member alone, and calls it by another version only when the way changes', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const pack = (): Promise<OfflinePackage> => member.get(`/trip/plans/${ON_ITS_WAY}/offline`)
  const first = await pack()
  expect(first).toMatchObject({ ok: true, member_id: PLAIN_MEMBER, plan: { id: ON_ITS_WAY } })
  expect(first.stops.map(({ item_id }) => item_id)).toEqual(first.days.flatMap(({ items }) => items.map(({ id }) => id)))
  expect(first.stops[3]).toMatchObject({ phone: expect.stringMatching(/^\d/), guide: expect.stringMatching(/^往/) })

  // The first two of the six stops are reached, so the third is the next one to arrive at.
  const { id, lat, lng } = first.days[0]!.items[2]!
  await member.post(`/trip/plans/${ON_ITS_WAY}/items/${id}/arrive`, { lat, lng })
  // An arrival changes how far the member has come but not the way, so a package already loaded
  // still counts as current.
  expect((await pack()).version).toBe(first.version)
  await member.post(`/trip/plans/${ON_ITS_WAY}/rain`, { apply: 1, force: 1 })
  expect((await pack()).version).not.toBe(first.version)

  // Plan 1 is not this member's, and the answer is that it does not exist, not that it is
  // forbidden.
  const other = server.logIn(CREATOR)
  for (const call of [
    other.get(`/trip/plans/1/offline`),
    other.get(`/trip/plans/1/supply`),
    other.post(`/trip/plans/1/rain`, { apply: 1 }),
  ])
    await expect(call).rejects.toMatchObject({ code: REFUSED.notThere })
})

it('leads past roofs when it rains, but not past what was reached, and takes a much longer way only when that is wanted', async () => {
  const member = server.logIn(TEA_HOUSE_ANALYST)
  const { id } = await member.post('/trip/plans', {
    title: '杭州',
    city: '杭州',
    days: 1,
    start_date: '2026-05-02',
    start_time: '09:30',
    preferences: ['园林'],
    rain_mode: 'keep',
    idempotency_key: 'rain',
  })
  await member.post(`/trip/plans/${id}/generate`)
  // With no body this is a question only; the names compared below show that nothing was changed.
  const ask = (body = {}) => member.post(`/trip/plans/${id}/rain`, body)
  const report: RainReport = await ask()
  expect(report).toMatchObject({ ok: true, accepted: false, reject_reason: expect.stringContaining(`${report.delta_m} 米`) })
  expect(report.swaps.length).toBeGreaterThan(0)
  const names = async () => (await member.get(`/trip/plans/${id}`)).days[0].items.map(({ name }: { name: string }) => name)
  const before = await names()
  // Refused for the very reason the report gave, and the stops stay as they were.
  expect(await ask({ apply: 1, force: 0 })).toEqual({ applied: false, message: report.reject_reason })
  expect(await names()).toEqual(before)

  const [first] = (await member.get(`/trip/plans/${id}`)).days[0].items
  // Moves the clock on a day before the arrival is sent.
  server.pass(24 * 3600_000)
  await member.post(`/trip/plans/${id}/items/${first.id}/arrive`, first)
  const { variant }: RainReport = await ask()
  // A reached stop is kept as it is, and the empty `replaced_from` says that nothing gave way to
  // it.
  expect(variant[0]).toMatchObject({ name: first.name, replaced_from: '' })
  expect(await ask({ apply: 1, force: 1 })).toMatchObject({ applied: true })
  expect(await names()).toEqual(variant.map(({ name }) => name))
  // The swap has been made, so there is no outdoor stop left that could give way.
  expect(await ask({ apply: 1 })).toMatchObject({ applied: false, message: '没有可以换的户外站' })
  // The plan from before is still shown beside it, and its outdoor stops come back when the trip is laid out again.
  expect(await ask()).toMatchObject({ original: report.original.map(({ name }) => ({ name })), variant, swaps: [] })
  // Laying out the trip again undoes the swap, so the stops the report wanted to replace must be
  // back.
  await member.post(`/trip/plans/${id}/generate`)
  expect(await names()).toEqual(expect.arrayContaining(report.swaps.map(({ from }) => from)))
})

it('swaps stops on rainy days alone, and speaks of it only while there is one to swap', async () => {
  let member = server.logIn(TEA_HOUSE_ANALYST)
  const today = dayText(server.now())
  // Looks for a rainy day with a dry one after it, so that one trip holds both cases: the first
  // day must change and the second must not.
  const wet = Array.from({ length: 90 }, (_, day) => dayAfter(today, day + 1)).find(
    (day) => weatherOn('杭州', day).rain && !weatherOn('杭州', dayAfter(day, 1)).rain,
  )!
  const { id } = await member.post('/trip/plans', {
    title: '杭州',
    city: '杭州',
    days: 2,
    start_date: wet,
    start_time: '09:30',
    preferences: ['园林'],
    rain_mode: 'keep',
    idempotency_key: 'wet day',
  })
  await member.post(`/trip/plans/${id}/generate`)
  // Seven in the morning of the wet day, before the trip sets out at 09:30, so the whole day can
  // still be changed.
  server.pass(momentOf(`${wet} 07:00:00`) - server.now())
  member = server.logIn(TEA_HOUSE_ANALYST)
  const read = (): Promise<TripPlanDetail> => member.get(`/trip/plans/${id}`)
  const before = await read()
  expect(before.plan.weather_now).toMatchObject({ suggest_rain_plan: true, advice: expect.stringContaining('户外') })
  await member.post(`/trip/plans/${id}/rain`, { apply: 1, force: 1 })
  const after = await read()
  const names = ({ days }: TripPlanDetail) => days.map(({ items }) => items.map(({ name }) => name))
  expect(names(after)[0]).not.toEqual(names(before)[0])
  expect(names(after)[1]).toEqual(names(before)[1])
  // Without an outdoor stop on the dry day, its unchanged names would prove nothing.
  expect(before.days[1]!.items.some(({ indoor }) => !indoor)).toBe(true)
  expect(after.plan.weather_now).toMatchObject({ suggest_rain_plan: false, advice: '' })
})
