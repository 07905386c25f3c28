import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { useTwentyFour } from './useTwentyFour'

serveRounds()

async function begin() {
  const opened = await openModel(useTwentyFour)
  await opened.model.play()
  return opened
}

it('is won by typing in what its hint says, which stays to be read, and only once it is checked', async () => {
  platform.api({
    'POST /game/play/start': { session_id: 1, reward_rule: { mode: 'score', points_per_100_score: 1, hints_take_all: true } },
  })
  const { model: game } = await begin()
  game.showHint()
  expect([game.notice.value?.key, game.hint.value]).toEqual(['twentyFourPage.hintCosts', undefined])
  game.showHint()
  const sum = game.hint.value!.expression.match(/\d+|\S/g)!
  const free = game.state.value.deal.cards.map((value, id) => ({ value, id }))
  game.pickSign('(')
  game.pickCard(0)
  game.check()
  game.undo()
  game.clear()
  game.pause()
  game.resume()
  await vi.advanceTimersByTimeAsync(10_000)
  // It is paid for once.
  game.showHint()
  expect(game.hint.value).toBeDefined()
  for (const token of sum) {
    const place = free.findIndex(({ value }) => `${value}` === token)
    if (/\d/.test(token)) game.pickCard(free.splice(place, 1)[0]!.id)
    else game.pickSign(token)
  }
  expect([game.isReady.value, game.phase.value]).toEqual([true, 'playing'])
  const { worth } = game
  expect(game.previewReward(1000, 'win', { hints_used: 1 })).toBe(0)
  const promised = worth.value
  game.check()
  game.check()
  await flushPromises()
  expect(settled()).toMatchObject([
    { result: 'win', score: promised, expression: sum.join(' '), attempts: 2, hints_used: 1, undo_count: 1, event_count: 2 + sum.length },
  ])
})

it('is lost when the time is up, whatever stands there, and deals other cards than were seen before', async () => {
  const { model: game } = await openModel(useTwentyFour)
  const seen = game.state.value.deal
  await game.play()
  expect(game.state.value.deal).not.toBe(seen)
  game.pickCard(0)
  await vi.advanceTimersByTimeAsync(121_000)
  expect(game.phase.value).toBe('over')
  expect(settled()).toMatchObject([{ result: 'timeout', score: 0, target: 24, duration_seconds: 120 }])
})
