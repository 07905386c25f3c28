/*
 * Drives the membership routes of a brand over a test server, from joining to a pass that has run
 * out. Both tests share the one server and its clock, and their order matters: the second asks for
 * a pass at brand 7, which the plain member joins only in the first.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { PLAIN_MEMBER, POTTERY_OWNER, TEA_HOUSE_MANAGER, TEA_HOUSE_OWNER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const eggs = async (member: { get: (path: string) => Promise<{ available_integral: number }> }) =>
  (await member.get('/integral/account')).available_integral

it('gives the gift for joining once, also to whoever asks twice at once', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const before = await eggs(member)
  // Neither request waits for the other, so this tries the ignored insert in joinBrand: 300 eggs
  // more, not 600.
  await Promise.all([1, 2].map(() => member.post('/brand/member-join', { brand_id: 7, homepage_id: 0 })))
  expect(await eggs(member)).toBe(before + 300)
  expect((await member.get('/brand/member-center?brand_id=7&homepage_id=0')).member).toMatchObject({ is_member: true, level_value: 1 })
  expect((await server.visitor.get('/brand/member-center?brand_id=7')).member.is_member).toBe(false)
})

it('shows a pass to the staff of that brand alone, and for two minutes', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  // The member has not joined brand 2, so the route refuses before it issues any code.
  await expect(member.get('/brand/member-pass?brand_id=2')).rejects.toMatchObject({ code: REFUSED.barred })
  const { code, qr_url, barcode_url, expires_in } = await member.get('/brand/member-pass?brand_id=7')
  // Both addresses are bare paths, which URL cannot parse without a base; the host is of no
  // account.
  const codes = [qr_url, barcode_url].map((url: string) => new URL(url, 'http://x').searchParams.get('code'))
  const scan = async (staff: number, code: string | null) => {
    const { type, status } = await server.logIn(staff).post('/staff/brand/scan-resolve', { code })
    return `${type} ${status}`
  }
  expect(code).toMatch(/^MB\d{8}$/)
  // MB12345678 becomes "mb 1234 5678", the way somebody might type it, and must still find the
  // pass.
  codes.push(code.toLowerCase().replace(/(\d{4})/g, ' $1'))
  for (const code of codes)
    expect([await scan(TEA_HOUSE_OWNER, code), await scan(POTTERY_OWNER, code)]).toEqual(['member_pass available', 'unknown undefined'])
  expect((await server.app.inject(barcode_url)).headers['content-type']).toBe('image/png')
  // A pass serves while ends_at is later than now, so it is over at exactly 120 seconds. Its row
  // is kept for a while longer, which is why the answer is "expired" and not "unknown".
  server.pass(expires_in * 1000)
  expect(await scan(TEA_HOUSE_MANAGER, codes[0]!)).toBe('member_pass expired')
})
