/** Growth and experience: what lifts a member to the next level, with the reasons. */
import { defineFamily, type Database } from '../family'
import { SAMPLE_MEMBERS } from '../samples/members'
import { DAY } from '../time'
import { levelOf } from './levels'
import { VIP_PERKS } from './vip'

/** Both rise together, faster for high levels and VIP members; experience can be spent later, growth only grows. */
export function grow(db: Database, memberId: number, points: number, title: string, now: number): void {
  const { growth, vip_level } = db.one<{ growth: number; vip_level: number }>('SELECT growth, vip_level FROM member WHERE id = :memberId', {
    memberId,
  })!
  const amount = Math.round(points * levelOf(growth).growthRate * (vip_level ? VIP_PERKS.growthRate : 1))
  db.insert('growth_log', { member_id: memberId, amount, title, created_at: now })
  db.run('UPDATE member SET growth = growth + :amount, exp = exp + :amount WHERE id = :memberId', { amount, memberId })
}

/** Takes back what `grow` gave for this at that moment. */
export function ungrow(db: Database, memberId: number, title: string, at: number, now: number): void {
  const amount = db.one<{ amount: number }>(
    'SELECT amount FROM growth_log WHERE member_id = :memberId AND title = :title AND created_at = :at',
    { memberId, title, at },
  )?.amount
  if (!amount) return
  db.insert('growth_log', { member_id: memberId, amount: -amount, title: `取消${title}`, created_at: now })
  db.run('UPDATE member SET growth = growth - :amount, exp = MAX(0, exp - :amount) WHERE id = :memberId', { amount, memberId })
}

export default defineFamily({
  tables: `
    CREATE TABLE growth_log (id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, amount INTEGER NOT NULL, title TEXT NOT NULL, created_at INTEGER NOT NULL);
    CREATE INDEX growth_log_member ON growth_log (member_id, id);
  `,
  firstData: (now) => ({
    growth_log: SAMPLE_MEMBERS.map(({ id, growth }) => ({
      member_id: id,
      amount: growth,
      title: '此前的签到、任务和兑换',
      created_at: now - DAY,
    })),
  }),
})
