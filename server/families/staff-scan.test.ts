import { afterAll, beforeAll, expect, it } from 'vitest'
import { openServer, type TestServer } from '../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('tells a code only to the staff of the brand it belongs to', async () => {
  const { code, brand_id, owner_id } = server.db.one<{ code: string; brand_id: number; owner_id: number }>(
    "SELECT p.code, p.brand_id, b.owner_id FROM purchase p JOIN brand b ON b.id = p.brand_id WHERE p.code <> '' AND p.used_at IS NULL AND p.status = 1",
  )!
  const owner = await server.logIn(owner_id)
  const otherOwner = await server.logIn((owner_id % 12) + 1)
  server.db.run('UPDATE brand SET owner_id = :owner_id WHERE owner_id = :left', { owner_id, left: ((owner_id + 1) % 12) + 1 })
  const guest = await server.logIn(((owner_id + 1) % 12) + 1)

  expect(await owner.get('/staff/brand/me')).toMatchObject({ is_staff: true })
  expect(await owner.get(`/staff/brand/me?brand_id=${brand_id}`)).toMatchObject({ is_staff: true, permissions: ['*'] })
  expect(await otherOwner.get(`/staff/brand/me?brand_id=${brand_id}`)).toMatchObject({ is_staff: false, permissions: [] })
  expect(await owner.post('/staff/brand/scan-resolve', { code })).toMatchObject({ type: 'redeem', status: 'available', brand_id })
  expect(await otherOwner.post('/staff/brand/scan-resolve', { code })).toMatchObject({ type: 'unknown' })
  expect(await guest.get('/staff/brand/me')).toMatchObject({ is_staff: false })
  await expect(guest.post('/staff/brand/scan-resolve', { code })).rejects.toMatchObject({ code: 403 })
})
