/** Photos tell where and when they were taken. Whoever sees one here need not learn where its owner lives. */
import { crc32 } from 'node:zlib'
import { UPLOAD_REFUSED } from '@/api/codes/upload'
import { refuse } from './refusal'

/** Ordinary files have some thousand parts. Millions of them would hold up everybody while they are read. */
const MOST_PARTS = 50_000
let partsRead = 0
function countPart(weight = 1) {
  if ((partsRead += weight) > MOST_PARTS) refuse(UPLOAD_REFUSED.unreadable, '不支持的文件类型')
}

/** All that remains of the tags: which side is up. */
function sideUp(orientation = 1): Buffer | undefined {
  if (orientation <= 1) return undefined
  const tags = Buffer.from('4d4d002a00000008' + '000101120003000000010000000000000000', 'hex')
  tags.writeUInt16BE(orientation, 18)
  return tags
}

/** Marks between the parts of a JPEG file. Behind the end of the picture, some phones add a second one or a short film, with tags of its own. */
const [START, END, PIXELS] = [0xd8, 0xd9, 0xda]
/** A picture that grows sharper comes in some ten rounds, each of which goes over all of it, and one that moves in some hundred pictures. */
const WEIGHT = { round: MOST_PARTS / 100, picture: MOST_PARTS / 1000 }

/** The next mark from there on: among the pixels stand others, which belong to them. */
function nextMark(jpeg: Buffer, from: number): number {
  let at = from
  while (at < jpeg.length && (jpeg[at] !== 0xff || !jpeg[at + 1] || jpeg[at + 1] === 0xff || (jpeg[at + 1]! & 0xf8) === 0xd0)) at++
  return at
}

/** Camera, position and what programs write have marks from 0xe0 on, and beside them stands how to read the colours. */
const isSeenInJpeg = (mark: number, part: Buffer) =>
  mark < 0xe0 || mark === 0xe0 || mark === 0xee || (mark === 0xe2 && part.toString('latin1', 4, 15) === 'ICC_PROFILE')

function plainJpeg(jpeg: Buffer, orientation?: number): Buffer {
  const side = sideUp(orientation)
  const keptParts = [jpeg.subarray(0, 2), ...(side ? [Buffer.from('ffe10022457869660000', 'hex'), side] : [])]
  for (let at = nextMark(jpeg, 2); at + 4 <= jpeg.length;) {
    const mark = jpeg[at + 1]!
    countPart(mark === PIXELS ? WEIGHT.round : 1)
    if (mark === END || mark === START) break
    const end = at + 2 + jpeg.readUInt16BE(at + 2)
    const next = nextMark(jpeg, end)
    const part = jpeg.subarray(at, mark === PIXELS ? next : end)
    if (isSeenInJpeg(mark, part)) keptParts.push(part)
    at = next
  }
  return Buffer.concat([...keptParts, Buffer.from([0xff, END])])
}

/** The parts that are seen: pixels, colours, size and movement. All others only tell something. */
const SEEN_IN_PNG = /^(IHDR|PLTE|IDAT|IEND|tRNS|gAMA|cHRM|sRGB|iCCP|cICP|mDCV|cLLI|sBIT|bKGD|pHYs|acTL|fcTL|fdAT)$/
const SEEN_IN_RIFF = /^(VP8[ LX]|ALPH|ANIM|ANMF|ICCP|fmt |fact|data)$/

/** How to read the colours takes some thousand bytes. Packed as it is, more could unfold to more than a phone has memory for. */
const MOST_COLOURS = 100_000

