/**
 * Opens what members sent: nothing else does. It runs in a process of its own, since a file may say anything about itself, and
 * ends when one takes too much memory. `sent-files.ts` starts it, and ends it when one takes too long.
 */
import { readFile, writeFile } from 'node:fs/promises'
import { Worker } from 'node:worker_threads'
import sharp from 'sharp'
import { UPLOAD_REFUSED } from '@/api/codes/upload'
import { withoutTags } from './photo-tags'
import { Refusal, refuse } from './refusal'
import type { StoredFile } from './uploads'

const MB = 1024 * 1024
const MOST_MEMORY = 800 * MB
const PICTURE_LIMIT = 10 * MB
/** Photos as phones take them shrink while they are read. All others, such as a picture of a long chat, unfold whole, of however few bytes. */
const MOST_PIXELS = { photo: 100_000_000, other: 32_000_000 }
/** More than a phone shows. Lists and avatars hold a picture as it lies here, and unfold each of them. */
const SHOWN_PIXELS = 6_000_000
/** What moves is drawn anew many times a second by whoever sees it: a larger one stands still. */
const MOVING_PIXELS = 500 * 500

const ascii = (content: Buffer, from: number, to: number) => content.toString('latin1', from, to)

/** What a file is says its content: the name and the type that came with it prove nothing. */
const KINDS: [extension: string, type: StoredFile['type'], test: (content: Buffer) => boolean][] = [
  ['png', 'image', (content) => ascii(content, 0, 8) === '\x89PNG\r\n\x1a\n'],
  ['jpg', 'image', (content) => content[0] === 0xff && content[1] === 0xd8 && content[2] === 0xff],
  ['gif', 'image', (content) => ascii(content, 0, 4) === 'GIF8'],
  ['webp', 'image', (content) => ascii(content, 0, 4) === 'RIFF' && ascii(content, 8, 12) === 'WEBP'],
  ['m4a', 'audio', (content) => ascii(content, 4, 11) === 'ftypM4A'],
  ['mp4', 'video', (content) => ascii(content, 4, 8) === 'ftyp'],
  ['webm', 'video', (content) => content.readUInt32BE(0) === 0x1a45dfa3],
  ['wav', 'audio', (content) => ascii(content, 0, 4) === 'RIFF' && ascii(content, 8, 12) === 'WAVE'],
  ['mp3', 'audio', (content) => ascii(content, 0, 3) === 'ID3' || (content[0] === 0xff && (content[1]! & 0xe6) === 0xe2)],
  ['aac', 'audio', (content) => content[0] === 0xff && (content[1]! & 0xf6) === 0xf0],
  ['ogg', 'audio', (content) => ascii(content, 0, 4) === 'OggS'],
  ['amr', 'audio', (content) => ascii(content, 0, 5) === '#!AMR'],
  ['pdf', 'document', (content) => ascii(content, 0, 5) === '%PDF-'],
]

/** Pictures of these kinds cannot be read here, so nobody knows what else they tell. */
const isClosed = (content: Buffer) => /^ftyp(he[iv]|mi[af]|msf1|avi[fs])/.test(ascii(content, 4, 12))

// Drawings and papers can pose as pictures, and ask for anything.
sharp.block({ operation: ['VipsForeignLoad'] })
sharp.unblock({ operation: ['Png', 'Jpeg', 'Nsgif', 'Webp'].map((kind) => `VipsForeignLoad${kind}`) })
const spoilt = () => refuse(UPLOAD_REFUSED.unreadable, '图片已损坏，请换一张')

