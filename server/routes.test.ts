import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { Input } from './input'
import { loadFamilies } from './load-families'
import { openServer, type TestServer } from './testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

it('reads half a sign as none, wherever it was sent', async () => {
  const advice = await server.visitor.post('/trip/concierge', { text: '带爸妈去玩 3 天\ud83d', city: '杭州\ud83d' })
  expect(advice.intent.city).toBe('杭州')
})

it.each([
  [[null]],
  [[{ id: null, quantity: {} }]],
  [{ a: [] }],
  ['\0'],
  ['%'],
  [1e308],
  [-1],
  ['9'.repeat(400)],
  ['2026-99-99'],
  ['__proto__'],
])('answers every call whose fields are all %j', async (value) => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(Input.prototype, 'raw').mockReturnValue(value)
  const broken: string[] = []
  for (const [, { routes = {} }] of await loadFamilies()) {
    for (const address of Object.keys(routes)) {
      const [method = '', path = ''] = address.split(' ')
      const url = `/api/v1${path.replace(/:\w+/g, '1')}`
      for (const token of [undefined, server.logIn().token]) {
        const { statusCode } = await server.app.inject(server.signed(method, url, undefined, token))
        if (statusCode >= 500) broken.push(address)
      }
    }
  }
  expect(broken).toEqual([])
})

it.each(['/%00', '/%E0%A4%A', '/api/v1/tasks/%', '/uploads/%00', `/static/${'a'.repeat(5000)}.png`])('finds nothing at %s', async (url) => {
  const answer = await server.app.inject(url)
  expect([answer.statusCode, answer.json().message]).toEqual([404, '请求的资源不存在'])
})
