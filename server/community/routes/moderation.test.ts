/*
 * Runs reported posts and comments through the moderators' routes on a server with sample data,
 * checking after each step who can still see what. One server serves both tests, and within a test
 * each step builds on the state left by the one before, so the order can't be changed. The first
 * test follows a post from report to rejection and deletion by its author. The second follows a
 * comment through approval, a new complaint and rejection. Notices are checked along the way,
 * because a rejection has to take some of them back.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import type { CommunityReviewRecord, ReviewStatus } from '@/api/modules/community'
import { CREATOR, PLAIN_MEMBER, POTTERY_OWNER, TEA_HOUSE_ADMIN, TEA_HOUSE_MANAGER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('lets moderators decide once on what was reported, and tells the author why', async () => {
  const moderator = server.logIn(PLAIN_MEMBER)
  // Sends the status each time, so the default of the route is not what is tested here.
  const list = async (status: ReviewStatus): Promise<CommunityReviewRecord[]> =>
    (await moderator.get(`/community/review-list?status=${status}`)).list
  // Both reading the list and deciding are closed to a member who is no moderator.
  await expect(server.logIn(CREATOR).get('/community/review-list')).rejects.toMatchObject({ code: REFUSED.notAllowed })
  await expect(server.logIn(CREATOR).post('/community/review/approve', { id: 1 })).rejects.toMatchObject({ code: REFUSED.notAllowed })

  const author = server.logIn(POTTERY_OWNER)
  const { id } = await author.post('/community/posts', { content: '快来买' })
  const decide = (act: 'approve' | 'reject', reason = '') => moderator.post(`/community/review/${act}`, { id, reason })
  // Nobody has reported the post yet, so it isn't pending and there is nothing to decide.
  await expect(decide('reject')).rejects.toMatchObject({ code: REFUSED.conflict })

  // Looks as a visitor without login, who has no rights of an author or moderator.
  const seen = async () => (await server.visitor.get('/content/list?per_page=100')).list.some((post: { id: number }) => post.id === id)
  await server.logIn(TEA_HOUSE_ADMIN).post(`/community/contents/${id}/report`, { reason: '垃圾广告', content_type: 'post' })
  // Pending entries come oldest first, so the newest post is last. This holds only while all that
  // is pending fits on the first page.
  expect((await list('pending')).at(-1)).toMatchObject({ id, author_name: '木木', status: 'pending', status_text: '待审核' })
  // A report alone hides nothing; the post stays up until a moderator rejects it.
  expect(await seen()).toBe(true)

  // Two answers are set up under the post: one to the guest's comment, whose notice must vanish
  // with the post, and one to the author's own comment, whose notice must stay.
  const guest = server.logIn(TEA_HOUSE_ADMIN)
  const { id: parent_id } = await guest.post('/community/comment', { feed_id: id, content: '多少钱' })
  await server.logIn(TEA_HOUSE_MANAGER).post('/community/comment', { feed_id: id, content: '别买', parent_id })
  const isAnswered = async () => (await guest.get('/notifications/list')).list.some((row: { content: string }) => row.content === '别买')
  expect(await isAnswered()).toBe(true)
  const { id: answered } = await author.post('/community/comment', { feed_id: id, content: '包邮' })
  await guest.post('/community/comment', { feed_id: id, content: '包到哪里', parent_id: answered })

  const ownPost = (await moderator.post('/community/posts', { content: '我自己的' })).id
  await server.logIn(TEA_HOUSE_ADMIN).post(`/community/contents/${ownPost}/report`, { reason: '垃圾广告', content_type: 'post' })
  // The post is pending, so this refusal can only come from the rule against deciding on one's own
  // words.
  await expect(moderator.post('/community/review/approve', { id: ownPost })).rejects.toMatchObject({ code: REFUSED.badEntry })

  await decide('reject', '是广告')
  // Where the post can't be opened, its answers are no news.
  expect([await seen(), await isAnswered()]).toEqual([false, false])
  // Decided entries come newest first, so here the same post is at the front.
  expect((await list('rejected'))[0]).toMatchObject({ id })
  // Its author still reads them there.
  const ownNews = (await author.get('/notifications/list')).list.map((row: { content: string }) => row.content)
  // The newest notice is the rejection, made of the start of the post and the moderator's reason.
  // The guest's answer right below it shows that the author kept theirs.
  expect(ownNews.slice(0, 2)).toEqual(['「快来买」：是广告', '包到哪里'])
  // A decision is final for this report: the post is rejected now, no longer pending.
  await expect(decide('approve')).rejects.toMatchObject({ code: REFUSED.conflict })

  // Its author can still read, copy and delete it.
  await expect(server.logIn(TEA_HOUSE_ADMIN).get(`/content/detail?content_id=${id}`)).rejects.toMatchObject({ code: REFUSED.notThere })
  expect(await author.get(`/content/detail?content_id=${id}`)).toMatchObject({ content: '快来买', is_rejected: true })
  expect((await author.get('/user/content')).list[0]).toMatchObject({ id, is_rejected: true })
  await author.delete(`/community/posts/${id}`)
  // Once deleted, the post is gone for its author too, who could still open it after the
  // rejection.
  await expect(author.get(`/content/detail?content_id=${id}`)).rejects.toMatchObject({ code: REFUSED.notThere })
})

it('brings a comment before the moderators too, and again when somebody else complains after it was approved', async () => {
  const [moderator, author] = [server.logIn(PLAIN_MEMBER), server.logIn(POTTERY_OWNER)]
  const { id } = await author.post('/community/comment', { feed_id: 1, content: '加我<微信>' })
  const report = (memberId: number) =>
    server.logIn(memberId).post(`/community/contents/${id}/report`, { reason: '垃圾广告', content_type: 'comment' })
  // Posts and comments share one list and may have equal numbers, so the comment is looked up
  // under its prefixed id.
  const waiting = async () =>
    (await moderator.get('/community/review-list')).list.find((row: CommunityReviewRecord) => row.id === `comment-${id}`)
  const decide = (act: 'approve' | 'reject') => moderator.post(`/community/review/${act}`, { id: `comment-${id}`, reason: '' })
  const seen = async () => (await server.visitor.get('/community/posts/1/comments')).list.some((row: { id: number }) => row.id === id)

  await report(TEA_HOUSE_ADMIN)
  // The angle brackets come back escaped, so the text can't act as markup in the moderators' list.
  expect(await waiting()).toMatchObject({ author_name: '木木', content: '加我&lt;微信&gt;', status_text: '评论待审核' })
  await decide('approve')
  // The same member complaining a second time doesn't reopen what was approved; the complaint of
  // another member two lines on does.
  await report(TEA_HOUSE_ADMIN)
  expect(await waiting()).toBeUndefined()
  await report(TEA_HOUSE_MANAGER)
  // Waiting once more, and still visible to readers meanwhile.
  expect([!!(await waiting()), await seen()]).toEqual([true, true])
  // Matches the word alone, so the check doesn't depend on how the brackets around it are written
  // in the notice.
  const isTold = async () =>
    (await server.logIn(CREATOR).get('/notifications/list')).list.some((row: { content: string }) => /微信/.test(row.content))
  expect(await isTold()).toBe(true)
  // An answer to the comment, added so that its author has a notice about it when the comment is
  // rejected.
  await server.logIn(TEA_HOUSE_ADMIN).post('/community/comment', { feed_id: 1, content: '骗子', parent_id: id })
  await decide('reject')
  expect([await seen(), await isTold()]).toEqual([false, false])
  const ownNews = (await author.get('/notifications/list')).list
  expect(ownNews[0]).toMatchObject({ title: '你的评论没有通过审核' })
  // Searches the whole list as text, so the answer may not turn up in any field. Unlike with a
  // rejected post, the author loses the notices of answers here.
  expect(JSON.stringify(ownNews)).not.toContain('骗子')
  await expect(decide('approve')).rejects.toMatchObject({ code: REFUSED.conflict })
})
