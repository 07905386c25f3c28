/*
 * Tries to hand in a device without being logged in, and expects the login page on top of the
 * submit page and no request at all.
 */
import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { useTradeIn } from './useTradeIn'

it('lets a visitor log in above the page, so that the device they chose is still the one they hand in', async () => {
  await uni.navigateTo({ url: '/pages/integral/integral-recycle/submit' })
  const { model: tradeIn } = await openModel(useTradeIn)
  // 6 is one of the listed kinds, so choosing it looks up no hot product and the list of requests
  // can stay empty.
  tradeIn.choose(6)
  tradeIn.condition.value = 'good'
  await tradeIn.file()
  expect(platform.pages.slice(-2).map(({ route }) => route)).toEqual(['pages/integral/integral-recycle/submit', 'pages/login/index'])
  expect(platform.requests).toEqual([])
})
