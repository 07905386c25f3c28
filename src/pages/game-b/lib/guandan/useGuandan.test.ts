import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { parseCards } from '@/game-kit/rules/guandan/cards'
import { createRound } from '@/game-kit/rules/guandan/round'
import { useGuandan } from './useGuandan'

const open = async () => (await openModel(useGuandan)).model

serveRounds()

it('says why cards cannot be laid, and lays those that it suggests', async () => {
  const game = await open()
  game.mode.value = 'practice'
  await game.play()
  const press = (act: () => void, ...chosen: string[]) => {
    game.chosen.value = chosen
    act()
    return game.notice.value?.key.split('.')[1]
  }
  expect([
    press(game.playChosen),
    press(game.playChosen, 'H-4#0'),
    press(game.playChosen, 'H-4#0', 'C-7#0'),
    press(game.pass),
    press(game.showHint),
  ]).toEqual(['tipEmpty', 'tipTooSmall', 'tipInvalidPattern', 'tipMustBeat', 'tipHintDone'])
  game.playChosen()
  await flushPromises()
  expect([game.phase.value, game.stars.value.P01, game.points.value]).toEqual(['over', 3, 170])
  expect(settled()).toMatchObject([{ result: 'win', score: 170, event_count: 1, problem_id: 'P01', stars: 3 }])

  await game.next()
  expect(game.puzzle.value?.id).toBe('P02')
})

it('suggests laying the last cards at once, also as a bomb', async () => {
  const game = await open()
  game.mode.value = 'practice'
  game.puzzleId.value = 'P16'
  await game.play()
  game.showHint()
  expect(game.chosen.value).toHaveLength(4)
})

it('keeps the most stars of a puzzle, and loses it when a rival is out', async () => {
  const game = await open()
  game.mode.value = 'practice'
  game.puzzleId.value = 'P20'
  for (const plays of [
    ['K', '3', '9'],
    ['9+3', 'K'],
  ]) {
    await game.play()
    for (const ranks of plays) {
      game.chosen.value = game.table.value.hands[0]!.filter(({ rank }) => ranks.includes(rank)).map(({ id }) => id)
      // Nobody else moves, so that each lead is the member's.
      game.table.value = { ...game.table.value, turn: 0, trick: { passed: [] } }
      game.playChosen()
    }
    await flushPromises()
  }
  expect(game.stars.value.P20).toBe(3)
  expect(settled()).toMatchObject([{ score: 130 }, { score: 170 }])

  await game.play()
  game.table.value = { ...game.table.value, turn: 1, hands: ['S-3 S-4', 'S-5', 'S-6', 'S-7'].map(parseCards) }
  await vi.advanceTimersByTimeAsync(700)
  expect([game.phase.value, game.result.value]).toMatchObject(['over', { won: false, score: 0, stars: 0 }])
})

it.each(['looks on', 'leaves', 'closes the tab', 'begins anew'])('plays a dealt round to its end when one is out and %s', async (how) => {
  platform.storage.set('guandan_best_score', 100)
  const { page, model: game } = await openModel(useGuandan)
  await game.play()
  expect(game.table.value.hands.map(({ length }) => length)).toEqual([27, 27, 27, 27])
  await vi.advanceTimersByTimeAsync(61_000)
  const hands = ['S-K', 'S-3 H-4', 'S-A', 'S-5 H-6'].map(parseCards)
  game.table.value = createRound({ hands, difficulty: 'expert' })
  game.showHint()
  game.playChosen()
  game.showHint()
  expect(game.notice.value?.key).toBe('guandanPage.turnOtherFmt')
  // Nothing would be lost.
  expect([await game.mayLeave(), platform.calls('showModal').length]).toEqual([true, 0])
  game.pause()
  if (how === 'leaves') page.unmount()
  else if (how === 'closes the tab') window.dispatchEvent(new Event('pagehide'))
  else if (how === 'begins anew') await game.play()
  else {
    game.resume()
    await vi.advanceTimersByTimeAsync(20_000)
  }
  await flushPromises()
  expect(game.phase.value).toBe('over')
  expect(settled()).toMatchObject([{ score: game.result.value!.score, mode: 'pve', difficulty: 'expert' }])
  expect(game.best.value).toBe(Math.max(100, game.result.value!.score))
})
