/*
 * Drives the whole game as a player would: fake time passes, frames are drawn, and fingers touch
 * the points that matchLayout gives. Time reaches the round only through a drawn frame, so each
 * step advances the timers first and draws after. What the server would be told is read back
 * through settled.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { seat, serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { matchLayout } from './draw'
import { useRhythmMatch } from './useRhythmMatch'

serveRounds()

async function begin() {
  const { page, model: game } = await openModel(useRhythmMatch)
  const draw = await seat(game)
  await game.play()
  draw(1)
  // Steps of 20 ms may overshoot the wanted time a little, which the 58 ms for a perfect hit on
  // normal leaves room for. It also stops when the round ends, or the loop would never finish.
  const hear = (ms: number) => {
    while (game.state.elapsedMs < ms && game.phase.value === 'playing') {
      vi.advanceTimersByTime(20)
      draw(1)
    }
  }
  const inLane = (lane: number) => {
    const { top, lane: high } = matchLayout(game.size)
    return { x: 100, y: top + (lane + 0.5) * high }
  }
  return { page, game, hear, inLane }
}

it('takes two thumbs at once for two hits, a swipe before it ends, and a row of the board for its lane', async () => {
  const { page, game, hear, inLane } = await begin()
  const [one, other, third, fourth] = game.state.blocks
  hear(0)
  game.touch.start(inLane(one!.lane), 1)
  game.touch.start(inLane(other!.lane), 2)
  game.touch.end(inLane(one!.lane), 1)
  game.touch.end(inLane(other!.lane), 2)
  expect(game.state.counts).toEqual({ perfect: 2, good: 0, miss: 0 })

  hear(third!.timeMs)
  game.touch.start(inLane(third!.lane), 1)
  // From x = 100 to 156 is just the 56 px of a swipe, so the tap happens here. The finger is then
  // spent, and lifting it over the fourth block's lane hits nothing.
  game.touch.move({ ...inLane(third!.lane), x: 156 }, 1)
  game.touch.end(inLane(fourth!.lane), 1)
  expect(game.state.counts.perfect).toBe(3)
  const { board, row } = matchLayout(game.size)
  // Where the finger came down is outside the lanes, but the lane is read from where it is lifted.
  game.touch.start({ x: 9, y: 0 }, 1)
  game.touch.end({ x: 9, y: board + (fourth!.lane + 0.5) * row }, 1)
  expect(game.state.counts.perfect).toBe(4)

  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([{ result: 'lose', exit_reason: 'cancelled', perfect_count: 4 }])
})

it('waits for the first hit before misses end the song, and is not won by whoever only listens', async () => {
  const { game, hear, inLane } = await begin()
  hear(3000)
  expect([game.phase.value, game.seen.value.missesLeft]).toEqual(['playing', 8])
  // The last block is missed before 72 000 ms, so all 2 * 108 = 216 are counted by the song's end.
  hear(72_000)
  expect([game.phase.value, game.hasWon.value]).toEqual(['over', false])

  await game.play()
  const [first] = game.state.blocks
  hear(first!.timeMs)
  game.touch.start(inLane(first!.lane), 1)
  game.touch.end(inLane(first!.lane), 1)
  hear(9000)
  await flushPromises()
  expect(settled()).toMatchObject([
    { result: 'lose', score: 0, exit_reason: 'song_end', miss_count: 216 },
    { result: 'lose', exit_reason: 'miss_limit', miss_count: 8 },
  ])
})
