/** Whose the uploaded files are. */
import { rmSync } from 'node:fs'
import { join } from 'node:path'
import { defineFamily, type Database } from '../family'

export const isUploadOf = (db: Database, memberId: number | undefined, path: string) =>
  !!db.one('SELECT 1 FROM upload WHERE path = :path AND member_id = :memberId', { path, memberId })

/** `folder` is the one that the paths begin in. */
export function removeUploads(db: Database, memberId: number, folder: string): void {
  // Paths are read from the rows before these go, as the rows name the files. With `force`, a file
  // that is already gone doesn't end the loop.
  for (const { path } of db.all<{ path: string }>('SELECT path FROM upload WHERE member_id = :memberId', { memberId }))
    rmSync(join(folder, path), { force: true })
  // Comes last: if removing a file throws, the rows still name it for another call.
  db.run('DELETE FROM upload WHERE member_id = :memberId', { memberId })
}

export default defineFamily({
  tables: 'CREATE TABLE upload (member_id INTEGER NOT NULL, path TEXT NOT NULL, PRIMARY KEY (member_id, path))',
})
