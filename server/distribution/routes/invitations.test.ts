import { expect, it } from 'vitest'
import { DISTRIBUTION_REFUSED } from '@/api/codes/distribution'
import { PLAIN_MEMBER, TEA_HOUSE_ADMIN, TEA_HOUSE_OWNER } from '../../samples/members'
import { openServer } from '../../testing'
import { DAY } from '../../time'

const server = await openServer()
const distributor = server.logIn(PLAIN_MEMBER)
const page = (url: string) => server.app.inject({ url, headers: { host: 'pembrik.test' } })

it('leads from outside into the app, whatever the link holds', async () => {
  expect((await page('/invite/EGG001')).body).toContain('url=/pages/home/index?invite_code=EGG001"')
  expect((await page('/s/a%22%3Eb')).body).toContain('url=/pages/home/index?sales_key=a%22%3Eb"')
})

it('knows whose code waits on a phone', async () => {
  const isKnown = async (kept_code: string) =>
    (await server.visitor.post('/distribution/track', { type: 'visit', invite_code: 'EGG002', kept_code })).is_kept_known
  expect([await isKnown('EGG001'), await isKnown('EG001')]).toEqual([true, false])
})

it('counts who came once a day without their name, and tells who joined and bought', async () => {
  const before = await distributor.get('/distribution/invite-stats')
  const come = (visitor = server.visitor) => visitor.post('/distribution/track', { type: 'visit', invite_code: 'EGG001' })
  await come(distributor)
  await come()
  await come(server.logIn(TEA_HOUSE_OWNER))
  const clicks = async () => (await distributor.get('/distribution/invite-stats')).total_clicks - before.total_clicks
  expect(await clicks()).toBe(1)
  server.pass(DAY)
  await come(server.logIn(TEA_HOUSE_OWNER))
  expect(await clicks()).toBe(2)

  const { records, ...sums } = await distributor.get('/distribution/invite-stats')
  expect(records[0]).toMatchObject({ track_type: 'click', nickname: '', avatar: '' })
  expect(records.filter(({ track_type }: { track_type: string }) => track_type === 'purchase')).toHaveLength(sums.total_purchases)
  expect(await distributor.get('/distribution/info')).toMatchObject({
    total_invites: sums.total_registers,
    total_orders: sums.total_purchases,
    total_commission: sums.total_commission,
  })
})

it('draws a poster for distributors only', async () => {
  const { poster_url } = await distributor.post('/socialShare/generatePoster', { template_id: 3 })
  const picture = await page(new URL(poster_url).pathname)
  expect([picture.headers['content-type'], picture.rawPayload.length > 20_000]).toEqual(['image/jpeg', true])
  expect((await page('/invite/EGG005/3-zh.jpg')).statusCode).toBe(404)
  await expect(distributor.post('/socialShare/generatePoster', { template_id: 7 })).rejects.toThrow()
  for (const address of ['invite-info', 'invite-stats', 'materials'])
    await expect(server.logIn(TEA_HOUSE_ADMIN).get(`/distribution/${address}`)).rejects.toMatchObject({
      code: DISTRIBUTION_REFUSED.notDistributor,
    })
  expect(await server.logIn(TEA_HOUSE_ADMIN).get('/distribution/info')).toEqual({ is_distributor: false })
})

it('hands out materials with the member’s own link, and counts how often one is passed on', async () => {
  const texts = () => distributor.get('/distribution/materials?type=text')
  const before = (await texts()).list[0].view_count
  await distributor.post('/distribution/track', { type: 'click', material_id: 7 })
  await distributor.post('/distribution/track', { type: 'click', material_id: 7 })
  const { list, types } = await texts()
  expect(types).toEqual(['image', 'poster', 'text'])
  expect(list[0]).toMatchObject({ id: 7, view_count: before + 1, content: expect.stringMatching(/\/invite\/EGG001$/) })
  await expect(distributor.post('/distribution/track', { type: 'click', material_id: 99 })).rejects.toThrow('素材')
})
