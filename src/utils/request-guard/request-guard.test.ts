import { createHmac } from 'node:crypto'
import { beforeEach, describe, expect, test, vi, type Mock } from 'vitest'
import { platform } from '@tests/platform'
import { hmacSha256Hex, installRequestGuard } from '.'

const KEY = 'ab'.repeat(32)
const API = 'https://api.example.com/api/v1'
const send = (options: object) => (uni.request as unknown as (options: object) => unknown)(options)
let wrapped: Mock

beforeEach(() => {
  wrapped = uni.request as unknown as Mock
  platform.storage.set('app_sign_secret', KEY)
  platform.answers('request', { statusCode: 200 })
})

test('agrees with other implementations, for long keys and all characters', () => {
  for (const key of ['k', KEY, 'x'.repeat(65)])
    expect(hmacSha256Hex(key, '金蛋 🥚')).toBe(createHmac('sha256', key).update('金蛋 🥚').digest('hex'))
})

test('installs once', () => {
  expect([installRequestGuard(), installRequestGuard()]).toEqual([true, false])
})

describe('an installed guard', () => {
  beforeEach(() => void installRequestGuard())

  test.each([
    [
      'JSON',
      { url: `${API}/tasks/apply`, method: 'post', data: { id: 5 }, header: { 'Content-Type': 'text/json' } },
      'POST',
      '/api/v1/tasks/apply',
      '{"id":5}',
    ],
    ['a text', { url: `${API}/a?b=1#c`, method: 'PUT', data: '[1]' }, 'PUT', '/api/v1/a', '[1]'],
    ['a query', { url: '/api/x?y=/z', data: { page: 1 } }, 'GET', '/api/x', ''],
    [
      'a form',
      { url: `${API}/f`, method: 'PUT', data: { a: 1 }, header: { 'content-type': 'application/x-www-form-urlencoded' } },
      'PUT',
      '/api/v1/f',
      '',
    ],
  ])('signs %s as it is sent', (_, options, method, path, body) => {
    send(options)
    const sent: { data: unknown; header: Record<string, string> } = wrapped.mock.calls[0]![0]
    expect(sent.header['X-Nonce']).toMatch(/^[\da-f]{32}$/)
    expect(sent.header['X-Sign']).toBe(
      createHmac('sha256', KEY).update([method, path, sent.header['X-Ts'], sent.header['X-Nonce'], body].join('\n')).digest('hex'),
    )
    if (body) expect(sent.data).toBe(body)
  })

  test("signs with the server's time, and sends the calls again that taught it", async () => {
    vi.useFakeTimers({ now: 0, toFake: ['Date'] })
    const date = 'Thu, 01 Jan 1970 00:10:00 GMT'
    const times: string[] = []
    platform.answers('request', ({ header }: { header: Record<string, string> }) => {
      times.push(header['X-Ts']!)
      return { statusCode: header['X-Ts'] === '600' ? 200 : 403, header: { Date: date } }
    })
    const ask = () => new Promise((success) => void send({ url: `${API}/a`, success }))
    expect(await Promise.all([ask(), ask()])).toMatchObject([{ statusCode: 200 }, { statusCode: 200 }])
    await ask()
    expect(times).toEqual(['0', '0', '600', '600', '600'])
    vi.useRealTimers()
  })

  test('leaves the pages of the server unsigned', () => {
    send({ url: 'https://api.example.com/h5web/api/brand/1' })
    expect(wrapped.mock.calls[0]![0].header).toBeUndefined()
  })

  test.each(['http://10.0.0.5/api/v1/x', 'http://localhost@evil.example/api', 'HTTP://localhost.evil.example/'])(
    'refuses %s',
    async (url) => {
      vi.useFakeTimers()
      const fail = vi.fn()
      expect(send({ url, fail })).toMatchObject({ __blocked: true })
      expect(fail).not.toHaveBeenCalled()
      vi.runAllTimers()
      expect(fail.mock.calls[0]![0].errMsg).toMatch(/^request:fail \w+ only https allowed$/)
      expect(wrapped).not.toHaveBeenCalled()
      vi.useRealTimers()
    },
  )
})
