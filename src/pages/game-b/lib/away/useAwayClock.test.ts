/*
 * Runs `useAwayClock` on an opened page under fake timers, against a server that can be cut off.
 * The phone's clock and the right time are moved apart or together, and the hooks' calls are
 * collected in `away` and `backs`. Each test starts at `START`, with the phone right and the
 * server answering.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { learnServerTime, sentNow } from '@/utils/server-time'
import { useAwayClock, type Return } from './useAwayClock'

const HOUR = 3600_000
const START = Date.UTC(2026, 4, 20, 4)

/** The right time is `START` and what passed since; the phone may show another. */
let wrong = 0
const right = () => Date.now() - wrong
function setPhone(offset: number) {
  // Offsets do not add up, because the right time is taken first: going from +24 to -24 hours
  // moves the phone back by 48.
  vi.setSystemTime(right() + offset)
  wrong = offset
}
/**
 * Moves the phone and the right time together but fires no timer, as in a sleep.
 */
const pass = (ms: number) => vi.setSystemTime(Date.now() + ms)

const ASKED = 'GET /game/detail-stats'
const answer = () => {
  learnServerTime({ Date: new Date(right()).toUTCString() }, sentNow())
  return { today_plays: 1 }
}
/**
 * A 500 does not count as an answer that names the time, so the clock stays unsure.
 */
const isOnline = (online: boolean) => platform.api({ [ASKED]: online ? answer : fail(500, '', 500) })

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  wrong = 0
  vi.useFakeTimers({ now: START })
  learnServerTime({ Date: new Date(START).toUTCString() }, sentNow())
  isOnline(true)
})
afterEach(() => void vi.useRealTimers())

async function open(lastSeen: number) {
  const away: number[] = []
  const backs: Return[] = []
  const { page, model: clock } = await openModel(() =>
    useAwayClock('idle_duck', lastSeen, { onAway: (at) => away.push(at), onBack: (back) => backs.push(back) }),
  )
  // Lets the first question and its answer settle before any second passes.
  await vi.advanceTimersByTimeAsync(0)
  return { page, clock, away, backs }
}

it('counts the time since the last visit by the server, whatever the phone shows', async () => {
  setPhone(24 * HOUR)
  const { clock, backs } = await open(START - 3 * HOUR)
  expect(backs).toMatchObject([{ now: START, by: 3 * HOUR, since: START - 3 * HOUR }])
  expect(clock.read()).toBe(START)
})

it('lets nothing but its own seconds pass until the server answers, also when the clock is set meanwhile', async () => {
  isOnline(false)
  const { page, clock, backs } = await open(START - 3 * HOUR)
  await vi.advanceTimersByTimeAsync(5000)
  await callHook(page, 'hide')
  setPhone(24 * HOUR)
  await callHook(page, 'show')
  await vi.advanceTimersByTimeAsync(5000)
  setPhone(-24 * HOUR)
  await vi.advanceTimersByTimeAsync(5000)
  // Of 15 seconds, 14 count: 5 before the page is hidden, 5 after it is shown, and 4 after the
  // second leap, whose first tick finds the phone 48 hours back and adds nothing.
  expect([Math.round((clock.read() - START) / 1000), backs]).toEqual([-3 * 3600 + 14, []])
  isOnline(true)
  // The last question was asked at that first tick, so the ten seconds between questions are over
  // 6 seconds from here.
  await vi.advanceTimersByTimeAsync(10_000)
  expect(backs).toHaveLength(1)
  expect(clock.read()).toBe(right())
})

it.each([fail(401, '', 401), fail(1004, '没有这个游戏')])('takes the time from a refusal, too', async (refusal) => {
  platform.api({ [ASKED]: refusal })
  expect((await open(START - 3 * HOUR)).backs).toMatchObject([{ now: START, by: 3 * HOUR }])
})

it('is back at once after a moment, and asks again after a sleep that nobody announced', async () => {
  const { page, away, backs } = await open(START)
  await callHook(page, 'hide')
  pass(20_000)
  await callHook(page, 'show')
  // 20 seconds are fewer than `SLEPT_MS`, so they simply count and the clock stays sure. The slice
  // skips the return from opening the page.
  expect([away, backs.slice(1)]).toMatchObject([[START], [{ now: START + 20_000, by: 0 }]])
  pass(5 * HOUR)
  await vi.advanceTimersByTimeAsync(1000)
  // The next tick finds a leap of over five hours, reports the last time it was sure of, and asks.
  expect([away[1], backs.at(-1)!.now]).toEqual([START + 20_000, right()])
})