function plainPng(png: Buffer, orientation?: number): Buffer {
  const keptParts = [png.subarray(0, 8)]
  for (let at = 8; at + 8 <= png.length;) {
    countPart()
    const end = at + 12 + png.readUInt32BE(at)
    const name = png.toString('latin1', at + 4, at + 8)
    if (name === 'fcTL') countPart(WEIGHT.picture)
    if (SEEN_IN_PNG.test(name) && !(name === 'iCCP' && end - at > MOST_COLOURS)) keptParts.push(png.subarray(at, end))
    const side = name === 'IHDR' && sideUp(orientation)
    if (side) {
      const tags = Buffer.concat([Buffer.alloc(4), Buffer.from('eXIf'), side, Buffer.alloc(4)])
      tags.writeUInt32BE(side.length, 0)
      tags.writeUInt32BE(crc32(tags.subarray(4, -4)), tags.length - 4)
      keptParts.push(tags)
    }
    if (name === 'IEND') break
    at = end
  }
  return Buffer.concat(keptParts)
}

/** In the first part of a WebP file: it has tags of a camera, or of a program. */
const [HAS_EXIF, HAS_XMP] = [8, 4]

/** WebP pictures and WAV sounds are built alike. */
function plainRiff(file: Buffer, orientation?: number): Buffer {
  const keptParts = [file.subarray(0, 12)]
  const side = sideUp(orientation)
  for (let at = 12; at + 8 <= file.length;) {
    const name = file.toString('latin1', at, at + 4)
    countPart(name === 'ANMF' ? WEIGHT.picture : 1)
    // A sound that was written while it was heard may know no size.
    const size = file.readUInt32LE(at + 4) || (name === 'data' ? file.length : 0)
    const end = at + 8 + size + (size % 2)
    if (SEEN_IN_RIFF.test(name)) keptParts.push(file.subarray(at, end))
    at = end
  }
  if (side) {
    const head = Buffer.from('EXIF\0\0\0\0')
    head.writeUInt32LE(side.length, 4)
    keptParts.push(head, side)
  }
  const plain = Buffer.concat(keptParts)
  plain.writeUInt32LE(plain.length - 8, 4)
  if (plain.toString('latin1', 12, 16) === 'VP8X') plain[20] = (plain[20]! & ~(HAS_EXIF | HAS_XMP)) | (side ? HAS_EXIF : 0)
  return plain
}

/** Of a GIF's additions, how long each picture stays, and how often all are shown. */
const isSeenInGif = (kind: number, part: Buffer) =>
  kind === 0xf9 || (kind === 0xff && /^(NETSCAPE|ANIMEXTS)/.test(part.toString('latin1', 3, 11)))
const [ADDITION, PICTURE] = [0x21, 0x2c]

function plainGif(gif: Buffer): Buffer {
  /** Behind a list of colours, if the byte that describes it says that there is one. */
  const pastColours = (at: number, description: number) => at + (description & 0x80 ? 3 * 2 ** ((description & 7) + 1) : 0)
  let at = pastColours(13, gif[10]!)
  const keptParts = [gif.subarray(0, at)]
  while (gif[at] === ADDITION || gif[at] === PICTURE) {
    countPart(gif[at] === PICTURE ? WEIGHT.picture : 1)
    const start = at
    at = gif[start] === PICTURE ? pastColours(start + 10, gif[start + 9] ?? 0) + 1 : start + 2
    // Pieces, each behind its length, up to an empty one.
    while (gif[at]) at += gif[at]! + 1
    at += 1
    const part = gif.subarray(start, at)
    if (gif[start] === PICTURE || isSeenInGif(part[1]!, part)) keptParts.push(part)
  }
  return Buffer.concat([...keptParts, Buffer.from(';')])
}

/** Boxes of a film that hold others, that begin with when it was made, and that say how it is played. All others only tell something. */
const HOLDING = /^(moov|mvex|trak|mdia|moof|traf)$/
const DATED = /^(mvhd|tkhd|mdhd)$/
const PLAYED = /^(ftyp|styp|sidx|mfra|mdat|wide|iods|mehd|trex|edts|tapt|elng|hdlr|minf|mfhd|tfhd|tfdt|trun|sbgp|sgpd|subs|saiz|saio|sdtp)$/

interface Box {
  name: string
  at: number
  inside: number
  end: number
}

