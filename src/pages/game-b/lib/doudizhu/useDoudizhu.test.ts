/*
 * Plays whole rounds through the model that the page uses, with served rounds and a clock moved by
 * hand. The first test follows an endgame from refused moves through the win to the next level and
 * an exit; the second covers pausing and giving up. Both compare what the model shows with what
 * was settled.
 */
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { readSave } from '@/game-kit/save'
import { useDoudizhu } from './useDoudizhu'

serveRounds()

type Game = ReturnType<typeof useDoudizhu>

/** Lays what wins the first endgame. */
async function solve(game: Game) {
  // The bound of 30 lets a round that cannot be won fail at the assertions instead of looping on.
  for (let turn = 0; turn < 30 && game.phase.value === 'playing'; turn++) {
    if (game.isMine.value) {
      game.showHint()
      // The hint's cards are played as they are; an empty hint means that nothing can be laid, so
      // the turn is passed.
      game.chosen.value = game.hint.value!.cards
      if (game.chosen.value.length) game.playSelected()
      else game.passTurn()
    }
    // 700 ms outlasts the novice's 620 ms of thinking, so a computer seat gets its move within one
    // wait.
    await vi.advanceTimersByTimeAsync(700)
  }
}

it('plays an endgame to its end, settles it once, and goes on to the next', async () => {
  const { model: game, page } = await openModel(useDoudizhu)
  await game.play()
  game.playSelected()
  expect(game.notice.value?.key).toBe('doudizhuPage.toastEmpty')
  game.passTurn()
  expect(game.notice.value?.key).toBe('doudizhuPage.toastMustPlay')
  await solve(game)
  expect(game.result.value).toMatchObject({ won: true })
  expect(settled()).toEqual([expect.objectContaining({ result: 'win', level_id: 1, mode: 'endgame', difficulty: 'novice', wager: 0 })])
  expect(readSave('doudizhu_best_v1', (save) => save)).toMatchObject({ 1: { cleared: true } })

  await game.next()
  expect(game.run.value.levelId).toBe(2)
  // Whoever leaves settles the round as given up.
  page.unmount()
  // No time passes, but pending promises get to run, so the settlement can arrive.
  await vi.advanceTimersByTimeAsync(0)
  expect(settled()).toHaveLength(2)
  expect(settled()[1]).toMatchObject({ result: 'exit', level_id: 2, score: 0 })
})

it('waits with the others while the round rests, and shows a card for one that is given up', async () => {
  const { model: game } = await openModel(useDoudizhu)
  await game.play()
  game.chosen.value = [game.run.value.hands[0]!.at(-1)!]
  game.playSelected()
  const { ply } = game.run.value
  game.pause()
  await vi.advanceTimersByTimeAsync(5000)
  expect(game.run.value.ply).toBe(ply)
  game.resume()
  await vi.advanceTimersByTimeAsync(700)
  expect(game.run.value.ply).toBe(ply + 1)

  game.stop()
  expect([game.phase.value, game.result.value?.result]).toEqual(['over', 'exit'])
  await vi.advanceTimersByTimeAsync(0)
  expect(settled()).toEqual([expect.objectContaining({ result: 'exit' })])
})
