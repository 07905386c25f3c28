import { randomBytes } from 'node:crypto'
import { rename, rm } from 'node:fs/promises'
import { join } from 'node:path'
import type { Work, Works } from './sent-file-reader'
import { openSent } from './sent-files'

const MB = 1024 * 1024
export const UPLOAD_LIMIT = 50 * MB
/** What any other request may weigh: reading a large text holds up everybody. */
export const BODY_LIMIT = MB / 8
/** The way of a long walk has twenty thousand points. */
export const WAY_LIMIT = MB / 2
/** On a live line anybody may speak, and says little more than who it is. */
export const LINE_LIMIT = MB / 2048
/** One field of a form. */
export const FIELD_LIMIT = MB / 64
/** A picture sent as text is a third larger. */
export const TEXT_UPLOAD_LIMIT = 14 * MB

/** A file that came as text. A long one still lies in what was sent: each copy of it would hold up others. */
export type FileText = string | Buffer
export const isFileText = (value: unknown): value is FileText => typeof value === 'string' || Buffer.isBuffer(value)

/** Has whole groups of four letters. Node takes ten times as long to make room for pieces of 128 KB. */
const PIECE = MB / 32
/** Others get their turn between two pieces. */
export function* piecesOf(file: FileText): Generator<string> {
  const start = typeof file === 'string' ? (/^data:[^,]*,/.exec(file)?.[0].length ?? 0) : 0
  for (let at = start; at < file.length; at += PIECE)
    yield typeof file === 'string' ? file.slice(at, at + PIECE) : file.toString('latin1', at, at + PIECE)
}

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

interface Sending {
  folder: string
  memberId: number
  /** Puts the file at `path`, and tells its name. */
  takeFile: (path: string) => Promise<string>
  onLost: () => void
}

/** Where a file lies while it is looked at: nobody else finds it there, and nothing stays there. */
export const ARRIVING = 'arriving'

/** Lets its reader do `work` with what a member sends; `use` may move the file away. */
export async function openUpload<Name extends Work, Result>(
  { folder, memberId, takeFile, onLost }: Sending,
  work: Name,
  use: (found: Awaited<ReturnType<Works[Name]>>, path: string, name: string) => Result,
): Promise<Awaited<Result>> {
  const path = join(folder, ARRIVING, randomBytes(16).toString('hex'))
  try {
    const name = await takeFile(path)
    return await use(await openSent(memberId, work, path, onLost), path, name)
  } finally {
    await rm(path, { force: true })
  }
}

/** Keeps a file under a name that cannot be guessed. First `noteOwner` notes whose it is: one that is nobody's would stay for good. */
export const storeFile = (sending: Sending, origin: string, noteOwner: (path: string) => void) =>
  openUpload(sending, 'clean', async ({ extension, type, size: sentSize, next }, from, name): Promise<StoredFile> => {
    const size = next ? await openSent(sending.memberId, next, from, sending.onLost) : sentSize
    const path = `/uploads/${randomBytes(16).toString('hex')}.${extension}`
    noteOwner(path)
    await rename(from, join(sending.folder, path))
    return { url: origin + path, full_url: origin + path, path, name, size, type }
  })
