import { expect, it } from 'vitest'
import { categoriesIn, ownTaskOf, standingOf, taskOf } from './task'

it.each([
  [
    { task_id: '4', name: '喝一杯', reward: 0, points: '1,500', merchant_id: 3, deadline: '0000-00-00 00:00:00', category: 'Game' },
    { id: 4, title: '喝一杯', reward_integral: 1500, brand_id: 3, end_time: '', task_type: 'game', task_period: 'once' },
  ],
  [
    { id: 31, task_id: 7, record_id: 31, total_count: 5, taken_count: 8, task_config: '{"verify_mode":"x","complete_rule":{"target":2}}' },
    { id: 7, record_id: 31, remaining_quota: 0, verify_mode: 'x', target: 2 },
  ],
  [
    { id: 1, record_id: '1876543210987654321' },
    { id: 1, record_id: '1876543210987654321' },
  ],
  [{ id: 1, steps: [{ name: 'A', desc: 'b' }, null] }, { steps: [{ title: 'A', description: 'b', action_text: '' }] }],
  [
    { id: 1, title: null, current_progress: '3' },
    { title: '', current: 3, user_task_status: undefined },
  ],
])('reads %j', (record, facts) => expect(taskOf(record as object)).toMatchObject(facts))

it.each([
  [{ status_num: 10 }, 'claimable'],
  [{ user_task_status: 0, participate_status: 'pending_review' }, 'reviewing'],
  [{ user_has_task: true }, 'joined'],
  [{ user_task_status: 0, participate_status: 'completed', can_participate: true }, 'open'],
  [{ user_has_task: true, participate_status: 'completed', can_participate: true }, 'done'],
  [{ is_done: 1 }, 'done'],
  [{ total_count: 3, taken_count: 3, can_participate: false }, 'full'],
  [{ can_participate: 1, end_time: '2020-01-01 00:00:00' }, 'ended'],
  [{ status: 'available' }, undefined],
])('finds out from %j that the member stands at %s', (record, standing) => expect(standingOf(taskOf(record))).toBe(standing))

it.each([
  [{ id: 9, task_id: 2, status: 'claimed' }, 1],
  [{ id: 9, task_id: 2, status: 'waiting_claim' }, 10],
  [{ id: 9, task_id: 2, status: 'waiting_claim', user_task_status: 4 }, 10],
  [{ record_id: 9, id: 2, status: 'claimed_complete' }, 11],
])('reads the part %j of a member', (row, user_task_status) =>
  expect(ownTaskOf(row)).toMatchObject({ id: 2, record_id: 9, user_task_status }),
)

it('names kinds of tasks by either name', () =>
  expect(
    categoriesIn([{ value: 'game', label: '游戏' }, { code: 'daily', name: '每天' }, {}]).map(({ code, name }) => code + name),
  ).toEqual(['game游戏', 'daily每天']))
