import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { SIZE_REFUSED } from '@/api/codes/size'
import { CREATOR, POTTERY_ANALYST, POTTERY_OWNER, TEA_HOUSE_ADMIN, TEA_HOUSE_MANAGER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const body = { gender: 2, height_cm: 168, weight_kg: 58, bust_cm: 90, waist_cm: 72, hip_cm: 95 }
const feedback = (fit_result: string) => ({ product_id: 0, recommended: 'M', actual: 'M', fit_result, cut_result: '常规' })

it('keeps measures only with consent, pays once, and forgets all on request', async () => {
  const member = server.logIn(CREATOR)
  const submit = () => member.post('/size/fitguide/submit', body)
  expect(await member.get('/size/profile')).toEqual({ profiles: [], body: {}, consent: { agreed: false } })
  await expect(submit()).rejects.toMatchObject({ code: SIZE_REFUSED.consentMissing })

  await member.post('/size/fitguide/consent')
  expect(await submit()).toEqual({ reward: { points: 20 } })
  expect(await submit()).toEqual({ reward: { points: 0 } })
  expect((await member.get('/size/fitguide/config')).reward_rules).toEqual({ fitguide_points: 0 })
  expect(await member.get('/size/profile')).toMatchObject({
    profiles: [{ size_value: 'M', confidence_tier: 'B' }, { size_value: 'M' }, { size_value: 'L' }],
    body,
    consent: { agreed: true },
  })
  expect((await server.logIn(POTTERY_ANALYST).get('/size/profile')).profiles).toEqual([])

  await member.delete('/size/profile', { reason: 'user_delete' })
  expect(await member.get('/size/profile')).toEqual({ profiles: [], body: {}, consent: { agreed: false } })
  await member.post('/size/fitguide/consent')
  expect(await submit()).toEqual({ reward: { points: 0 } })

  server.pass(366 * 24 * 3600_000)
  const later = server.logIn(CREATOR)
  await expect(later.post('/size/fitguide/submit', body)).rejects.toMatchObject({ code: SIZE_REFUSED.consentMissing })
})

it('names the eggs again to whoever has not heard of them, and keeps the measures that came last', async () => {
  const member = server.logIn(TEA_HOUSE_MANAGER)
  await member.post('/size/fitguide/consent')
  const submit = (height_cm: number, idempotency_key: string) =>
    member.post('/size/fitguide/submit', { ...body, height_cm, idempotency_key }).then(({ reward }) => reward.points)
  expect([await submit(168, 'one'), await submit(170, 'two'), await submit(168, 'one')]).toEqual([20, 0, 20])
  expect((await member.get('/size/profile')).body.height_cm).toBe(168)
  expect(server.db.all("SELECT * FROM ledger WHERE title = '完成尺码向导' AND member_id = :id", { id: TEA_HOUSE_MANAGER })).toHaveLength(1)
})

it('learns from what members say about the fit, five times a day', async () => {
  const member = server.logIn(POTTERY_OWNER)
  await member.post('/size/fitguide/consent')
  await expect(member.post('/size/fitguide/feedback', feedback('合身'))).rejects.toMatchObject({ code: REFUSED.badRequest })
  await member.post('/size/fitguide/submit', body)
  for (const [fit, size, tier] of [
    ['偏大', 'S', 'B'],
    ['偏小', 'M', 'B'],
    ['合身', 'M', 'A'],
    ['偏小', 'L', 'B'],
    ['偏小', 'XL', 'B'],
  ] as const) {
    await member.post('/size/fitguide/feedback', feedback(fit))
    expect((await member.get('/size/profile')).profiles[0]).toMatchObject({ size_value: size, confidence_tier: tier })
  }
  await expect(member.post('/size/fitguide/feedback', feedback('合身'))).rejects.toMatchObject({ code: SIZE_REFUSED.feedbackLimit })
})

it.each([
  [{ height_cm: 120 }, '身高'],
  [{ waist_cm: 'wide' }, 'waist_cm'],
  [{ bust_cm: 200 }, '胸围'],
  [{ height_cm: 190, weight_kg: 35 }, '身高'],
])('refuses %j and names the measure', async (wrong, named) => {
  const member = server.logIn(TEA_HOUSE_ADMIN)
  await member.post('/size/fitguide/consent')
  await expect(member.post('/size/fitguide/submit', { ...body, ...wrong })).rejects.toMatchObject({
    message: expect.stringContaining(named),
  })
  expect((await member.get('/size/profile')).profiles).toEqual([])
})
