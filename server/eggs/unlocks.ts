/** What members open for themselves with experience. Only what other pages then really show is on offer. */
import { REFUSED } from '@/api/codes'
import { UNLOCK_REFUSED } from '@/api/codes/level'
import { defineFamily, refuse, type Database } from '../family'

export const UNLOCKS = [
  {
    id: 1,
    name: '金色头像框',
    description: '头像围上一圈金边，别人一眼就能看到',
    icon: 'icon-avatar-frame',
    benefits: ['我的页面', '会员中心', '发动态时'],
    cost: 800,
  },
]
export const AVATAR_FRAME = 1

export const hasUnlocked = (db: Database, memberId: number, itemId: number) =>
  db.has('SELECT 1 FROM exp_unlock WHERE member_id = :memberId AND item_id = :itemId', { memberId, itemId })

export function unlock(db: Database, memberId: number, itemId: number, now: number) {
  return db.transaction(() => {
    const item = UNLOCKS.find(({ id }) => id === itemId) ?? refuse(REFUSED.notThere, '没有这项功能')
    if (hasUnlocked(db, memberId, itemId)) refuse(UNLOCK_REFUSED, '已经解锁过了')
    const { cost } = item
    if (!db.run('UPDATE member SET exp = exp - :cost WHERE id = :memberId AND exp >= :cost', { memberId, cost }).changes)
      refuse(UNLOCK_REFUSED, '经验值还不够')
    db.insert('exp_unlock', { member_id: memberId, item_id: itemId, name: item.name, cost, created_at: now })
    return item
  })
}

export default defineFamily({
  tables: `CREATE TABLE exp_unlock (
    member_id INTEGER NOT NULL, item_id INTEGER NOT NULL, name TEXT NOT NULL, cost INTEGER NOT NULL, created_at INTEGER NOT NULL, PRIMARY KEY (member_id, item_id))`,
  personal: { exp_unlock: 'delete' },
})
