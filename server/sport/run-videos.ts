/** Films of runs. One is made at a time, by a process of its own; a run keeps the newest. Whoever knows a run's number may see it. */
import { spawn } from 'node:child_process'
import { randomBytes } from 'node:crypto'
import { once } from 'node:events'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { REFUSED } from '@/api/codes'
import type { TrackVideo, trackVideoApi } from '@/api/modules/track-video'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { removeFiles, removeUploads } from '../members/uploads'
import { dayText } from '../time'
import type { Order } from './film/main'
import type { Music } from './film/music'
import { findRun, ownRun, type Point } from './runs'

/**
 * The columns come from the SQL text; status and music are plain TEXT there and are narrowed here.
 * A film goes from queued to rendering and ends as done or failed.
 */
export interface RunVideo extends RowOf<typeof TABLES, 'run_video'> {
  status: 'queued' | 'rendering' | 'done' | 'failed'
  music: Music
}

const ROOT = fileURLToPath(new URL('../../', import.meta.url))
const OPEN = "status IN ('queued', 'rendering')"

const newest = (db: Database, which: string, values: object) =>
  db.one<RunVideo>(`SELECT * FROM run_video WHERE ${which} ORDER BY id DESC LIMIT 1`, { ...values })

export const videoRecord = (video?: RunVideo): TrackVideo => ({
  job_id: video?.id ?? 0,
  status: video?.status ?? '',
  music: video?.music ?? '',
  file_url: video?.path ?? '',
  error: video?.status === 'failed' ? '渲染失败' : '',
})

/** Enough to draw a small picture of a way. */
const MOST_DRAWN = 150
function drawnWay(way: Point[][]): [number, number][][] {
  // 400 positions give a step of 3, so of a piece of ten those at 0, 3, 6 and 9 stay. Each piece
  // keeps its first and last, so many short pieces can come to more than 150.
  const step = Math.ceil(way.flat().length / MOST_DRAWN)
  return way.map((piece) =>
    piece
      .filter((_, index) => index % step === 0 || index === piece.length - 1)
      .map(({ longitude, latitude }): [number, number] => [longitude, latitude]),
  )
}

/** The finished film, and for its owner the one that is being made, and the way. Whether a visitor made the run, nobody knows. */
export function videoOf(db: Database, runId: number, visitorId?: number): Awaited<ReturnType<typeof trackVideoApi.getVideoOf>> {
  const run = findRun(db, runId)
  // Without the test of visitorId, an unknown run and a visitor without login would both be
  // undefined, thus equal, and run! below would fail.
  const is_mine = !!visitorId && run?.member_id === visitorId
  const video =
    (is_mine && newest(db, `run_id = :runId AND ${OPEN}`, { runId })) || newest(db, "run_id = :runId AND status = 'done'", { runId })
  return { ...videoRecord(video), ...(visitorId && { is_mine }), ...(is_mine && { way: drawnWay(run!.way) }) }
}

export const ownVideo = (db: Database, memberId: number, id: number): RunVideo =>
  newest(db, 'member_id = :memberId AND id = :id', { memberId, id }) ?? refuse(REFUSED.notThere, '没有找到这个视频')

/** The same wish, asked for again, is the same film. */
export function orderVideo(db: Database, memberId: number, runId: number, music: Music, folder: string, now: number): RunVideo {
  const { id: run_id } = ownRun(db, memberId, runId)
  const open = newest(db, `member_id = :memberId AND ${OPEN}`, { memberId })
  // A member has one open film at a time, whatever the run. The same run and music pass, and the
  // open film itself is then the answer.
  if (open && (open.run_id !== run_id || open.music !== music)) refuse(REFUSED.notNow, '上一个视频还在做，稍等一下')
  // A failed film isn't looked for, so asking again after a failure queues a new one.
  const formerVideo = open ?? newest(db, "run_id = :run_id AND music = :music AND status = 'done'", { run_id, music })
  const id = formerVideo?.id ?? db.insert('run_video', { run_id, member_id: memberId, music, status: 'queued', created_at: now })
  // Not awaited, as work catches its own errors. Up to its first await it runs at once, so the row
  // read below may already say rendering.
  void work(db, folder, now)
  return ownVideo(db, memberId, id)
}

