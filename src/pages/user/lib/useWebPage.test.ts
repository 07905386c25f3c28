import { expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { useUserStore } from '@/stores/user'
import { useWebPage } from './useWebPage'

vi.mock('@/utils/route-guard/registered-pages', () => ({ isRegisteredPage: () => true }))

it('lets a visitor of a page elsewhere log in by phone in the app, and then shows that page', async () => {
  const { model, page } = await openModel(useWebPage)
  model.open({ url: 'https://canal.example/a' })
  model.openSiteLogin()
  await vi.waitFor(() => expect(platform.calls('navigateTo')[0]?.url).toContain('/pages/login/index'))
  expect(model.showLoginCard.value).toBe(true)

  platform.api({ 'GET /user/profile': { id: 12 } })
  await useUserStore().login({ token: 'a.b.c', user_info: { id: 12 } } as never)
  await callHook(page, 'show')
  expect([model.showLoginCard.value, model.viewUrl.value]).toEqual([false, 'https://canal.example/a'])
})
