import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { useBrandTreasure } from './useBrandTreasure'

serveRounds()

it('opens the next level with a won one, and carries the coins on', async () => {
  const { model: game } = await openModel(useBrandTreasure)
  game.choose(3)
  expect(game.selected.value).toBe(1)
  game.choose(2)
  await game.play()
  for (let i = 0; i < 4; i++) game.useTreasureHint()
  await flushPromises()
  expect(settled()).toMatchObject([{ result: 'win', score: 200, event_count: 4 }])
  expect(game.levels.map(({ locked }) => locked)).toEqual([false, false, false, true, true, true])

  await game.next()
  expect([game.hunt.value.id, game.hunt.value.coins, game.hunt.value.found]).toEqual([3, 280, 0])
})

it('looks under nine cells, and opens none of them', async () => {
  const { model: game } = await openModel(useBrandTreasure)
  await game.play()
  game.aim()
  game.tap(5)
  expect([game.peeked.value?.length, game.hunt.value.reveal, game.isAiming.value]).toEqual([9, 0, false])
  // The next tap opens a cell: nobody may still be told to look.
  expect(game.notice.value).toBeUndefined()
  expect(game.hunt.value.cells.some(({ revealed }) => revealed)).toBe(false)
})
