import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import LostPart from './LostPart.vue'

it('needs one tap also in browsers that never ask twice for a script', async () => {
  document.head.innerHTML = '<script type="module" src=""></script>'
  vi.stubGlobal('fetch', () => Promise.resolve(new Response()))
  const reload = vi.spyOn(window.location, 'reload').mockImplementation(() => {})
  platform.pages.push({ route: 'pages/home/index', options: {} }, { route: 'pages/exchange/detail', options: { id: '2' } })

  await mount(LostPart).get('.retry').trigger('click')
  await flushPromises()
  expect([platform.calls('redirectTo').length, reload.mock.calls.length]).toEqual([1, 0])
  // The same page is lost again.
  mount(LostPart)
  await flushPromises()
  expect(reload).toHaveBeenCalledOnce()
})
