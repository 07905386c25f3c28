import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { learnServerTime, sentNow } from '@/utils/server-time'
import { useNow } from './useNow'

it('knows the time as soon as an answer has shown that the phone’s clock is wrong', async () => {
  const { model: now } = await openModel(useNow)
  const noon = new Date(Date.now() + 14 * 3600_000)
  learnServerTime({ date: noon.toUTCString() }, sentNow())
  expect(Math.abs(now.value - noon.getTime())).toBeLessThan(2000)
})
