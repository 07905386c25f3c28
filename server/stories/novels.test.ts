/*
 * Checks novels, which share the episode routes with the dramas, and the tickets for dramas that
 * play elsewhere. Both tests use one server opened beforehand. The first goes from the list to a
 * novel and on to single chapters, the second asks for tickets and then reports jumps with one of
 * them.
 */
import { beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { NO_SUCH_EPISODE } from '@/api/codes/episode'
import { CREATOR, PLAIN_MEMBER } from '../samples/members'
import { openServer, type TestServer } from '../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})

it('lists the chapters of a novel, and gives a text only to whom it is open', async () => {
  const { list, pagination } = await server.visitor.get('/ad/novels')
  expect([list.length, pagination.total]).toEqual([3, 3])
  const { chapters } = await server.visitor.get('/ad/novels/101')
  expect(chapters).toHaveLength(8)
  // Nobody goes on at the last free chapter who has read none.
  expect(chapters.filter(({ is_unlocked }: { is_unlocked: boolean }) => is_unlocked)).toEqual([])
  // The quotes belong to the search: they look for the JSON key, so the bare word within a text
  // would not fail the test.
  expect(JSON.stringify(chapters)).not.toContain('"content"')

  // 101003 is chapter 3 of novel 101, hence `chapters[2]` below. The `duration` of a chapter is
  // its number of characters without white space, and has to follow when a text is changed.
  const { episode } = await server.visitor.get('/ad/episodes/101003')
  expect(episode).toMatchObject({ is_unlocked: true, episode_name: '停在七点零五分' })
  expect(episode.content.replace(/\s/g, '')).toHaveLength(Number(chapters[2].duration))
  const { episode: closed } = await server.visitor.get('/ad/episodes/101004')
  expect(closed).toMatchObject({ is_unlocked: false, unlock_type: 2 })
  expect(closed.content).toBeUndefined()
})

it('gives one ticket for an episode of the channel, and marks only that one as used', async () => {
  const [member, other] = [server.logIn(PLAIN_MEMBER), server.logIn(CREATOR)]
  const wish = { drama_id: 501, wx_drama_id: '', episode_no: 7, source_channel: 'miniprogram_channel' }
  const { ticket } = await member.post('/ad/drama/ticket', wish)
  // The same wish gets the same ticket again, while another member gets one of their own.
  expect((await member.post('/ad/drama/ticket', wish)).ticket).toBe(ticket)
  expect((await other.post('/ad/drama/ticket', wish)).ticket).not.toBe(ticket)
  // Drama 501 has fewer than 43 episodes, so this number lies beyond its end.
  await expect(member.post('/ad/drama/ticket', { ...wish, episode_no: 43 })).rejects.toMatchObject({ code: NO_SUCH_EPISODE })
  await expect(server.visitor.post('/ad/drama/ticket', wish)).rejects.toMatchObject({ code: REFUSED.loginMissing })

  const jump = { drama_id: 501, ticket }
  // A ticket of somebody else is no error here: nothing is marked, and `success` says so.
  expect(await other.post('/ad/drama/jump-log', jump)).toEqual({ success: false })
  expect(await member.post('/ad/drama/jump-log', jump)).toEqual({ success: true })
  expect(await member.post('/ad/drama/jump-log', { ...jump, ticket: '' })).toEqual({ success: false })
})
