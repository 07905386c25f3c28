import { afterAll, beforeAll, expect, it } from 'vitest'
import { COUPON_REFUSED } from '@/api/codes/coupon'
import { TEA_HOUSE_MANAGER, TEA_HOUSE_OWNER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it("offers a brand's coupon once a session, and only to whom it was offered", async () => {
  const [member, other] = [await server.logIn(TEA_HOUSE_MANAGER), await server.logIn(TEA_HOUSE_OWNER)]
  const look = (fields: object, session_id = 's1') => member.post('/marketing/behavior-trigger/evaluate', { session_id, ...fields })
  expect(await look({ product_id: 4 })).toEqual({ popup: false })
  expect(await look({ product_id: 5 })).toEqual({ popup: false })
  const offer = await look({ product_id: 4 })
  expect(offer).toMatchObject({
    popup: true,
    scene_key: 'product_hesitate',
    coupon: { template_id: 4, type: 2, discount_value: 8.5, valid_days: 14 },
  })
  expect(await look({ product_id: 5 })).toEqual({ popup: false })

  const grant = (who: typeof member) => who.post('/marketing/behavior-trigger/grant', { template_id: 4 })
  await expect(grant(other)).rejects.toMatchObject({ code: COUPON_REFUSED.missing })
  expect(await grant(member)).toMatchObject({ ok: true })
  await expect(grant(member)).rejects.toMatchObject({ code: COUPON_REFUSED.held })

  await look({ search_keyword: '咖啡' }, 's2')
  expect(await look({ search_keyword: '拿铁' }, 's2')).toMatchObject({
    popup: true,
    scene_key: 'search_explore',
    coupon: { template_id: 1 },
  })
})
