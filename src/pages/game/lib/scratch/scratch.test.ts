/*
 * Plays useScratch against a faked server and faked timers, through a failure, a refusal and at
 * last a prize. The steps build on one another: the count of requests runs on, and each new answer
 * replaces the one before it.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useScratch } from './useScratch'
import './texts'

it('opens a card a moment after the first touch, and keeps one that did not open', async () => {
  vi.useFakeTimers()
  saveSession('token', { id: 1 })
  const prize = { type: 'points', value: 5, name: '5 枚金蛋', text: '+5金蛋' }
  platform.api({
    'GET /game/stats': () => ({ remaining_chances: 1, total_points: 10, win_count: 1 }),
    'GET /game/scratch-card/start': { session_id: 7, remaining_count: 0, prize, pool: [] },
    'POST /game/scratch-card/scratch': fail(500, ''),
  })
  const { model: card } = await openModel(() => useScratch(() => {}))
  await flushPromises()
  const requestCount = () => platform.requests.filter(({ path }) => path.endsWith('/scratch')).length
  // Three touches stand for one rub and must send one request. The 400 ms match OPENS_AFTER_MS in
  // useScratch and have to grow with it.
  const rub = async () => {
    for (let i = 0; i < 3; i++) card.touched()
    await vi.advanceTimersByTimeAsync(400)
  }
  // No card has been dealt yet, so touching does nothing.
  await rub()
  expect(requestCount()).toBe(0)
  await card.start()
  await rub()
  // After the failure the card stays active, and the next rub may ask again.
  expect([card.state.value, requestCount(), card.total.value]).toEqual(['active', 1, 10])

  // A refusal, unlike the failure before, gives the card up and reads the stats anew.
  platform.api({ 'POST /game/scratch-card/scratch': fail(30001, '已经刮过了') })
  await rub()
  expect(card.state.value).toBe('none')
  // Dealing had set the chances to 0. The stats must arrive first and bring back 1, or start would
  // deal nothing.
  await flushPromises()
  await card.start()
  platform.api({ 'POST /game/scratch-card/scratch': { prize: { ...prize, type: 'integral' }, is_coming: true } })
  await rub()
  await rub()
  // The second rub meets an open card and sends nothing, hence 3 requests. The 5 eggs make 10 into
  // 15 and add one win.
  expect([card.state.value, requestCount(), card.total.value, card.wins.value, card.chances.value]).toEqual(['revealed', 3, 15, 2, 0])
  expect(card.outcome.value).toBe('coming')
})
