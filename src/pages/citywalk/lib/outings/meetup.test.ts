import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { REFUSED } from '@/api/codes'
import type { MeetupRecord } from '@/api/modules/meetup'
import { cityState, locateCity } from '@/stores/city'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { balanceOf, farText, problemOf, queryOf, queueText, refusalOf } from './meetup'
import MeetupForm from './MeetupForm.vue'
import { useMeetup } from './useMeetup'

vi.mock('@/stores/city', { spy: true })

it.each([
  ['', '', 'needPeer'],
  ['30.2', ' ', 'pair'],
  ['91', '120', 'range'],
  ['0', '0', 'zero'],
  ['30.2', '120.1', ''],
])('finds what is wrong with %j, %j: %s', (lat, lng, problem) => expect(problemOf({ lat, lng })).toBe(problem))

it('says how far it is and how fair', () => {
  expect([0, 999.6, 1000].map(farText)).toEqual(['—', '1000 米', '1.0 公里'])
  expect(balanceOf({ balance_score: 84.6 })).toEqual({ score: '85 分', label: '均衡度 · 比较均衡' })
  expect([{ queue_waiting: 0 }, {}, { queue_waiting: 3, queue_est_minutes: 6 }].map(queueText)).toEqual([
    '当前无需等位',
    '',
    '等位 3 桌 · 约 6 分钟',
  ])
  const shop = { id: 1, name: '', distance_to_me_m: 0, distance_to_peer_m: 0, diff_m: 0, booking_supported: true }
  const booking = { merchant_store_id: 3, queue_enabled: true, reservation_enabled: false }
  expect(refusalOf({ ...shop, booking_supported: false, booking }, 'queue')).toBe('closed')
  expect([refusalOf({ ...shop, booking }, 'queue'), refusalOf({ ...shop, booking }, 'reservation')]).toEqual(['', 'off_reservation'])
})

it('takes a result without a middle, and says when only a login is missing', async () => {
  platform.api({ 'POST /meetup/find': { data: { zones: [{ name: '湖滨' }], shops: null, balance_score: '84.6' } } })
  const { model } = await openModel(useMeetup)
  const query = { my_lat: '30.2', my_lng: '120.1', peer_lat: '30.3', peer_lng: '120.2' }
  model.open(query)
  await flushPromises()
  expect([model.result.value, balanceOf(model.result.value!).score]).toMatchObject([{ zones: [{ name: '湖滨' }], shops: [] }, '85 分'])
  for (const [answer, words] of [
    [{}, '没有拿到测算结果，请稍后重试'],
    [fail(REFUSED.wrongCode), '请先登录后再算碰面点（登录后才会保存记录）'],
  ] as const) {
    platform.api({ 'POST /meetup/find': answer })
    model.open(query)
    await vi.waitFor(() => expect([model.result.value, model.problem.value]).toEqual([undefined, words]))
  }
})

it('takes the city in which the phone stands, also where the app has not looked yet', async () => {
  vi.mocked(locateCity).mockImplementationOnce(async () => void Object.assign(cityState.result, { city: '杭州', supported: true }))
  const { model } = await openModel(useMeetup)
  model.open({})
  expect(model.city.value).toBe('广州')
  await flushPromises()
  expect(model.city.value).toBe('杭州')
})

it('gives a friend their own side of a meetup', () => {
  const points = { me: { latitude: 1, longitude: 2 }, peer: { latitude: 3, longitude: 4 }, city: '杭州' }
  expect(queryOf(points)).toMatch('my_lat=1&my_lng=2&peer_lat=3&peer_lng=4')
  expect(queryOf(points, true)).toMatch('my_lat=3&my_lng=4&peer_lat=1&peer_lng=2')
})

it('keeps a meetup of the history when the phone answers late', async () => {
  let answer: (place: object) => void = () => {}
  platform.answers('getLocation', () => new Promise((resolve) => (answer = resolve)))
  const { model } = await openModel(useMeetup)
  void model.locate()
  await flushPromises()
  const points = { my_lat: 30.2, my_lng: 120.1, peer_lat: 30.3, peer_lng: 120.2 }
  model.again({ ...points, city: '杭州' } as MeetupRecord)
  answer({ latitude: 23.1, longitude: 113.2 })
  await flushPromises()
  expect(model.myPoint.value).toEqual({ latitude: 30.2, longitude: 120.1 })
})

it('finds a friend by a place of the walks where the server knows no other names', async () => {
  platform.api({
    'GET /citywalk/geocode': fail(404),
    'GET /citywalk/place-search': { list: [{ name: '断桥', lat: 30.26, lng: 120.15 }] },
  })
  const { model } = await openModel(useMeetup)
  model.peer.name = '断桥'
  await model.findPeer()
  expect(model.peerPoint.value).toEqual({ latitude: 30.26, longitude: 120.15 })

  // Nor among the walks: then what was said to the name itself counts.
  platform.api({ 'GET /citywalk/geocode': fail(404, '只认得杭州的地名'), 'GET /citywalk/place-search': { list: [] } })
  await model.findPeer()
  expect(platform.calls('showToast').at(-1)!.title).toBe('只认得杭州的地名')
})

it('counts what was typed while the phone still looked for its place', async () => {
  let answer: (place: object) => void = () => {}
  platform.answers('getLocation', () => new Promise((resolve) => (answer = resolve)))
  const { model } = await openModel(useMeetup)
  void model.locate()
  await flushPromises()
  model.toggleManual()
  Object.assign(model.me, { lat: '30.2', lng: '120.1' })
  answer({ latitude: 23.1, longitude: 113.2 })
  await flushPromises()
  expect([model.me.state, model.myPoint.value]).toEqual(['ok', { latitude: 30.2, longitude: 120.1 }])
})

it('says that the phone found nobody also beside a place that a link has named, until one is typed', async () => {
  platform.api({ 'POST /meetup/find': { data: { zones: [{ name: '湖滨' }] } } })
  platform.fails('getLocation', 'no signal')
  const { model } = await openModel(useMeetup)
  model.open({ my_lat: '30.2', my_lng: '120.1', peer_lat: '30.3', peer_lng: '120.2' })
  const form = mount(MeetupForm, { props: { model }, global: { stubs: { AppMap: true } } })
  await model.locate()
  await flushPromises()
  expect(form.text()).toContain('未能获取到定位')
  await form.get('input').setValue('30.25')
  expect([model.myPoint.value?.latitude, form.text()]).toEqual([30.25, expect.not.stringContaining('未能获取到定位')])
})
