import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { soloLevels } from './levels'
import { useSoloBoard } from './useSoloBoard'

serveRounds()

/** A board that only counts its moves. */
const levels = soloLevels([{ time: 90 }, { time: 80 }, { time: 70 }, { time: 60 }])
const open = () =>
  openModel(() =>
    useSoloBoard('maze_escape', 'mazeEscapePage', {
      levels: levels.map((level) => ({ ...level, undos: 100 })),
      deal: () => 0,
      opening: () => ({}),
      figures: (moves: number, { undosUsed }) => ({ moves, undos_used: undosUsed }),
      summarize: (moves) => ({ score: moves, stars: 1 }),
      noticeMs: 1800,
    }),
  )

it('gives back the time with a move, sixty moves at most', async () => {
  const { model: game } = await open()
  await game.play()
  for (let move = 1; move <= 70; move++) {
    vi.advanceTimersByTime(1000)
    game.turn(move)
  }
  game.undo()
  expect([game.state.value, game.secondsLeft.value]).toEqual([69, 20])
  vi.advanceTimersByTime(5000)
  for (let more = 0; more < 70; more++) game.undo()
  expect([game.state.value, game.secondsLeft.value, game.aids.undos]).toEqual([10, 79, 40])
  vi.advanceTimersByTime(79_000)
  await flushPromises()
  expect(settled()).toMatchObject([{ result: 'lose', reason: 'timeout', moves: 10, undos_used: 60, duration_seconds: 90 }])
})

it('settles a round that was given up before the next one begins, and one that is left', async () => {
  const { page, model: game } = await open()
  game.choose('no such one')
  game.choose('hard')
  await game.play()
  game.turn(3)
  vi.advanceTimersByTime(4000)
  game.pause()
  vi.advanceTimersByTime(60_000)
  await game.play()
  game.turn(5)
  page.unmount()
  await flushPromises()
  expect(platform.requests.flatMap(({ path }) => /start|finish/.exec(path) ?? [])).toEqual(['start', 'finish', 'start', 'finish'])
  expect(settled()).toMatchObject([
    { result: 'restart', reason: 'restart', score: 3, difficulty: 'hard', duration_seconds: 4 },
    { result: 'cancelled', reason: 'unload', score: 5 },
  ])
})
