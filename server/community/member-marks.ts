/** What shows beside a member's name and picture above posts, among followers and among a brand's fans. */
import type { Database } from '../family'
import { isCreator } from '../creators/creators'
import { levelOf } from '../eggs/levels'
import { looksWorn } from '../products/props'
import { AVATAR_FRAME, hasUnlocked } from '../eggs/unlocks'
import type { Member } from '../members/members'

export const memberMarks = (db: Database, { id, growth, verified, vip_ends_at }: Member, now: number) => ({
  user_level: levelOf(growth).level,
  is_vip: Number(vip_ends_at > now),
  is_verified: verified,
  daren_status: Number(isCreator(db, id)),
  user_has_avatar_frame: hasAvatarFrame(db, id),
  worn: looksWorn(db, id),
})

/** Whether the member's picture wears the golden ring: opened with experience, or with a frame from the prop shop. */
export const hasAvatarFrame = (db: Database, memberId: number) => hasUnlocked(db, memberId, AVATAR_FRAME) || !!looksWorn(db, memberId).frame
