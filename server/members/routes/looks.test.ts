import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { LOOK_REFUSED } from '@/api/codes/looks'
import { CREATOR, POTTERY_ANALYST, POTTERY_OWNER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const slots = { top: 'top', bottom: 'bottom', hat: 'hat_02', shoes: null }

it('draws a look that was handed in, and lets only its owner wear it', async () => {
  const [member, other] = [server.logIn(CREATOR), server.logIn(POTTERY_ANALYST)]
  await expect(member.post('/user/style/requests', { slots: { top: 'top', hat: 'hat' } })).rejects.toMatchObject({ code: LOOK_REFUSED })
  const { id } = await member.post('/user/style/requests', { slots })
  await expect(member.post('/user/style/requests', { slots })).rejects.toMatchObject({ code: LOOK_REFUSED })
  await expect(member.post(`/user/style/requests/${id}/use`)).rejects.toMatchObject({ code: REFUSED.applicationState })
  expect(await member.get('/user/style/requests')).toMatchObject({ list: [{ id, status: 0, is_read: 0 }], unread: 0 })

  server.pass(61_000)
  expect(await member.get('/user/style/requests')).toMatchObject({ list: [{ status: 1 }], unread: 1 })
  server.pass(61_000)
  const {
    list: [request],
  } = await member.get('/user/style/requests')
  expect(request).toMatchObject({ status: 2, render_image: '/looks/bottom-top-hat_02.png' })

  await expect(other.post(`/user/style/requests/${id}/use`)).rejects.toMatchObject({ code: REFUSED.notThere })
  await expect(other.post(`/user/style/requests/${id}/read`)).rejects.toMatchObject({ code: REFUSED.notThere })
  await member.post(`/user/style/requests/${id}/read`)
  await member.post(`/user/style/requests/${id}/use`)
  expect(await member.get('/user/style/requests')).toMatchObject({ unread: 0 })
  expect(await member.get('/user/style/looks/current')).toMatchObject({ look: { slots, render_image: request.render_image } })
  expect(await other.get('/user/style/looks/current')).toEqual({ look: null })
})

it('keeps a look of the library with its picture, and draws none of those again', async () => {
  const member = server.logIn(POTTERY_OWNER)
  const { list } = await member.get('/style/looks/library')
  expect(list).toHaveLength(32)
  const winter = list.find(({ code }: { code: string }) => code === 'winter')
  const { code, slots: worn, image_url } = winter
  const { id } = await member.post('/user/style/looks', { library_code: code })
  const { look } = await member.get('/user/style/looks/current')
  expect(look).toMatchObject({ id, slots: worn, render_image: image_url })
  // Nobody judged it, and the phone keeps the score that it knows.
  expect(look).not.toHaveProperty('score')
  expect(await member.post('/user/style/requests', { slots: worn })).toEqual({ status: 4, library_code: code, image_url })
  expect(await member.get('/user/style/requests')).toMatchObject({ list: [] })
  for (const refused of [{ library_code: 'none' }, { slots: { hat: 'top' } }, { slots: {} }])
    await expect(member.post('/user/style/looks', refused)).rejects.toThrow()
})

it('gives a saved look the picture that can become an avatar', async () => {
  const member = server.logIn(CREATOR)
  await member.post('/user/style/looks', { slots })
  const { look } = await member.get('/user/style/looks/current')
  expect(await member.put('/user/profile', { avatar: look.render_image })).toMatchObject({ avatar: '/looks/bottom-top-hat_02.png' })
})

it.each([
  ['bottom-top-hat_02.png', 200],
  ['bottom-top-hat_07.png', 404],
  ['hat-top.png', 404],
  ['..%2Fbase.png', 404],
  ['base.png', 404],
])('answers /looks/%s with %i', async (file, status) => {
  const answer = await server.app.inject(`/looks/${file}`)
  expect([answer.statusCode, answer.headers['content-type'] === 'image/png']).toEqual([status, status === 200])
})
