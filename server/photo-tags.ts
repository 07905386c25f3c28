/** Photos tell where and when they were taken. Whoever sees one here need not learn where its owner lives. */
import { crc32 } from 'node:zlib'

/** All that remains of the tags: which side is up. */
function sideUp(orientation = 1): Buffer | undefined {
  if (orientation <= 1) return undefined
  const tags = Buffer.from('4d4d002a00000008' + '000101120003000000010000000000000000', 'hex')
  tags.writeUInt16BE(orientation, 18)
  return tags
}

const START_OF_PICTURE = 0xda
/** Camera and position, and what programs write about a picture. */
const TELLING = [0xe1, 0xed]

function plainJpeg(jpeg: Buffer, orientation?: number): Buffer {
  const side = sideUp(orientation)
  const kept = [jpeg.subarray(0, 2), ...(side ? [Buffer.from('ffe10022457869660000', 'hex'), side] : [])]
  let at = 2
  while (jpeg[at] === 0xff && jpeg[at + 1] !== START_OF_PICTURE && at + 4 <= jpeg.length) {
    // Between two parts may lie any number of these.
    if (jpeg[at + 1] === 0xff) {
      at += 1
      continue
    }
    const end = at + 2 + jpeg.readUInt16BE(at + 2)
    if (!TELLING.includes(jpeg[at + 1]!)) kept.push(jpeg.subarray(at, end))
    at = end
  }
  return Buffer.concat([...kept, jpeg.subarray(at)])
}

/** The parts that are seen: pixels, colours, size and movement. All others only tell something. */
const SEEN_IN_PNG = /^(IHDR|PLTE|IDAT|IEND|tRNS|gAMA|cHRM|sRGB|iCCP|cICP|mDCV|cLLI|sBIT|bKGD|pHYs|acTL|fcTL|fdAT)$/
const SEEN_IN_WEBP = /^(VP8[ LX]|ALPH|ANIM|ANMF|ICCP)$/

function plainPng(png: Buffer, orientation?: number): Buffer {
  const kept = [png.subarray(0, 8)]
  for (let at = 8; at + 8 <= png.length;) {
    const end = at + 12 + png.readUInt32BE(at)
    const name = png.toString('latin1', at + 4, at + 8)
    if (SEEN_IN_PNG.test(name)) kept.push(png.subarray(at, end))
    const side = name === 'IHDR' && sideUp(orientation)
    if (side) {
      const tags = Buffer.concat([Buffer.alloc(4), Buffer.from('eXIf'), side, Buffer.alloc(4)])
      tags.writeUInt32BE(side.length, 0)
      tags.writeUInt32BE(crc32(tags.subarray(4, -4)), tags.length - 4)
      kept.push(tags)
    }
    if (name === 'IEND') break
    at = end
  }
  return Buffer.concat(kept)
}

/** In the first part of a WebP file: it has tags of a camera, or of a program. */
const [HAS_EXIF, HAS_XMP] = [8, 4]

function plainWebp(webp: Buffer, orientation?: number): Buffer {
  const kept: Buffer[] = [Buffer.from(webp.subarray(0, 12))]
  const side = sideUp(orientation)
  for (let at = 12; at + 8 <= webp.length;) {
    const size = webp.readUInt32LE(at + 4)
    const end = at + 8 + size + (size % 2)
    const name = webp.toString('latin1', at, at + 4)
    if (SEEN_IN_WEBP.test(name)) {
      const part = Buffer.from(webp.subarray(at, end))
      if (name === 'VP8X') part[8] = (part[8]! & ~(HAS_EXIF | HAS_XMP)) | (side ? HAS_EXIF : 0)
      kept.push(part)
    }
    at = end
  }
  if (side) {
    const head = Buffer.from('EXIF\0\0\0\0')
    head.writeUInt32LE(side.length, 4)
    kept.push(head, side)
  }
  const plain = Buffer.concat(kept)
  plain.writeUInt32LE(plain.length - 8, 4)
  return plain
}

/** By the kind of the file. The picture itself stays as it is, bit for bit. */
export const WITHOUT_TAGS: Partial<Record<string, (picture: Buffer, orientation?: number) => Buffer>> = {
  jpg: plainJpeg,
  png: plainPng,
  webp: plainWebp,
}
