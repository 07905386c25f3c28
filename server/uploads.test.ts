import { afterAll, beforeAll, expect, it } from 'vitest'
import { openServer, type TestServer } from './testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const PNG = Buffer.concat([Buffer.from('89504e470d0a1a0a', 'hex'), Buffer.alloc(40)])

function send(content: Buffer, name = 'a.png', token = server.logIn().token) {
  const form = new FormData()
  form.append('scene', 'task_proof')
  form.append('file', new Blob([new Uint8Array(content)]), name)
  return server.app.inject({ method: 'POST', url: '/api/v1/upload/image', headers: { authorization: `Bearer ${token}` }, payload: form })
}

it('keeps pictures under names of its own, and gives them back to any page', async () => {
  const { code, data } = (await send(PNG, '../../evil.html')).json()
  expect([code, data.path]).toEqual([200, expect.stringMatching(/^\/uploads\/[0-9a-f]{32}\.png$/)])
  const picture = await server.app.inject(data.path)
  expect([picture.headers['content-type'], picture.headers['access-control-allow-origin'], picture.rawPayload.equals(PNG)]).toEqual([
    'image/png',
    '*',
    true,
  ])
  expect(await server.logIn().post('/upload/image', { file: PNG.toString('base64'), category: 'tasks' })).toMatchObject({ type: 'image' })
})

it.each([
  ['a page that calls itself a picture', Buffer.from('<svg onload="alert(1)"></svg>'), undefined, 73002],
  ['an empty file', Buffer.alloc(0), undefined, 73002],
  ['a huge picture', Buffer.concat([PNG, Buffer.alloc(10 * 1024 * 1024)]), undefined, 73003],
  ['a visitor', PNG, 'none', 401],
])('refuses %s', async (_, content, token, code) => {
  expect((await send(content, 'a.png', token)).json()).toMatchObject({ code, data: null })
})