const busy = new WeakSet<Database>()

async function work(db: Database, folder: string, now: number): Promise<void> {
  // Whoever comes while the loop runs may leave: it looks for the next row after each film.
  // Between its last empty look and busy.delete nothing is awaited, so no order falls in between.
  if (busy.has(db)) return
  busy.add(db)
  try {
    // The oldest goes first. Here make must leave the row done, failed or deleted, or the loop
    // would take it again.
    for (let next = first(db); next; next = first(db)) await make(db, next, folder, now)
  } catch (error) {
    console.error('server/sport/run-videos.ts:', error)
  } finally {
    busy.delete(db)
  }
}
const first = (db: Database) => db.one<RunVideo>(`SELECT * FROM run_video WHERE ${OPEN} ORDER BY id LIMIT 1`)

async function make(db: Database, { id, run_id, member_id, music }: RunVideo, folder: string, now: number): Promise<void> {
  db.update('run_video', id, { status: 'rendering' })
  const run = findRun(db, run_id)
  const path = `/uploads/${randomBytes(16).toString('hex')}.mp4`
  const isMade =
    !!run &&
    (await film({
      way: run.way,
      metres: run.distance_m,
      seconds: run.duration_s,
      day: dayText(run.ended_at).replaceAll('-', '.'),
      music,
      file: join(folder, path),
    }))
  // The member may have left meanwhile.
  if (!isMade || !db.has('SELECT 1 FROM run_video WHERE id = :id', { id })) {
    removeFiles(folder, [path])
    return db.update('run_video', id, { status: 'failed' })
  }
  // Read before the new row is done, or that one would be among those deleted.
  const older = db.all<RunVideo>("SELECT * FROM run_video WHERE run_id = :run_id AND status = 'done'", { run_id })
  db.transaction(() => {
    db.insert('upload', { member_id, path, scene: 'run_video', sent_at: now })
    db.update('run_video', id, { status: 'done', path })
    for (const video of older) db.run('DELETE FROM run_video WHERE id = :id', { id: video.id })
  })
  // The files go after the transaction, so if that fails, the older films still have theirs.
  removeUploads(
    db,
    folder,
    older.map((video) => video.path),
  )
}

async function film(order: Order): Promise<boolean> {
  const maker = spawn(process.execPath, ['--import', 'tsx', 'server/sport/film/main.ts'], {
    cwd: ROOT,
    stdio: ['pipe', 'ignore', 'inherit'],
  })
  // With no listener, an error on the pipe, as when the maker ends early, would bring down the
  // server.
  maker.stdin.on('error', () => {})
  maker.stdin.end(JSON.stringify(order))
  try {
    // The promise of once rejects when the process can't be started. A maker killed by a signal
    // has the code null, which counts as not made.
    const [code] = (await once(maker, 'exit')) as [number | null]
    return code === 0
  } catch (error) {
    // It didn't even begin.
    console.error('server/sport/film:', error)
    return false
  }
}

/**
 * AUTOINCREMENT gives no number twice, so the job_id of a deleted film doesn't come to mean
 * another, and the highest id is the newest.
 */
const TABLES = `
  CREATE TABLE run_video (
    id INTEGER PRIMARY KEY AUTOINCREMENT, run_id INTEGER NOT NULL, member_id INTEGER NOT NULL, music TEXT NOT NULL, status TEXT NOT NULL,
    path TEXT NOT NULL DEFAULT '', created_at INTEGER NOT NULL);
  CREATE INDEX run_video_run ON run_video (run_id);
  CREATE INDEX run_video_member ON run_video (member_id);
`

export default defineFamily({
  tables: TABLES,
  personal: { run_video: 'delete' },
  // What a server was making when it stopped is made by the next.
  passTime: (db, now, folder) => void work(db, folder, now),
})
