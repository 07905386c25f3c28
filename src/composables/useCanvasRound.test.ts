/*
 * Drives `useCanvasRound` through whole rounds without a real canvas, clock or server. `open` puts
 * a small game on a page and attaches a fake canvas, whose loop moves on only when a test calls
 * `play`. The game gains a point for each step and wins at its level's goal, so scores can be
 * counted by hand. What a round was settled with is read back from the recorded requests.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { LUCK_REFUSED } from '@/api/codes/luck'
import { saveSession } from '@/utils/auth'
import { usePersonalizationStore } from '@/stores/user/personalization'
import { useCanvasRound } from './useCanvasRound'
import type { GameCanvas, GameLoop } from './useGameCanvas'

const [START, FINISH] = ['POST /game/play/start', 'POST /game/play/finish']
/**
 * Compared as a whole list with `toMatchObject`, which also checks the length: a round settled
 * twice fails the test.
 */
const settled = () =>
  platform.requests.filter(({ path }) => path === '/game/play/finish').map(({ data }) => data as Record<string, unknown>)

/** A canvas whose frames the test draws. */
function fakeCanvas() {
  // `stop` empties it, and the loop that follows an ended round has no `step`; either way `play`
  // answers false.
  let loop: GameLoop | undefined
  const pen = { save() {}, restore() {}, translate() {} }
  const canvas = {
    ctx: pen as unknown as CanvasRenderingContext2D | undefined,
    paused: false,
    W: 300,
    H: 600,
    ready: async () => canvas,
    resize: vi.fn(),
    run: (next: GameLoop) => void (loop = next),
    stop: () => void (loop = undefined),
  }
  return {
    canvas,
    /** So many steps of a second, with a frame after each; answers whether the game goes on. */
    play(steps: number) {
      for (let i = 0; i < steps; i++) {
        // `loop` is read anew for the frame, since a step that ends the game puts another loop in
        // its place. The full second passed to `draw` exceeds the tenth after which `seen` is
        // refreshed.
        loop?.step?.(1)
        loop?.draw(0, 1)
      }
      return !!loop?.step
    },
  }
}

async function open() {
  const { page, model: game } = await openModel(() =>
    useCanvasRound('example', {
      levels: [
        { id: 'easy', goal: 3 },
        { id: 'hard', goal: 5 },
      ],
      bestAt: 'example_best',
      // Called while the composable is still being set up, before `game` exists; only later
      // callbacks such as `step` may use it.
      deal: ({ goal }) => ({ goal, score: 0 }),
      opening: ({ id }) => ({ difficulty: id }),
      look: ({ score }) => ({ score }),
      figures: ({ score }) => ({ score }),
      step(state, seconds) {
        state.score += seconds
        if (state.score >= state.goal) game.end('win')
      },
      draw() {},
      touch: { end: ({ x }) => void (game.state.score += x) },
      onLeave: (figures, how) => ({ ...figures, result: 'lose', exit_reason: how }),
    }),
  )
  const stage = fakeCanvas()
  game.attach(stage.canvas as unknown as GameCanvas)
  await flushPromises()
  // The stage's `play` moves the frames on, while `game.play` begins a round.
  return { page, game, ...stage }
}

beforeEach(() => {
  saveSession('token', {})
  platform.api({ [START]: { session_id: 41, reward_rule: {} }, [FINISH]: { reward_points: 2 } })
})

it('plays a round to its end, settles it once and keeps the best score', async () => {
  const { game, play } = await open()
  game.levelId.value = 'hard'
  await game.play()
  expect([play(4), game.seen.value, game.phase.value]).toEqual([true, { score: 4 }, 'playing'])
  // The first of the three steps reaches the goal of 5; the other two find no `step`, so the score
  // stays there.
  expect([play(3), game.seen.value, game.phase.value]).toEqual([false, { score: 5 }, 'over'])
  // The round is already over, so this second end must change nothing.
  game.end('lose')
  await flushPromises()
  expect(settled()).toMatchObject([{ score: 5, result: 'win' }])
  expect([game.hasWon.value, game.best.value, game.reward.value.reward]).toEqual([true, 5, 2])
  expect((await open()).game.best.value).toBe(5)
  // A best score stored as a bare number is read as well.
  platform.storage.set('example_best', 7)
  expect((await open()).game.best.value).toBe(7)
})

it.each([false, true])('shakes its picture, unless the member wants less motion: %s', async (isOn) => {
  usePersonalizationStore().updateAccessibilitySetting('reduceMotion', isOn)
  const { game, canvas, play } = await open()
  const move = vi.spyOn(canvas.ctx!, 'translate')
  await game.play()
  game.effects.shake(9)
  play(1)
  expect(move.mock.calls.length > 0).toBe(!isOn)
})

it('rests while the page is hidden, also when it was hidden before the round began', async () => {
  const { page, game, canvas, play } = await open()
  await game.play()
  play(1)
  await callHook(page, 'hide')
  game.touch.end!({ x: 1, y: 0 }, 0)
  expect([play(9), game.phase.value, game.seen.value]).toEqual([false, 'paused', { score: 1 }])
  await callHook(page, 'show')
  expect(game.phase.value).toBe('paused')
  game.resume()
  // Ignored while paused, the finger counts again now: 1 becomes 2, and the next step reaches the
  // easy goal of 3.
  game.touch.end!({ x: 1, y: 0 }, 0)
  expect([play(9), game.phase.value]).toEqual([false, 'over'])

  // Stands for a page covered while the server answered: the round is granted, but rests at once.
  canvas.paused = true
  await game.play()
  expect([game.phase.value, play(1)]).toEqual(['paused', false])
})

it('settles a round that is given up, for the next one or for good, and keeps no best score of it', async () => {
  const { page, game, play } = await open()
  await game.play()
  play(2)
  game.pause()
  await game.play()
  expect([game.phase.value, game.state.score]).toEqual(['playing', 0])
  play(1)
  page.unmount()
  await flushPromises()
  // The first round is settled with its own 2 points, although the new board already stands at 0
  // by then.
  expect(settled()).toMatchObject([
    { score: 2, result: 'lose', exit_reason: 'restart' },
    { score: 1, result: 'lose', exit_reason: 'cancelled' },
  ])
  expect(game.best.value).toBe(0)
})

it('gives up a round by its own word, too, when the page went before it was granted', async () => {
  const { page, game } = await open()
  let answer = () => {}
  platform.api({ [START]: () => new Promise((resolve) => (answer = () => resolve({ session_id: 42 }))) })
  void game.play()
  // Lets the request go out, so that `answer` holds its resolver before the page goes.
  await flushPromises()
  page.unmount()
  answer()
  await flushPromises()
  // `onLeave` names no difficulty; it comes from what `opening` told at the start.
  expect(settled()).toMatchObject([{ score: 0, result: 'lose', exit_reason: 'cancelled', difficulty: 'easy' }])
})

it('begins only where it can be seen, and stays before the round that is refused', async () => {
  const { game, canvas } = await open()
  const { ctx } = canvas
  // `ready` hands back this same object, so the missing context is noticed before the server is
  // asked.
  canvas.ctx = undefined
  await game.play()
  expect([game.isBefore.value, platform.requests.length, platform.calls('showToast').length]).toEqual([true, 0, 1])
  canvas.ctx = ctx
  platform.api({ [START]: fail(LUCK_REFUSED.dayOver, '今天的次数用完了') })
  await game.play()
  expect([game.isBefore.value, game.busy.value]).toEqual([true, false])
})
