/*
 * Plays two rounds through the page model. Touches, purchases and elapsed time go in. What the
 * view sees and what was settled is compared with the expected figures.
 */
import { expect, it, vi } from 'vitest'
import { readStorageSafe } from '@/utils/storage'
import { seat, serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { useDuckFactory } from './useDuckFactory'

serveRounds()

it('lays where one taps the nest, sells upgrades, and settles what was reached however it ends', async () => {
  const { model: game } = await openModel(useDuckFactory)
  const play = await seat(game)
  await game.play()
  const tap = (y: number) => game.touch.start({ x: 187, y }, 0)
  tap(20)
  for (let i = 0; i < 4; i++) tap(430)
  expect(game.seen.value).toMatchObject({ taps: 4, total: 0 })
  // Four taps bring 16 to 32 eggs: too few for the line at 220, enough for the hands at 10.
  game.upgrade('auto_line')
  expect(game.notice.value?.key).toBe('duckFactoryPage.missingFmt')
  game.upgrade('manual_click')
  play(2)
  expect(game.seen.value).toMatchObject({ total: 1, levels: { manual_click: 1 } })

  await game.play()
  expect(settled()).toMatchObject([{ exit_reason: 'restart', result: 'draw', equipment_total_levels: 1, duration_seconds: 2 }])
  tap(430)
  game.finish()
  // Ending twice must settle once, as the count of two rounds below confirms.
  game.finish()
  await vi.advanceTimersByTimeAsync(0)
  expect(settled()[1]).toMatchObject({ exit_reason: 'manual', score: game.result.value!.score })
  expect(settled()).toHaveLength(2)
  expect(readStorageSafe('duck_factory:last_seen_ms', '')).toContain('last_seen_ms')
})
