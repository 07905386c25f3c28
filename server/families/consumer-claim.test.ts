/*
 * Follows one member through seeing, claiming and claiming again, and compares the balance with
 * the one read at the start, so the sample balance itself does not matter.
 */
import { expect, it } from 'vitest'
import { openServer } from '../testing'

it("pays for purchases made under the member's number, once", async () => {
  const server = await openServer()
  const member = server.logIn(2)
  const eggs = async () => (await member.get('/user/profile')).available_integral
  const before = await eggs()
  expect(await member.get('/consumer/claim/profile')).toMatchObject({
    found: true,
    phone_mask: '138****0002',
    claimable_points: 165,
    claimed_points: 0,
  })
  // The sum of this member's two sample rows, 120 + 45. The repeated claim grants 0.
  expect(await member.post('/consumer/claim/claim')).toEqual({ granted_points: 165 })
  expect(await member.post('/consumer/claim/claim')).toEqual({ granted_points: 0 })
  expect(await member.get('/consumer/claim/profile')).toMatchObject({ claimable_points: 0, claimed_points: 165 })
  expect(await eggs()).toBe(before + 165)
  expect(await server.logIn(1).get('/consumer/claim/profile')).toMatchObject({ found: false, claimable_points: 0 })
  await server.close()
})
