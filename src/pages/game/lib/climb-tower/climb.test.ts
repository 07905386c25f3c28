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

it('is won once with the last power, and lost when that is gone below the top', () => {
  expect(climb(20)).toMatchObject({ floor: 21, power: 0, won: false, rewardsReached: 4 })
  const top = climb(7, 'snack', 'rope', 19)
  expect(top).toMatchObject({ floor: 30, power: 0, won: true })
  expect(climbFloor(top)).toBeUndefined()
  expect(climbScore(climb(7, 'snack', 7, 'snack', 15))).toBe(1050)
})

it('passes a present by the rope, finds one at its end, and wastes no snack', () => {
  expect(climb(3, 'rope')).toMatchObject({ floor: 7, rewardsReached: 0, points: 500 })
  expect(climb(1, 'rope')).toMatchObject({ floor: 5, rewardsReached: 1, points: 550 })
  expect(takeItem(startClimb(), 'snack')).toBeUndefined()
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
  expect(settled()).toMatchObject([{ result: 'lose', score: 500, event_count: 20 }])
})
