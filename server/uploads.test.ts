/*
 * Sends pictures to the upload endpoint and checks what is stored, shrunk, stripped or refused.
 * `send` posts a form, and the tests fetch the `path` from its answer to look at the stored bytes.
 * Hand-built films, sounds and pictures with additions go straight to `withoutTags`. One server is
 * opened for the whole run, so stored files, members and the clock carry over between tests; the
 * last one moves the clock on by 25 hours.
 */
import { readFileSync } from 'node:fs'
import { crc32 } from 'node:zlib'
import exifr from 'exifr'
import sharp, { type Sharp } from 'sharp'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { UPLOAD_REFUSED } from '@/api/codes/upload'
import { CREATOR, POTTERY_ANALYST, POTTERY_OWNER, TEA_HOUSE_ADMIN } from './samples/members'
import { tellReward } from './eggs/reward-news'
import { withoutTags } from './photo-tags'
import { openServer, type TestServer } from './testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

const PNG = readFileSync('server/static/images/avatar-default.png')
/** The same with 30,000 pixels on each side. */
const UNFOLDING = Buffer.from(PNG)
// In a PNG the width stands at byte 16 and the height at byte 20, behind the signature and the
// length and name of the first chunk. The file stays as small as it was but announces 900 million
// pixels.
UNFOLDING.writeUInt32BE(30_000, 16)
UNFOLDING.writeUInt32BE(30_000, 20)

/**
 * Without a `token`, or with `undefined` as in the table of refusals, the call makes its own
 * log-in.
 */
async function send(content: Buffer, name = 'a.png', token = server.logIn().token) {
  const form = new FormData()
  form.append('scene', 'task_proof')
  form.append('file', new Blob([new Uint8Array(content)]), name)
  // Turns the form into bytes. The boundary between its parts is chosen here, so the header and
  // the payload both have to come from this one object.
  const request = new Response(form)
  return server.app.inject({
    method: 'POST',
    url: '/api/v1/upload/image',
    headers: { authorization: `Bearer ${token}`, 'content-type': request.headers.get('content-type')! },
    payload: Buffer.from(await request.arrayBuffer()),
  })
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
  // As text, a large picture is fine and a long list is not.
  const large = Buffer.concat([PNG, Buffer.alloc(1024 * 1024)]).toString('base64')
  expect(await server.logIn().post('/upload/image', { category: 'tasks', file: large })).toMatchObject({ type: 'image' })
  // The list is about 800 KB of text, less than the 1.4 MB of the picture accepted above, so size
  // alone does not explain the refusal.
  await expect(server.logIn().post('/upload/image', { file: 'x', more: Array(400_000).fill(0) })).rejects.toMatchObject({ status: 413 })
})

it('keeps no more of a picture than phones show, and takes no small file that unfolds to a large one', async () => {
  const flat = (width: number, height: number) => sharp({ create: { width, height, channels: 3, background: '#db6747' } })
  const sizeOf = async (picture: Sharp) => {
    const { rawPayload } = await server.app.inject((await send(await picture.toBuffer())).json().data.path)
    const { width, height, orientation } = await sharp(rawPayload).metadata()
    return [width, height, orientation]
  }
  // Orientation 6 means a quarter turn, so 8000×6000 is shown as 6000×8000 and shrinks to 2000
  // wide and 8000 / 3 ≈ 2667 high. The turn is now in the pixels; a tag left behind would turn the
  // picture twice.
  expect(await sizeOf(flat(8000, 6000).withMetadata({ orientation: 6 }).jpeg())).toEqual([2000, 2667, undefined])
  expect(await sizeOf(flat(4000, 3000).png())).toEqual([2000, 1500, undefined])
  const longChat = flat(1200, 20_000).png()
  // Both sides are halved, which leaves 6 million pixels. The screenshots below start at 6.13
  // million and end at about 6.0 million, a loss of one percent on each side.
  expect(await sizeOf(longChat)).toEqual([600, 10_000, undefined])
  // A screenshot of three screens is hardly larger: its words stay as they are.
  for (const screenshot of [flat(1179, 5200).png(), flat(1179, 5200).jpeg()])
    expect(await sizeOf(screenshot)).toEqual([1167, 5145, undefined])

  const small = await flat(20, 20).jpeg({ progressive: true }).toBuffer()
  // Cuts one scan out of the file, from its start marker up to the end marker. Put in 200 times
  // below, it makes a decoder go over the picture again and again while the file stays small.
  const rounds = Array<Buffer>(200).fill(small.subarray(small.lastIndexOf(Buffer.from('ffda', 'hex')), -2))
  // 1100 frames of 2×2 pixels with three bytes each, 12 bytes a frame. Each byte differs from the
  // one 12 places before it, so no frame repeats its neighbour.
  const pictures = Buffer.from(Array.from({ length: 1100 * 12 }, (_, i) => (i * 7919) % 251))
  const moving = await sharp(pictures, { raw: { width: 2, height: 2200, channels: 3, pageHeight: 2 } })
    .webp()
    .toBuffer()
  // The first two have 36 million pixels, fewer than the plain JPEG of 48 million that passes
  // above, so the encoding counts as well as the size. The other three have few pixels but 200
  // extra scans or 1100 frames.
  const unfolding = [
    await flat(6000, 6000).webp({ lossless: true, effort: 0 }).toBuffer(),
    await flat(6000, 6000).jpeg({ progressive: true }).toBuffer(),
    Buffer.concat([small.subarray(0, -2), ...rounds, small.subarray(-2)]),
    moving,
    await sharp(moving, { animated: true }).gif().toBuffer(),
  ]
  const codes = []
  for (const picture of unfolding) codes.push((await send(picture)).json().code)
  const { tooLarge, unreadable } = UPLOAD_REFUSED
  expect(codes).toEqual([tooLarge, tooLarge, unreadable, unreadable, unreadable])
})

