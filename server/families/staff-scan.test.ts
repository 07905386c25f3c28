/*
 * Follows one unused order code through the hands of its brand's owner, an owner who has no part
 * in that brand, and a member who owns none. The brand is handed to member 2 first, because both
 * staff routes judge by owner_id.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { openServer, type TestServer } from '../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('tells a code only to the staff of the brand it belongs to', async () => {
  // The row must be unused and in status 1, or the owner would not be told that it is available to
  // redeem.
  const { code, brand_id } = server.db.one<{ code: string; brand_id: number }>(
    "SELECT code, brand_id FROM purchase WHERE code <> '' AND used_at IS NULL AND status = 1 AND brand_id NOT IN (4, 7)",
  )!
  server.db.update('brand', brand_id, { owner_id: 2 })
  const [owner, otherOwner, guest] = [server.logIn(2), server.logIn(7), server.logIn(1)]

  expect(await owner.get('/staff/brand/me')).toMatchObject({ is_staff: true })
  expect(await owner.get(`/staff/brand/me?brand_id=${brand_id}`)).toMatchObject({ is_staff: true, permissions: ['*'] })
  expect(await otherOwner.get(`/staff/brand/me?brand_id=${brand_id}`)).toMatchObject({ is_staff: false, permissions: [] })
  expect(await owner.post('/staff/brand/scan-resolve', { code })).toMatchObject({ type: 'redeem', status: 'available', brand_id })
  // Someone who owns other brands gets an ordinary answer of type unknown, while the guest is
  // refused before the code is looked up.
  expect(await otherOwner.post('/staff/brand/scan-resolve', { code })).toMatchObject({ type: 'unknown' })
  expect(await guest.get('/staff/brand/me')).toMatchObject({ is_staff: false })
  await expect(guest.post('/staff/brand/scan-resolve', { code })).rejects.toMatchObject({ code: 403 })
})