async function measure(picture: Buffer) {
  const { width, height, format, isProgressive, pages = 1 } = await sharp(picture, { limitInputPixels: false }).metadata().catch(spoilt)
  const isPhoto = format === 'jpeg' && !isProgressive
  const pixels = width * height
  if (pixels > MOST_PIXELS[isPhoto ? 'photo' : 'other']) refuse(UPLOAD_REFUSED.tooLarge, '图片尺寸过大，请换一张')
  const isMoving = pages > 1 || (format === 'png' && picture.includes('acTL'))
  const times = Math.max(1, Math.sqrt(pixels / SHOWN_PIXELS))
  // To a half or a third a photo shrinks fastest. The words of a long screenshot need all the width that they can have.
  const part = height > 2 * width ? times : Math.ceil(times)
  return {
    isPhoto,
    isMoving,
    isLarge: part > 1 || (isMoving && pixels > MOVING_PIXELS),
    side: Math.ceil(Math.max(width, height) / part),
  }
}

/** Of one that moves, the first picture is left. */
const shrink = (picture: Buffer, side: number): Promise<Buffer> =>
  sharp(picture, { failOn: 'none' })
    .autoOrient()
    .resize({ width: side, height: side, fit: 'inside' })
    .webp({ effort: 1, force: false })
    .gif({ effort: 1, force: false })
    .toBuffer()
    .catch(spoilt)

/** Tags begin alike in pictures of all kinds, most of them behind a word. */
const STARTS = ['Exif\0\0II*\0', 'Exif\0\0MM\0*', 'II*\0', 'MM\0*']
const MOST_TAGS = 64 * 1024
const [SIDE, DETAILS, TAKEN, PLACE] = [0x112, 0x8769, 0x9003, 0x8825]
/** Before each stands on which side of the zero it lies. */
const [LATITUDE, LONGITUDE] = [2, 4]

export interface PhotoPlace {
  latitude: number
  longitude: number
  /** As the camera wrote it, "2026:05:01 09:30:00"; empty when it wrote nothing. */
  taken: string
}

/** Reads only as much as is asked for, whatever the tags claim: room for thirty million figures takes seconds to make. */
function openTags(tags: Buffer) {
  const isLittle = tags[0] === 0x49
  const short = (at: number) => (isLittle ? tags.readUInt16LE(at) : tags.readUInt16BE(at))
  const long = (at: number) => (isLittle ? tags.readUInt32LE(at) : tags.readUInt32BE(at))
  /** Where a list of tags has the value of this one, 0 for nowhere. */
  function find(list: number, tag: number): number {
    const end = list && list + 2 + 12 * short(list)
    for (let at = list + 2; at < end; at += 12) if (short(at) === tag) return at + 8
    return 0
  }
  return { main: long(4), short, long, find }
}

/** Which side of a photo is up, as a number up to 8. */
function sideIn(tags: Buffer): number | undefined {
  const { main, short, find } = openTags(tags)
  const at = find(main, SIDE)
  const side = at && short(at)
  return side <= 8 ? side : undefined
}

function placeIn(tags: Buffer): PhotoPlace {
  const { main, long, find } = openTags(tags)
  /** What is longer than four bytes lies elsewhere. */
  const follow = (list: number, tag: number) => {
    const at = find(list, tag)
    return at && long(at)
  }
  const place = follow(main, PLACE)
  function degrees(tag: number): number {
    const at = follow(place, tag)
    const [whole, minutes, seconds] = [0, 8, 16].map((next) => long(at + next) / long(at + next + 4)) as [number, number, number]
    const sideAt = find(place, tag - 1)
    return at ? (whole + minutes / 60 + seconds / 3600) * (/[SW]/.test(ascii(tags, sideAt, sideAt + 1)) ? -1 : 1) : NaN
  }
  const takenAt = follow(follow(main, DETAILS), TAKEN)
  return { latitude: degrees(LATITUDE), longitude: degrees(LONGITUDE), taken: takenAt ? ascii(tags, takenAt, takenAt + 19) : '' }
}

