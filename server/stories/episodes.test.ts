/*
 * Sends requests to one test server to check who may see a film, how seen episodes are kept, and
 * how a part opens with eggs or with a video. The server is opened once before the tests run, so
 * rows, balances and the time moved on by `pass` carry over from one test to the next. That is why
 * balances are compared before and after a step, not with fixed sums.
 */
import { beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { TASK_REFUSED } from '@/api/codes/task'
import { CREATOR, PLAIN_MEMBER, POTTERY_ANALYST } from '../samples/members'
import { openServer, type TestServer } from '../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})

/**
 * Eggs are spent from `available_integral`, while the coins of a video land in `ad_integral`, so a
 * test must look at the right one of the two.
 */
const balance = async (member: ReturnType<TestServer['logIn']>) =>
  (await member.get('/integral/account')) as { available_integral: number; ad_integral: number }

it('shows what is inside to nobody whom it is not open to', async () => {
  const { episodes } = await server.visitor.get('/ad/dramas/1')
  expect(episodes).toHaveLength(48)
  expect(JSON.stringify(episodes)).not.toContain('.mp4')
  // An id is the story times 1000 plus the number of the part: 1005 is part 5 of drama 1, the last
  // free one, and 1006 is the first that has to be opened.
  expect((await server.visitor.get('/ad/episodes/1005')).episode).toMatchObject({
    is_unlocked: true,
    video_url: expect.stringContaining('.mp4'),
  })
  const { episode } = await server.visitor.get('/ad/episodes/1006')
  expect(episode).toMatchObject({ is_unlocked: false, unlock_type: 0, unlock_points: 5 })
  expect(JSON.stringify(episode)).not.toContain('.mp4')
  await expect(server.logIn(POTTERY_ANALYST).post('/ad/user/progress', { episode_id: 1006 })).rejects.toMatchObject({
    code: REFUSED.barred,
  })
})

it('knows on each phone which episodes a member has seen', async () => {
  // 1003 comes twice and out of order: the last report decides `last_episode_no`, while the seen
  // ones are kept once and sorted.
  for (const episode_id of [1003, 1001, 1003]) await server.logIn(POTTERY_ANALYST).post('/ad/user/progress', { episode_id })
  expect((await server.logIn(POTTERY_ANALYST).get('/ad/dramas/1')).user_progress).toEqual({ last_episode_no: 3, seen_episodes: [1, 3] })
})

it('takes eggs once, also when the answer got lost, and none where only a video opens', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const before = await balance(member)
  for (const answer of [
    await member.post('/ad/episodes/1006/unlock', { unlock_via: 'points' }),
    await member.post('/ad/episodes/1006/unlock', { unlock_via: 'points' }),
  ])
    expect(answer).toEqual({ is_unlocked: true })
  // Two requests, one price: 5 eggs are gone, not 10.
  expect((await balance(member)).available_integral).toBe(before.available_integral - 5)
  expect((await server.logIn(PLAIN_MEMBER).get('/ad/episodes/1006')).episode.video_url).toBeTruthy()
  await expect(member.post('/ad/episodes/8004/unlock', { unlock_via: 'points' })).rejects.toMatchObject({ code: REFUSED.barred })
  await expect(member.post('/ad/episodes/4004/unlock')).rejects.toMatchObject({ code: REFUSED.notClaimable })
})

it('opens an episode for one video that was seen to its end by the member who asked for it', async () => {
  const [member, other] = [server.logIn(CREATOR), server.logIn(POTTERY_ANALYST)]
  const begin = async (id: number) => (await member.post(`/ad/episodes/${id}/unlock`, { unlock_via: 'ad' })).ad_config
  const [config, second] = [await begin(8004), await begin(8005)]
  const report = { ...config, episode_id: 8004, event_type: 'video_complete', watch_duration: 30 }
  const send = (who: typeof member, fields: object = {}) => who.post('/ad/callback/conversion', { ...report, ...fields })

  // Hardly any time has passed since the video began, and it needs 15 seconds.
  await expect(send(member)).rejects.toMatchObject({ code: TASK_REFUSED.notMet })
  server.pass(15_000)
  await expect(send(other)).rejects.toMatchObject({ code: TASK_REFUSED.notMet })
  // The time is up by now, so what refuses these is the mismatch alone: a session belongs to one
  // episode, and the campaign has to be the one that was handed out.
  for (const wrong of [{ episode_id: 8005 }, { ad_session: 'none' }, { campaign_id: 9 }])
    await expect(send(member, wrong)).rejects.toMatchObject({ code: TASK_REFUSED.notMet })
  const before = await balance(member)
  // The second answer is read from the ended video with the coins noted there, so the balance
  // grows by 2 and not by 4.
  for (const answer of [await send(member), await send(member)]) expect(answer).toEqual({ episode_unlocked: true, reward_points: 2 })
  expect((await balance(member)).ad_integral).toBe(before.ad_integral + 2)

  // Two videos can't be seen at once.
  await expect(send(member, { ...second, episode_id: 8005 })).rejects.toMatchObject({ code: TASK_REFUSED.notMet })
  // Both videos began together, but the first ended at about 15 seconds, and the second counts
  // from there: it is complete at 30, not at 15.
  server.pass(15_000)
  expect(await send(member, { ...second, episode_id: 8005 })).toMatchObject({ episode_unlocked: true })
})
