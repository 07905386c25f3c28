/** Whose the uploaded files are, and how much a member may send. */
import { rmSync } from 'node:fs'
import { join } from 'node:path'
import { UPLOAD_REFUSED } from '@/api/codes/upload'
import { defineFamily, refuse, type Database } from '../family'
import { DAY } from '../time'

/** Each file is held in memory while it comes, and kept for good. */
const MOST_A_DAY = 300 * 1024 * 1024

/** Asked before a file is read, so that many at once count too. */
export function expectUpload(db: Database, memberId: number, size: number, now: number): void {
  const sum = db.value<number>('SELECT COALESCE(SUM(size), 0) FROM upload_size WHERE member_id = :memberId AND sent_at > :since', {
    memberId,
    since: now - DAY,
  })!
  if (sum + size > MOST_A_DAY) refuse(UPLOAD_REFUSED.tooLarge, '今天上传的文件太多，明天再来')
  db.insert('upload_size', { member_id: memberId, size, sent_at: now })
}

/** For a photo that was only read: phones make large ones, and it takes no room here. */
export const lightenUpload = (db: Database, memberId: number, size: number): void =>
  void db.run(
    'UPDATE upload_size SET size = size / 10 WHERE rowid = (SELECT rowid FROM upload_size WHERE member_id = :memberId AND size = :size LIMIT 1)',
    { memberId, size },
  )

export const isUploadOf = (db: Database, memberId: number | undefined, path: string) =>
  db.has('SELECT 1 FROM upload WHERE path = :path AND member_id = :memberId', { path, memberId })

export const uploadsOf = (db: Database, memberId: number): string[] =>
  db.all<{ path: string }>('SELECT path FROM upload WHERE member_id = :memberId', { memberId }).map(({ path }) => path)

/** `folder` is the one that the paths begin in. */
export const removeFiles = (folder: string, paths: string[]) => paths.forEach((path) => rmSync(join(folder, path), { force: true }))

export function removeUploads(db: Database, folder: string, paths: string[]): void {
  for (const path of paths) db.run('DELETE FROM upload WHERE path = :path', { path })
  removeFiles(folder, paths)
}

interface Papers {
  /** With which they are uploaded. */
  scene: string
  /** In SQL, the `path` of each photo that a form holds, and since when it is `done`: null while somebody has yet to decide. */
  photos: string
  /** Takes those that were done `:since` out of their forms. */
  forget: string
}
const PAPERS_KEPT = 30 * DAY

/** Photos of papers are there for a decision alone, and go a month after it; so do those that never arrived in a form. */
export function removePapers(db: Database, folder: string, { scene, photos, forget }: Papers, now: number): void {
  const since = now - PAPERS_KEPT
  const pathsIn = (sql: string) => db.all<{ path: string }>(sql, { scene, since }).map(({ path }) => path)
  const past = pathsIn(`SELECT path FROM (${photos}) WHERE done <= :since`)
  const unused = pathsIn(
    `SELECT path FROM upload WHERE scene = :scene AND sent_at <= :since AND path NOT IN (SELECT path FROM (${photos}))`,
  )
  if (past.length) db.run(forget, { since })
  removeUploads(db, folder, [...past, ...unused])
}

export default defineFamily({
  tables: `
    CREATE TABLE upload (
      member_id INTEGER NOT NULL, path TEXT NOT NULL, scene TEXT NOT NULL DEFAULT '', sent_at INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (member_id, path));
    CREATE INDEX upload_scene ON upload (scene, sent_at);
    CREATE TABLE upload_size (member_id INTEGER NOT NULL, size INTEGER NOT NULL, sent_at INTEGER NOT NULL);
    CREATE INDEX upload_size_member ON upload_size (member_id)`,
  personal: {
    upload: 'delete',
    upload_size: 'delete',
  },
  passTime: (db, now) => void db.run('DELETE FROM upload_size WHERE sent_at <= :since', { since: now - DAY }),
})
