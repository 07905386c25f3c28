import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import Claim from './claim.vue'

it('shows the answer to whoever waits for it', async () => {
  saveSession('token', { id: 1 })
  const decided = (status: string) => platform.api({ 'GET /citywalk/food/shop/7': { shop: { id: 7, claim: { status, is_mine: true } } } })
  decided('pending')
  const url = '/pages/citywalk/claim?id=7'
  await uni.navigateTo({ url })
  const page = await openPage(Claim, { id: '7' })
  expect(page.text()).toContain('认领资料审核中')

  decided('claimed')
  uni.$emit('ws:notification', { route: url })
  await flushPromises()
  expect(page.text()).toContain('您是该门店的认领人')
})
