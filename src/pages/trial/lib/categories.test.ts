import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { callHook, openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import CategoryList from '../category/list.vue'

it('still shows as followed whom the member has just followed, where the server does not tell', async () => {
  saveSession('token', { id: 1 })
  platform.api({
    'GET /trials/categories': [],
    'GET /trials/brands': () => ({ list: [{ id: 7, name: '桥边', product_count: 2 }] }),
    'POST /brand/follow': {},
  })
  const page = await openPage(CategoryList)
  const button = () => page.find('.is-brand').findComponent({ name: 'AppButton' })
  expect(button().text()).toBe('关注')
  button().vm.$emit('tap')
  await flushPromises()
  await callHook(page, 'show')
  await flushPromises()
  expect(platform.requests.filter(({ path }) => path === '/trials/brands')).toHaveLength(2)
  expect(button().text()).toBe('已关注')
})
