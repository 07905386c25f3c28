/**
 * What a member does on the walks, told in the community for who has switched that on: each thing once, a check-in once a
 * day. What follows on the same day stands under the first.
 */
import { removePost, type Post } from '../community/posts'
import { recordAction } from '../members/actions'
import { needOpen } from '../members/publishing'
import { defineFamily, type Database } from '../family'
import { obstacle } from '../refusal'
import { dayText, startOfDay } from '../time'
import { thingOf } from './marked-things'
import { onMarkGone, onWalkDeed, type Deed } from './marks'
import { tellsOthers } from './telling'

const WORDS: Record<Deed['kind'], string> = { checkin: '打了卡', visit: '去过', favorite: '收藏了', like: '喜欢', share: '分享了' }
const SOURCE = 'citywalk_deed'
const nameOf = ({ target, targetId, kind }: Deed) => `${kind}:${target}:${targetId}`

function tell(db: Database, done: Deed, now: number): void {
  const { memberId, target, targetId, kind } = done
  if (!tellsOthers(db, memberId) || obstacle(() => needOpen(db, 'community'))) return
  const thing = thingOf(db, target, targetId)
  if (!thing) return
  const { name, city, route } = thing
  const deed = `${nameOf(done)}${kind === 'checkin' ? `:${dayText(now)}` : ''}`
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
  // What is taken back and told anew stands where it stood: else two taps would bring it to the top again and again.
  const untold = "SELECT MIN(created_at) FROM action WHERE member_id = :memberId AND name = 'untold' AND created_at >= :since"
  const stoodAt = first ? null : db.value<number | null>(untold, { memberId, since: startOfDay(now) })
  db.insert('post', { member_id: memberId, content: '', source: SOURCE, subject, parent_id: first ?? 0, created_at: stoodAt ?? now })
}
onWalkDeed(tell)

/** Nobody reads any longer that somebody likes what they don't. */
onMarkGone((db, mark) => {
  const toldDeed = { memberId: mark.memberId, deed: nameOf(mark) }
  const subject = db.value<number>('SELECT id FROM walk_told WHERE member_id = :memberId AND deed = :deed', toldDeed)
  if (subject === undefined) return
  const post = db.one<Post>(`SELECT * FROM post WHERE source = '${SOURCE}' AND subject = :subject`, { subject })
  if (post) {
    const { id: postId, created_at } = post
    // What followed on the same day stands under the next one, or the list would fill with it.
    const next = db.value<number | null>('SELECT MIN(id) FROM post WHERE parent_id = :postId', { postId })
    db.run('UPDATE post SET parent_id = :next WHERE parent_id = :postId AND id > :next', { postId, next })
    if (next) db.update('post', next, { created_at })
    removePost(db, postId)
    recordAction(db, mark.memberId, 'untold', nameOf(mark), created_at)
  }
  db.run('DELETE FROM walk_told WHERE id = :subject', { subject })
})

export default defineFamily({
  tables: `CREATE TABLE walk_told (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, deed TEXT NOT NULL, title TEXT NOT NULL, sub TEXT NOT NULL, route TEXT NOT NULL,
    UNIQUE (member_id, deed))`,
  personal: { walk_told: 'delete' },
})
