import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { LUCK_REFUSED } from '@/api/codes/luck'
import { balanceOf } from '../eggs/ledger'
import { POTTERY_ANALYST, POTTERY_OWNER, TEA_HOUSE_ADMIN, TEA_HOUSE_ANALYST, TEA_HOUSE_MANAGER } from '../samples/members'
import { openServer, type TestServer } from '../testing'
import { HOUR } from '../time'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

type Member = ReturnType<TestServer['logIn']>
const farmOf = async (member: Member) => (await member.get('/game/tasks?game_type=duck_farm')).list[0].farm
const adopt = (member: Member) => member.post('/game/play/start', { game_type: 'duck_farm', action: 'adopt' })
async function collect(member: Member, egg_count: number, key = `${Math.random()}`) {
  const { session_id } = await member.post('/game/play/start', { game_type: 'duck_farm', action: 'collect', idempotency_key: key })
  return (await member.post('/game/play/finish', { session_id, action: 'collect', egg_count, score: 100 * egg_count })).reward_points
}
const buy = (member: Member, game_type: string, entry_cost: number) => member.post('/game/play/start', { game_type, entry_cost })

it('lays by its own clock, six eggs at most, and pays each once', async () => {
  const member = server.logIn(TEA_HOUSE_ADMIN)
  expect(await adopt(member)).toMatchObject({ session_status: 'settled', entry_cost: 0 })
  server.pass(1000)
  await expect(collect(member, 100)).rejects.toMatchObject({ code: REFUSED.badRequest })

  server.pass(9 * HOUR)
  expect((await farmOf(member)).pendingSlots).toHaveLength(2)
  expect(await collect(member, 100)).toBe(0)
  const before = balanceOf(server.db, TEA_HOUSE_ADMIN)
  expect(await collect(member, 2, 'eggs')).toBe(2)
  expect(await collect(member, 2, 'eggs')).toBe(2)
  // With the step of the day's first games.
  expect(balanceOf(server.db, TEA_HOUSE_ADMIN) - before).toBeLessThan(2 + 20)
  expect((await farmOf(member)).pendingSlots).toEqual([])

  server.pass(72 * HOUR)
  const { pendingSlots } = await farmOf(member)
  expect(pendingSlots).toHaveLength(6)
  expect(await collect(member, 6)).toBe(6)
  // While the nest was full, nothing was laid for later.
  server.pass(3.9 * HOUR)
  expect((await farmOf(member)).pendingSlots).toEqual([])
})

it('pays tomorrow for eggs that the day has no room for when their answer was lost', async () => {
  const member = server.logIn(POTTERY_OWNER)
  await adopt(member)
  server.pass(9 * HOUR)
  const { session_id } = await member.post('/game/play/start', { game_type: 'duck_farm', action: 'collect' })
  const finish = () => member.post('/game/play/finish', { session_id, egg_count: 2, score: 200 })
  const other = await member.post('/game/play/start', { game_type: 'quiz' })
  server.pass(60_000)
  await member.post('/game/play/finish', { session_id: other.session_id, score: 500 })
  server.db.run('UPDATE game_round SET reward = 999 WHERE id = :session_id', other)
  await expect(finish()).rejects.toMatchObject({ code: LUCK_REFUSED.dayOver })
  server.pass(24 * HOUR)
  expect((await finish()).reward_points).toBe(2)
})

it('sells each thing once, at the price that was shown, and keeps it for every phone', async () => {
  const member = server.logIn(TEA_HOUSE_ANALYST)
  const before = balanceOf(server.db, TEA_HOUSE_ANALYST)
  await expect(buy(member, 'duck_farm_feed', 30)).rejects.toMatchObject({ message: '先领养一只小鸭' })
  await adopt(member)
  await expect(buy(member, 'duck_farm_feed', 20)).rejects.toMatchObject({ message: expect.stringContaining('价格变了') })
  expect(balanceOf(server.db, TEA_HOUSE_ANALYST)).toBe(before)

  expect(await buy(member, 'duck_farm_feed', 30)).toMatchObject({ entry_cost: 30, session_status: 'settled' })
  await expect(buy(member, 'duck_farm_feed', 30)).rejects.toMatchObject({ code: REFUSED.badRequest })
  await buy(member, 'duck_farm_golden', 60)
  expect(balanceOf(server.db, TEA_HOUSE_ANALYST)).toBe(before - 90)
  const otherPhone = server.logIn(TEA_HOUSE_ANALYST)
  expect(await farmOf(otherPhone)).toMatchObject({ adopted: true, upgrades: { feed: 1, nest: 0 }, selectedSpecies: 'golden_duck' })
  await otherPhone.post('/game/duck-farm/select', { species: 'common' })
  await expect(otherPhone.post('/game/duck-farm/select', { species: 'crown_duck' })).rejects.toMatchObject({ code: REFUSED.badRequest })
  expect(await farmOf(member)).toMatchObject({ selectedSpecies: 'common' })
  // What was bought is no game that was played, and stands among the records with its price.
  const { list } = await member.get('/game/records')
  expect(list.slice(0, 2)).toMatchObject([
    { game_name: '破壳小金鸭', cost_points: 60 },
    { game_name: '营养饲料', cost_points: 30 },
  ])
})

it('pays for feeding a friend’s duck once a day, for three farms, and tells the friend', async () => {
  const member = server.logIn(POTTERY_ANALYST)
  const feed = (farm_owner: number) => member.post('/game/duck-farm/help', { farm_owner })
  const obstacle = async (owner: number) => (await member.get(`/game/duck-farm/help?farm_owner=${owner}`)).reason_text
  await expect(feed(3)).rejects.toMatchObject({ code: REFUSED.badRequest })
  await expect(feed(6)).rejects.toMatchObject({ code: REFUSED.notThere })
  for (const id of [5, 6, 7, 8]) await adopt(server.logIn(id))
  expect(await obstacle(6)).toBe('')
  expect(await feed(6)).toEqual({ reward: 2 })
  await expect(feed(6)).rejects.toMatchObject({ message: '今天喂过它了，明天再来' })
  expect(await obstacle(6)).toBe('今天喂过它了，明天再来')
  await feed(7)
  await feed(8)
  await expect(feed(5)).rejects.toMatchObject({ message: '今天喂了三只小鸭，明天再来' })
  expect((await server.logIn(TEA_HOUSE_MANAGER).get('/notifications/list')).list[0]).toMatchObject({
    title: expect.stringMatching(/喂了你的小鸭$/),
  })
  server.pass(24 * HOUR)
  // Nobody hears of whom they have blocked.
  await server.logIn(TEA_HOUSE_MANAGER).post('/community/users/3/block')
  const { total } = await server.logIn(TEA_HOUSE_MANAGER).get('/notifications/list')
  expect(await feed(6)).toEqual({ reward: 2 })
  expect((await server.logIn(TEA_HOUSE_MANAGER).get('/notifications/list')).total).toBe(total)
})
