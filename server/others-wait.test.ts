/** One thread answers everybody: whatever one member sends, the others hardly wait. */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import { crc32, deflateSync } from 'node:zlib'
import sharp from 'sharp'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { UPLOAD_REFUSED } from '@/api/codes/upload'
import { PLAIN_MEMBER } from './samples/members'
import { openSent } from './sent-files'
import { storeRun, type Point } from './sport/runs'
import { openServer, type TestServer } from './testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
  // What is loaded with the first file, and printed for the first reader, isn't what others wait for.
  await send('/upload/image', PNG)
  await server.visitor.post('/citywalk/guide/hz-canal-day/pdf')
})
afterAll(() => server.close())

const MOST_MS = 300
/** A busy machine has bad moments, but none that comes with each try. */
const TRIES = 5

const PNG = Buffer.from('iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==', 'base64')
const figures = (...all: number[]) => Buffer.from(Uint32Array.from(all).buffer)

/** Signed before the clock runs: the app does that on the phone. */
function ready(path: string, body: object | string, memberId = PLAIN_MEMBER) {
  const { token } = server.logIn(memberId)
  const request = server.signed('POST', `/api/v1${path}`, body, token)
  return async () => (await server.app.inject(request)).json()
}
const send = (path: string, file: Buffer) => ready(path, { file: file.toString('base64') })()

/** How long somebody else waits meanwhile for a small answer or a picture. */
async function waitDuring(work: () => Promise<unknown>): Promise<number> {
  let [longest, isOver] = [0, false]
  let begun = performance.now()
  const done = work().finally(() => (isOver = true))
  while (!isOver) {
    await Promise.all([server.visitor.get('/user/levels'), server.app.inject('/static/images/avatar-default.png')])
    longest = Math.max(longest, performance.now() - begun)
    begun = performance.now()
  }
  await done
  return longest
}

const REPORT =
  ' 至 |，共 | 天\n得到金蛋：|（之前 | 天 |）\n花掉金蛋：|（之前 |）\n净得金蛋：|\n完成任务：|，领了 |（之前完成 |）\n下单：|（之前 '

/** A photo of 200 bytes that names its place in thirty million figures. */
const LONG_PLACE = Buffer.concat([
  Buffer.from('II*\0\x08\0\0\0\x01\0\x25\x88\x04\0', 'latin1'),
  figures(1, 26, 0),
  Buffer.from('\x04\0', 'latin1'),
  ...[1, 3].flatMap((tag) => [Buffer.from([tag, 0, 2, 0]), figures(2, 78), Buffer.from([tag + 1, 0, 5, 0]), figures(30_000_000, 80)]),
  Buffer.alloc(120, 1),
])

/** A drawing in a drawing, many times over, that begins as a picture does. */
const DRAWING = Buffer.from(
  `<PNG:svg xmlns:PNG="http://www.w3.org/2000/svg" xmlns:x="http://www.w3.org/1999/xlink" width="2000" height="2000"><!--<svg --><PNG:defs><PNG:circle id="a0" r="900"/>${Array.from(
    { length: 9 },
    (_, i) => `<PNG:g id="a${i + 1}">${`<PNG:use x:href="#a${i}"/>`.repeat(10)}</PNG:g>`,
  ).join('')}</PNG:defs><PNG:use x:href="#a9"/></PNG:svg>`,
)

const SMALLEST_FRAME = Buffer.from([0x2c, 0, 0, 0, 0, 1, 0, 1, 0, 0, 2, 2, 0x44, 1, 0])
const MOVING = Buffer.concat([
  Buffer.from('GIF89a\x01\0\x01\0\x80\0\0\0\0\0\0\0\0', 'latin1'),
  Buffer.alloc(100_000 * SMALLEST_FRAME.length, SMALLEST_FRAME),
])

/** Answered at once, but it isn't over before all of it was read. */
async function sendTinyParts(names: string) {
  const headers = { authorization: `Bearer ${server.logIn(PLAIN_MEMBER).token}`, 'content-type': `multipart/form-data; ${names}` }
  const file = '--x\r\ncontent-disposition: form-data; name="file"; filename="a.png"\r\n\r\n1'
  const payload = Buffer.concat([Buffer.from(file), Buffer.alloc(1_800_000, '\r\n--x\r\n\r\n')])
  await server.app.inject({ method: 'POST', url: '/api/v1/upload/image', headers, payload })
  await wait(MOST_MS)
}

/** Each round a step farther out than the last, so that none meets another. */
function circles(): Point[] {
  let turn = 0
  return Array.from({ length: 4000 }, () => {
    const radius = 0.0003 + turn * 0.000002
    turn += 0.00026 / radius
    return { latitude: 31.9 + radius * Math.sin(turn), longitude: 110 + radius * Math.cos(turn) }
  })
}
const zigzag = (): Point[] =>
  Array.from({ length: 4000 }, (_, i) => ({
    latitude: 30.25 + (i % 2) * 0.0012 - i * 1e-8,
    longitude: 120.1 + (i % 2) * 0.0012 + i * 1e-8,
  }))
function claimed(points: Point[]) {
  // Nobody rides twice at the same time.
  server.db.run('DELETE FROM sport_run WHERE member_id = :PLAIN_MEMBER', { PLAIN_MEMBER })
  const track_id = storeRun(server.db, PLAIN_MEMBER, { clientId: 'ride', points, seconds: 86_000 }, server.now())
  return ready('/territory/run', { track_id, sport_type: 'ride' })
}

