import { nextTick } from 'vue'
import { expect, it } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { flyingChessTimeUp } from './rules'
import { useFlyingChess } from './useFlyingChess'

serveRounds()

it('takes one hint from whoever taps twice', async () => {
  const { model: game } = await openModel(useFlyingChess)
  await game.play()
  game.showHint()
  game.showHint()
  expect([game.hint.value?.position, game.hints.value]).toEqual([4, 3])
})

it('begins a new race with all tokens at the start, once the last one was won', async () => {
  const { model: game } = await openModel(useFlyingChess)
  await game.play()
  game.race.value = flyingChessTimeUp(game.race.value)
  await nextTick()
  expect(game.phase.value).toBe('over')
  await game.play()
  await nextTick()
  expect([game.phase.value, game.race.value.status, settled().length]).toEqual(['playing', 'playing', 1])
})