function readTags<Result>(content: Buffer, read: (tags: Buffer) => Result): Result | undefined {
  const [at] = STARTS.flatMap((start) => {
    const found = content.indexOf(start, 0, 'latin1')
    return found < 0 ? [] : [found + start.length - 4]
  })
  try {
    return at === undefined ? undefined : read(content.subarray(at, at + MOST_TAGS))
  } catch {
    // They name a place outside of the tags.
    return undefined
  }
}

/** Returns its new size. */
async function shrinkFile(path: string): Promise<number> {
  const picture = await readFile(path)
  const content = await shrink(picture, (await measure(picture)).side)
  await writeFile(path, content)
  return content.length
}

const WORKS = {
  /** Takes out what tells more than is seen and heard. */
  async clean(path: string) {
    const sent = await readFile(path)
    if (isClosed(sent)) refuse(UPLOAD_REFUSED.unreadable, '暂不支持 HEIC 格式，请换成 JPG 或 PNG')
    const [extension, type] =
      (sent.length > 11 && KINDS.find(([, , test]) => test(sent))) || refuse(UPLOAD_REFUSED.unreadable, '不支持的文件类型')
    if (type === 'image' && sent.length > PICTURE_LIMIT) refuse(UPLOAD_REFUSED.tooLarge, '图片不能超过10MB')
    // Comes first, since it refuses a file of countless parts: whoever reads its pixels would go through them for seconds.
    const content = withoutTags(extension, sent, type === 'image' ? readTags(sent, sideIn) : undefined)
    // As it was sent, a picture may have comments that unfold for seconds.
    const picture = type === 'image' ? await measure(content) : undefined
    await writeFile(path, content)
    const next = picture?.isLarge ? (picture.isPhoto ? 'shrinkPhoto' : 'shrinkOther') : undefined
    return { extension, type, size: content.length, next } as const
  },

  /** Takes a quarter of a second, and up to some seconds where the picture is no plain photo. */
  shrinkPhoto: shrinkFile,
  shrinkOther: shrinkFile,

  /** Many faces stand in one list: none of them moves. */
  async still(path: string) {
    if ((await measure(await readFile(path))).isMoving) await shrinkFile(path)
  },

  /** Where and when a photo was taken; nothing if it doesn't tell where. */
  async place(path: string): Promise<PhotoPlace | undefined> {
    const place = readTags(await readFile(path), placeIn)
    if (!place) return undefined
    // Some cameras write zeros or nonsense until they have found their satellites.
    const isPlace = Math.abs(place.latitude) <= 90 && Math.abs(place.longitude) <= 180 && (place.latitude || place.longitude)
    return isPlace ? place : undefined
  },

  /** A photo of a slip, upright and grey. Larger ones take longer to read, and are read no better. */
  grey: (path: string) =>
    sharp(path)
      .rotate()
      .resize({ width: 1400, height: 4200, fit: 'inside', withoutEnlargement: true })
      .greyscale()
      .png()
      .toBuffer()
      .catch(spoilt),
}

export type Works = typeof WORKS
export type Work = keyof Works
export interface Answer {
  result?: unknown
  refusal?: [code: number, message: string]
  failure?: string
  /** Little memory is left for the next file: somebody else should open it. */
  isFull?: boolean
}

const say = (answer: Answer) => void process.send!({ ...answer, isFull: process.memoryUsage.rss() > MOST_MEMORY / 2 })

// Looks from beside, since a file may leave this process no moment. A server that is gone can't end it either.
const WATCH = `const { ppid } = process
setInterval(() => {
  if (process.memoryUsage.rss() > ${MOST_MEMORY} || process.ppid !== ppid) process.kill(process.pid, 'SIGKILL')
}, 50)`
new Worker(WATCH, { eval: true, execArgv: [] })

process.on('disconnect', () => process.exit())
process.on('message', ([work, path]: [Work, string]) => {
  WORKS[work](path).then(
    (result) => say({ result }),
    (error) => say(error instanceof Refusal ? { refusal: [error.code, error.message] } : { failure: String(error.stack) }),
  )
})
say({})
