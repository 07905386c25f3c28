import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { resolveIpIconName } from '@/game-kit/icons'
import { DIFFERENCE_LEVELS, PLACES, pointsOf } from './levels'
import { isAllFound, layDifferences, tapDifference } from './rules'
import { useDifference } from './useDifference'

serveRounds()

it.each(DIFFERENCE_LEVELS)('picture $id differs at its points alone, and each is found where it is seen', (level) => {
  const round = layDifferences(level, Math.random)
  const differing = PLACES.filter((_, i) => round.upper[i] !== round.lower[i])
  expect(differing).toEqual(level.isSubtle ? [] : pointsOf(level))
  // Two names can stand for one picture.
  expect(new Set(level.things.map(resolveIpIconName)).size).toBe(PLACES.length + level.differences)
  // Also at the rim of what is drawn there.
  const end = pointsOf(level).reduce((last, { x, y }) => tapDifference(last, { x: x + 30, y: y - 30 }), round)
  expect([isAllFound(end), end.lives, end.score]).toEqual([true, 3, level.differences * 100])
  const [same] = PLACES.slice(-1)
  expect(tapDifference(round, same!).lives).toBe(2)
})

const starts = () => platform.requests.filter(({ path }) => path === '/game/play/start').length

it('settles a win alone: after a lost round, the next one goes on with the same session', async () => {
  const { model: game } = await openModel(useDifference)
  await game.play()
  for (let taps = 0; taps < 4; taps++) game.tap({ x: 0, y: 0 })
  expect([game.phase.value, game.round.value.lives, game.reward.value]).toEqual(['over', 0, { reward: null }])
  vi.advanceTimersByTime(60_000)
  await game.play()
  game.changeLevel()
  expect(game.isBefore.value).toBe(true)
  game.choose(3)
  await game.play()
  game.choose(1)
  await game.next()
  expect([game.round.value.level.id, game.elapsed.value]).toEqual([2, 0])

  vi.advanceTimersByTime(10_000)
  pointsOf(game.round.value.level).forEach((point) => [game.tap(point), game.tap(point)])
  await flushPromises()
  expect(starts()).toBe(1)
  expect(settled()).toMatchObject([{ result: 'win', score: 1370, duration_seconds: 10, event_count: 5 }])
})

it('opens the next picture with a win, for as long as the page is open', async () => {
  const { model: game } = await openModel(useDifference)
  game.choose(4)
  expect([game.selected.value, game.notice.value?.key]).toEqual([1, 'differencePage.locked'])
  game.choose(3)
  await game.play()
  for (let hints = 0; hints < 4; hints++) game.hint()
  expect([game.round.value.found, game.round.value.score]).toEqual([[0, 1, 2], 150])
  expect(game.solved.value).toEqual([])
  pointsOf(game.round.value.level).forEach(game.tap)
  expect(game.solved.value).toEqual([3])
  game.changeLevel()
  game.choose(4)
  expect(game.selected.value).toBe(4)
})
