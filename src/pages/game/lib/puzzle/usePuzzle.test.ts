/*
 * Plays one round against a stubbed server to see that choosing a level shuts the tray.
 */
import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { usePuzzle } from './usePuzzle'

it('moves no tile of a round that was left to choose another level', async () => {
  saveSession('token', {})
  platform.api({ 'POST /game/play/start': { session_id: 41 } })
  const { model: puzzle } = await openModel(usePuzzle)
  const tapAll = () => puzzle.tray.value.forEach((_, cell) => puzzle.tap(cell))
  await puzzle.play()
  tapAll()
  const { value: moves } = puzzle.moves
  expect(moves).toBeGreaterThan(0)
  // The phase is still `playing` after this, so it is `isBefore` that keeps the taps from
  // counting.
  puzzle.choose()
  tapAll()
  expect(puzzle.moves.value).toBe(moves)
})
