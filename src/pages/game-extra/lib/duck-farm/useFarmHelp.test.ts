import { expect, it, vi } from 'vitest'
import { serveRounds } from '@tests/game-rounds'
import { callHook, openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { useFarmHelp } from './useFarmHelp'

serveRounds()

it('takes the key away as soon as a duck was fed, and brings it back the next day', async () => {
  const DAY = 86_400_000
  let fedAt = 0
  platform.api({
    'GET /user/profile': {},
    'GET /game/duck-farm/help': () =>
      new Promise((resolve) => setTimeout(resolve, 500, { reason_text: Date.now() - fedAt < DAY ? '今天喂过它了，明天再来' : '' })),
    'POST /game/duck-farm/help': () => ((fedAt = Date.now()), { reward: 2 }),
  })
  const { page, model } = await openModel(useFarmHelp, { farm_owner: '9' })
  await vi.advanceTimersByTimeAsync(600)
  expect(model.obstacle.value).toBe('')
  await model.help()
  expect(model.obstacle.value).not.toBe('')
  await callHook(page, 'hide')
  await vi.advanceTimersByTimeAsync(2 * DAY)
  await callHook(page, 'show')
  await vi.advanceTimersByTimeAsync(600)
  expect(model.obstacle.value).toBe('')
})
