/*
 * Checks how a challenge turns into what its page shows: the next step on offer, figures cleaned
 * of texts and nulls, the state after opening, and the words for a reward. Most cases hand a small
 * record straight to a plain function. Only the opening goes through the model and stubbed
 * answers, and has to be waited for.
 */
import { expect, it, vi } from 'vitest'
import type { ChallengeParticipation, ChallengeRecord } from '@/api/modules/challenge'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { challengeOf, productOf } from './records'
import { auditOf, footOf, rewardOf, useChallenge } from './useChallenge'

/**
 * `mine` is there only if a status is given, so an empty text still makes a participant, whereas
 * leaving it out makes a visitor.
 */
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

// A visitor may sign up before the start, but whoever is in reads the closing reason instead of
// being sent to ride. Statuses come as numbers and as texts, like the '2' of the refused member.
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
  // This moment lies before the helper's default end time and after that of the last row, so only
  // there has the challenge run out.
  vi.useFakeTimers({ now: Date.parse('2026-05-01T02:00:00Z') })
  expect(footOf(record)).toEqual(foot)
  vi.useRealTimers()
})

it('reads figures that come as texts, and leaves out what is not there', () => {
  const mine = { audit_status: '', distance_km: '12.30', today_records: null, can_record_today: '1' }
  // A daily limit of '0' becomes 1 through `|| 1`. The empty `my_audit_status` becomes undefined,
  // which `toEqual` treats like a key left out, so it isn't listed below.
  const sent = { id: '7', min_distance_km: '0', daily_punch_limit: '0', need_audit: '0', reward_config: null, my_audit_status: '' }
  expect(challengeOf({ ...sent, mine } as never)).toEqual({
    id: 7,
    min_distance_km: 0,
    daily_punch_limit: 1,
    need_audit: 0,
    my_join: 0,
    reward_config: {},
    mine: { audit_status: '', distance_km: 12.3, checkin_days: 0, score: 0, today_records: 0, can_record_today: true },
  })
  expect(challengeOf({ id: 7, mine: null } as never).mine).toBeUndefined()
  // Unstated stock must not look sold out: it becomes `Infinity`, while a stated '0' stays 0.
  expect([{}, { stock: '0' }, { stock: '4' }].map((goods) => productOf(goods as never).stock)).toEqual([Infinity, 0, 4])
})

// Each row ends with the expected state and `isBlank`: a name without an id is still missing, yet
// not blank.
it.each([
  ['an empty answer', {}, ['missing', true]],
  ['a name alone', { challenge_name: '骑行' }, ['missing', false]],
  ['a record that lies deeper', { data: { id: 7 } }, ['ready', false]],
])('tells %s from a challenge', async (_, answer, found) => {
  platform.api({ 'GET /challenge/7': answer, 'GET /challenge/7/ranking': { list: [] } })
  const { model } = await openModel(useChallenge)
  model.open('7')
  // `open` isn't awaited, so both values are polled until they fit.
  await vi.waitFor(() => expect([model.state.value, model.isBlank.value]).toEqual(found))
})

it('names what a challenge brings', () => {
  // The coupon's id only decides that the word appears; the 3 itself is never shown.
  expect(rewardOf(challenge({ reward_config: { integral: 50, coupon_id: 3, badge: '骑手' } }))).toBe('50 金蛋 · 门店券 · 骑手')
  expect(rewardOf(challenge({ reward_config: { coupon_id: 3 } }))).toBe('门店券')
  expect(auditOf(challenge({}, 'x'))).toBeUndefined()
})