/**
 * PNG and MP4 write numbers with the highest byte first, so the bytes are swapped on the usual
 * machines that store the lowest first: `figures(8)` gives 00 00 00 08.
 */
const figures = (...all: number[]) => Buffer.from(Uint32Array.from(all).buffer).swap32()

it('lets small pictures move, but no large one, and no face', async () => {
  const shades = (side: number) =>
    sharp(Buffer.alloc(side * side * 6).fill(90, 0, side * side * 3), {
      raw: { width: side, height: 2 * side, channels: 3, pageHeight: side },
    })
  const movingPng = async (side: number) => {
    const png = await shades(side).png().toBuffer()
    const part = Buffer.concat([Buffer.from('acTL'), figures(2, 0)])
    // The signature and the first chunk take 33 bytes, and the announcement of two frames goes
    // behind them. Its length of 8 counts the two figures alone, while the checksum covers the
    // name too.
    return Buffer.concat([png.subarray(0, 33), figures(8), part, figures(crc32(part)), png.subarray(33)])
  }
  const member = server.logIn()
  const keep = async (picture: Buffer) => {
    const { path } = (await send(picture, 'a', member.token)).json().data
    // Fetches anew at each call, so the test can see that the file under the same path has changed
    // once it became an avatar.
    return { path, read: async () => (await server.app.inject(path)).rawPayload }
  }
  const isMoving = async (picture: Buffer) => ((await sharp(picture).metadata()).pages ?? 1) > 1 || picture.includes('acTL')
  for (const make of [movingPng, (side: number) => shades(side).gif().toBuffer(), (side: number) => shades(side).webp().toBuffer()]) {
    const sticker = await make(240)
    const { path, read } = await keep(sticker)
    expect((await read()).equals(sticker)).toBe(true)
    expect(await isMoving(sticker)).toBe(true)
    expect(await isMoving(await (await keep(await make(600))).read())).toBe(false)
    await member.put('/user/profile', { avatar: path })
    expect(await isMoving(await read())).toBe(false)
  }
})

it('leaves the news of a reward to a call that can tell of it', async () => {
  const { token } = server.logIn(POTTERY_OWNER)
  tellReward(server.db, POTTERY_OWNER, '签到', 5)
  // The answer to the upload must leave the news waiting. Were it used up here, the next call
  // would have nothing to tell.
  expect((await send(PNG, 'a.png', token)).json()).not.toHaveProperty('rewards')
  const next = await server.app.inject(server.signed('GET', '/api/v1/user/profile', undefined, token))
  expect(next.json().rewards).toContainEqual({ message: '签到', amount: 5, coin: 'eggs' })
})

/** Some kinds of files put a word before them. */
const tagsIn = ({ exif }: { exif?: Buffer }) => exif!.subarray(exif!.indexOf('Exif') ? 0 : 6)

