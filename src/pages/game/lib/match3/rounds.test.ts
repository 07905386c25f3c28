import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { settled } from '@tests/game-rounds'
import { callHook, openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { clearSession, saveSession } from '@/utils/auth'
import { useBrandMatch } from '../brand-match/useBrandMatch'
import { useTeamMatch } from '../team-match/useTeamMatch'
import { listValidSwaps } from './board'

async function open<T>(use: () => T): Promise<T> {
  const { model } = await openModel(use)
  return model
}

beforeEach(() => {
  vi.useFakeTimers()
  saveSession('token', {})
  platform.api({
    'POST /game/play/start': { session_id: 41 },
    'POST /game/play/finish': { reward_points: 7 },
    'GET /game/stats': { teamScore: 53 },
  })
})
afterEach(() => void vi.useRealTimers())

it('counts what still falls when the time is up, then takes no more taps', async () => {
  const match = await open(useBrandMatch)
  await match.play()
  await vi.advanceTimersByTimeAsync(59_900)
  match.table.swap(listValidSwaps(match.table.board.value)[0]!)
  expect(match.tally.score).toBeGreaterThan(0)
  await vi.advanceTimersByTimeAsync(200)
  expect([match.secondsLeft.value, match.phase.value]).toEqual([0, 'playing'])
  await vi.advanceTimersByTimeAsync(20_000)
  const { score, cleared } = match.tally
  match.table.swap(listValidSwaps(match.table.board.value)[0]!)
  await vi.advanceTimersByTimeAsync(5000)
  expect(settled()).toMatchObject([{ score, event_count: cleared, duration_seconds: 60 }])
  expect(match.tally.score).toBe(score)
})

it('wins a level once the pieces rest, and goes on to a higher one', async () => {
  const match = await open(useTeamMatch)
  await match.readTeam()
  await match.play()
  match.use('addSteps')
  match.use('hint')
  match.use('hint')
  expect([match.marked.value!.length, match.tools.hint]).toEqual([2, 4])
  // Other pieces lie there now.
  match.use('shuffle')
  expect(match.marked.value).toBeUndefined()
  match.use('hammer')
  match.tap({ row: 6, col: 0 })
  await vi.advanceTimersByTimeAsync(20_000)
  expect([match.moves.value, match.tools.hammer, match.tools.addSteps]).toEqual([35, 1, 0])
  while (match.phase.value === 'playing') {
    match.table.swap(listValidSwaps(match.table.board.value)[0]!)
    await vi.advanceTimersByTimeAsync(20_000)
  }
  expect(match.hasWon.value).toBe(true)
  expect(settled()).toMatchObject([{ result: 'win', score: match.tally.score }])
  expect(match.teamScore.value).toBe(53 + Math.floor(match.tally.score / 10))
  // Whoever leaves now goes on from the next level.
  expect(match.reached.value).toBe(2)
  await match.next()
  expect([match.level.value, match.moves.value, match.tally.score]).toEqual([2, 30, 0])
  // The server still tells the old score.
  const { value: teamScore } = match.teamScore
  await match.readTeam()
  expect(match.teamScore.value).toBe(teamScore)
})

it('counts what still falls for whoever goes after the last move', async () => {
  const { page, model: match } = await openModel(useTeamMatch)
  await match.play()
  while (match.moves.value > 1) {
    match.tally.score = 0
    match.table.swap(listValidSwaps(match.table.board.value)[0]!)
    await vi.advanceTimersByTimeAsync(20_000)
  }
  match.tally.score = 500
  match.table.swap(listValidSwaps(match.table.board.value)[0]!)
  expect(match.phase.value).toBe('playing')
  page.unmount()
  expect(match.reached.value).toBe(2)

  const { page: timed, model: brand } = await openModel(useBrandMatch)
  await brand.play()
  await vi.advanceTimersByTimeAsync(59_900)
  brand.table.swap(listValidSwaps(brand.table.board.value)[0]!)
  await vi.advanceTimersByTimeAsync(200)
  timed.unmount()
  await vi.advanceTimersByTimeAsync(0)
  expect(settled()).toMatchObject([
    { result: 'win', score: match.tally.score },
    { result: 'win', score: brand.tally.score },
  ])
})

it('knows the team of a visitor after the login', async () => {
  clearSession()
  const { page, model: match } = await openModel(useTeamMatch)
  await match.readTeam()
  expect(match.teamScore.value).toBeUndefined()
  saveSession('token', {})
  await callHook(page, 'show')
  expect(match.teamScore.value).toBe(53)
})
