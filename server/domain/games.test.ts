/*
 * Plays rounds and opens chests through the server's own requests, then compares the answers with
 * the ledger. One server and one clock, moved by hand with `server.pass`, serve all the tests, so
 * rounds, eggs and passed time carry over from one to the next. Each test therefore plays as a
 * member of its own and measures against a balance read beforehand.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { openServer, type TestServer } from '../testing'
import { balanceOf } from './ledger'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

it('settles a round once, by its own clock and rule', async () => {
  const member = server.logIn()
  const before = balanceOf(server.db, 1)
  const start = () => member.post('/game/play/start', { game_type: 'water_sort', idempotency_key: 'a' })
  const { session_id } = await start()
  expect(await start()).toMatchObject({ session_id, reward_rule: { mode: 'score' } })

  server.pass(5_000)
  // 90,000 points would bring 1,800 eggs and the round's cap allows 24, but only 5 seconds have
  // passed on the server, so 5 are paid. The 600 seconds claimed here change nothing.
  const finish = () => member.post('/game/play/finish', { session_id, score: 90_000, duration_seconds: 600 })
  // A round is looked up together with its member, so somebody else's id counts as not found.
  await expect(server.logIn(2).post('/game/play/finish', { session_id, score: 1 })).rejects.toMatchObject({ code: 404 })
  const results = await Promise.allSettled([finish(), finish()])
  // Which of the two requests comes first is left open, hence the sorting.
  expect(results.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected'])
  expect(balanceOf(server.db, 1)).toBe(before + 5)
  await expect(member.post('/game/play/start', { game_type: 'no_such_game' })).rejects.toMatchObject({ code: 404 })
})

it('pays a second once, however many rounds were open in it', async () => {
  const member = server.logIn(10)
  const open = await Promise.all([1, 2, 3].map(() => member.post('/game/play/start', { game_type: 'quiz' })))
  // The first round to finish takes all 8 seconds. The other two count from that finish and have 0
  // seconds left, whatever their score.
  server.pass(8_000)
  const rewards = []
  for (const { session_id } of open)
    rewards.push((await member.post('/game/play/finish', { session_id, score: Number.MAX_VALUE })).reward_points)
  expect(rewards).toEqual([8, 0, 0])
  const { my_score } = await member.get('/game/leaderboard')
  expect(my_score).toBeGreaterThan(0)
})

it('lets members play on for fun when the day has no eggs left', async () => {
  const member = server.logIn(12)
  // Ten is the highest daily limit on the ladder, so this exhausts it at whatever level the member
  // stands. Time must pass in each round, as one that earns nothing does not count towards the
  // limit.
  for (let i = 0; i < 10; i++) {
    const { session_id } = await member.post('/game/play/start', { game_type: 'quiz' })
    server.pass(2_000)
    await member.post('/game/play/finish', { session_id, score: 100 })
  }
  const { session_id, reward_rule } = await member.post('/game/play/start', { game_type: 'quiz' })
  expect(reward_rule).toMatchObject({ mode: 'none' })
  server.pass(60_000)
  expect(await member.post('/game/play/finish', { session_id, score: 5000 })).toMatchObject({ reward_points: 0, score: 5000 })
})

it('opens a chest once for one key, and further ones for a watched video alone', async () => {
  const member = server.logIn(3)
  const before = balanceOf(server.db, 3)
  const open = (key: string, video_watch_id?: string) =>
    member.post('/welfare/chest/open', { idempotency_key: key, video_completed: true, video_watched_seconds: 99, video_watch_id })
  const [first, again] = await Promise.all([open('k1'), open('k1')])
  // Both answers tell of the same opening, and the balance below grows by one reward, not two.
  expect(again).toEqual(first)
  expect(balanceOf(server.db, 3)).toBe(before + first.reward_integral)
  await expect(open('k2')).rejects.toMatchObject({ code: 40006 })

  server.pass(61_000)
  const { chest } = await member.get('/welfare/chest-status')
  // The 99 watched seconds in the request are not enough: the token has only just been handed out.
  // After 15 more seconds the same token opens the chest.
  await expect(open('k2', chest.video_watch_token)).rejects.toMatchObject({ message: '完整看完视频才能打开' })
  server.pass(15_000)
  await expect(open('k2', 'made-up')).rejects.toMatchObject({ code: 40006 })
  expect(await open('k2', chest.video_watch_token)).toMatchObject({ opened_seq: 2 })
  server.pass(61_000)
  // The token was used up by `k2` and opens nothing under another key.
  await expect(open('k3', chest.video_watch_token)).rejects.toMatchObject({ code: 40006 })
})
