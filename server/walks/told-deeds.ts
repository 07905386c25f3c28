/**
 * What a member does on the walks, told in the community for who has switched that on: each thing once, a check-in once a
 * day. What follows on the same day stands under the first.
 */
import { needOpen } from '../members/publishing'
import { defineFamily, type Database } from '../family'
import { obstacle } from '../refusal'
import { dayText, startOfDay } from '../time'
import { thingOf } from './marked-things'
import { onWalkDeed, type Deed } from './marks'
import { tellsOthers } from './telling'

const WORDS: Record<Deed['kind'], string> = { checkin: '打了卡', visit: '去过', favorite: '收藏了', like: '喜欢', share: '分享了' }
const SOURCE = 'citywalk_deed'

function tell(db: Database, { memberId, target, targetId, kind }: Deed, now: number): void {
  if (!tellsOthers(db, memberId) || obstacle(() => needOpen(db, 'community'))) return
  const thing = thingOf(db, target, targetId)
  if (!thing) return
  const { name, city, route } = thing
  const deed = `${kind}:${target}:${targetId}${kind === 'checkin' ? `:${dayText(now)}` : ''}`
  const row = { memberId, deed, title: name, sub: `${city} · ${WORDS[kind]}`, route }
  if (
    !db.run('INSERT OR IGNORE INTO walk_told (member_id, deed, title, sub, route) VALUES (:memberId, :deed, :title, :sub, :route)', row)
      .changes
  )
    return
  const first = db.value<number>(
    `SELECT id FROM post WHERE member_id = :memberId AND source = '${SOURCE}' AND parent_id = 0 AND created_at >= :since ORDER BY id LIMIT 1`,
    { memberId, since: startOfDay(now) },
  )
  const subject = db.value<number>('SELECT id FROM walk_told WHERE member_id = :memberId AND deed = :deed', { memberId, deed })!
  db.insert('post', { member_id: memberId, content: '', source: SOURCE, subject, parent_id: first ?? 0, created_at: now })
}
onWalkDeed(tell)

export default defineFamily({
  tables: `CREATE TABLE walk_told (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, deed TEXT NOT NULL, title TEXT NOT NULL, sub TEXT NOT NULL, route TEXT NOT NULL,
    UNIQUE (member_id, deed))`,
  personal: { walk_told: 'delete' },
})
