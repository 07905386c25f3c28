import { expect, it, vi } from 'vitest'
import { serveRounds } from '@tests/game-rounds'
import { callHook, openModel } from '@tests/open-page'
import { clearSession, saveSession } from '@/utils/auth'
import { useGridPuzzle } from './useGridPuzzle'

serveRounds()

it('begins by itself, for a visitor after the login, and leaves a tray alone that is being solved', async () => {
  clearSession()
  const { page, model: game } = await openModel(useGridPuzzle)
  await vi.advanceTimersByTimeAsync(1000)
  expect(game.phase.value).toBe('setup')
  await callHook(page, 'hide')
  saveSession('token', {})
  await callHook(page, 'show')
  await vi.advanceTimersByTimeAsync(1000)
  expect(game.phase.value).toBe('playing')

  const { value: tray } = game.tray
  saveSession('renewed', {})
  await callHook(page, 'show')
  await vi.advanceTimersByTimeAsync(1000)
  expect(game.tray.value).toBe(tray)
})
