/*
 * Plays the loss of the last place: the activity loads with 4 of 5 taken, the server refuses the
 * join, and the page must then count as full.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useScannedActivity } from './useScannedActivity'
import './texts'

it('says that an activity is full once somebody else has taken the last place', async () => {
  saveSession('a.b.c', { id: 1 })
  const answer = (participant_count: number) => ({
    'GET /h5/scan/activity': { code: 0, data: { status: 1, activity: { id: 7, title: '放灯', max_participants: 5, participant_count } } },
  })
  platform.api({ ...answer(4), 'POST /h5/scan/activity-join': { code: 50002, message: '名额已满' } })
  const page = useScannedActivity()
  page.scan({ activity_id: '7' })
  await vi.waitFor(() => expect(page.canJoin.value).toBe(true))
  // Set only after the first load, so that just a later one can bring 5 of 5. Flushing afterwards
  // gives such a load time to arrive.
  platform.api(answer(5))
  await page.join()
  await flushPromises()
  expect([page.isFull.value, page.canJoin.value]).toEqual([true, false])
})
