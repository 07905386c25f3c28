/*
 * Plays a whole figure through the model, by taps, slides and one hint, up to the result that is
 * settled.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { useOneStroke } from './useOneStroke'

serveRounds()

it('is drawn by taps or a finger, and counts only taps that lead nowhere', async () => {
  const { model: game } = await openModel(useOneStroke)
  await game.play()
  const { lines, start } = game.state.value.figure
  game.tap(start)
  game.tap(lines[0]!.to)
  // Going back along the drawn line is refused and counted once; the slide after it tries the same
  // and is ignored.
  game.tap(start)
  game.slide(start)
  expect([game.notice.value?.key, game.state.value.blocked]).toEqual(['oneStrokePage.twice', 1])
  game.showHint()
  expect([game.hint.value, game.aids.hints]).toEqual([[expect.any(Number)], 4])
  // The tap above has drawn the first line already.
  for (const { to } of lines.slice(1)) game.slide(to)
  await flushPromises()
  expect(settled()).toMatchObject([
    { result: 'win', reason: 'completed', steps: 15, edges_used: 15, total_edges: 15, blocked_attempts: 1, hints_used: 1 },
  ])
})