it.each<[string, () => () => Promise<unknown>]>([
  [
    'a text that is nearly a report of ours',
    () => {
      const parts = REPORT.split('|').map((part) => `${part}1`.repeat(6))
      const description = `1${parts.join('')}`
      server.db.run('UPDATE daren_announcement SET description = :description', { description })
      const request = server.signed('GET', '/api/v1/daren/announcements')
      return () => server.app.inject({ ...request, headers: { ...request.headers, 'accept-language': 'en' } })
    },
  ],
  ['a place that claims to be long', () => () => send('/footprint/import/preview', LONG_PLACE)],
  ['a long list beside a file', () => ready('/upload/image', `[${'0,'.repeat(7_000_000)}""]`)],
  [
    'many texts of small records',
    () => {
      const records = (count: number) => JSON.stringify(Array.from({ length: count }, (_, i) => ({ [i]: {} })))
      const { token } = server.logIn(PLAIN_MEMBER)
      const requests = ['auth/phone-login', 'ride/track'].flatMap((path, i) =>
        Array.from({ length: 8 }, () => server.signed('POST', `/api/v1/${path}`, records([9500, 36_000][i]!), token)),
      )
      return () => Promise.all(requests.map((request) => server.app.inject(request)))
    },
  ],
  ['a hundred kilometres in a small garden', () => claimed(circles())],
  ['a ride that crosses itself at each step', () => claimed(zigzag())],
  ['a form of countless tiny parts', () => () => sendTinyParts('boundary=x')],
  ['a form with two names for its parts', () => () => sendTinyParts('xboundary=y; boundary=x')],
  ['drawings that pose as pictures', () => () => Promise.all([1, 2, 3, 4].map(() => send('/upload/image', DRAWING)))],
  ['a picture that moves without end', () => () => send('/upload/image', MOVING)],
  [
    'many long codes',
    () => () =>
      Promise.all(Array.from({ length: 50 }, (_, i) => server.app.inject(`/api/v1/qrcode/generate?size=1000&code=${'a'.repeat(980)}${i}`))),
  ],
  [
    'a book that many load at once',
    // Whoever asks without its content leaves all of the work to the server.
    () => () =>
      Promise.all(
        Array.from({ length: 50 }, () => server.app.inject({ method: 'HEAD', url: '/route-books/hz-canal-day/hz-canal-day.pdf' })),
      ),
  ],
])('lets nobody wait for %s', async (_, prepare) => {
  let longest = Infinity
  for (let i = 0; i < TRIES && longest > MOST_MS; i++) {
    const calm = await waitDuring(() => wait(MOST_MS))
    longest = Math.min(longest, (await waitDuring(prepare())) - calm)
  }
  expect(longest).toBeLessThan(MOST_MS)
})

it('reads the text of a member before all those of a stranger', async () => {
  const body = { phone: 'a'.repeat(5000) }
  let readCount = 0
  const texts = Array.from({ length: 40 }, async () => {
    await server.app.inject(server.signed('POST', '/api/v1/auth/phone-login', body))
    readCount++
  })
  await server.app.inject(server.signed('POST', '/api/v1/auth/phone-login', body, server.logIn(PLAIN_MEMBER).token))
  expect(readCount).toBeLessThan(texts.length)
  await Promise.all(texts)
})

it('lets no photo wait for a slip that takes long to draw', async () => {
  const path = join(mkdtempSync(join(tmpdir(), 'slip-')), 'slip.jpg')
  await sharp({ create: { width: 6000, height: 6000, channels: 3, background: '#db6747' } })
    .jpeg({ progressive: true })
    .toFile(path)
  // The reader's start is over then.
  await openSent(PLAIN_MEMBER, 'grey', 'server/static/images/avatar-default.png')
  const slip = openSent(PLAIN_MEMBER, 'grey', path).then(() => 'slip')
  expect(await Promise.race([slip, send('/upload/image', PNG).then(() => 'photo')])).toBe('photo')
  await slip
  rmSync(dirname(path), { recursive: true })
})

it('unpacks no comments of a picture: these would take longer than a file has', async () => {
  const comment = Buffer.concat([Buffer.from('\0\0\0\0zTXtk\0\0', 'latin1'), deflateSync(Buffer.alloc(50_000_000)), Buffer.alloc(4)])
  comment.writeUInt32BE(comment.length - 12, 0)
  comment.writeUInt32BE(crc32(comment.subarray(4, -4)), comment.length - 4)
  const pixels = PNG.indexOf('IDAT') - 4
  const picture = Buffer.concat([PNG.subarray(0, pixels), ...Array<Buffer>(100).fill(comment), PNG.subarray(pixels)])
  expect(await send('/upload/image', picture)).toMatchObject({ code: 200 })
})

it('gives up a file without end, and opens the next', async () => {
  let isLost = false
  const endless = () => openSent(PLAIN_MEMBER, 'place', '/dev/zero', () => (isLost = true))
  await expect(endless()).rejects.toMatchObject({ code: UPLOAD_REFUSED.unreadable, message: '这个文件打不开，请换一个' })
  expect([isLost, (await send('/upload/image', PNG)).code]).toEqual([true, 200])
})
