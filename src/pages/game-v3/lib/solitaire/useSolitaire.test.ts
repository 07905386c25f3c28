/*
 * Plays rounds through useSolitaire as a page would, with taps, drops, hints and undo, and checks
 * what is chosen, said, scored and settled. begin opens the model, starts a round and swaps the
 * dealt table for a nearly finished one. The later tests unmount the page and then read from
 * settled how each round was reported.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import type { Place, SolitaireCard } from './rules'
import { useSolitaire } from './useSolitaire'

serveRounds()

const cards = (suit: SolitaireCard['suit'], ...ranks: number[]): SolitaireCard[] =>
  ranks.map((rank) => ({ id: `${suit}-${rank}`, suit, rank, faceUp: true }))
const column = (at: number, index = 0): Place => ({ type: 'tableau', column: at, card_index: index })
const WASTE: Place = { type: 'waste' }

/**
 * Three suits are home, so 39 cards count from the start; the first pile is empty and S2 waits in
 * the stock. Cards in the given columns may repeat those at home, as the rules don't look for
 * duplicates.
 */
async function begin(tableau: SolitaireCard[][]) {
  const opened = await openModel(useSolitaire)
  const game = opened.model
  await game.play()
  const full = Array.from({ length: 13 }, (_, i) => i + 1)
  const suits = ['hearts', 'clubs', 'diamonds'] as const
  game.state.value = {
    ...game.state.value,
    stock: cards('spades', 2).map((card) => ({ ...card, faceUp: false })),
    foundations: [[], ...suits.map((suit) => cards(suit, ...full))],
    tableau: [...tableau, [], [], [], [], [], [], []].slice(0, 7),
  }
  // Lets the watcher on the state clear the chosen cards now, not after the first tap of a test.
  await flushPromises()
  // Keeps the part after the dot, so solitairePage.drawFirst reads as drawFirst.
  return { ...opened, game, noticeKey: () => game.notice.value?.key.split('.')[1] }
}

it('takes cards up and puts them down, and says why not', async () => {
  const { game, noticeKey } = await begin([cards('spades', 9), cards('hearts', 10), cards('clubs', 10)])
  const after = (place: Place | 'stock') => {
    game.tap(place)
    return [game.chosen.value, noticeKey()]
  }
  expect(after(WASTE)).toEqual([undefined, 'drawFirst'])
  expect(after(column(5))).toEqual([undefined, 'notRun'])
  // Taking cards up says nothing new, so only the choice is compared.
  expect(after(column(0))[0]).toEqual(column(0))
  // What was tapped instead is taken up.
  expect(after(column(2))).toEqual([column(2), 'columnColour'])
  // A second tap on the chosen cards puts them down again.
  expect(after(column(2))[0]).toBeUndefined()

  // Dropping cards on their own column does nothing, so the notice from before still stands.
  game.drop(column(0), column(0))
  expect(noticeKey()).toBe('columnColour')
  game.drop(column(0))
  expect(noticeKey()).toBe('outside')
  game.drop(column(0), column(1))
  expect(game.state.value.tableau[1]).toHaveLength(2)
})

it('moves the cards of a hint by a tap on them and one on their new place', async () => {
  const { game } = await begin([[...cards('hearts', 10), ...cards('spades', 9)], cards('clubs', 11)])
  game.showHint()
  await flushPromises()
  // The hint marks the run from H10, and S9 is part of it. The tap keeps both cards up, so all
  // three end in one column.
  game.tap(column(0, 1))
  game.tap(column(1))
  expect(game.state.value.tableau[1]).toHaveLength(3)
})

it('takes helps off the score, and steps back over a draw', async () => {
  const { game } = await begin([cards('spades', 1)])
  game.tap(column(0))
  game.tap({ type: 'foundation', index: 0 })
  expect(game.points.value).toBe(10)
  game.tap('stock')
  game.undo()
  // The undo brings S2 back to the stock and takes 10 points, just what the ace had earned.
  expect([game.state.value.stock.length, game.points.value]).toEqual([1, 0])
  game.showHint()
  await flushPromises()
  expect(game.hint.value).toEqual({ move: 'draw' })
  // The easy level begins with 10 hints and 20 undos.
  expect(game.aids).toEqual({ hints: 9, undos: 19 })
})

it('settles a won round once, with all that was done', async () => {
  const { game, page } = await begin([cards('spades', 13)])
  game.state.value = {
    ...game.state.value,
    stock: [],
    foundations: game.state.value.foundations.map((pile, i) => (i ? pile : cards('spades', 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12))),
  }
  // The king first goes to an empty column and back. Both steps stay in the report, since undo
  // adds its own entry to the steps instead of dropping the last.
  game.drop(column(0), column(1))
  game.undo()
  game.drop(column(0), { type: 'foundation', index: 0 })
  await flushPromises()
  // One undo rules out the third star.
  expect([game.phase.value, game.hasWon.value, game.result.value?.stars]).toEqual(['over', true, 2])
  page.unmount()
  expect(settled()).toEqual([
    expect.objectContaining({
      result: 'win',
      difficulty: 'easy',
      event_count: 3,
      moves: [
        expect.objectContaining({ card_id: 'spades-13' }),
        { type: 'undo' },
        expect.objectContaining({ type: 'move', card_count: 1 }),
      ],
      foundations_completed: 52,
      hints: 0,
      undos: 1,
    }),
  ])
})

it('ends with the time, and tells how a round was given up', async () => {
  const { game, page } = await begin([])
  // The easy level lasts 1200 seconds.
  await vi.advanceTimersByTimeAsync(1_200_000)
  expect([game.phase.value, game.result.value]).toEqual(['over', { score: 39 * 18, stars: 0 }])
  await game.play()
  // Playing again during a round gives up that round as a restart; unmounting then leaves the next
  // one as an exit.
  await game.play()
  page.unmount()
  await flushPromises()
  expect(settled().map((round) => (round as { result: string }).result)).toEqual(['timeout', 'restart', 'exit'])
})