function* boxesIn(film: Buffer, { inside: from, end: to }: Pick<Box, 'inside' | 'end'>): Generator<Box> {
  for (let at = from; at + 8 <= to;) {
    countPart()
    const short = film.readUInt32BE(at)
    const isLong = short === 1 && at + 16 <= to
    const size = isLong ? Number(film.readBigUInt64BE(at + 8)) : short || to - at
    const inside = at + (isLong ? 16 : 8)
    const end = size < inside - at ? to : Math.min(at + size, to)
    yield { name: film.toString('latin1', at + 4, at + 8), at, inside, end }
    at = end
  }
}

function boxAt(film: Buffer, outer: Box, ...names: string[]): Box | undefined {
  const [name, ...others] = names
  if (!name) return outer
  for (const box of boxesIn(film, outer)) if (box.name === name) return boxAt(film, box, ...others)
  return undefined
}

/** Beside pictures and sound, cameras keep a track of where they were. */
function isPlayed(film: Buffer, track: Box): boolean {
  const kind = boxAt(film, track, 'mdia', 'hdlr')
  return !kind || /^(vide|soun)$/.test(film.toString('latin1', kind.inside + 8, kind.inside + 12))
}

/** The figures in a box, of four bytes each. */
const figuresOf =
  (film: Buffer, { inside, end } = { inside: 0, end: 0 }) =>
  (index: number) =>
    inside + 4 * index + 4 <= end ? film.readUInt32BE(inside + 4 * index) : NaN

type Piece = [from: number, size: number]

/** What a track tells lies among the pictures, in pieces of several samples. */
function* piecesOf(film: Buffer, track: Box): Generator<Piece> {
  const figures = (name: string) => figuresOf(film, boxAt(film, track, 'mdia', 'minf', 'stbl', name))
  const [sizes, runs, near, far] = [figures('stsz'), figures('stsc'), figures('stco'), figures('co64')]
  // What is emptied meanwhile may be these figures themselves.
  const [same, count, pieces] = [sizes(1), sizes(2), near(1) || far(1)]
  let [sample, run] = [0, 0]
  for (let piece = 0; piece < pieces; piece++) {
    countPart()
    while (runs(5 + 3 * run) <= piece + 1) run++
    const next = Math.min(sample + runs(3 + 3 * run), count)
    let size = same * (next - sample)
    for (; !same && sample < next; sample++) {
      countPart()
      size += sizes(3 + sample)
    }
    sample = next
    // No film here is so long that the first half of a long place matters.
    yield [near(2 + piece) || far(3 + 2 * piece), size]
  }
}

/** The same for its part in a fragment, since some films were written piece by piece. Flags say which figures are there. */
function partIn(film: Buffer, part: Box, fragment: number, behind: number) {
  let [track, same, start, end] = [0, 0, behind, behind]
  const pieces: Piece[] = []
  for (const box of boxesIn(film, part)) {
    const figures = figuresOf(film, box)
    const has = (flag: number) => Number(!!(figures(0) & flag))
    if (box.name === 'tfhd') {
      track = figures(1)
      same = has(0x10) && figures(2 + 2 * has(1) + has(2) + has(8))
      start = end = has(1) ? figures(2) * 2 ** 32 + figures(3) : has(0x20000) ? fragment : behind
    } else if (box.name === 'trun') {
      const from = has(1) ? start + (figures(2) | 0) : end
      const each = has(0x100) + has(0x200) + has(0x400) + has(0x800)
      let size = has(0x200) ? 0 : figures(1) * same
      let at = has(0x200) ? box.inside + 4 * (2 + has(1) + has(4) + has(0x100)) : box.end
      for (; at + 4 <= box.end; at += 4 * each) size += film.readUInt32BE(at)
      pieces.push([from, size])
      end = from + size
    }
  }
  return { track, pieces, end }
}

