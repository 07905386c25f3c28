import { expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR, PLAIN_MEMBER, POTTERY_OWNER } from '../../samples/members'
import { openServer } from '../../testing'

it("pays for purchases made under the member's number, once", async () => {
  const server = await openServer()
  const member = server.logIn(CREATOR)
  const eggs = async () => (await member.get('/user/profile')).available_integral
  const before = await eggs()
  expect(await member.get('/consumer/claim/profile')).toMatchObject({
    found: true,
    phone_mask: '138****0002',
    claimable_points: 165,
    claimed_points: 0,
  })
  const answers = await Promise.all([1, 2].map(() => member.post('/consumer/claim/claim')))
  expect(answers).toEqual([
    { granted_points: 165, claim_gift_points: 20 },
    { granted_points: 0, claim_gift_points: 0 },
  ])
  expect(await member.get('/consumer/claim/profile')).toMatchObject({ claimable_points: 0, claimed_points: 185 })
  expect(await eggs()).toBe(before + 185)
  expect(await server.logIn(PLAIN_MEMBER).get('/consumer/claim/profile')).toMatchObject({ found: false, claimable_points: 0 })
  await server.close()
})

it('keeps the sizes that a member names, for one reward, and only with consent', async () => {
  const server = await openServer()
  const [member, stranger] = [server.logIn(PLAIN_MEMBER), server.logIn(POTTERY_OWNER)]
  const { rows } = await member.get('/consumer/size-assistant')
  // A tea house asks for none; one of the other's shirts comes in four.
  const asks = [7, 12].map(async (id) => (await member.get(`/consumer/size-assistant?brand_id=${id}`)).sells_sizes)
  expect(await Promise.all(asks)).toEqual([false, true])
  const shoes = rows.find(({ category_l2 }: { category_l2: string }) => category_l2 === '鞋子')
  const items = [{ ...shoes, size_value: '38', action: 'add' }]
  expect(await member.post('/consumer/size-assistant/save', { items })).toEqual({ applied_count: 1, reward: { granted: true, points: 10 } })
  expect(await member.post('/consumer/size-assistant/save', { items })).toEqual({ applied_count: 0, reward: { granted: false, points: 0 } })
  expect((await member.get('/consumer/size-assistant')).rows).toContainEqual({ ...shoes, size_value: '38' })
  expect((await stranger.get('/consumer/size-assistant')).rows).toEqual([])
  await expect(stranger.post('/consumer/size-assistant/save', { items })).rejects.toThrow()
  await expect(member.post('/consumer/size-assistant/save', { items: [{ ...shoes, size_value: '99' }] })).rejects.toMatchObject({
    code: REFUSED.badRequest,
  })
  await server.close()
})
