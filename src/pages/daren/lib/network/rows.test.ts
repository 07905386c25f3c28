import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import AppTabs from '@/components/common/AppTabs.vue'
import NetworkPage from '../../network.vue'

it('says beside yuan that they come as gold eggs, but not beside those paid out', async () => {
  const paid = { id: 1, status: 'completed', reward: 150, pays_eggs_only: false }
  platform.api({
    'GET /daren/network': { list: [] },
    'GET /daren/cooperations': { list: [paid, { ...paid, id: 2, pays_eggs_only: true }] },
  })
  const page = await openPage(NetworkPage)
  page.getComponent(AppTabs).vm.$emit('change', 'history')
  await flushPromises()
  expect(page.findAll('.end').map((end) => end.text())).toEqual(['¥150已完成', '¥150付金蛋已完成'])
})
