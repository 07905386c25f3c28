/*
 * Votes and comments on sample polls through the routes, and reads the results back as a member
 * and as a visitor. The first test also watches the egg balance, since an answer is paid for once.
 * The second shows that a poll, though stored as a post, stays out of the feed while comments
 * still work on it.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import type { VoteRecord } from '@/api/modules/community'
import { NEWCOMER, POTTERY_ANALYST } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

/**
 * Reads as a visitor unless a member is passed; the tab of joined polls depends on who reads.
 */
const list = async (tab: string, reader: Pick<TestServer['visitor'], 'get'> = server.visitor): Promise<VoteRecord[]> =>
  (await reader.get(`/votes?tab=${tab}&pageSize=50`)).list

it('takes one answer of each member, while the poll runs, and pays for it', async () => {
  const member = server.logIn(NEWCOMER)
  const eggs = async () => (await member.get('/integral/account')).available_integral
  // Hands a refusal back as a value, so one helper serves both accepted and refused votes.
  const vote = (poll: VoteRecord, option_id: VoteRecord['options'][number]['id']) =>
    member.post(`/vote/${poll.id}/submit`, { option_id }).catch((error: unknown) => error)
  // Two running polls are needed: the second lends an option that doesn't belong to the first.
  const [poll, other] = await list('new')
  const [ended] = await list('ended')
  const [first, second] = poll!.options
  const before = await eggs()

  expect(await vote(ended!, ended!.options[0]!.id)).toMatchObject({ code: REFUSED.badRequest, message: '投票已经结束了' })
  expect(await vote(poll!, other!.options[0]!.id)).toMatchObject({ code: REFUSED.badRequest })
  const answer = await vote(poll!, first!.id)
  expect(answer).toMatchObject({ my_option_id: first!.id, total_votes: poll!.total_votes + 1 })
  // The confirmation may have got lost: the same answer again is no second vote.
  expect(await vote(poll!, first!.id)).toEqual(answer)
  // Another option is refused, where repeating the first one was fine.
  expect(await vote(poll!, second!.id)).toMatchObject({ code: REFUSED.badRequest, message: '你已经投过票了' })
  // Five eggs once, though the same answer was sent twice.
  expect(await eggs()).toBe(before + 5)

  expect((await list('joined', member)).map(({ id }) => id)).toEqual([poll!.id])
  // A visitor has answered nothing, so this tab is empty rather than refused.
  expect(await list('joined')).toEqual([])
  await expect(server.visitor.post(`/vote/${other!.id}/submit`, { option_id: 1 })).rejects.toMatchObject({ code: REFUSED.loginMissing })
})

it('lists a poll in no feed, and keeps its own comments under it', async () => {
  const [poll] = await list('new')
  const feed = (await server.visitor.get('/content/list?per_page=100')).list as { id: number }[]
  expect(feed.map(({ id }) => id)).not.toContain(poll!.id)
  await server.logIn(POTTERY_ANALYST).post('/community/comment', { id: poll!.id, content: '当然是茶' })
  // The count in the list goes up, so the comment went to the poll by its post id.
  expect((await list('new'))[0]).toMatchObject({ id: poll!.id, comment_count: 1 })
})
