import { expect, it } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { tellChange } from '@/utils/request/changes'
import { useNearbyActivities } from './useNearbyActivities'

it('no longer offers a coupon that was taken on its own page, and keeps what was chosen', async () => {
  saveSession('a.b.c', { id: 7 })
  const [coupon, fair] = [
    { source: 'coupon', id: 1 },
    { source: 'activity', id: 1 },
  ]
  platform.api({ 'GET /citywalk/nearby-activity': { list: [coupon, fair] } })
  const { model, page } = await openModel(useNearbyActivities)
  await model.open({ lat: '30.3', lng: '120.1' })
  model.selected.value = 1
  platform.api({ 'GET /citywalk/nearby-activity': { list: [fair] } })
  tellChange()
  await callHook(page, 'show')
  expect([model.list.value, model.selected.value]).toEqual([[fair], 0])
})
