import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { openPage } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useSokoban } from './useSokoban'

async function open() {
  let game!: ReturnType<typeof useSokoban>
  const page = await openPage(
    defineComponent(() => {
      game = useSokoban()
      return () => h('div')
    }),
  )
  return { page, game }
}
const settled = () => platform.requests.filter(({ path }) => path === '/game/play/finish').map(({ data }) => data)

beforeEach(() => {
  vi.useFakeTimers()
  saveSession('token', {})
  let id = 0
  platform.api({
    'POST /game/play/start': () => ({ session_id: ++id, reward_rule: {} }),
    'POST /game/play/finish': { reward_points: 1 },
  })
})
afterEach(() => void vi.useRealTimers())

it('is won by following its hints, as long as there are some, and takes no step afterwards', async () => {
  const { game } = await open()
  await game.play()
  for (const way of game.level.value.referenceSequence.slice(0, -2)) game.move(way)
  for (let step = 0; step < 2; step++) {
    game.showHint()
    game.move(game.hint.value!.directionId)
  }
  game.move('up')
  game.undo()
  await flushPromises()
  expect([game.phase.value, game.level.value.moves]).toEqual(['over', game.level.value.referenceMoves])
  expect(settled()).toMatchObject([{ result: 'win', reason: 'boxes_on_targets', boxes_delivered: 1, hints_used: 2, duration_seconds: 1 }])
})

it('begins where the member has come to', async () => {
  const { page, game } = await open()
  await game.play()
  for (const way of game.level.value.referenceSequence) game.move(way)
  page.unmount()
  const { game: later } = await open()
  expect(later.level.value.levelIndex).toBe(1)
  later.choose('hard')
  await flushPromises()
  expect(later.level.value.levelIndex).toBe(0)
})

it('says why a round was given up, and shows the difficulties again when the next one is refused', async () => {
  const { page, game } = await open()
  game.choose('hard')
  game.choose('odd')
  await game.play()
  const first = game.level.value
  game.move(first.referenceSequence[0]!)
  await game.play()
  platform.api({ 'POST /game/play/start': fail(40001, '今日次数已达上限') })
  game.move(first.referenceSequence[0]!)
  await game.play()
  expect([game.isBefore.value, game.level.value]).toEqual([true, first])
  platform.api({ 'POST /game/play/start': { session_id: 3 } })
  await game.play()
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([
    { session_id: 1, result: 'restart', reason: 'restart', difficulty: 'hard', moves: 1 },
    { session_id: 2, result: 'restart', reason: 'restart' },
    { session_id: 3, result: 'cancelled', reason: 'unload', moves: 0 },
  ])
})
