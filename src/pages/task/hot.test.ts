import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import AppTabs from '@/components/common/AppTabs.vue'
import { sharePage } from '@/subjects/share/payload'
import Hot from './hot.vue'

it('opens for friends with the list that was shared', async () => {
  platform.api({ 'GET /tasks/hot': [{ id: 1, title: '看一看', image: '/a.png' }] })
  await uni.navigateTo({ url: '/pages/task/hot' })
  const page = await openPage(Hot)
  page.getComponent(AppTabs).vm.$emit('update:modelValue', 'new')
  const { path } = sharePage()

  await openPage(Hot, Object.fromEntries(new URLSearchParams(path.split('?')[1])))
  expect(platform.requests.at(-1)).toMatchObject({ path: '/tasks/hot', data: { type: 'new' } })
})
