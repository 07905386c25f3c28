import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import Activities from '../../activities.vue'
import Hub from '../../index.vue'

const entry = { id: 'wheel', name: '大转盘', url: '/pages/activity/lucky-wheel/index' }

it('shows activities that the server does not sort, and a section of which it names none', async () => {
  platform.api({
    'GET /marketing/activities': { list: [entry, null, { id: 'a', url: '/pages/marketing/vote/index', badge: null }] },
    'GET /marketing/activity-categories': {
      sections: [
        { title: '抽奖', items: null },
        { title: '投票', items: [entry] },
      ],
    },
  })
  const hub = await openPage(Hub)
  await flushPromises()
  expect(hub.findAll('.pk-grid > *')).toHaveLength(2)
  const all = await openPage(Activities)
  await flushPromises()
  expect(all.text()).toContain('抽奖')
  expect(all.text()).toContain('大转盘')
})
