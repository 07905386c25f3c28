// @vitest-environment node
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR, PLAIN_MEMBER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const HIDDEN = 12
const DRAFT = 23

it('names a brand that stays unnamed nowhere, and finds nothing of it by the brand', async () => {
  const visitor = server.visitor
  expect(JSON.stringify(await visitor.get(`/daren/announcements/${HIDDEN}`))).not.toMatch(/云朵家居|brands\/yunduo|"(?:brand|merchant)_id"/)
  for (const query of ['brand_id=12', `keyword=${encodeURIComponent('云朵')}`]) {
    const { list } = await visitor.get(`/daren/announcements?per_page=50&${query}`)
    expect(list.map(({ id }: { id: number }) => id)).toEqual([11])
  }
})

it('finds announcements by the words that readers of English see', async () => {
  expect((await server.visitor.get('/daren/announcements?keyword=Postcard')).list).toMatchObject([
    { title: '给老朋友寄一张明信片，写写它' },
  ])
})

it('shows what is not published to its writer alone, who may go on with it', async () => {
  const [writer, other] = [server.logIn(PLAIN_MEMBER), server.logIn(CREATOR)]
  expect(await writer.get(`/daren/announcements/${DRAFT}`)).toMatchObject({
    is_mine: true,
    budget_status: 3,
    budget_status_text: '还没有发布',
  })
  expect((await writer.get('/daren/announcements')).list[0].id).toBe(DRAFT)
  expect((await writer.get('/daren/announcements?mine=1')).list.map(({ id }: { id: number }) => id)).toEqual([DRAFT])
  for (const call of [other.get(`/daren/announcements/${DRAFT}`), other.post(`/daren/announcements/${DRAFT}/favorite`)])
    await expect(call).rejects.toMatchObject({ code: REFUSED.notThere })
  expect(JSON.stringify(await other.get('/daren/announcements?per_page=50'))).not.toContain(`"id":${DRAFT},`)
})

it('tells members how well they fit, and keeps what they save', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  // The shop is in the member's city; without a card no platform fits.
  expect(await member.get('/daren/announcements/3')).toMatchObject({ match_score: 50, is_favorited: false })
  await member.post('/daren/announcements/3/favorite')
  expect(await member.get('/daren/announcements/3')).toMatchObject({ is_favorited: true })
  expect(await server.visitor.get('/daren/announcements/3')).not.toHaveProperty('match_score')
})
