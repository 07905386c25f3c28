import { expect, it } from 'vitest'
import { serveRounds } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { isSameCell, tilesLeft } from '@/game-kit/rules/link'
import { findStraightPair } from './rules'
import { usePkLinklink } from './usePkLinklink'

serveRounds()

it('keeps the streak of whoever held another tile and then follows a hint', async () => {
  const { model: game } = await openModel(usePkLinklink)
  await game.play()
  for (const streak of [1, 2]) {
    const { board } = game.duel.value
    const pair = findStraightPair(board)!
    game.tap(tilesLeft(board).find((cell) => !pair.some((one) => isSameCell(one, cell)))!)
    game.use('hint')
    expect(game.table.value.lit).toEqual(pair)
    pair.forEach(game.tap)
    expect(game.duel.value).toMatchObject({ combo: streak, pairs: streak })
  }
})
