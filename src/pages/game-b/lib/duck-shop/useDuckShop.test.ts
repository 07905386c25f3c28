/*
 * Runs whole days through the page's model with fake time, from the first choice of goods to what
 * is settled and saved. `begin` takes the three steps that lead to an open shop, and the tests go
 * on from there.
 */
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { readShopSave } from './save'
import { useDuckShop } from './useDuckShop'

serveRounds()

async function begin() {
  const { model: game } = await openModel(useDuckShop)
  await game.play()
  expect([game.picked.value, game.todo.value]).toEqual([0, 'pick'])
  // After each choice the next empty slot is picked by itself, until all four are filled.
  for (const [slot, product] of ['egg', 'orange', 'broom', 'puff'].entries()) {
    game.place(slot, product)
    expect(game.picked.value).toBe(slot < 3 ? slot + 1 : undefined)
  }
  // The same button first fills the shelf and, once there is stock, opens the shop.
  await game.play()
  expect(game.todo.value).toBe('open')
  await game.play()
  return game
}

it('leads to an open shop, serves a wave every twelve seconds and settles the day', async () => {
  const game = await begin()
  await vi.advanceTimersByTimeAsync(12_100)
  expect(game.run.value).toMatchObject({ wavesDone: 1, customersSeen: 18 })
  game.restockAll()
  // Brings the clock just past 36 seconds, the end of a day with three waves.
  await vi.advanceTimersByTimeAsync(24_000)
  expect(game.run.value.wavesDone).toBe(3)
  // Nobody needs to touch a shelf that was filled well.
  expect(settled()).toMatchObject([
    { reason: 'time_up', duration_seconds: 36, waves_done: 3, event_count: 6, level_target: 200, touch_count: 4 },
  ])
  expect(readShopSave()).toMatchObject({ plays: 1, reserve: 60 + game.result.value!.reserveGain })
  // Back before the next day, goods and prices are still laid out, but the stock has to be bought
  // again.
  await game.play()
  expect([game.isBefore.value, game.todo.value, game.run.value.slots[0]]).toEqual([
    true,
    'stock',
    { productId: 'egg', priceIndex: 1, stock: 0 },
  ])
})

it('pays a shop that closes early, and none that is given up for another day', async () => {
  const game = await begin()
  await vi.advanceTimersByTimeAsync(12_100)
  game.pause()
  await vi.advanceTimersByTimeAsync(60_000)
  // Playing from a pause gives the day up and starts anew with a full shelf: 6 is what each of
  // four filled slots holds. The minute spent paused serves nobody.
  await game.play()
  expect([game.phase.value, game.run.value.wavesDone, game.run.value.slots[0]!.stock]).toEqual(['playing', 0, 6])
  await vi.advanceTimersByTimeAsync(12_100)
  game.close()
  await vi.advanceTimersByTimeAsync(0)
  expect(settled()).toMatchObject([
    { result: 'cancelled', reason: 'restart', score: 0 },
    { result: 'lose', reason: 'closed_early', waves_done: 1 },
  ])

  platform.api({ 'POST /game/play/start': fail(500, '', 500) })
  // The first tap leaves the finished day, the second fills the shelf, and the third tries to open
  // and fails, so the shop stays closed.
  for (let taps = 0; taps < 3; taps++) await game.play()
  expect([game.isBefore.value, game.notice.value?.key]).toEqual([true, 'duckShopPage.startFail'])
})
