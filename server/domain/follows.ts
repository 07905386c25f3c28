/** Whom and what members follow. */
import { defineFamily, type Database } from '../family'
import { HOUR } from '../time'
import { recordAction } from './actions'

/**
 * Keeps one row for each member, kind and target; the kind decides whose id target_id is. Counts
 * are taken from these rows at each call, so there is no total to keep in step. Following or
 * unfollowing twice leaves the same rows as doing it once.
 */
export type FollowKind = 'member' | 'brand' | 'topic'

/**
 * The kind belongs to the match, since member 3 and brand 3 share a number.
 */
export const isFollowing = (db: Database, memberId: number | undefined, kind: FollowKind, targetId: number) =>
  !!db.one('SELECT 1 FROM follow WHERE member_id = :memberId AND kind = :kind AND target_id = :targetId', { memberId, kind, targetId })

/**
 * COUNT without grouping yields a row even when nothing matches, so the `!` holds and the answer
 * is then 0.
 */
export const followerCount = (db: Database, kind: FollowKind, targetId: number) =>
  db.one<{ count: number }>('SELECT COUNT(*) AS count FROM follow WHERE kind = :kind AND target_id = :targetId', { kind, targetId })!.count

/** How many people somebody follows. */
export const followingCount = (db: Database, memberId: number) =>
  db.one<{ count: number }>("SELECT COUNT(*) AS count FROM follow WHERE member_id = :memberId AND kind = 'member'", { memberId })!.count

export function follow(db: Database, memberId: number, kind: FollowKind, targetId: number, now: number): void {
  // A second follow hits the primary key and is ignored: the first time stays, `changes` is 0 and
  // no action is recorded. The values must keep the order of the table's columns.
  if (db.run('INSERT OR IGNORE INTO follow VALUES (:memberId, :kind, :targetId, :now)', { memberId, kind, targetId, now }).changes)
    recordAction(db, memberId, 'follow', `${kind}:${targetId}`, now)
}

/**
 * Leaves the recorded action alone. Following again inserts a new row, and so calls recordAction
 * again with the same text, such as brand:1.
 */
export const unfollow = (db: Database, memberId: number, kind: FollowKind, targetId: number) =>
  void db.run('DELETE FROM follow WHERE member_id = :memberId AND kind = :kind AND target_id = :targetId', { memberId, kind, targetId })

const SAMPLES: [member: number, kind: FollowKind, targets: number[]][] = [
  [1, 'member', [2, 3, 4, 6]],
  [1, 'brand', [1, 3, 4]],
  [2, 'member', [1, 3, 5, 11]],
  [3, 'member', [2, 7]],
  [4, 'member', [1, 2]],
  [5, 'member', [2, 11]],
  [6, 'member', [1]],
  [10, 'member', [1, 2, 4]],
  [11, 'brand', [5, 7]],
  [3, 'brand', [1, 7]],
  [4, 'brand', [1]],
  [6, 'brand', [7, 1]],
  [10, 'brand', [13, 1, 7]],
  [2, 'topic', [1, 6]],
  [3, 'topic', [2, 6]],
  [5, 'topic', [3, 4]],
  [10, 'topic', [1, 5]],
  [11, 'topic', [3]],
]

export default defineFamily({
  tables: `
    CREATE TABLE follow (member_id INTEGER NOT NULL, kind TEXT NOT NULL, target_id INTEGER NOT NULL, created_at INTEGER NOT NULL, PRIMARY KEY (member_id, kind, target_id));
    CREATE INDEX follow_target ON follow (kind, target_id);
  `,
  // Later targets get older dates: member 1 followed members 2, 3, 4 and 6 some 20, 70, 120 and
  // 170 hours ago.
  firstData: (now) => ({
    follow: SAMPLES.flatMap(([member_id, kind, targets]) =>
      targets.map((target_id, i) => ({ member_id, kind, target_id, created_at: now - (20 + i * 50) * HOUR })),
    ),
  }),
})
