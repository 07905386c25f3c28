/** Ladders: levels on what a member has done in all. A level is paid as it is reached, once, also if the figure falls later. */
import type { LadderRewardConfig } from '@/api/modules/marketing'
import { defineFamily, type Database } from '../family'
import { isBooked, hadReward } from '../eggs/ledger'
import { bookReward } from '../eggs/reward-news'
import { countedSince } from '../tasks/task-figures'

interface Ladder {
  name: string
  type: string
  icon: string
  valueOf: (db: Database, memberId: number, until: number) => number
  levels: [threshold: number, eggs: number, reward: string][]
}

const ALL_TIME = Number.MAX_SAFE_INTEGER

const LADDERS: Ladder[] = [
  {
    name: '天天来看看',
    type: '签到天数',
    icon: 'sun',
    valueOf: (db, memberId, until) =>
      db.value<number>('SELECT COUNT(*) FROM signin WHERE member_id = :memberId AND created_at < :until', { memberId, until })!,
    levels: [
      [7, 20, '脸熟礼'],
      [30, 80, '常客礼'],
      [100, 300, '老友礼'],
      [365, 1000, '家人礼'],
    ],
  },
  {
    name: '任务小能手',
    type: '完成的任务',
    icon: 'target',
    valueOf: (db, memberId, until) => countedSince(db, memberId, 0, until),
    levels: [
      [5, 20, '上手礼'],
      [20, 60, '顺手礼'],
      [50, 150, '拿手礼'],
      [100, 400, '高手礼'],
    ],
  },
  {
    name: '带朋友一起来',
    type: '完成过任务的好友',
    icon: 'handshake',
    valueOf: (db, memberId, until) =>
      db.value<number>(
        "SELECT COUNT(*) FROM ledger WHERE member_id = :memberId AND kind = 'invite' AND source GLOB 'invite:*:task' AND created_at < :until",
        { memberId, until },
      )!,
    levels: [
      [1, 20, '结伴礼'],
      [3, 60, '热闹礼'],
      [10, 200, '满桌礼'],
    ],
  },
]

const sourceOf = (ladder: number, place: number, memberId: number) => `ladder:${ladder + 1}:${place + 1}:${memberId}`

/** What was reached before the first day of this server lies in the balances with which the members came. */
function payReached(db: Database, memberId: number, now: number): void {
  const openedAt = db.value<number>('SELECT at FROM badge_opening')!
  for (const [index, { valueOf, levels }] of LADDERS.entries()) {
    const [before, value] = [valueOf(db, memberId, openedAt), valueOf(db, memberId, ALL_TIME)]
    for (const [place, [threshold, amount]] of levels.entries()) {
      const source = sourceOf(index, place, memberId)
      if (before >= threshold || value < threshold || hadReward(db, memberId, source)) continue
      bookReward(db, { memberId, amount, kind: 'activity', title: `阶梯奖励第 ${place + 1} 级`, source }, now)
    }
  }
}

export const laddersOf = (db: Database, memberId: number | undefined): LadderRewardConfig[] =>
  LADDERS.map(({ name, type, icon, valueOf, levels }, index) => {
    const current_value = memberId === undefined ? 0 : valueOf(db, memberId, ALL_TIME)
    const reached_level = levels.filter(
      ([threshold], place) => current_value >= threshold || isBooked(db, sourceOf(index, place, memberId ?? 0)),
    ).length
    const records = levels.map(([threshold, eggs, reward_name], place) => ({
      level: place + 1,
      threshold,
      reward_name,
      reward_type: 'points',
      reward_value: eggs,
    }))
    return {
      config_id: index + 1,
      config_name: name,
      target_type_text: type,
      icon,
      current_value,
      reached_level,
      all_completed: reached_level === levels.length,
      next_level: records[reached_level] ?? null,
      levels: records,
    }
  })

/** What a friend has done counts with the member's next deed. */
const COUNTED = ['signin', 'task']

export default defineFamily({
  onAction: (db, memberId, name, now) => void (COUNTED.includes(name) && payReached(db, memberId, now)),
})
