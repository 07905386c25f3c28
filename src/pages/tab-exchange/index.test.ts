import { flushPromises, type VueWrapper } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { callHook, openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import FilterBar from '@/components/common/FilterBar.vue'
import SearchField from '@/components/common/SearchField.vue'
import { saveSession } from '@/utils/auth'
import Mall from './index.vue'

it.each([
  ['sorts', (page: VueWrapper) => page.getComponent(FilterBar).vm.$emit('change', 'created_at'), { sort: 'created_at' }],
  ['narrows', (page: VueWrapper) => page.find('.affordable').trigger('click'), { available: 1 }],
  ['reads anew', (page: VueWrapper) => callHook(page, 'pullDownRefresh'), {}],
])('%s what stands in the search field, not what was searched for before', async (_, tap, question) => {
  saveSession('token', { id: 1 })
  platform.api({
    'GET /exchanges/products': { list: [{ id: 1, name: '茶' }] },
    'GET /integral/account': { available_integral: 900 },
  })
  const page = await openPage(Mall)
  await page.find('.is-search').trigger('click')
  const field = page.getComponent(SearchField)
  field.vm.$emit('update:modelValue', '茶')
  field.vm.$emit('search', '茶')
  await flushPromises()
  const lastQuestion = () => platform.requests.filter(({ path }) => path === '/exchanges/products').at(-1)!.data as { keyword?: string }
  expect(lastQuestion().keyword).toBe('茶')
  field.vm.$emit('update:modelValue', '')
  await tap(page)
  await flushPromises()
  expect(lastQuestion()).toMatchObject(question)
  expect(lastQuestion().keyword).toBeUndefined()
})
