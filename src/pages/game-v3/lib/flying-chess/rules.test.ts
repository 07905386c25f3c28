import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { seededRandom } from '@/game-kit/rules/random'
import {
  flyingChessApplyRoll,
  flyingChessComputerRoll,
  flyingChessCreate,
  flyingChessFindHint,
  flyingChessTimeUp,
  type FlyingChessPlayer,
} from './rules'
import { flyingChessEventAt, type FlyingChessEventType } from './track'
import { useFlyingChess } from './useFlyingChess'

const cellOf = (type: FlyingChessEventType, from = 0) =>
  Array.from({ length: 56 }, (_, i) => i).find((position) => position >= from && flyingChessEventAt(position)?.type === type)!
/** A race of two whose first player throws a 1 onto `landing`. */
const land = (landing: number, mine: Partial<FlyingChessPlayer> = {}, theirs: Partial<FlyingChessPlayer> = {}) => {
  const race = flyingChessCreate({ playerCount: 2 })
  const [me, rival] = race.players as [FlyingChessPlayer, FlyingChessPlayer]
  return flyingChessApplyRoll(
    {
      ...race,
      players: [
        { ...me, position: landing - 1, ...mine },
        { ...rival, ...theirs },
      ],
    },
    1,
  )
}

it.each<[what: string, landing: number, mine: object, theirs: object, gain: number, after: object, move: object]>([
  ['a plain cell', 2, {}, {}, 11, { position: 2, eventCount: 0 }, { effect: undefined }],
  ['a boost', cellOf('boost'), {}, {}, 11 + 12, { position: cellOf('boost') + 3 }, { to: cellOf('boost') + 3 }],
  ['a setback', 50, {}, {}, 11, { position: 34 }, { blocked: false, eventDetail: { n: 16 } }],
  ['a setback with a shield', 50, { shield: 1 }, {}, 11, { position: 50, shield: 0, eventCount: 1 }, { blocked: true }],
  ['a swap', cellOf('swap'), {}, { position: 30 }, 11 + 42, { position: 30 }, { eventDetail: { name: 'flyingChessPage.fox' } }],
  ['a swap with nobody ahead', cellOf('swap'), {}, {}, 11 + 18, { position: cellOf('swap') }, { eventDetail: { key: 'nobodyAhead' } }],
  ['the finish', 55, {}, {}, 11 + 320, { position: 55, rank: 1, finished: true }, { finished: true }],
])('lands on %s', (_, landing, mine, theirs, gain, after, expected) => {
  const { state, move } = land(landing, mine, theirs)
  expect(state.players[0]).toMatchObject({ score: gain, ...after })
  expect(move).toMatchObject({ scoreGain: gain, ...expected })
})

it('passes over who must wait, once for each turn', () => {
  const { state } = land(2, {}, { skipTurns: 2 })
  expect([state.currentPlayerIndex, state.players[1]!.skipTurns, state.log.at(-1)!.type]).toEqual([0, 1, 'skip'])
  expect(flyingChessFindHint(state)).toMatchObject({ distance: 2, position: 4 })
})

it('is won at the end of the time by whoever is farthest', () => {
  const race = flyingChessTimeUp(land(2, {}, { position: 9 }).state)
  expect([race.winnerId, race.players[0]!.rank, race.log.at(-1)!.type]).toEqual(['player_2', 2, 'timeout'])
})

it('leaves everybody a chance: one race in four with equal dice, and some against two', () => {
  const shareOf = (difficulty: string) => {
    const random = seededRandom(1, 1)
    let wins = 0
    for (let race = 0; race < 1500; race++) {
      let state = flyingChessCreate({ difficulty })
      while (state.status === 'playing')
        state = flyingChessApplyRoll(state, flyingChessComputerRoll(state.players[state.currentPlayerIndex]!, difficulty, random)).state
      wins += Number(state.winnerId === 'player_1')
    }
    return wins / 1500
  }
  expect(Math.abs(shareOf('easy') - 0.25)).toBeLessThan(0.04)
  expect(Math.abs(shareOf('expert') - 0.08)).toBeLessThan(0.03)
})

serveRounds()

it('lets rivals throw in turn while the round goes on, and settles the race once', async () => {
  const { page, model: game } = await openModel(useFlyingChess)
  game.choose('hard', '2')
  await game.play()
  game.roll()
  game.roll()
  expect(game.race.value.log).toHaveLength(1)
  game.pause()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(game.race.value.log).toHaveLength(1)
  game.resume()
  while (game.phase.value === 'playing') {
    game.roll()
    await vi.advanceTimersByTimeAsync(300)
  }
  await flushPromises()
  page.unmount()
  const { log, players, winnerId } = game.race.value
  expect(settled()).toMatchObject([
    {
      result: winnerId === 'player_1' ? 'win' : 'lose',
      event_count: log.length,
      score: players[0]!.score,
      player_count: 2,
      track_length: 55,
    },
  ])
})

it('is won by whoever leaves while the last token still flies', async () => {
  const { page, model: game } = await openModel(useFlyingChess)
  await game.play()
  const [me, ...others] = game.race.value.players as [FlyingChessPlayer, ...FlyingChessPlayer[]]
  game.race.value = { ...game.race.value, players: [{ ...me, position: 54 }, ...others] }
  game.roll()
  expect(game.phase.value).toBe('playing')
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([{ result: 'win', rank: 1 }])
})
