import { expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import type { TripLedgerEntry } from '@/api/modules/trip'
import type { SharedTripStop } from '@/api/modules/trip-share'
import { saveSession } from '@/utils/auth'
import { daysOfShared, sayStay, sayStop } from './shared-trip'
import { packingText, useChecklist } from './useChecklist'
import { kindOf, sumsOf, useCosts } from './useCosts'
import { useReplay } from './useReplay'

const sentRides = () => platform.requests.filter(({ path }) => path.endsWith('/ride'))
const plan = (status: number) => ({
  plan: { id: 3, title: '苏州', status },
  days: [{ day_index: 1, items: [0, 0.01112].map((north, id) => ({ id, name: '站', lat: 30 + north, lng: 120 })) }],
})

it('reports a walked trip once to each challenge that takes it, and a planned one to none', async () => {
  vi.useFakeTimers()
  saveSession('token', { id: 1 })
  const mine = [{ challenge_id: 1, audit_status: 0 }, { challenge_id: 2 }, { challenge_id: 3, audit_status: 1 }]
  const watch = async (status: number) => {
    platform.api({
      'GET /trip/plans/3': plan(status),
      'POST /trip/plans/3/share': { token: 'x' },
      'GET /challenge/my': { list: mine },
      'POST /challenge/2/ride': fail(400),
      'POST /challenge/3/ride': {},
    })
    const { model } = await openModel(useReplay)
    await model.open(3)
    await vi.advanceTimersByTimeAsync(6000)
    expect(model.action.value).toBe('again')
    model.restart()
    await vi.advanceTimersByTimeAsync(6000)
  }
  await watch(1)
  expect(sentRides()).toEqual([])
  await watch(2)
  expect(sentRides().map(({ path, data }) => [path, data])).toEqual([
    ['/challenge/2/ride', { distance_km: 1.24, client_track_id: expect.stringMatching(/^citywalk-3-\d{8}$/) }],
    ['/challenge/3/ride', expect.anything()],
  ])
  vi.useRealTimers()
})

it('reads a shared trip day by day', () => {
  const stops = [{ day: '2', name: 'a' }, { name: 'b' }, { day: 2, name: 'c' }] as SharedTripStop[]
  expect(daysOfShared({ stops }).map(({ day, stops: dayStops }) => [day, dayStops.map(({ name }) => name).join('')])).toEqual([
    [1, 'b'],
    [2, 'ac'],
  ])
  expect([0, 45, 60, 135, 186].map(sayStay)).toEqual(['—', '45 分', '1h', '2h15', '3h06'])
  const stop = { kind: 'temple', stay_min: 30 } as unknown as SharedTripStop
  expect([0, 850, 1260].map((distance_m) => sayStop({ ...stop, distance_m }))).toEqual([
    '地点 · 停留 30 分钟',
    '地点 · 停留 30 分钟 · 距上一站 850 m',
    '地点 · 停留 30 分钟 · 距上一站 1.3 km',
  ])
})

it('adds up costs by kind, and leaves one that it does not know out of each sum', () => {
  const costs = [
    { amount: 1250, category: 'food' },
    { amount: '50', category: '' },
    { amount: 999, category: 'flight' },
  ] as unknown as TripLedgerEntry[]
  expect(sumsOf(costs)).toEqual([
    { kind: 'food', yuan: 12.5 },
    { kind: 'other', yuan: 0.5 },
  ])
  expect(costs.map(kindOf)).toEqual(['food', 'other', 'other'])
})

it('has written a cost down also where the answer says no more than that, and keeps costs of a trip without its plan', async () => {
  saveSession('token', { id: 1 })
  const ledgers = [{ id: 1, amount: '1250', category: null }]
  platform.api({ 'GET /trip/plans/3': { plan: null, ledgers, ledger_total_yuan: '12.50' }, 'POST /trip/plans/3/ledgers': () => null })
  const { model } = await openModel(useCosts)
  await model.open(3)
  Object.assign(model.draft, { amount: '12.5', note: '早茶' })
  await model.add()
  expect(platform.calls('showToast').at(-1)).toMatchObject({ title: '已记下' })
  expect([model.total.value, model.draft.note, model.costs.value.map(kindOf)]).toEqual([12.5, '', ['food', 'other']])
  platform.api({ 'GET /trip/plans/3': { plan: null, days: [] } })
  await model.open(3)
  expect([model.state.value, model.refusal.value]).toEqual(['missing', '行程不存在'])
})

it('keeps the next thing that is typed while the one before is being written down', async () => {
  saveSession('token', { id: 1 })
  const [{ model: costs }, { model: things }] = [await openModel(useCosts), await openModel(useChecklist)]
  platform.api({
    'GET /trip/plans/3': { plan: { id: 3 }, ledgers: [] },
    'POST /trip/plans/3/ledgers': () => void Object.assign(costs.draft, { amount: '30', note: '地铁' }),
    'POST /trip/plans/3/checklists': () => void (things.draft.value = '雨伞'),
  })
  await costs.open(3)
  await things.open(3)
  Object.assign(costs.draft, { amount: '12.5', note: '早茶' })
  things.draft.value = '牙刷'
  const adding = costs.add()
  await Promise.all([adding, things.addDraft()])
  expect([costs.costs.value[0]?.amount, costs.draft.amount, costs.draft.note, things.draft.value]).toEqual([1250, '30', '地铁', '雨伞'])
})

it('writes the packing list for a chat', () => {
  const things = [
    { name: '雨伞', why: '有雨' },
    { name: '水杯', why: '' },
  ]
  expect(packingText(things, [things[0]!])).toBe('【行前清单】\n1. 雨伞 — 有雨\n2. 水杯\n\n不建议带：\n- 雨伞（有雨）')
  expect(packingText(things, [])).not.toContain('不建议带')
})
