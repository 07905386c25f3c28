/*
 * Plays the game through its touch handlers, with an audio output that is heard 200 ms late. The
 * helper begin opens the page, starts a round and returns hear, which moves the clock and draws
 * frames until a given moment of the song reaches the ear. A touch right after hear therefore
 * belongs to that moment, and the tests read from the state how it was judged.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { seat, serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { useRhythmDuck } from './useRhythmDuck'

serveRounds()

/** Headphones without a wire: what is played is heard 200 ms later. */
const LATE_MS = 200
/**
 * Any property and any call gives the proxy again, so chains of audio calls run through, and it
 * counts as 0 where a number is wanted. The setter has to answer true, or assignments would throw
 * in strict code.
 */
const part: unknown = new Proxy(() => part, { get: (_, name) => (name === Symbol.toPrimitive ? () => 0 : part), set: () => true })
class Headphones {
  state = 'running'
  outputLatency = LATE_MS / 1000
  destination = {}
  get currentTime() {
    // Audio time follows the same clock that hear moves on, so sound and pictures cannot drift
    // apart.
    return performance.now() / 1000
  }
  createOscillator = () => part
  createGain = () => part
}
vi.stubGlobal('AudioContext', Headphones)

async function begin(query = {}) {
  const { page, model: game } = await openModel(useRhythmDuck, query)
  const draw = await seat(game)
  await game.play()
  draw(1)
  const begun = performance.now()
  // On a canvas 375 px wide, 20, 110, 200 and 290 fall into lanes 0 to 3.
  const laneX = (lane: number) => 20 + 90 * lane
  return {
    page,
    game,
    laneX,
    /** Lets time pass until this moment of the song is heard; `frame` apart are the pictures. */
    hear(ms: number, frame = 20) {
      while (performance.now() - begun < ms + LATE_MS) {
        // The last step is cut short, so that time stops at the moment itself: with 30 ms to go
        // and frames of 20, it takes 20 and then 10.
        vi.advanceTimersByTime(Math.min(frame, ms + LATE_MS - (performance.now() - begun)))
        draw(1)
      }
    },
  }
}

it('finds perfect who taps to what is heard, also after the page has hung, and pays whoever leaves', async () => {
  const { page, game, laneX, hear } = await begin({ song: 'pond_dawn', difficulty: 'easy' })
  const [first, second] = game.state.chart.notes
  for (const [note, frame] of [
    [first!, 20],
    [second!, 500],
  ] as const) {
    hear(note.timeMs, frame)
    game.touch.start({ x: laneX(note.lane), y: 600 }, 1)
    game.touch.end({ x: laneX(note.lane), y: 600 }, 1)
  }
  expect(game.state.counts).toEqual({ perfect: 2, great: 0, good: 0, miss: 0 })
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([{ result: 'win', song: 'pond_dawn', difficulty: 'easy' }])
})

it('lets a finger slide from a hold into another lane, two share a lane, and a rest hold on', async () => {
  const { game, laneX, hear } = await begin({ song: 'duck_waltz' })
  const hold = game.state.chart.notes.find(({ holdMs }) => holdMs)!
  const at = { x: laneX(hold.lane), y: 600 }
  hear(hold.timeMs)
  game.touch.start(at, 1)
  game.touch.start(at, 2)
  game.touch.end(at, 1)
  // The second finger still lies on the lane, so lifting the first does not let go of the hold.
  expect(game.state.holds[hold.lane]).toMatchObject({ id: hold.id })
  game.pause()
  game.resume()
  // After the pause, lifting this finger must no longer reach the hold.
  game.touch.end(at, 2)
  expect([game.state.holds[hold.lane]?.id, game.state.holdBreaks]).toEqual([hold.id, 0])
  game.touch.start(at, 3)
  game.touch.move({ ...at, x: laneX(3) }, 3)
  // The hold has barely begun, so sliding out of its lane breaks it.
  expect([game.state.holds[hold.lane], game.state.holdBreaks]).toEqual([undefined, 1])
})