it.each(['jpeg', 'png', 'webp'] as const)('tells nobody where a %s was taken, and keeps it upright', async (format) => {
  const photo = await sharp({ create: { width: 20, height: 40, channels: 3, background: '#db6747' } })
    .withExif({
      IFD0: { Make: 'Camera' },
      IFD3: { GPSLatitudeRef: 'N', GPSLatitude: '30/1 15/1 0/1', GPSLongitudeRef: 'E', GPSLongitude: '120/1 9/1 0/1' },
    })
    .withXmp('<x:xmpmeta xmlns:x="adobe:ns:meta/"><place>30.25</place></x:xmpmeta>')
    .withMetadata({ orientation: 6 })
    .toFormat(format)
    .toBuffer()
  const before = await sharp(photo).metadata()
  // Shows first that the photo does tell its place, or finding nothing later would prove nothing.
  // 30 degrees and 15 minutes are 30.25.
  expect([await exifr.gps(tagsIn(before)), before.xmp]).toEqual([expect.objectContaining({ latitude: 30.25 }), expect.any(Buffer)])
  const { rawPayload: storedPhoto } = await server.app.inject((await send(photo)).json().data.path)
  const { exif, xmp, orientation } = await sharp(storedPhoto).metadata()
  // A small photo is not turned, so its orientation is the one tag that has to stay; without it
  // the picture would lie on its side.
  expect([xmp, orientation, await exifr.parse(tagsIn({ exif }), { translateValues: false })]).toEqual([undefined, 6, { Orientation: 6 }])
  for (const tag of ['Camera', '30.25']) expect(storedPhoto.includes(tag)).toBe(false)
  expect((await sharp(storedPhoto).raw().toBuffer()).equals(await sharp(photo).raw().toBuffer())).toBe(true)
})

/** A box of a film: its length, its name, and what it holds. */
const box = (name: string, ...inside: Buffer[]) => {
  // The length counts the 8 bytes of the head as well: `box('ftyp', Buffer.from('isom'))` is 12
  // long.
  const head = Buffer.from(`\0\0\0\0${name}`, 'latin1')
  head.writeUInt32BE(8 + Buffer.concat(inside).length)
  return Buffer.concat([head, ...inside])
}

