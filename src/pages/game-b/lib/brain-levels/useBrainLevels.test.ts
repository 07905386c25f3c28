/*
 * Plays the brain levels through their composable, with finger steps and passing time in place of
 * a board. A test first awaits begin, which starts a round and may jump to a named level; its
 * helpers then turn the ids of things into points and send these to the hand. What follows is read
 * from the run, the level's state, the notice and the settled rounds. Time moves only by advancing
 * timers, so waits must outlast the delays that they test.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { BRAIN_LEVELS } from './levels'
import { brainNewRun } from './run'
import { useBrainLevels } from './useBrainLevels'

serveRounds()

/**
 * Without a name the search finds nothing, gives -1, and the run stays at level 1. The jump comes
 * after play, as beginning a round lays a new run, and retry does nothing unless the round is
 * playing.
 */
async function begin(name?: string) {
  const opened = await openModel(() => useBrainLevels(ref({ width: 340, height: 500 })))
  const { model: game } = opened
  await game.play()
  const place = BRAIN_LEVELS.findIndex(({ promptKey }) => promptKey === `brainLevels.${name}.ask`)
  if (place > 0) {
    game.run.value = brainNewRun(place + 1)
    game.retry()
  }
  // Turns percent of the scene into px. Places are read afresh at each call, so a thing that was
  // dropped rightly is found where it lies now.
  const at = (id: string, dx = 0, dy = 0) => {
    const { x, y } = game.things.value.find((thing) => thing.id === id)!
    const { width, height } = game.size.value
    return { x: (x / 100) * width + dx, y: (y / 100) * height + dy }
  }
  const wait = (ms: number) => vi.advanceTimersByTimeAsync(ms)
  // 50 ms is well below the 350 that make a long press; a longer wait tests the slow tap.
  async function tap(id: string, ms = 50) {
    game.steps.start(at(id), 0)
    await wait(ms)
    game.steps.end(at(id), 0)
  }
  async function drag(id: string, dx: number, dy: number) {
    const [from, to] = [at(id), at(id, dx, dy)]
    game.steps.start(from, 0)
    game.steps.move(to, 0)
    await wait(300)
    game.steps.end(to, 0)
  }
  return { ...opened, game, at, tap, drag, wait }
}

it('shows a solved level for a moment, then the next, and settles what was cleared when the member leaves', async () => {
  const { game, page, tap, wait } = await begin()
  await tap('bee')
  expect(game.notice.value).toEqual({ key: 'brainLevelsPage.nudgeWrong', isBad: true })
  // After 600 ms a long press and a hold are tried first, and the tap is sent because neither
  // meant anything here.
  await tap('whale', 600)
  expect([game.level.value.id, game.run.value.levelId]).toEqual([1, 2])
  await tap('rabbit')
  await wait(520)
  expect([game.level.value.id, game.state.value.wrong]).toEqual([2, 0])
  game.hint()
  game.hint()
  expect(game.run.value.hintsUsed).toBe(1)
  page.unmount()
  await flushPromises()
  // One mistake and no hint on level 1 still bring three stars: 10 + 15 = 25, without a time bonus
  // as the run was left. The hint was taken on level 2, and the rabbit's tap on the solved level
  // is not counted.
  expect(settled()).toMatchObject([{ result: 'lose', score: 25, levels_cleared: 1, stars: 3, hints_used: 1, level: 2, event_count: 2 }])
  const { game: later } = await begin()
  expect(later.bestScore.value).toBe(25)
})

it('judges an exact count when no tap follows, and lets a broken egg be tried again', async () => {
  const { game, tap, wait } = await begin('sevenTaps')
  for (let i = 0; i < 8; i++) await tap('egg')
  // Longer than the 900 ms after which a count is judged: the broken egg must stay broken.
  await wait(1000)
  expect([game.state.value.failed, game.state.value.win]).toEqual([true, false])
  game.retry()
  for (let i = 0; i < 7; i++) await tap('egg')
  expect(game.state.value.win).toBe(false)
  // A paused round still takes events, so the count is settled during the pause.
  game.pause()
  await wait(900)
  expect(game.run.value.cleared).toEqual([game.run.value.levelId - 1])
})

it('takes sideways swipes as shakes until the sensor has told of a movement', async () => {
  let tell!: (pull: { x: number; y: number }) => void
  // Must stand before begin, since loading a level that needs shakes starts to watch the sensor.
  Object.assign(uni, {
    startAccelerometer: ({ success }: { success: () => void }) => success(),
    onAccelerometerChange: (listener: typeof tell) => void (tell = listener),
    offAccelerometerChange: () => {},
    stopAccelerometer: () => {},
  })
  const { game, drag, wait } = await begin('peach')
  await drag('tree', 60, 5)
  // Mostly downward, so it is a plain swipe and adds no shake.
  await drag('tree', 5, 60)
  expect(game.state.value.shakeCount).toBe(1)
  // A still phone, a hand that trembles, and a shake that is told of twice.
  for (const x of [0, 0, 3, 15, 0]) tell({ x, y: 0 })
  expect(game.state.value.shakeCount).toBe(2)
  await drag('tree', 60, 5)
  expect(game.state.value.shakeCount).toBe(2)
  await wait(220)
  tell({ x: 15, y: 0 })
  expect(game.state.value.win).toBe(true)
})

it('leaves a thing where it was dropped rightly, and takes any other back', async () => {
  const { game, at, drag } = await begin('homes')
  const [fish, nest, water] = [at('fish'), at('nest'), at('water')]
  await drag('fish', nest.x - fish.x, nest.y - fish.y)
  expect(at('fish')).toEqual(fish)
  // The 5 px beside the middle show that the fish lies where it was let go and is not pulled to
  // the water's centre.
  await drag('fish', water.x - fish.x + 5, water.y - fish.y)
  expect(at('fish').x).toBeCloseTo(water.x + 5)
  expect(game.state.value).toMatchObject({ wrong: 1, drops: { fish: 'water' } })
})

it('understands two fingers, and a mouse that clicks two things one after the other', async () => {
  const { game, tap } = await begin('bothButtons')
  await tap('left')
  await tap('right')
  expect(game.state.value.win).toBe(false)
  // The hand learns of a mouse from this event; until then two quick taps are just two taps.
  window.dispatchEvent(Object.assign(new Event('pointerdown'), { pointerType: 'mouse' }))
  await tap('left')
  await tap('right')
  expect(game.state.value.win).toBe(true)

  const { game: other } = await begin('tooSmall')
  const middle = { x: 100, y: 100 }
  other.steps.start(middle, 0)
  other.steps.start({ ...middle, x: middle.x + 20 }, 1)
  // The fingers came 20 px apart. At 110 they have spread by 90, which is not yet more than the
  // limit; at 111 it is 91.
  other.steps.move({ ...middle, x: middle.x + 110 }, 1)
  expect(other.state.value.win).toBe(false)
  other.steps.move({ ...middle, x: middle.x + 111 }, 1)
  expect(other.state.value.win).toBe(true)
})

it('is over after a quarter of an hour, and begins anew with all of its time', async () => {
  const { game, wait } = await begin()
  await wait(900_000)
  expect([game.phase.value, settled()]).toMatchObject(['over', [{ result: 'lose', score: 0, duration_seconds: 900 }]])
  // A round that is over is not asked about or settled again, so one settled round remains.
  await game.play()
  await wait(1000)
  expect([game.phase.value, settled().length]).toEqual(['playing', 1])
})
