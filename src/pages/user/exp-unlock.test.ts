import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { useUserStore } from '@/stores/user'
import { saveSession } from '@/utils/auth'
import ExpUnlock from './exp-unlock.vue'

it('experience that was spent does not come back with the next start', async () => {
  // The device remembers the member as they logged in.
  saveSession('token', { id: 1, exp: 2360 })
  useUserStore().init()
  const item = { id: 1, name: '金色头像框', exp_cost: 800, user_exp: 1560, is_unlocked: true }
  platform.api({ 'GET /user/exp-unlock-items': { list: [item] }, 'GET /user/exp-unlocked-items': { list: [item] } })
  const page = await openPage(ExpUnlock)
  expect(page.text()).toContain('1,560')
  expect(page.text()).not.toContain('2,360')
})