it('tells nothing in what a phone adds behind a photo, beside moving pictures, in a film or a sound', async () => {
  const placeTag = Buffer.from('30.25N')
  const square = sharp({ create: { width: 20, height: 20, channels: 3, background: '#db6747' } })
  const photo = await square.clone().jpeg({ progressive: true }).toBuffer()
  expect(withoutTags('jpg', Buffer.concat([photo, photo, placeTag])).equals(photo)).toBe(true)

  // Colours of a megabyte could unfold to a thousand.
  const colours = Buffer.concat([figures(1_000_000), Buffer.from('iCCP'), Buffer.alloc(1_000_004)])
  expect(withoutTags('png', Buffer.concat([PNG.subarray(0, 33), colours, PNG.subarray(33)])).equals(PNG)).toBe(true)

  const gif = await square.clone().gif().toBuffer()
  const [comment, xmp] = [
    Buffer.from([0x21, 0xfe, placeTag.length]),
    Buffer.concat([Buffer.from([0x21, 0xff, 11]), Buffer.from('XMP DataXMP')]),
  ]
  // A GIF puts a length before each block of data and a zero byte after the last one. Below, the
  // closing `;` is taken off and set again behind these additions, with one more place after it.
  const additions = [comment, placeTag, Buffer.alloc(1), xmp, Buffer.from([placeTag.length]), placeTag, Buffer.alloc(1)]
  expect(withoutTags('gif', Buffer.concat([gif.subarray(0, -1), ...additions, Buffer.from(';'), placeTag])).equals(gif)).toBe(true)

  const film = (name: string, place: Buffer) =>
    Buffer.concat([
      box('ftyp', Buffer.from('isom')),
      box('moov', box('trak', box(name, place)), box(name, place)),
      box('mdat', Buffer.from('pixels')),
    ])
  // The box keeps its length and becomes a `free` one full of zeros. Cutting it out would shift
  // `mdat`, and tables that point into the film by byte position would then miss.
  for (const name of ['udta', 'free', 'skip'])
    expect(withoutTags('mp4', film(name, placeTag)).equals(film('free', Buffer.alloc(placeTag.length)))).toBe(true)

  // Some cameras note their way in a track of its own, whose two pieces lie among the pictures.
  const track = (kind: string, ...places: number[]) => {
    // Three samples of 4, 2 and 6 bytes: the first piece holds two of them and the second holds
    // one. Both pieces are thus 6 bytes long, like the place tag, and `stco` says where each
    // begins.
    const table = [
      box('stsz', figures(0, 0, 3, 4, 2, 6)),
      box('stsc', figures(0, 2, 1, 2, 1, 2, 1, 1)),
      box('stco', figures(0, places.length, ...places)),
    ]
    return box(
      'trak',
      box('tkhd', figures(0, 0, 0, Number(kind === 'meta'))),
      box('mdia', box('hdlr', figures(0, 0), Buffer.from(kind)), box('minf', box('stbl', ...table))),
    )
  }
  const way = (kind: string) =>
    Buffer.concat([box('mdat', Buffer.from('seen30.25Nseen30.25Nseen')), box('moov', track('vide', 8, 18), track(kind, 12, 22))])
  const plainFilm = withoutTags('mp4', way('meta'))
  expect(plainFilm.toString('latin1', 8, 32)).toBe('seen\0\0\0\0\0\0seen\0\0\0\0\0\0seen')
  expect([plainFilm.includes('vide'), plainFilm.includes('meta')]).toEqual([true, false])
  // The same bytes under a sound track stay untouched, so it is the kind of the track that
  // decides.
  expect(withoutTags('mp4', way('soun')).equals(way('soun'))).toBe(true)
  // Also when its first piece lies where it counts its pieces.
  const twisted = (place: number) => Buffer.concat([box('mdat', Buffer.from('seen30.25Nseen')), box('moov', track('meta', place, 12))])
  // The count stands 12 bytes after the start of the name `stsz`, wherever the first piece is said
  // to lie. Wiping that piece overwrites the count, so the table has to be read in full before
  // anything is wiped, or the second piece would stay.
  const untwisted = withoutTags('mp4', twisted(twisted(0).indexOf('stsz') + 12))
  expect(untwisted.toString('latin1', 8, 22)).toBe('seen\0\0\0\0\0\0seen')

  // The same track in a film that was written piece by piece: a part that belongs to no track would keep it from playing.
  // One that names no place lies behind the part before.
  const part = (id: number, place: number[], ...sizes: number[]) =>
    box(
      'traf',
      box('tfhd', figures(place.length && 0x20000, id)),
      box('trun', figures(0x200 + place.length, sizes.length, ...place, ...sizes)),
    )
  const tracks = box('moov', track('vide'), track('meta'))
  for (const placed of [1, 0]) {
    const piece = (place: number) => box('moof', part(0, [place], 4), part(1, [place + 4].slice(0, placed), 2, 4))
    // `piece(0)` only measures: its length is the same for any place, and with the 8 bytes of the
    // `mdat` head added it leads to the first `seen`.
    const sent = Buffer.concat([tracks, piece(piece(0).length + 8), box('mdat', Buffer.from('seen30.25Nseen'))])
    const shown = withoutTags('mp4', sent).toString('latin1')
    expect([shown.split('traf').length, shown.slice(-14)]).toEqual([2, 'seen\0\0\0\0\0\0seen'])
  }

  const element = (name: string, ...inside: Buffer[]) =>
    Buffer.concat([Buffer.from(name, 'hex'), Buffer.from([0x80 + Buffer.concat(inside).length]), ...inside])
  const webm = (tags: Buffer) => Buffer.concat([element('1a45dfa3'), element('18538067', tags, element('1f43b675', Buffer.from('pixels')))])
  // The tags take 4 bytes of id, 1 of length and 6 of text. The filler has an id of 1 byte, so it
  // needs 3 more zeros to fill the same 11 bytes.
  expect(withoutTags('webm', webm(element('1254c367', placeTag))).equals(webm(element('ec', Buffer.alloc(placeTag.length + 3))))).toBe(true)

  const sound = Buffer.alloc(200, 0xff)
  const tagged = [Buffer.from('ID3\x04\0\0\0\0\0\x06'), placeTag, sound, Buffer.from(`TAG${placeTag.toString().padEnd(125)}`)]
  expect(withoutTags('mp3', Buffer.concat(tagged)).equals(sound)).toBe(true)
  // The size in the head counts what follows it, so it has to be written anew: 30 with the `LIST`
  // part and 16 without.
  const wav = (...parts: string[]) => Buffer.from(`RIFF${String.fromCharCode(4 + parts.join('').length)}\0\0\0WAVE${parts.join('')}`)
  expect(withoutTags('wav', wav('LIST\x06\0\0\x0030.25N', 'data\x04\0\0\0song')).equals(wav('data\x04\0\0\0song'))).toBe(true)
})

