import { defineComponent, h } from 'vue'
import { expect, it, vi } from 'vitest'
import { callHook, openPage } from '@tests/open-page'
import { clearSession, saveSession } from '@/utils/auth'
import { onMemberLeft, onSessionChanged } from './useSessionChange'

it('tells a page once, when it comes back after a login or a logout', async () => {
  const [reload, forget] = [vi.fn(), vi.fn()]
  const page = await openPage(
    defineComponent(() => {
      onSessionChanged(reload)
      onMemberLeft(forget)
      return () => h('div')
    }),
  )
  await callHook(page, 'show')
  expect(reload).not.toHaveBeenCalled()
  saveSession('renewed', {})
  await callHook(page, 'show')
  expect([reload, forget].map(({ mock }) => mock.calls.length)).toEqual([1, 0])
  clearSession()
  // What the next member chooses on the way back is theirs.
  expect(forget).toHaveBeenCalledTimes(1)
  await callHook(page, 'show')
  await callHook(page, 'show')
  expect([reload, forget].map(({ mock }) => mock.calls.length)).toEqual([2, 1])
})