/** All stays in its place, since a film names its pictures by where they lie: what tells something becomes empty space. */
function plainFilm(film: Buffer): Buffer {
  let room = film.length
  const telling = new Set<number>()
  // Grows while it is read.
  const holding = [{ at: 0, inside: 0, end: film.length }]
  for (const outer of holding) {
    // A part that doesn't say where its pictures lie has them behind those of the part before.
    let behind = outer.at
    for (const box of boxesIn(film, outer)) {
      const { name, at, inside, end } = box
      let pieces: Iterable<Piece> | undefined
      if (name === 'trak' && !isPlayed(film, box)) {
        const head = figuresOf(film, boxAt(film, box, 'tkhd'))
        telling.add(head(head(0) >>> 24 ? 5 : 3))
        pieces = piecesOf(film, box)
      } else if (name === 'traf') {
        const part = partIn(film, box, outer.at, behind)
        behind = part.end
        if (telling.has(part.track)) pieces = part.pieces
      }
      for (const [from, size] of pieces ?? []) {
        if (!(size <= room)) break
        room -= size
        film.subarray(Math.max(0, from), Math.max(0, from + size)).fill(0)
      }
      if (HOLDING.test(name) && !pieces) holding.push(box)
      else if (DATED.test(name)) film.fill(0, Math.min(inside + 4, end), Math.min(inside + (film[inside] ? 20 : 12), end))
      else if (!PLAYED.test(name)) film.fill(0, inside, end).write('free', at + 4, 'latin1')
    }
  }
  return film
}

/** Parts of a WebM film that hold others, and those that only tell something: files, chapters, tags, titles, names, the date and empty space. */
const HOLDING_IN_WEBM = /^(18538067|1549a966|1654ae6b|ae)$/
const TELLING_IN_WEBM = /^(1941a469|1043a770|1254c367|7384|7ba9|536e|4461|ec|bf)$/

/** Here, too, all stays in its place. */
function plainWebm(webm: Buffer): Buffer {
  /** Names and sizes are longer by a byte for each zero before their first bit. */
  const behind = (at: number) => at + Math.clz32(webm[at]!) - 23
  for (let at = 0; at + 2 <= webm.length;) {
    countPart()
    const sizeAt = behind(at)
    const inside = behind(sizeAt)
    const [first = 0, ...others] = webm.subarray(sizeAt, inside)
    const size = others.reduce((sum, byte) => sum * 256 + byte, first & (0x7f >> others.length))
    // A film that was sent while it was made knew no sizes.
    const isOpen = size === 2 ** (7 * (others.length + 1)) - 1
    const end = Math.min(inside + size, webm.length)
    const name = webm.toString('hex', at, sizeAt)
    if (TELLING_IN_WEBM.test(name)) {
      const freeBytes = end - at - 2
      webm.fill(0, at, end)[at] = 0xec
      if (freeBytes < 127) webm[at + 1] = 0x80 + freeBytes
      else webm.writeUInt32BE(2 ** 28 + freeBytes - 3, at + 1)
    }
    at = isOpen || HOLDING_IN_WEBM.test(name) ? inside : end
  }
  return webm
}

/** Tags stand before the sound, and older ones behind it. */
function plainMp3(mp3: Buffer): Buffer {
  let sound = mp3
  while (sound.toString('latin1', 0, 3) === 'ID3') {
    countPart()
    sound = sound.subarray(10 + sound.subarray(6, 10).reduce((sum, byte) => sum * 128 + byte, 0))
  }
  return sound.toString('latin1', sound.length - 128, sound.length - 125) === 'TAG' ? sound.subarray(0, -128) : sound
}

const PLAIN: Partial<Record<string, (file: Buffer, orientation?: number) => Buffer>> = {
  jpg: plainJpeg,
  png: plainPng,
  webp: plainRiff,
  gif: plainGif,
  mp4: plainFilm,
  m4a: plainFilm,
  webm: plainWebm,
  mp3: plainMp3,
  wav: plainRiff,
}

/** What is seen and heard stays as it is, bit for bit. Films, which may be large, are changed where they lie. */
export function withoutTags(kind: string, file: Buffer, orientation?: number): Buffer {
  partsRead = 0
  return PLAIN[kind]?.(file, orientation) ?? file
}
