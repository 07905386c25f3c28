/** Ladders: levels on what a member has done in all. A level is paid as it is reached, once, also if the figure falls later. */
import type { LadderRewardConfig } from '@/api/modules/marketing'
import type { Database } from '../family'
import { book, isBooked, hadReward } from '../eggs/ledger'
import { signinsOf } from '../tasks/signin'
import { countedSince } from '../tasks/task-figures'

interface Ladder {
  name: string
  type: string
  icon: string
  valueOf: (db: Database, memberId: number) => number
  levels: [threshold: number, eggs: number, reward: string][]
}

const LADDERS: Ladder[] = [
  {
    name: '天天来看看',
    type: '签到天数',
    icon: 'sun',
    valueOf: (db, memberId) => signinsOf(db, memberId).length,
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
    valueOf: (db, memberId) => countedSince(db, memberId, 0),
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
    valueOf: (db, memberId) =>
      db.value<number>("SELECT COUNT(*) FROM ledger WHERE member_id = :memberId AND kind = 'invite' AND source GLOB 'invite:*:task'", {
        memberId,
      })!,
    levels: [
      [1, 20, '结伴礼'],
      [3, 60, '热闹礼'],
      [10, 200, '满桌礼'],
    ],
  },
]

export function laddersOf(db: Database, memberId: number | undefined, now: number): LadderRewardConfig[] {
  return db.transaction(() =>
    LADDERS.map(({ name, type, icon, valueOf, levels }, index) => {
      const id = index + 1
      const current_value = memberId === undefined ? 0 : valueOf(db, memberId)
      const isPaid = (threshold: number, eggs: number, level: number) => {
        if (memberId === undefined) return false
        const source = `ladder:${id}:${level}:${memberId}`
        if (isBooked(db, source)) return true
        if (current_value < threshold) return false
        if (!hadReward(db, memberId, source))
          book(db, { memberId, amount: eggs, kind: 'activity', title: `阶梯奖励第 ${level} 级`, source }, now)
        return true
      }
      const reached_level = levels.filter(([threshold, eggs], place) => isPaid(threshold, eggs, place + 1)).length
      const records = levels.map(([threshold, eggs, reward_name], place) => ({
        level: place + 1,
        threshold,
        reward_name,
        reward_type: 'points',
        reward_value: eggs,
      }))
      return {
        config_id: id,
        config_name: name,
        target_type_text: type,
        icon,
        current_value,
        reached_level,
        all_completed: reached_level === levels.length,
        next_level: records[reached_level] ?? null,
        levels: records,
      }
    }),
  )
}
