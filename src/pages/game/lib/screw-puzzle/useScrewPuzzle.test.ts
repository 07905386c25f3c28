import { flushPromises, shallowMount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import GameRound from '@/components/game/GameRound.vue'
import { saveSession } from '@/utils/auth'
import ScrewPage from '../../screw-puzzle/index.vue'
import { useScrewPuzzle } from './useScrewPuzzle'
import './texts'

async function open() {
  const { page, model: game } = await openModel(useScrewPuzzle)
  return { page, game, take: (...screws: string[]) => screws.forEach((id) => game.takeScrew(id)) }
}

beforeEach(() => {
  saveSession('token', {})
  platform.api({ 'POST /game/play/start': { session_id: 41 }, 'POST /game/play/finish': { reward_points: 8 } })
})

it('is won with the last plate, then takes no more, and stays under its card until a new round is granted', async () => {
  const { game, take } = await open()
  take('e1s1')
  expect(game.operations.value).toBe(0)
  await game.play()
  game.tapScrew('e1s4')
  expect(game.notice.value).toMatchObject({ key: 'screwPuzzlePage.covered', values: { plates: '上层挡板' } })
  game.tapScrew('e1s1')
  game.tapSlot('slot-teal')
  expect([game.notice.value?.key, game.operations.value]).toEqual(['screwPuzzlePage.otherColour', 0])
  game.tapSlot('slot-coral')
  game.takePlate('p1', true)
  expect(game.notice.value).toMatchObject({ key: 'screwPuzzlePage.stillHeld', values: { n: 2 } })
  take('e1s2', 'e1s3')
  game.takePlate('p1', false)
  game.showHint()
  game.showHint()
  expect([game.selected.value, game.notice.value?.key]).toEqual(['e1s4', 'screwPuzzlePage.hintScrew'])
  // Whoever follows it taps the marked screw first.
  game.tapScrew('e1s4')
  expect(game.selected.value).toBe('e1s4')
  take('e1s4', 'e1s5', 'e1s6')
  game.takePlate('p2', false)
  game.undo()
  await flushPromises()
  expect(settled()).toMatchObject([
    { result: 'win', reason: 'completed', score: 600 + 120 - 70, operations: 8, event_count: 8, hints_used: 1 },
  ])

  platform.api({ 'POST /game/play/start': fail(40001, '今日次数已达上限') })
  await game.next()
  expect([game.phase.value, game.level.value.id]).toEqual(['over', 'easy-01'])
  platform.api({ 'POST /game/play/start': { session_id: 42 } })
  await game.next()
  expect([game.phase.value, game.level.value.id, game.operations.value]).toEqual(['playing', 'easy-02', 0])
})

it('takes steps and seconds back, and settles a round that is given up once', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] })
  const { page, game, take } = await open()
  await game.play()
  vi.advanceTimersByTime(5000)
  take('e1s1')
  vi.advanceTimersByTime(20_000)
  take('e1s2')
  game.undo()
  game.undo()
  expect([game.operations.value, game.elapsed.value, game.aids.undos, game.aids.undosUsed]).toEqual([0, 5, 6, 2])
  vi.advanceTimersByTime(3000)
  expect(game.elapsed.value).toBe(8)
  vi.useRealTimers()

  take('e1s1')
  await game.play()
  page.unmount()
  await vi.waitFor(() => expect(settled()).toHaveLength(2))
  expect(settled()).toMatchObject([
    { result: 'restart', reason: 'restart', score: 0, operations: 1, undos_used: 2 },
    { result: 'cancelled', reason: 'unload', score: 0, operations: 0 },
  ])
})

it('counts the plates and screws of the board that a start would lay, not of the first one', async () => {
  const round = shallowMount(ScrewPage).findComponent(GameRound)
  const facts = () => round.props().setup.levels!.map((level) => level.facts!.join())
  expect(facts().slice(0, 2)).toEqual(['2 块板,6 颗螺丝', '3 块板,12 颗螺丝'])
  await round.props().game.next!()
  expect(facts().slice(0, 2)).toEqual(['3 块板,9 颗螺丝', '3 块板,12 颗螺丝'])
})
