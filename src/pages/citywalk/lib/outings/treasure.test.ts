import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useTreasure } from './useTreasure'

it('reads a map however its figures are written, and asks it for a verdict that the answer lacks', async () => {
  saveSession('a.b.c', { id: 7 })
  const point = { id: 3, title: '桥头', lat: '30.3', lng: 120.1, reward: '5', unlocked: false }
  const map = { id: 1, title: '桥', points_mine: '0', points_total: 1, points: [point] }
  platform.api({
    'GET /citywalk/treasure/map/1': () => ({ data: map }),
    'GET /citywalk/treasure/leaderboard': () => null,
    'POST /citywalk/treasure/unlock': () => {
      point.unlocked = true
      return null
    },
  })
  platform.answers('getLocation', { latitude: 30.3, longitude: 120.1 })
  const { model } = await openModel(useTreasure)
  await model.open({ id: '1' })
  expect(model.map.value).toMatchObject({ points_mine: 0, complete_reward: 0, points: [{ lat: 30.3, reward: 5 }] })
  model.unlock(model.map.value!.points![0]!, 'geo')
  await flushPromises()
  await flushPromises()
  expect(platform.calls('showModal').at(-1)).toMatchObject({ title: '解锁成功', content: '奖励已到账' })
})
