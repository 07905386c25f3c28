/*
 * Plays the welfare chest and the steps of the day through the routes of a running server, and
 * checks the answers against the balances in its database. The tests share that server and its
 * clock, which moves only by `server.pass`, so each begins later than the one before. They log in
 * as different members, so that openings and balances of one don't disturb another. A passed
 * minute covers both the cooldown of 60 seconds and the 15 seconds of a video, and a passed day
 * starts the counts again.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { TASK_REFUSED } from '@/api/codes/task'
import { openServer, uploaded, type TestServer } from '../testing'
import { MINUTE } from '../time'
import { balanceOf } from '../eggs/ledger'
import { CREATOR, PLAIN_MEMBER, POTTERY_ANALYST, STUDENT } from '../samples/members'

const DAY = 24 * 60 * MINUTE
let server: TestServer
beforeAll(async () => {
  server = await openServer()
  // Here all members are somebody's: the clock acts for no shop, and everybody can win.
  server.db.run('DELETE FROM sample_member')
})
afterAll(() => server.close())

it('opens one chest free, the next ones only for a video that this member can have watched', async () => {
  const member = server.logIn()
  const status = async (who = member) => (await who.get('/welfare/chest-status')).chest
  const open = (idempotency_key: string, video: object = {}) => member.post('/welfare/chest/open', { idempotency_key, ...video })
  const before = balanceOf(server.db, PLAIN_MEMBER)

  expect(await status()).toMatchObject({ next_action: 'free', can_open: true, opened_today_count: 0 })
  const first = await open('a')
  // The key is sent twice, as by a client that missed the answer. The balance below must have
  // grown by one reward, not two.
  expect(await open('a')).toMatchObject({ opened_seq: 1, reward_integral: first.reward_integral })
  expect(balanceOf(server.db, PLAIN_MEMBER)).toBe(before + first.reward_integral)

  const { video_watch_token, next_reward, can_open } = await status()
  expect(can_open).toBe(false)
  const watched = { video_completed: true, video_watch_id: video_watch_token, video_watched_seconds: 999 }
  // No time has passed since the first opening, so the whole cooldown is left. It is checked
  // before the token, which therefore stays unused for the opening below.
  await expect(open('b', watched)).rejects.toMatchObject({ code: TASK_REFUSED.notMet, message: '还要等 60 秒' })
  server.pass(MINUTE)

  const other = server.logIn(CREATOR)
  // Keys are unique for each member, so another one can use "a" as well.
  await other.post('/welfare/chest/open', { idempotency_key: 'a' })
  const { video_watch_token: foreign } = await status(other)
  // These refusals come before a row is written, so key "b" is still free for the real opening
  // that follows.
  for (const token of ['', 'guess', foreign])
    await expect(open('b', { ...watched, video_watch_id: token })).rejects.toMatchObject({ code: TASK_REFUSED.notMet })
  expect(await open('b', watched)).toMatchObject({ opened_seq: 2, reward_integral: next_reward })
  server.pass(MINUTE)
  // The cooldown is over by now, so what refuses here is the token: it was used up by the second
  // opening.
  await expect(open('c', watched)).rejects.toMatchObject({ code: TASK_REFUSED.notMet })

  // A token that was handed out a moment ago cannot stand for a whole video.
  const fresh = { video_watch_id: (await status()).video_watch_token }
  await expect(open('c', fresh)).rejects.toMatchObject({ code: TASK_REFUSED.notMet })
})

it('ends at the limit of the day, and begins anew with the next', async () => {
  const member = server.logIn(POTTERY_ANALYST)
  const {
    chest: { daily_limit },
  } = await member.get('/welfare/chest-status')
  // The status comes first in each round because it hands out the token, which must have aged
  // before the opening.
  for (let seq = 1; seq <= daily_limit; seq++) {
    const { chest } = await member.get('/welfare/chest-status')
    server.pass(MINUTE)
    await member.post('/welfare/chest/open', { idempotency_key: `day-${seq}`, video_watch_id: chest.video_watch_token })
  }
  expect((await member.get('/welfare/chest-status')).chest).toMatchObject({ next_action: 'limit', can_open: false })
  server.pass(MINUTE)
  await expect(member.post('/welfare/chest/open', { idempotency_key: 'more' })).rejects.toMatchObject({ code: TASK_REFUSED.full })
  server.pass(DAY)
  expect((await member.get('/welfare/chest-status')).chest).toMatchObject({ next_action: 'free', can_open: true })
})

it('pays each step of a day once, by itself', async () => {
  const member = server.logIn(STUDENT)
  const ladder = async () => (await member.get('/welfare/chest-status')).ladder
  await expect(member.post('/welfare/ladder/claim', { count: 1 })).rejects.toMatchObject({ code: TASK_REFUSED.notMet })

  const before = balanceOf(server.db, STUDENT)
  await member.post('/tasks/20/claim')
  await member.post('/tasks/20/browse-report', { page_url: '/x' })
  server.pass(MINUTE)
  await member.post('/tasks/20/verify', { verify_mode: 'browse_auto' })
  // The step of one task is claimed although nobody called the claim route: finishing the task
  // paid it.
  expect(await ladder()).toMatchObject([{ count: 1, done: 1, claimed: true }, { count: 3, claimed: false }, { count: 5 }])
  expect(await member.get('/user/tasks/stats')).toMatchObject({ today_completed: 1 })

  await expect(member.post('/welfare/ladder/claim', { count: 1 })).rejects.toMatchObject({ code: TASK_REFUSED.rewardClaimed })
  // The 5 are the first step of the ladder, the 8 come with the task. The refused claim above
  // added nothing.
  expect(balanceOf(server.db, STUDENT)).toBe(before + 8 + 5)

  server.pass(DAY)
  expect(await ladder()).toMatchObject([{ done: 0, can_claim: false }, {}, {}])

  // A step goes with its task, and comes again with another one.
  const had = balanceOf(server.db, STUDENT)
  // The second round shows that a step that was taken back can be paid again on the same day, and
  // that it can be taken back again too.
  for (let i = 0; i < 2; i++) {
    const { id } = await member.post('/community/posts', { content: '桂花开了', images: [uploaded()] })
    expect(await ladder()).toMatchObject([{ done: 1, claimed: true }, {}, {}])
    expect(balanceOf(server.db, STUDENT)).toBe(had + 12 + 5)
    await member.delete(`/community/posts/${id}`)
    expect(balanceOf(server.db, STUDENT)).toBe(had)
  }
})
