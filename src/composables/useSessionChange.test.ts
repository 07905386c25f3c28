import { defineComponent, h } from 'vue'
import { expect, it, vi } from 'vitest'
import { callHook, openPage } from '@tests/open-page'
import { clearSession } from '@/utils/auth'
import { onSessionChanged } from './useSessionChange'

it('tells a page once, when it comes back after a login or a logout', async () => {
  const reload = vi.fn()
  const page = await openPage(
    defineComponent(() => {
      onSessionChanged(reload)
      return () => h('div')
    }),
  )
  await callHook(page, 'show')
  expect(reload).not.toHaveBeenCalled()
  clearSession()
  await callHook(page, 'show')
  await callHook(page, 'show')
  expect(reload).toHaveBeenCalledTimes(1)
})
