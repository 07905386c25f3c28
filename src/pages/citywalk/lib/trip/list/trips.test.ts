/*
 * Checks that the sums of `useTrips` follow the chosen status and are added up from the trips
 * where the server sends none.
 */
import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useTrips } from './useTrips'

const settle = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))
const trip = (id: number, city: string, progress_stops: unknown) => ({ id, city, progress_stops })

it('adds up the trips that it shows where the server has no sums, and none of a choice that was left', async () => {
  saveSession('token', { id: 8 })
  const all = [trip(1, '广州', '8'), trip(2, '广州', 3), trip(3, '上海', null), trip(4, '', 2)]
  platform.api({
    'GET /trip/plans': async ({ data }: { data: { status: number } }) => {
      // The answer for all trips is held back 30 ms, so it can come after the choice of 2 and must
      // not change its sums.
      if (Number(data.status) >= 0) return { items: [all[2]] }
      await settle(30)
      return { items: all, total: 4, cities: 2, stops: 13 }
    },
  })
  const { model } = await openModel(useTrips)
  model.choose(2)
  await settle(60)
  expect(model.sums.value).toEqual({ total: 1, cities: 1, stops: 0 })

  platform.api({ 'GET /trip/plans': { data: { items: all } } })
  model.choose(-1)
  await settle(30)
  // Stops are 8 + 3 + 0 + 2, and the empty city isn't counted.
  expect(model.sums.value).toEqual({ total: 4, cities: 2, stops: 13 })
})
