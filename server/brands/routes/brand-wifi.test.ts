import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { TEA_HOUSE_ADMIN } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('gives the eggs for a Wi-Fi once for each brand, also to whoever asks twice at once', async () => {
  const member = server.logIn(TEA_HOUSE_ADMIN)
  const eggs = async () => (await member.get('/integral/account')).available_integral
  const before = await eggs()
  await Promise.all([1, 1, 7].map((brand_id) => member.post('/brand/wifi-join/claim', { brand_id })))
  expect(await eggs()).toBe(before + 20)
  expect((await member.get('/brand/wifi-join?brand_id=1')).claimed).toBe(true)
  expect((await server.visitor.get('/brand/wifi-join?brand_id=1')).claimed).toBe(false)
  expect((await member.get('/brand/wifi-join?brand_id=2')).qr_url).toBe('')
  await expect(member.post('/brand/wifi-join/claim', { brand_id: 2 })).rejects.toMatchObject({ code: REFUSED.notThere })
})
