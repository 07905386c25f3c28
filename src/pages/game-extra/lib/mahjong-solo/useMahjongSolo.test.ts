/*
 * Drives the composable through openModel on fake time, and reads from settled what was reported
 * for each round. One test plays to the end by the hints; the other pauses, runs out of time and
 * leaves.
 */
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { countTurns } from './rules'
import { useMahjongSolo } from './useMahjongSolo'

serveRounds()

it('plays a round by its hints, and settles it once', async () => {
  const { model: game } = await openModel(useMahjongSolo)
  await game.play()
  // The hand might not win yet, so this is refused with a notice and the round goes on.
  game.win()
  expect(game.notice.value?.key).toBe('mahjongSoloPage.statusDiscard')
  // The bound ends the loop should a round ever get stuck.
  for (let step = 0; step < 400 && game.phase.value === 'playing'; step++) {
    if (game.canWin.value) game.win()
    else if (game.isMine.value) {
      game.showHint()
      game.discard(game.hint.value!)
      // A second tap of the same finger throws nothing.
      const turns = countTurns(game.round.value)
      game.discard(game.round.value.hands[0]![0]!)
      expect(countTurns(game.round.value)).toBe(turns)
    }
    // As long as a novice computer player takes for its turn.
    await vi.advanceTimersByTimeAsync(800)
  }
  const { result, win } = game.round.value
  expect(settled()).toEqual([
    expect.objectContaining({ result, mode: 'solo', difficulty: 'novice', hu_type: win?.type ?? '', fan: win?.fan ?? 0, wager: 0 }),
  ])
})

it('rests with its clock, ends with it, and is left as given up', async () => {
  const { model: game, page } = await openModel(useMahjongSolo)
  await game.play()
  const [tile] = game.round.value.hands[0]!
  game.discard(tile!)
  game.pause()
  await vi.advanceTimersByTimeAsync(900_000)
  // Far more than the limit has passed, but neither the clock nor the computer players moved.
  expect(countTurns(game.round.value)).toBe(1)
  game.resume()
  await vi.advanceTimersByTimeAsync(421_000)
  expect(game.phase.value).toBe('over')

  await game.play()
  // Starting again in the middle of a round settles the running one as left; unmounting then does
  // the same to its successor.
  await game.play()
  page.unmount()
  await vi.advanceTimersByTimeAsync(0)
  expect(settled()).toEqual([
    expect.objectContaining({ duration_seconds: 420, result: 'timeout' }),
    expect.objectContaining({ result: 'exit' }),
    expect.objectContaining({ result: 'exit' }),
  ])
})
