/*
 * Plays whole rounds through `useDuckFortress`, with fingers and keys as the only way in. `begin`
 * opens the model, takes a seat, starts a round and returns `tap`, which turns a cell into a place
 * on the screen. The tests then let time pass with `play` and read `seen`, `settled()` and the
 * stored record. The last test needs no round and calls `keepResult` directly.
 */
import { expect, it, vi } from 'vitest'
import { writeStorageSafe } from '@/utils/storage'
import { seat, serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { CELL, fortressBoard } from './draw'
import { DUCK_FORTRESS_BEST_KEY, keepResult, readRecord } from './progress'
import { useDuckFortress } from './useDuckFortress'

serveRounds()

async function begin() {
  const { model: game } = await openModel(useDuckFortress)
  const play = await seat(game)
  await game.play()
  const board = fortressBoard(() => false)
  /** A finger comes down on a cell, and is lifted so many px further right. */
  function tap(x: number, y: number, aside = 0) {
    // Half a cell is added to aim at the middle, so the flooring in the composable's own `tap`
    // lands on the same cell.
    const at = board.spot(game.size, { x: (x + 0.5) * CELL, y: (y + 0.5) * CELL })
    game.touch.start(at, 0)
    game.touch.end({ x: at.x + aside, y: at.y }, 0)
  }
  return { game, play, tap }
}

it('builds where a finger taps, and nowhere when it wanders', async () => {
  const { game, tap } = await begin()
  game.pickKind('sling')
  // 25 px is just beyond the 24 that a tap may wander, so nothing is built and the sling stays
  // chosen.
  tap(2, 3, 25)
  tap(0, 0)
  expect([game.state.round.towers.length, game.seen.value.building]).toEqual([0, 'sling'])
  tap(2, 3)
  expect(game.seen.value).toMatchObject({ building: undefined, picked: 'sling', coins: 100, upgrade: 32, refund: 24 })
  game.upgrade()
  // The upgrade takes the 32 coins named above: 100 - 32 = 68.
  expect(game.seen.value).toMatchObject({ level: 2, coins: 68 })
  tap(2, 12)
  expect(game.seen.value.picked).toBeUndefined()
})

it('lets eggs rain on a tower, which is not chosen by that', async () => {
  const { game, play, tap } = await begin()
  game.pickKind('sling')
  tap(2, 3)
  tap(2, 12)
  play(1)
  game.pickSkill('egg_rain')
  // An armed skill is cast before `tap` looks for a tower, so the sling on this cell is not
  // picked.
  tap(2, 3)
  expect(game.seen.value).toMatchObject({ armed: undefined, picked: undefined, egg_rain: 30 })
})

it('tells the server of a round that another one replaces, and offers the next level after a win', async () => {
  // A stored value of the wrong shape must read as an empty record, or `runs` would not be 1 after
  // the win.
  writeStorageSafe(DUCK_FORTRESS_BEST_KEY, 'damaged')
  const { game, play, tap } = await begin()
  // Starting again while a round is running ends the first one as a loss, with `restart` as its
  // reason.
  await game.play()
  expect(settled()).toMatchObject([{ result: 'lose', exit_reason: 'restart', level_id: 1 }])
  game.pickKind('sling')
  tap(2, 3)
  play(70)
  await vi.advanceTimersByTimeAsync(0)
  expect(game.phase.value).toBe('over')
  expect(settled()[1]).toMatchObject({ result: 'win', exit_reason: 'cleared', waves_cleared: 4 })
  expect(readRecord()).toMatchObject({ cleared: [1], runs: 1 })
  await game.next()
  expect([game.level.value.level, game.phase.value]).toEqual([2, 'playing'])
})

it('keeps the better score and each level once', () => {
  // The 'x' is dropped on reading, and 300 does not replace the stored 400, yet both results count
  // as runs.
  writeStorageSafe(DUCK_FORTRESS_BEST_KEY, { cleared: [3, 'x'], level_best: { 3: 400 }, runs: 4 })
  keepResult({ level_id: 3, score: 300 }, true)
  expect(readRecord()).toEqual({ cleared: [3], level_best: { 3: 400 }, runs: 5 })
  keepResult({ level_id: 1, score: 9 }, false)
  expect(readRecord()).toEqual({ cleared: [3], level_best: { 1: 9, 3: 400 }, runs: 6 })
})
