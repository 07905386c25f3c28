import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

it('draws a code in the size that was asked for, and says when it would hold too much', async () => {
  const ask = (code: string) => server.app.inject(`/api/v1/qrcode/generate?size=200&code=${encodeURIComponent(code)}`)
  const picture = await ask('530000000001')
  expect([picture.headers['content-type'], picture.rawPayload.readUInt32BE(16)]).toEqual(['image/png', 200])
  expect((await ask('蛋'.repeat(1000))).json()).toMatchObject({ code: REFUSED.badRequest, message: '二维码内容过长' })
})
