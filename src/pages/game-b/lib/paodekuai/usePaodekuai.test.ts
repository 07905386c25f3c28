import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { buildRound } from './round'
import { usePaodekuai } from './usePaodekuai'

serveRounds()

type Game = ReturnType<typeof usePaodekuai>

/** Does what the hints say; there are as many as it takes. */
async function solve(game: Game) {
  for (let turn = 0; turn < 30 && game.phase.value === 'playing'; turn++) {
    if (game.isMine.value) {
      game.hints.value = 3
      game.showHint()
      if (game.chosen.value.length) game.playChosen()
      else game.pass()
    }
    await vi.advanceTimersByTimeAsync(600)
  }
}

it('solves a puzzle by its hints, settles it once, and goes on to the next one', async () => {
  const { model: game, page } = await openModel(usePaodekuai)
  await game.play()
  const press = (act: () => void, ...chosen: string[]) => {
    game.chosen.value = chosen
    act()
    return game.notice.value?.key.split('.')[1]
  }
  expect([press(game.playChosen), press(game.playChosen, 'C5', 'H6'), press(game.playChosen, 'C5')]).toEqual([
    'toastSelectFirst',
    'toastBadCombo',
    'toastCannotBeat',
  ])
  await solve(game)
  const score = game.result.value!.score
  expect([game.phase.value, game.progress.value.best.novice, game.progress.value.cleared.novice]).toEqual(['over', score, ['novice-1']])
  expect(settled()).toEqual([
    expect.objectContaining({ result: 'win', score, puzzle_id: 'novice-1', ai_policy: 'novice', lead_rule: 'free' }),
  ])

  await game.next()
  expect([game.index.value, game.round.value.puzzleId]).toEqual([1, 'novice-2'])
  page.unmount()
  await flushPromises()
  expect(settled()[1]).toMatchObject({ result: 'exit', puzzle_id: 'novice-2' })
  expect((await openModel(usePaodekuai)).model.index.value).toBe(1)
})

it('has three hints, rests with the others, and is lost with the time', async () => {
  const { model: game } = await openModel(usePaodekuai)
  await game.play()
  const hints = [1, 2, 3, 4].map(() => {
    game.chosen.value = []
    game.showHint()
    if (game.hints.value) game.showHint()
    return [game.hints.value, game.notice.value?.key.split('.')[1]]
  })
  expect(hints.map(([hintsLeft]) => hintsLeft)).toEqual([2, 1, 0, 0])
  expect(hints[3]![1]).toBe('toastHintEmpty')

  game.round.value = { ...buildRound({ id: 'x', difficulty: 'novice', cards: 'S3 S9 | S5 S6 | S7 S8', line: '' }), leadsWithThree: false }
  game.chosen.value = ['S3']
  game.playChosen()
  game.pause()
  await vi.advanceTimersByTimeAsync(5000)
  expect(game.round.value.turn).toBe(1)
  game.resume()
  await vi.advanceTimersByTimeAsync(800)
  expect(game.round.value).toMatchObject({ turn: 0, top: { seat: 2, play: { cards: ['S7'] } } })

  await vi.advanceTimersByTimeAsync(240_000)
  expect([game.phase.value, game.result.value]).toEqual(['over', { score: 6, won: false }])
  expect(settled()).toEqual([expect.objectContaining({ result: 'timeout', event_count: 3 })])
})
