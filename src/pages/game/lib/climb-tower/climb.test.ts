import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { climbFloor, climbScore, startClimb, takeItem, type Climb, type ClimbItem } from './rules'
import { useClimbTower } from './useClimbTower'

serveRounds()

/** So many floors; a word in between uses that item. */
const climb = (...moves: (number | ClimbItem)[]) =>
  moves.reduce<Climb>((state, move) => {
    if (typeof move === 'string') return takeItem(state, move)!
    for (let i = 0; i < move; i++) state = climbFloor(state)!
    return state
  }, startClimb())

it('is won with the last power by whoever eats when tired and takes the rope, and lost without either', () => {
  expect(climb(20)).toMatchObject({ floor: 21, power: 0, won: false })
  expect(climb(1, 'rope', 19)).toMatchObject({ floor: 24, won: false })
  expect(climb(3, 'snack', 'rope', 20)).toMatchObject({ floor: 27, won: false })
  const top = climb(7, 'snack', 'rope', 19)
  expect(top).toMatchObject({ floor: 30, power: 0, won: true })
  expect(climbFloor(top)).toBeUndefined()
})

it('lays its presents anew, passes some by the rope, finds one at its end, and wastes no snack', () => {
  const places = Array.from({ length: 50 }, () => startClimb().rewards)
  expect(new Set(places.map(String)).size).toBeGreaterThan(20)
  for (const rewards of places) rewards.forEach((floor, i) => expect(Math.ceil(floor / 5)).toBe(i + 1))
  const start = { ...startClimb(), rewards: [3, 4] }
  expect(takeItem(start, 'rope')).toMatchObject({ floor: 4, rewardsReached: 1, points: 540 })
  expect(takeItem(start, 'snack')).toBeUndefined()
  expect(climb(2, 'snack').power).toBe(100)
})

it('climbs also when it cannot be kept who brought the member', async () => {
  platform.api({ 'POST /game/invite/bind': { status: 500 } })
  const { model: game } = await openModel(useClimbTower, { invite_code: 'EGG002' })
  await game.play()
  const [bind, start] = platform.requests.filter(({ path }) => /bind|start/.test(path))
  expect([bind!.data, start!.data]).toMatchObject([{ invite_code: 'EGG002', game_type: 'tower_climb' }, { invite_code: 'EGG002' }])
  for (let i = 0; i < 20; i++) game.climb()
  await flushPromises()
  expect(settled()).toMatchObject([{ result: 'lose', score: climbScore(game.state.value), event_count: 20 }])
})
