import { expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { openServer } from '../../testing'

it('wears one prop of a kind at a time, and only what the member has', async () => {
  const server = await openServer()
  const member = server.logIn()
  const hasRing = async () => (await member.get('/user/profile')).avatar_frame_unlocked
  const worn = async () =>
    (await member.get('/integral/props/my'))
      .filter((prop: { is_equipped: boolean }) => prop.is_equipped)
      .map(({ id }: { id: number }) => id)
  expect(await worn()).toEqual([43])
  await member.post('/exchanges/orders', { product_id: 42, product_source: 'integral', quantity: 1 })
  // Nobody pays again for what they have.
  await expect(member.post('/exchanges/orders', { product_id: 42, product_source: 'integral', quantity: 1 })).rejects.toThrow(
    '每人限购 1 件',
  )
  await member.post('/integral/props/41/equip')
  const seen = async () => (await server.visitor.get('/community/users/1/profile')).user.worn
  const wheat = (await seen()).frame
  await member.post('/integral/props/42/equip')
  expect([new Set(await worn()), await hasRing()]).toEqual([new Set([42, 43]), true])
  expect((await seen()).frame).not.toEqual(wheat)
  await member.post('/integral/props/42/unequip')
  expect(await hasRing()).toBe(false)
  expect(Object.keys(await seen())).toEqual(['nameplate'])
  await expect(member.post('/integral/props/46/equip')).rejects.toMatchObject({ code: REFUSED.notThere })
  expect((await member.get('/integral/props/my?prop_type=frame')).map(({ is_equipped }: { is_equipped: boolean }) => is_equipped)).toEqual([
    false,
    false,
  ])
  await server.close()
})
