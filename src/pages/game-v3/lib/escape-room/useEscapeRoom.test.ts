import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { useEscapeRoom } from './useEscapeRoom'
import './texts'

serveRounds()

async function begin(difficulty?: string, level?: string) {
  const opened = await openModel(useEscapeRoom)
  opened.model.choose(difficulty, level)
  await opened.model.play()
  const { model } = opened
  return { ...opened, idOf: (name: string) => model.room.value.targets.find(({ sourceId }) => sourceId === name)!.id }
}

it('is won by tapping and dragging, and takes nothing afterwards', async () => {
  const { model: game, idOf } = await begin()
  game.useTarget(idOf('power_panel'))
  expect(game.notice.value).toEqual({ key: 'escapeRoomPage.missing_item', values: { target: '配电面板' } })
  game.useTarget(idOf('battery'))
  game.useTarget(idOf('wire'))
  game.drop('wire')
  game.drop('wire', idOf('power_panel'))
  expect(game.notice.value?.key).toBe('escapeRoomPage.wrong_item')
  game.showHint()
  expect(game.hint.value).toMatchObject({ type: 'combine', remainingActions: 3 })
  game.pickItem('battery')
  game.pickItem('wire')
  expect([game.selected.value, game.level.value.inventory.map(({ id }) => id)]).toEqual(['', ['power_cell']])
  game.showHint()
  // Whoever follows it taps the marked thing first.
  game.pickItem('power_cell')
  expect(game.selected.value).toBe('power_cell')
  game.useTarget(idOf('power_panel'))
  game.undo()
  game.drop('power_cell', idOf('power_panel'))
  game.useTarget(idOf('exit_door'))
  game.undo()
  await flushPromises()
  const figures = { action_count: 5, combinations: 1, hints_used: 2, undos_used: 1, rooms_cleared: 1, target_count: 5, level_kind: 'fixed' }
  expect(settled()).toMatchObject([{ result: 'win', reason: 'all_rooms_cleared', score: 2690 - 80 - 150 - 55, ...figures }])
})

it('changes to the second item when two do not fit together', async () => {
  const { model: game, idOf } = await begin('medium', '1')
  for (const name of ['toolbox', 'poster']) game.useTarget(idOf(name))
  game.drop('magnet', idOf('locker'))
  game.drop('code_card', idOf('keypad'))
  game.useTarget(idOf('exit_door'))
  game.useTarget(idOf('drawer'))
  game.pickItem('code_card')
  game.pickItem('lens')
  expect([game.selected.value, game.notice.value?.key]).toEqual(['lens', 'escapeRoomPage.noRecipe'])
  game.pickItem('lens')
  expect(game.selected.value).toBe('')
})

it('is lost when the time is up, goes on to the next level, and comes back to the first after the last', async () => {
  const { page, model: game } = await begin('easy', '5')
  await vi.advanceTimersByTimeAsync(211_000)
  expect([game.phase.value, game.result.value]).toMatchObject(['over', { score: 1180, stars: 0 }])
  await game.next()
  expect(game.level.value.levelIndex).toBe(0)
  await game.next()
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([
    { result: 'lose', reason: 'timeout', score: 1180, duration_seconds: 210, level_kind: 'generated' },
    { result: 'restart', reason: 'next_level', level_index: 0 },
    { result: 'cancelled', reason: 'unload', level_index: 1 },
  ])
})

it('begins with the first level of a chosen difficulty, and takes no odd one from an address', async () => {
  const { model: game } = await openModel(useEscapeRoom)
  game.choose('odd', '3')
  expect([game.levelId.value, game.level.value.levelIndex]).toEqual(['easy', 0])
  game.choose('hard', '3')
  expect([game.levelId.value, game.level.value.levelIndex]).toEqual(['hard', 3])
  game.levelId.value = 'expert'
  expect([game.level.value.rooms.length, game.level.value.levelIndex]).toEqual([4, 0])
})
