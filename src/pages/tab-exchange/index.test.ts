import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import FilterBar from '@/components/common/FilterBar.vue'
import SearchField from '@/components/common/SearchField.vue'
import Mall from './index.vue'

it('sorts what stands in the search field, not what was searched for before', async () => {
  platform.api({ 'GET /exchanges/products': { list: [{ id: 1, name: '茶' }] } })
  const page = await openPage(Mall)
  await page.find('.is-search').trigger('click')
  const field = page.getComponent(SearchField)
  field.vm.$emit('update:modelValue', '茶')
  field.vm.$emit('search', '茶')
  await flushPromises()
  const lastQuestion = () => platform.requests.filter(({ path }) => path === '/exchanges/products').at(-1)!.data as { keyword?: string }
  expect(lastQuestion().keyword).toBe('茶')
  field.vm.$emit('update:modelValue', '')
  page.getComponent(FilterBar).vm.$emit('change', 'created_at')
  await flushPromises()
  expect(lastQuestion()).toMatchObject({ sort: 'created_at' })
  expect(lastQuestion().keyword).toBeUndefined()
})
