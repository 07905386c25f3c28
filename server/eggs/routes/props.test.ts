import { expect, it } from 'vitest'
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
  await member.post('/exchanges/orders', { product_id: 44, product_source: 'integral', quantity: 1 })
  await member.post('/integral/props/41/equip')
  await member.post('/integral/props/44/equip')
  expect([await worn(), await hasRing()]).toEqual([[44, 41], true])
  await member.post('/integral/props/41/unequip')
  expect(await hasRing()).toBe(false)
  await expect(member.post('/integral/props/42/equip')).rejects.toMatchObject({ code: 404 })
  expect((await member.get('/integral/props/my?prop_type=frame')).map(({ is_equipped }: { is_equipped: boolean }) => is_equipped)).toEqual([
    false,
  ])
  await server.close()
})
