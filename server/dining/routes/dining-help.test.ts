import { expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { COUPON_REFUSED } from '@/api/codes/coupon'
import { CREATOR, POTTERY_ANALYST, STUDENT, TEA_HOUSE_OWNER } from '../../samples/members'
import { orderCombo } from '../combo-orders'
import { combosOnSale } from '../combos'
import { openServer } from '../../testing'
import { inEnglish } from '../../translation'

const visit = {
  store_id: 11,
  contact_name: '小满',
  contact_phone: '13900001111',
  platform: 'douyin',
  account_name: '小满吃茶',
  content_plan: '拍一条后院喝茶的短视频',
}

it('asks the owner about a visit, once for each phone, and staff of that shop use its code up once', async () => {
  const server = await openServer()
  const [member, other, staff] = [server.logIn(CREATOR), server.logIn(POTTERY_ANALYST), server.logIn(STUDENT)]
  const account = { account_url: 'https://example.com/a', followers: 3200, expect_date: '2026-05-09' }
  const send = () => member.post('/dining/lead/store-visit/submit', { ...visit, ...account, idempotency_key: 'a' })
  expect(await send()).toEqual(await send())
  await expect(other.post('/dining/lead/store-visit/submit', visit)).rejects.toMatchObject({ code: REFUSED.notNow })
  await expect(member.post('/dining/lead/store-visit/submit', { ...visit, contact_phone: '13900002222' })).rejects.toThrow('你在这家店')
  const late = { ...visit, contact_phone: '13900003333', expect_date: '2027-05-01' }
  await expect(other.post('/dining/lead/store-visit/submit', late)).rejects.toThrow('太远')
  // The owner decides, and so has the code.
  const [notice] = (await server.logIn(TEA_HOUSE_OWNER).get('/notifications/list')).list
  expect(notice.content).toContain('小满吃茶（抖音，3200 位粉丝，2026-05-09 来，https://example.com/a）')
  const code = /核销码 (\d+)/.exec(notice.content)![1]
  const wish = { brand_id: 7, code, action: 'scene_verify' }
  await staff.post('/staff/brand/verify', wish)
  await expect(staff.post('/staff/brand/verify', wish)).rejects.toMatchObject({ code: COUPON_REFUSED.codeOver })
  await other.post('/dining/lead/store-visit/submit', visit)
  await server.close()
})

it('takes a wish for a group meal only as a shop can use it', async () => {
  const server = await openServer()
  const member = server.logIn(CREATOR)
  const { store_id, contact_name, contact_phone } = visit
  const wish = {
    store_id,
    contact_name,
    contact_phone,
    party_size: 8,
    meal_date: '2026-05-02',
    meal_time: '18:30',
    meal_type: '晚餐',
    hall_type: '包间',
    requirement: '要靠窗',
  }
  // Its answer got lost on the way, and the page asks again.
  for (const body of [wish, wish].map((sent) => ({ ...sent, idempotency_key: 'once' })))
    expect(await member.post('/dining/lead/group-meal/submit', body)).toEqual({ id: 1 })
  const content = server.db.value<string>('SELECT content FROM notification WHERE member_id = :TEA_HOUSE_OWNER ORDER BY id DESC', {
    TEA_HOUSE_OWNER,
  })!
  expect(inEnglish(content)).toBe('May 2, 2026 18:30, 8 people. Please call 13900001111 (小满). Dinner, Private room. 要靠窗')
  for (const wrong of [
    { party_size: 5 },
    { contact_phone: '23900001111' },
    { meal_date: '2026-04-30' },
    { meal_date: '2027-06-01' },
    { store_id: 999 },
  ])
    await expect(member.post('/dining/lead/group-meal/submit', { ...wish, ...wrong })).rejects.toThrow()
  await server.close()
})

it('asks nothing of a shop that has paused, and sells none of its set meals', async () => {
  const server = await openServer()
  const member = server.logIn(CREATOR)
  server.db.run('UPDATE store SET is_paused = 1 WHERE brand_id = 7')
  await expect(member.post('/dining/lead/store-visit/submit', visit)).rejects.toMatchObject({ code: REFUSED.storeClosed })
  expect(() => orderCombo(server.db, CREATOR, 1, server.now())).toThrow('暂停营业')
  expect(combosOnSale(server.db, 7)).toEqual([])
  await server.close()
})
