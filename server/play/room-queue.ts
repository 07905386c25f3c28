/** Quick matches: who wants the same at the same moment meets in a room. */
import { defineFamily, type Database } from '../family'
import { MINUTE } from '../time'
import { openRoom, openRoomOf, seatsOf, type Wish } from './rooms'

/** Phones ask each second. Who has been silent for longer has gone, and nobody shall wait for them. */
const SILENCE_MS = 2000
/** Then the computer plays. */
const PATIENCE_SECONDS = 5

export const stopSeeking = (db: Database, memberId: number) => db.run('DELETE FROM room_seeker WHERE member_id = :memberId', { memberId })

export function startSeeking(db: Database, memberId: number, { game, options }: Wish, now: number): void {
  stopSeeking(db, memberId)
  db.insert('room_seeker', { member_id: memberId, game, options, since: now, seen_at: now })
}

interface Found {
  status: 'matched' | 'waiting' | 'fallback_to_pve' | 'idle'
  seconds: number
  roomId?: number
}

/**
 * How the search stands, with the room once there is one. Whoever has waited longest opens it, by asking again: who comes later
 * must not sit down with somebody who has gone since.
 */
export function seek(db: Database, memberId: number, game: string, now: number): Found {
  const ownWish = db.one<{ options: string; since: number }>(
    'SELECT options, since FROM room_seeker WHERE member_id = :memberId AND game = :game',
    {
      memberId,
      game,
    },
  )
  if (!ownWish) {
    const roomId = openRoomOf(db, memberId, game)
    return { status: roomId ? 'matched' : 'idle', seconds: 0, roomId }
  }
  db.run('UPDATE room_seeker SET seen_at = :now WHERE member_id = :memberId', { memberId, now })
  const wish: Wish = { game, options: JSON.parse(ownWish.options) as object }
  const seats = seatsOf(wish).length
  const later = db.all<{ member_id: number }>(
    `SELECT member_id FROM room_seeker WHERE game = :game AND options = :options AND seen_at > :silent AND (since, member_id) > (:since, :memberId)
    ORDER BY since, member_id LIMIT :free`,
    { game, ...ownWish, memberId, silent: now - SILENCE_MS, free: seats - 1 },
  )
  if (later.length === seats - 1) {
    const members = [memberId, ...later.map(({ member_id }) => member_id)]
    for (const id of members) stopSeeking(db, id)
    return { status: 'matched', seconds: 0, roomId: openRoom(db, wish, members, now) }
  }
  const seconds = Math.floor((now - ownWish.since) / 1000)
  if (seconds < PATIENCE_SECONDS) return { status: 'waiting', seconds }
  stopSeeking(db, memberId)
  return { status: 'fallback_to_pve', seconds }
}

export default defineFamily({
  tables: `
    CREATE TABLE room_seeker (
      member_id INTEGER PRIMARY KEY, game TEXT NOT NULL, options TEXT NOT NULL, since INTEGER NOT NULL, seen_at INTEGER NOT NULL);
    CREATE INDEX room_seeker_wish ON room_seeker (game, options);
  `,
  personal: { room_seeker: 'delete' },
  // A phone with a slow connection may still ask.
  passTime: (db, now) => void db.run('DELETE FROM room_seeker WHERE seen_at <= :gone', { gone: now - MINUTE }),
})
