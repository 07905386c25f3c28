import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { PLACE_REFUSED } from '@/api/codes/place'
import { fullStoreName } from '../brands/brands'
import {
  CREATOR,
  PLAIN_MEMBER,
  POTTERY_ANALYST,
  POTTERY_OWNER,
  TEA_HOUSE_ANALYST,
  TEA_HOUSE_MANAGER,
  TEA_HOUSE_OWNER,
} from '../samples/members'
import { openServer, type TestServer } from '../testing'
import { DAY } from '../time'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const BRIDGE = { latitude: 30.3218, longitude: 120.1379 }
const wish = {
  title: '桥头的傍晚',
  summary: '',
  content_text: '慢慢走',
  city: '杭州市',
  is_public: 1,
  mode: 'walk',
  idempotency_key: 'a',
  // Made up, but for the names.
  places: JSON.stringify([
    { name: '拱宸桥', lat: 1, lng: 1, spot_id: 77, match_score: 100 },
    { name: '没有的地方', lat: 2, lng: 2 },
  ]),
}

it('takes a handful of guides a day from one member', async () => {
  const writer = server.logIn(TEA_HOUSE_MANAGER)
  const write = (key: number) => writer.post('/guide/create', { ...wish, idempotency_key: `day-${key}` })
  for (let key = 0; key < 10; key++) await write(key)
  await expect(write(10)).rejects.toMatchObject({ message: '今天发布的攻略够多了，明天再来' })
  // The answer got lost.
  expect(await write(9)).toHaveProperty('guide_id')
  server.pass(DAY)
  await write(11)
})

it('shows a guide to all until its writer takes it down, and pays who follows it once', async () => {
  const [writer, reader] = [server.logIn(PLAIN_MEMBER), server.logIn(POTTERY_ANALYST)]
  const { guide_id } = await writer.post('/guide/create', wish)
  expect(await writer.post('/guide/create', wish)).toEqual({ guide_id })
  const guide = await reader.get(`/guide/${guide_id}`)
  expect(guide).toMatchObject({ city: '杭州', is_owner: false, checkin_reward: 8 })
  expect(guide.places).toMatchObject([
    { name: '拱宸桥', spot_id: 1, match_score: 100 },
    { name: '没有的地方', match_score: 0 },
  ])
  expect([guide.places[0].lat.toFixed(2), guide.places[1].lat]).toEqual(['30.32', undefined])

  const checkIn = (who: typeof reader, place: number, here: object = BRIDGE, id = guide_id) =>
    who.post('/guide/checkin', { guide_id: id, place_id: place, ...here })
  const eggs = () => server.db.value<number>("SELECT COUNT(*) FROM ledger WHERE source GLOB 'guide-checkin:*'")
  const [bridge, nowhere] = guide.places.map(({ id }: { id: number }) => id)
  expect(await checkIn(reader, bridge, { latitude: 30.2552, longitude: 120.1634 })).toMatchObject({ ok: false })
  expect(await checkIn(reader, nowhere)).toMatchObject({ ok: false })
  expect(await checkIn(reader, bridge)).toEqual({ ok: true, message: '获得 8 枚金蛋' })
  // The same bridge, in the guide of somebody else.
  const other = (await reader.get('/guide/1')).places.find(({ name }: { name: string }) => name === '拱宸桥')
  expect([other.checked, (await checkIn(reader, other.id, BRIDGE, 1)).ok]).toEqual([true, false])
  expect(await checkIn(writer, bridge)).toEqual({ ok: true, message: '已记下这一站' })
  expect(eggs()).toBe(1)

  const listed = async (who: typeof reader) => (await who.get('/guide/user/1')).list.length
  await reader.post('/community/users/1/block')
  expect(await listed(reader)).toBe(0)
  await expect(checkIn(reader, bridge)).rejects.toMatchObject({ code: REFUSED.notThere })
  await reader.post('/user/unblock', { user_id: PLAIN_MEMBER })
  expect(await listed(reader)).toBe(1)
  await expect(reader.post('/guide/status', { id: guide_id, status: 2 })).rejects.toMatchObject({ code: REFUSED.notThere })
  await writer.post('/guide/status', { id: guide_id, status: 2 })
  await expect(reader.get(`/guide/${guide_id}`)).rejects.toMatchObject({ code: REFUSED.notThere })
  expect([await listed(reader), await listed(writer)]).toEqual([0, 1])
  await writer.post('/guide/delete', { id: guide_id })
  await expect(writer.get(`/guide/${guide_id}`)).rejects.toMatchObject({ code: REFUSED.notThere })
  const anew = await writer.post('/guide/create', wish)
  expect(await writer.get(`/guide/${anew.guide_id}`)).toMatchObject({ title: wish.title })
})

