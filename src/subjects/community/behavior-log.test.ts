import { beforeEach, expect, it, vi, type MockInstance } from 'vitest'
import { clearSession, saveSession } from '@/utils/auth'
import type { RequestOptions } from '@/utils/request/options'
import { requestClient } from '@/utils/request'
import {
  flushBehaviorLogs,
  logCardClick,
  logCardImpression,
  logCardImpressionAt,
  toBehaviorLogItem,
  type BehaviorLogEntry,
} from './behavior-log'

const game = (id: number) => ({ id, game: { code: 'sudoku' } })
const ids = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, index) => from + index)

let request: MockInstance<(options: RequestOptions) => Promise<unknown>>
const sentIds = () => request.mock.calls.map(([{ data }]) => (data as { logs: BehaviorLogEntry[] }).logs.map(({ extra }) => extra.topic_id))

beforeEach(() => {
  vi.useFakeTimers()
  saveSession('token', {})
  request = vi.spyOn(requestClient, 'request').mockResolvedValue({})
})

it.each([
  [
    { id: '7', _key: 'review_topics_7', pinned: true, card: { kind: 'store' }, user_card: {} },
    { topic_id: 7, topic_table: 'review_topics', source_type: '', pinned: 1, kind: 'store' },
  ],
  [
    { ...game(8), source_type: 'post' },
    { topic_id: 8, topic_table: 'topics', source_type: 'post', pinned: 0, kind: 'game', game_code: 'sudoku' },
  ],
  [{ user_card: {} }, { topic_id: 0, topic_table: 'topics', source_type: '', pinned: 0, kind: 'signature_user' }],
  [{ id: 9 }, undefined],
  [null, undefined],
])('describes the card %j', (item, described) => {
  expect(toBehaviorLogItem(item)).toEqual(described)
})

it('gathers for five seconds, or until ten have come', async () => {
  expect(ids(1, 9).map((id) => logCardImpressionAt(game(id), id, { via: 'observer' }))).toEqual(Array(9).fill(true))
  expect(logCardImpression(game(9))).toBe(false)
  expect(logCardImpression({ id: 10 })).toBe(false)
  expect(request).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(5000)
  expect(sentIds()).toEqual([ids(1, 9)])
  expect(request.mock.calls[0]![0]).toMatchObject({
    url: '/behavior/batch-log',
    method: 'POST',
    silent401: true,
    silentFail: true,
    showLoading: false,
  })

  for (const id of ids(1, 10)) logCardClick(game(id))
  expect(sentIds()[1]).toEqual(ids(1, 10))
  await vi.runAllTimersAsync()
})

it('waits for a session, and after a failure keeps the newest fifty in order', async () => {
  clearSession()
  for (const id of ids(1, 70)) logCardClick(game(id))
  await vi.runAllTimersAsync()
  expect(request).not.toHaveBeenCalled()

  saveSession('token', {})
  request.mockRejectedValueOnce(new Error('offline'))
  await flushBehaviorLogs()
  await flushBehaviorLogs()
  expect(sentIds()).toEqual([ids(1, 50), ids(21, 70)])
})
