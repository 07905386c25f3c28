/*
 * Checks what is kept on the device between rounds, through the real storage helpers.
 */
import { expect, it } from 'vitest'
import { writeStorageSafe } from '@/utils/storage'
import { DUCK_SLINGSHOT_BEST_KEY, DUCK_SLINGSHOT_LAST_LEVEL_KEY, keepSlingshotResult, readBestStars, readLastLevel } from './progress'

it('offers the next level after a clear one, keeps the most stars, and reads what others have damaged', () => {
  // Holds just while nothing has been stored yet, so it must come first.
  expect([readLastLevel(), readBestStars()]).toEqual([1, {}])
  for (const [level, stars, offered] of [
    [7, 3, 8],
    [7, 1, 8],
    [7, 0, 7],
    [30, 2, 30],
  ] as const) {
    // The second and third results for level 7 are worse, so its 3 stars must survive.
    keepSlingshotResult(readBestStars(), level, stars)
    expect(readLastLevel()).toBe(offered)
  }
  expect(readBestStars()).toEqual({ 7: 3, 30: 2 })

  writeStorageSafe(DUCK_SLINGSHOT_LAST_LEVEL_KEY, 'x')
  // 9 is cut to 3 and 1.7 to 1; the text and the 0 drop out.
  writeStorageSafe(DUCK_SLINGSHOT_BEST_KEY, { 1: 9, 2: 'x', 3: 0, 4: 1.7 })
  expect([readLastLevel(), readBestStars()]).toEqual([1, { 1: 3, 4: 1 }])
})
