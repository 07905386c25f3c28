import { afterAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR } from '../../samples/members'
import { openServer } from '../../testing'

const server = await openServer()
afterAll(server.close)

it('changes only what is sent of an address', async () => {
  const member = server.logIn()
  const [usual, office] = (await member.get('/user/addresses')).list
  const saved = await member.put(`/user/addresses/${office.id}`, { phone: '13900000000' })
  expect(saved).toEqual({ ...office, phone: '13900000000' })
  expect(await member.put(`/user/addresses/${office.id}`, { province: '广东省', city: '东莞市', district: '' })).toMatchObject({
    city: '东莞市',
    district: '',
    detail: office.detail,
  })
  await expect(member.put(`/user/addresses/${office.id}`, { consignee: ' ' })).rejects.toMatchObject({ code: REFUSED.badEntry })

  const draft = { ...office, idempotency_key: 'own' }
  expect(await member.post('/user/addresses', draft)).toEqual(await member.post('/user/addresses', draft))
  expect((await member.get('/user/addresses')).list).toHaveLength(3)
  // Deleted meanwhile, it is saved anew.
  for (let times = 0; times < 2; times++) {
    const { id } = await member.post('/user/addresses', draft)
    expect((await member.get('/user/addresses')).list).toHaveLength(3)
    await member.delete(`/user/addresses/${id}`)
  }

  await expect(server.logIn(CREATOR).put(`/user/addresses/${usual.id}`, { phone: '1' })).rejects.toMatchObject({
    code: REFUSED.addressMissing,
  })
})

it('marks the address to which parcels go once the usual one is deleted, or no longer wanted as such', async () => {
  const member = server.logIn(CREATOR)
  const addresses = async () => (await member.get('/user/addresses')).list
  const [usual] = await addresses()
  const switchOff = (id: number) => member.put(`/user/addresses/${id}`, { is_default: false })
  expect(await switchOff(usual.id)).toMatchObject({ is_default: 1 })
  const { id } = await member.post('/user/addresses', { ...usual, is_default: 0 })
  expect(await switchOff(usual.id)).toMatchObject({ is_default: 0 })
  expect(await addresses()).toMatchObject([{ id, is_default: 1 }, { is_default: 0 }])
  expect(await switchOff(id)).toMatchObject({ is_default: 0 })
  expect(await member.get('/user/addresses/default')).toMatchObject({ id: usual.id, is_default: 1 })
  await member.delete(`/user/addresses/${usual.id}`)
  expect(await addresses()).toMatchObject([{ id, is_default: 1 }])
})
