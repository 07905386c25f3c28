/*
 * Sends the search page a chosen kind and a word through the events of its child components, then
 * follows the offer it makes when nothing was found.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import ChipRow from '@/components/common/ChipRow.vue'
import EmptyState from '@/components/common/EmptyState.vue'
import SearchField from '@/components/common/SearchField.vue'
import Search from './search.vue'

it('offers to search everything where one kind holds nothing', async () => {
  platform.api({ 'GET /geo/square/search': { results: {} } })
  const page = await openPage(Search)
  page.getComponent(ChipRow).vm.$emit('change', 'store')
  page.getComponent(SearchField).vm.$emit('update:modelValue', '帆布袋')
  page.getComponent(SearchField).vm.$emit('search', '帆布袋')
  await flushPromises()
  const empty = () => page.getComponent(EmptyState)
  expect(empty().props('action')).toBeTruthy()
  empty().vm.$emit('action')
  await flushPromises()
  expect(platform.requests.at(-1)).toMatchObject({ path: '/geo/square/search', data: { q: '帆布袋', type: 'all' } })
  // The wider search came back just as empty, but its type is already all, so there is nothing
  // broader left to offer.
  expect(empty().props('action')).toBe('')
})
