import { randomBytes } from 'node:crypto'
import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { withoutTags } from './photo-tags'
import { refuse } from './refusal'

const MB = 1024 * 1024
export const UPLOAD_LIMIT = 50 * MB
/** What any other request may weigh: reading a large text holds up everybody. */
export const BODY_LIMIT = MB / 2
/** On a live line anybody may speak, and says little more than who it is. */
export const LINE_LIMIT = MB / 64
const PICTURE_LIMIT = 10 * MB
/** A picture sent as text is a third larger. */
export const TEXT_UPLOAD_LIMIT = 14 * MB
const MOST_PIXELS = 100_000_000

export interface StoredFile {
  /** Absolute, ready to be shown. */
  url: string
  full_url: string
  /** The part after the site root, which stays right when the server moves. */
  path: string
  name: string
  size: number
  type: 'image' | 'video' | 'audio' | 'document'
}

const ascii = (content: Buffer, from: number, to: number) => content.toString('latin1', from, to)

/** What a file is says its content: the name and the type that came with it prove nothing. */
const KINDS: [extension: string, type: StoredFile['type'], test: (content: Buffer) => boolean][] = [
  ['png', 'image', (content) => ascii(content, 1, 4) === 'PNG'],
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

/** A few bytes may unfold to more than a phone has memory for. Tells which side of the picture is up. */
async function checkPixels(content: Buffer): Promise<number | undefined> {
  // Slow to load, and seldom needed.
  const { default: sharp } = await import('sharp')
  const { width, height, orientation } = await sharp(content, { limitInputPixels: false })
    .metadata()
    .catch(() => refuse(73002, '图片已损坏，请换一张'))
  if (width * height > MOST_PIXELS) refuse(73003, '图片尺寸过大，请换一张')
  return orientation
}

/** Keeps a file under a name that cannot be guessed. First `own` notes whose it is: one that is nobody's would stay for good. */
export async function storeFile(
  { folder, origin, own }: { folder: string; origin: string; own: (path: string) => void },
  name: string,
  sent: Buffer,
): Promise<StoredFile> {
  if (isClosed(sent)) refuse(73002, '暂不支持 HEIC 格式，请换成 JPG 或 PNG')
  const [extension, type] = (sent.length > 11 && KINDS.find(([, , test]) => test(sent))) || refuse(73002, '不支持的文件类型')
  if (type === 'image' && sent.length > PICTURE_LIMIT) refuse(73003, '图片不能超过10MB')
  // Refuses pictures of countless parts, which would hold up everybody while their size is read.
  if (type === 'image') withoutTags(extension, Buffer.from(sent))
  const orientation = type === 'image' ? await checkPixels(sent) : undefined
  const content = withoutTags(extension, sent, orientation)
  const path = `/uploads/${randomBytes(16).toString('hex')}.${extension}`
  own(path)
  await writeFile(join(folder, path), content)
  return { url: origin + path, full_url: origin + path, path, name, size: content.length, type }
}
