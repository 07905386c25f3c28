/*
 * Closes two kinds of publishing in the database and expects both routes to refuse with the back
 * office's own words.
 */
import { expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { PLAIN_MEMBER } from '../samples/members'
import { openServer } from '../testing'

it('refuses what the back office has closed, with its words', async () => {
  const server = await openServer()
  // The switch for everything stays as it was, so the refusals come from the two kinds. An empty
  // notice would bring the general text instead.
  server.db.run("UPDATE ugc_config SET task_comment = 0, exchange_review = 0, notice = '今天先歇一歇'")
  const refusal = { code: REFUSED.notOpen, message: '今天先歇一歇' }
  const member = server.logIn(PLAIN_MEMBER)
  await expect(member.post('/tasks/1/comments', { content: '很有意思' })).rejects.toMatchObject(refusal)
  const review = { content: '很好用', quality: 5, service: 4, reputation: 3 }
  await expect(member.post('/exchanges/products/1/reviews', review)).rejects.toMatchObject(refusal)
  server.close()
})