it('leads to where a restaurant has moved since, and to none whose house is on no map', async () => {
  const [reader, owner] = [server.logIn(PLAIN_MEMBER), server.logIn(TEA_HOUSE_OWNER)]
  const places = JSON.stringify([{ name: fullStoreName(server.db, 11) }])
  const { guide_id } = await server.logIn(CREATOR).post('/guide/create', { ...wish, places, idempotency_key: 'moved' })
  const stop = async () => (await reader.get(`/guide/${guide_id}`)).places[0]
  const moveTo = (address: string) => owner.post('/staff/brand/stores/11/action', { action: 'quick_edit', address })
  await moveTo('小河直街 52 号')
  const { id, address } = await stop()
  expect(address).toBe('小河直街 52 号')
  await moveTo('小河直街 9999 号')
  expect((await stop()).lat).toBeUndefined()
  await moveTo('小河直街 52 号')
  const here = { latitude: 30.3156, longitude: 120.1352 }
  expect(await reader.post('/guide/checkin', { guide_id, place_id: id, ...here })).toMatchObject({ ok: true })
  await moveTo('小河直街 9999 号')
  expect(await stop()).toMatchObject({ checked: true })
})

it('pays for no more places a day than a long guide has', async () => {
  const [writer, reader] = [server.logIn(CREATOR), server.logIn(TEA_HOUSE_ANALYST)]
  const names = server.db.all<{ name: string }>(
    "SELECT name FROM place WHERE city = '杭州' AND kind IN ('sight', 'street') ORDER BY id LIMIT 13",
  )
  const follow = async (title: string, places: object[]) => {
    const { guide_id } = await writer.post('/guide/create', { title, city: '杭州', places: JSON.stringify(places) })
    const guide = await reader.get(`/guide/${guide_id}`)
    const messages = []
    for (const { id, lat, lng } of guide.places)
      messages.push((await reader.post('/guide/checkin', { guide_id, place_id: id, latitude: lat, longitude: lng })).message)
    return { promised: guide.checkin_reward, messages }
  }
  expect(await follow('长', names.slice(0, 12))).toEqual({ promised: 8, messages: Array(12).fill('获得 8 枚金蛋') })
  expect(await follow('短', names.slice(12))).toEqual({ promised: 0, messages: ['已记下这一站'] })
})

it('finds known places in a pasted text, in its order, and fetches no link', async () => {
  const parse = (source_value: string) =>
    server.logIn(PLAIN_MEMBER).post('/guide/parse', { source_type: 'external', source_value, city: '杭州', mode: 'walk' })
  const link = 'https://mp.weixin.qq.com/s/abc'
  expect(await parse(`周末散步\n先到湖滨公园，再去断桥 ${link}，最后回湖滨公园公共厕所`)).toMatchObject({
    title: '周末散步',
    source_url: link,
    source_platform: 'wechat',
    places: [{ name: '湖滨公园' }, { name: '断桥' }, { name: '湖滨公园公共厕所' }],
  })
  await expect(parse(link)).rejects.toMatchObject({ code: PLACE_REFUSED.nameless })
})

it('keeps a place where it is when its writer chose another city, and takes a long text as the source', async () => {
  const wish = { title: '两座城', city: '上海', source_type: 'external', source_url: '散步'.repeat(1000) }
  const places = JSON.stringify([{ name: '拱宸桥', zone_key: 'gone' }, { name: '武康大楼' }])
  const { guide_id } = await server.logIn(POTTERY_OWNER).post('/guide/create', { ...wish, places })
  const guide = await server.visitor.get(`/guide/${guide_id}`)
  expect([guide.source_url, ...guide.places.map(({ lat }: { lat: number }) => Math.floor(lat))]).toEqual(['', 30, 31])
})
