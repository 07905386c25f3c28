/** Whom and what members follow. */
import { REFUSED } from '@/api/codes'
import { defineFamily, refuse, type Call, type Database } from '../family'
import { HOUR } from '../time'
import { recordAction } from '../members/actions'
import { memberById } from '../members/members'
import { notify } from '../messages/notifications'
import { hasCome } from '../members/sample-members'
import { hasBlocked } from './blocks'

export type FollowKind = 'member' | 'brand' | 'topic'

export const isFollowing = (db: Database, memberId: number | undefined, kind: FollowKind, targetId: number) =>
  db.has('SELECT 1 FROM follow WHERE member_id = :memberId AND kind = :kind AND target_id = :targetId', { memberId, kind, targetId })

/** They see a little more of each other. */
export const areFriends = (db: Database, memberId: number | undefined, otherId: number) =>
  memberId !== undefined && isFollowing(db, memberId, 'member', otherId) && isFollowing(db, otherId, 'member', memberId)

/** In SQL, all who follow `:memberId` and are followed back. */
export const FRIENDS = `(SELECT f.target_id FROM follow f JOIN follow b ON b.kind = 'member' AND b.member_id = f.target_id AND b.target_id = f.member_id
  WHERE f.kind = 'member' AND f.member_id = :memberId)`
export const friendsOf = (db: Database, memberId: number) =>
  db.all<{ target_id: number }>(`SELECT target_id FROM ${FRIENDS}`, { memberId }).map(({ target_id }) => target_id)

export const followerCount = (db: Database, kind: FollowKind, targetId: number) =>
  db.value<number>('SELECT COUNT(*) FROM follow WHERE kind = :kind AND target_id = :targetId', { kind, targetId })!

/** How many people somebody follows. */
export const followingCount = (db: Database, memberId: number) =>
  db.value<number>("SELECT COUNT(*) FROM follow WHERE member_id = :memberId AND kind = 'member'", { memberId })!

export function follow(db: Database, memberId: number, kind: FollowKind, targetId: number, now: number): void {
  if (db.run('INSERT OR IGNORE INTO follow VALUES (:memberId, :kind, :targetId, :now)', { memberId, kind, targetId, now }).changes)
    recordAction(db, memberId, 'follow', `${kind}:${targetId}`, now)
}

export const unfollow = (db: Database, memberId: number, kind: FollowKind, targetId: number) =>
  void db.run('DELETE FROM follow WHERE member_id = :memberId AND kind = :kind AND target_id = :targetId', { memberId, kind, targetId })

/** The count on the brand moves with its followers. */
export function followBrand(db: Database, memberId: number, id: number, isFollowed: boolean, now: number): void {
  db.transaction(() => {
    if (isFollowing(db, memberId, 'brand', id) === isFollowed) return
    if (isFollowed) follow(db, memberId, 'brand', id, now)
    else unfollow(db, memberId, 'brand', id)
    db.run('UPDATE brand SET fans = fans + :change WHERE id = :id', { id, change: isFollowed ? 1 : -1 })
  })
}

/** Neither follows the other any longer. */
export function part(db: Database, memberId: number, otherId: number): void {
  unfollow(db, memberId, 'member', otherId)
  unfollow(db, otherId, 'member', memberId)
}

/** Following again is no news. */
function tellFollowed(db: Database, memberId: number, targetId: number, now: number): void {
  const isTold = db.has("SELECT 1 FROM notification WHERE member_id = :targetId AND biz_type = 'member' AND biz_id = :memberId", {
    targetId,
    memberId,
  })
  if (isTold) return
  notify(
    db,
    targetId,
    {
      category: 'interaction',
      title: `${memberById(db, memberId).nickname}关注了你`,
      content: '去看看 TA 最近去了哪里。',
      route: `/pages/user/user-profile/index?userId=${memberId}`,
      bizType: 'member',
      bizId: memberId,
      from: memberId,
    },
    now,
  )
}

/** Follows somebody, or no longer does, wherever the app offers it: the member whom the call names, if it is nobody else. */
export function followMember({ db, memberId, input, now }: Call, isFollowed: boolean, name = 'id', targetId = input.id(name)) {
  const target = memberById(db, targetId)
  if (target.id === memberId) refuse(REFUSED.badRequest, '不能关注自己')
  if (isFollowed && target.disabled_at) refuse(REFUSED.memberMissing, '用户不存在')
  if (isFollowed && hasBlocked(db, memberId, target.id)) refuse(REFUSED.badRequest, '你屏蔽了 TA，解除后才能关注')
  if (isFollowed && hasBlocked(db, target.id, memberId)) refuse(REFUSED.badRequest, '暂时不能关注 TA')
  if (!isFollowed) unfollow(db, memberId, 'member', target.id)
  else if (!isFollowing(db, memberId, 'member', target.id)) {
    follow(db, memberId, 'member', target.id, now)
    tellFollowed(db, memberId, target.id, now)
  }
  return { is_followed: isFollowed, followers_count: followerCount(db, 'member', target.id) }
}

const SAMPLES: [member: number, kind: FollowKind, targets: number[]][] = [
  [1, 'member', [2, 3, 4, 6]],
  [1, 'brand', [1, 3, 4]],
  [2, 'member', [1, 3, 5, 11]],
  [2, 'brand', [8, 9, 12]],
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
  noticeKinds: [{ category: 'interaction', type: 'follow', name: '新粉丝和新朋友', note: '关注你的人，你邀请来的人', place: 30 }],
  notices: { member: { kind: 'follow' } },
  tables: `
    CREATE TABLE follow (member_id INTEGER NOT NULL, kind TEXT NOT NULL, target_id INTEGER NOT NULL, created_at INTEGER NOT NULL, PRIMARY KEY (member_id, kind, target_id));
    CREATE INDEX follow_target ON follow (kind, target_id, created_at, member_id);
  `,
  personal: {
    follow(db, memberId) {
      db.run("UPDATE brand SET fans = fans - 1 WHERE id IN (SELECT target_id FROM follow WHERE member_id = :memberId AND kind = 'brand')", {
        memberId,
      })
      db.run("DELETE FROM follow WHERE member_id = :memberId OR (kind = 'member' AND target_id = :memberId)", { memberId })
    },
  },
  renews: { follow: `kind <> 'member' OR ${hasCome()} OR ${hasCome('target_id')}` },
  firstData: (now) => ({
    follow: SAMPLES.flatMap(([member_id, kind, targets]) =>
      targets.map((target_id, i) => ({ member_id, kind, target_id, created_at: now - (20 + i * 50) * HOUR })),
    ),
  }),
})
