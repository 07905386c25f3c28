/*
 * Runs the blind box against a faked server and clock, through a lost answer, a repeat and a
 * refusal. What counts is the key sent with each request: it has to stay the same while the
 * outcome is unknown, and change once the server has answered. The steps build on each other, as
 * the requests add up.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { BOXES, useBlindBox } from './useBlindBox'
import './texts'

it('opens one box for two taps, none that is too dear, and the same one where an answer got lost', async () => {
  vi.useFakeTimers()
  saveSession('token', { id: 1 })
  platform.api({ 'GET /game/blind-box/info': { points: 500, winners: [] }, 'POST /game/blind-box/open': fail(500, '', 500) })
  const { page, model: boxes } = await openModel(useBlindBox)
  await flushPromises()
  const tap = async (place: number) => {
    void boxes.openBox(BOXES[place]!)
    void boxes.openBox(BOXES[place]!)
    // Longer than the 700 ms of shaking and the 500 ms of looking together.
    await vi.advanceTimersByTimeAsync(1300)
  }
  // Gold costs 1000 and there are 500, so no request goes out. The silver box after it is sent,
  // but gets a server error.
  await tap(2)
  await tap(1)
  expect(boxes.isTold.value).toBe(false)

  // It has been paid for, so that no eggs are left.
  platform.api({
    'GET /game/blind-box/info': { points: 0, winners: [] },
    'POST /game/blind-box/open': { prize_name: '300 枚金蛋', is_win: true },
  })
  await callHook(page, 'show')
  await tap(1)
  expect([boxes.isTold.value, boxes.prize.value]).toEqual([true, { name: '300 枚金蛋', isWin: true }])
  const sent = platform.requests.filter(({ path }) => path.endsWith('/open')).map(({ data }) => data as Record<string, string>)
  // Two double taps on silver made just two requests.
  expect(sent.map(({ box_type }) => box_type)).toEqual(['silver', 'silver'])
  expect(sent[0]!.idempotency_key).toBe(sent[1]!.idempotency_key)

  // Nothing was paid where the server said no: the next box is a new wish.
  platform.api({ 'GET /game/blind-box/info': { points: 900 }, 'POST /game/blind-box/open': fail(4001, '今日已开完') })
  await callHook(page, 'show')
  await tap(0)
  await tap(1)
  const keys = platform.requests
    .filter(({ path }) => path.endsWith('/open'))
    .map(({ data }) => (data as Record<string, string>).idempotency_key)
  // Four requests, three keys: the two for silver share one, and the refused bronze box and the
  // silver one after it have their own.
  expect(new Set(keys).size).toBe(3)
})
