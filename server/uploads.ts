import { randomBytes } from 'node:crypto'
import { rename, rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { Work, Works } from './sent-file-reader'
import { openSent } from './sent-files'

const MB = 1024 * 1024
export const UPLOAD_LIMIT = 50 * MB
/** What any other request may weigh: reading a large text holds up everybody. */
export const BODY_LIMIT = MB / 2
/** On a live line anybody may speak, and says little more than who it is. */
export const LINE_LIMIT = MB / 64
/** A picture sent as text is a third larger. */
export const TEXT_UPLOAD_LIMIT = 14 * MB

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

interface Sent {
  memberId: number
  name: string
  content: Buffer
}

/** Where it lies while it is looked at: nobody else finds it there, and nothing stays there. */
export const ARRIVING = 'arriving'

/** Lets its reader do `work` with a file; `keep` may then move it away. */
export async function openUpload<Name extends Work, Result>(
  folder: string,
  { memberId, content }: Sent,
  work: Name,
  keep: (found: Awaited<ReturnType<Works[Name]>>, path: string) => Result,
): Promise<Awaited<Result>> {
  const path = join(folder, ARRIVING, randomBytes(16).toString('hex'))
  try {
    await writeFile(path, content)
    return await keep(await openSent(memberId, work, path), path)
  } finally {
    await rm(path, { force: true })
  }
}

/** Keeps a file under a name that cannot be guessed. First `own` notes whose it is: one that is nobody's would stay for good. */
export const storeFile = ({ folder, origin, own }: { folder: string; origin: string; own: (path: string) => void }, sent: Sent) =>
  openUpload(folder, sent, 'clean', async ({ extension, type, size }, from): Promise<StoredFile> => {
    const path = `/uploads/${randomBytes(16).toString('hex')}.${extension}`
    own(path)
    await rename(from, join(folder, path))
    return { url: origin + path, full_url: origin + path, path, name: sent.name, size, type }
  })