// In the third column `undefined` lets `send` log a member in, while `none` is sent as the token
// itself. The film of countless parts has 125,000 empty boxes of 8 bytes.
it.each([
  ['a page that calls itself a picture', Buffer.from('<svg onload="alert(1)"></svg>'), undefined, UPLOAD_REFUSED.unreadable],
  [
    'a photo that may tell more than can be seen here',
    Buffer.from('\0\0\0\x18ftypheic\0\0\0\0mif1heic'),
    undefined,
    UPLOAD_REFUSED.unreadable,
  ],
  ['an empty file', Buffer.alloc(0), undefined, UPLOAD_REFUSED.unreadable],
  [
    'a film of countless parts',
    Buffer.concat([box('ftyp', Buffer.from('isom')), Buffer.alloc(1_000_000, box('trak'))]),
    undefined,
    UPLOAD_REFUSED.unreadable,
  ],
  ['a huge picture', Buffer.concat([PNG, Buffer.alloc(10 * 1024 * 1024)]), undefined, UPLOAD_REFUSED.tooLarge],
  ['a small file with a huge picture', UNFOLDING, undefined, UPLOAD_REFUSED.tooLarge],
  [
    'a page behind the first bytes of a picture',
    Buffer.concat([PNG.subarray(0, 8), Buffer.from('<script>alert(1)</script>')]),
    undefined,
    UPLOAD_REFUSED.unreadable,
  ],
  ['a visitor', PNG, 'none', 401],
])('refuses %s', async (_, content, token, code) => {
  expect((await send(content, 'a.png', token)).json()).toMatchObject({ code, data: null })
})

it('takes pictures of the member and of the app, and keeps no address of another server', async () => {
  const [owner, other] = [server.logIn(CREATOR), server.logIn(POTTERY_ANALYST)]
  const { path, url } = await owner.post('/upload/image', { file: PNG.toString('base64') })
  const avatar = async (member: typeof owner, address: string) => (await member.put('/user/profile', { avatar: address })).avatar
  expect(await avatar(owner, url)).toBe(path)
  // The path is one of the app's own pictures, so the foreign host is dropped and the path kept.
  expect(await avatar(owner, 'https://elsewhere.example/static/images/avatars/avatar-02.png')).toBe('/static/images/avatars/avatar-02.png')
  expect(await avatar(owner, '')).toBe('')
  for (const [member, address] of [
    [other, path],
    [owner, 'https://elsewhere.example/me.png'],
    [owner, '/static/images/../../app.db'],
    [owner, 'javascript:alert(1)'],
  ] as const)
    await expect(avatar(member, address)).rejects.toMatchObject({ code: REFUSED.badRequest, message: '图片需要先上传' })
  for (const address of [path, '/uploads/'.repeat(10_000)])
    await expect(other.post('/user/feedback', { content: '看图', images: [address] })).rejects.toMatchObject({ code: REFUSED.badRequest })
})

it('takes only so much a day from one member, and asks before it reads', async () => {
  const headers = { authorization: `Bearer ${server.logIn(TEA_HOUSE_ADMIN).token}`, 'content-type': 'multipart/form-data; boundary=x' }
  // Announces `size` in the header but sends 5 bytes, so a refusal for size has to come from the
  // header.
  const begin = (size: number) =>
    server.app.inject({
      method: 'POST',
      url: '/api/v1/upload/image',
      headers: { ...headers, 'content-length': String(size) },
      payload: '--x--',
    })
  const codes = []
  // Six announcements of 50 MiB fit into the day and the seventh does not, so the limit lies
  // between 300 and 350 MiB. They count although none of them brings a file.
  for (let i = 0; i < 7; i++) codes.push((await begin(50 * 1024 * 1024)).json().code)
  expect(codes).toEqual([...Array(6).fill(UPLOAD_REFUSED.missing), UPLOAD_REFUSED.tooLarge])
  server.pass(25 * 3600_000)
  expect((await begin(1000)).json().code).toBe(UPLOAD_REFUSED.missing)

  // Nor does it keep countless words beside the file.
  const fields = '--x\r\ncontent-disposition: form-data; name="a"\r\n\r\n1\r\n'.repeat(100)
  const filled = await server.app.inject({ method: 'POST', url: '/api/v1/upload/image', headers, payload: `${fields}--x--` })
  expect(filled.json().code).toBe(413)
})
