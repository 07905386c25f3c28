import { expect, it, vi } from 'vitest'
import type { ChallengeParticipation, ChallengeRecord } from '@/api/modules/challenge'
import { auditOf, footOf, rewardOf } from './useChallenge'

const challenge = (more: Partial<ChallengeRecord>, status?: number | string) =>
  ({
    id: 1,
    closed_reason: '',
    end_time: '2026-06-01 22:00:00',
    need_audit: 0,
    reward_config: {},
    ...more,
    ...(status !== undefined && { mine: { audit_status: status } as ChallengeParticipation }),
  }) as ChallengeRecord

it.each([
  ['nobody looks at sign-ups', challenge({}), { words: '立即报名', act: 'join' }],
  ['somebody does', challenge({ need_audit: 1 }), { words: '提交报名', act: 'join' }],
  ['the member waits', challenge({}, 0), { words: '审核中，请等待管理员处理' }],
  ['the member was refused', challenge({ need_audit: 1 }, '2'), { words: '重新提交报名', act: 'join' }],
  ['the member is in', challenge({}, 1), { words: '去记录骑行', act: 'ride' }],
  ['nothing is said of their state', challenge({}, ''), { words: '去记录骑行', act: 'ride' }],
  ['it has not begun', challenge({ closed_reason: '挑战还没开始' }), { words: '立即报名', act: 'join' }],
  ['it has not begun for whoever is in', challenge({ closed_reason: '挑战还没开始' }, 1), { words: '挑战还没开始' }],
  ['it is over', challenge({ closed_reason: '挑战已经结束', end_time: '2026-04-01 22:00:00' }, 1), { words: '挑战已经结束' }],
])('offers the next step where %s', (_, record, foot) => {
  vi.useFakeTimers({ now: Date.parse('2026-05-01T02:00:00Z') })
  expect(footOf(record)).toEqual(foot)
  vi.useRealTimers()
})

it('names what a challenge brings', () => {
  expect(rewardOf(challenge({ reward_config: { integral: 50, coupon_id: 3, badge: '骑手' } }))).toBe('50 金蛋 · 门店券 · 骑手')
  expect(rewardOf(challenge({ reward_config: { coupon_id: 3 } }))).toBe('门店券')
  expect(auditOf(challenge({}, 'x'))).toBeUndefined()
})
