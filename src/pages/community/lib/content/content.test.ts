import { flushPromises } from '@vue/test-utils'
import { nextTick, reactive } from 'vue'
import { expect, it, vi } from 'vitest'
import { openPage } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { speak } from '@tests/language'
import { contentApi } from '@/api/modules/content'
import { saveSession } from '@/utils/auth'
import Publish from '../../publish.vue'
import '../texts-editor'
import { kindsAmong } from './guided'
import { PAGE_SIZE, usePostList } from './usePostList'
import { useWritingHelp } from './useWritingHelp'

const rows = (count: number, from = 1) => Array.from({ length: count }, (_, i) => ({ id: from + i }))

it.each([
  [{ list: rows(20) }, 'more'],
  [{ list: rows(19) }, 'end'],
  [{ list: rows(20), pagination: { current_page: 1, last_page: 1 } }, 'end'],
  [{ data: { list: rows(5), pagination: { current_page: 1, last_page: 2 } } }, 'more'],
])('knows whether there are more posts: case %#', async (answer, state) => {
  platform.api({ 'GET /content/list': answer })
  const list = usePostList((page) => contentApi.getContentList({ page, per_page: PAGE_SIZE }))
  await list.refresh()
  expect(list.state.value).toBe(state)
})

it('finds the kinds of a server that names them in Chinese alone, or in the language of the member', async () => {
  await speak('en-US')
  const kinds = kindsAmong([
    { id: 3, name: '测评' },
    { id: 4, name: '', title: 'Places' },
  ])
  await speak('zh-CN')
  expect(kinds.map(({ categoryId }) => categoryId)).toEqual([3, -2, 4, -4, -5, -6])
})

it('sends the kind that was chosen also where the kinds did not come as the page opened', async () => {
  saveSession('token', { id: 1 })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  platform.api({ 'GET /content/categories': fail(500, '', 500), 'GET /content-topic/categories': [], 'POST /community/posts': {} })
  const page = await openPage(Publish)
  await flushPromises()
  await page.findAll('.kinds .pk-chip')[2]!.trigger('click')
  await page.find('.title').setValue('茶馆')
  await page.find('.words').setValue('靠窗的位子最好')
  platform.api({ 'GET /content/categories': [{ id: 3, name: '探店' }] })
  await page.find('.pk-bar .app-button').trigger('click')
  await flushPromises()
  expect(platform.requests.at(-1)).toMatchObject({ path: '/community/posts', data: { category_id: 3 } })
})

it('tidies the words and takes it back; a failure changes nothing', async () => {
  saveSession('token', { id: 1 })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const draft = reactive({ title: '', text: ' ', isTitleAssisted: false, isTextAssisted: false })
  const { polish, undo, findTitle, isPolished, working } = useWritingHelp(draft)
  await polish()
  expect([platform.requests, platform.calls('showToast')]).toMatchObject([[], [{ title: '请先输入内容' }]])

  draft.text = '今天  很好'
  platform.api({ 'POST /ai/polish-text': fail(500, '', 500), 'POST /ai/generate-content': { content: ' 很好的一天 \n第二行' } })
  await polish()
  expect([draft, isPolished.value, working.value]).toEqual([
    { title: '', text: '今天  很好', isTitleAssisted: false, isTextAssisted: false },
    false,
    '',
  ])

  platform.api({ 'POST /ai/polish-text': { polished_text: '今天很好' } })
  await polish()
  expect(draft).toMatchObject({ text: '今天很好', isTextAssisted: true })
  undo()
  expect([draft.text, draft.isTextAssisted, isPolished.value]).toEqual(['今天  很好', false, false])

  // Another text in its place is the member's own.
  await polish()
  draft.text = ''
  await nextTick()
  draft.text = '今天下雨'
  expect(draft.isTextAssisted).toBe(false)
  // So is one in which there was nothing to tidy.
  platform.api({ 'POST /ai/polish-text': { polished_text: '今天下雨' } })
  await polish()
  expect(draft.isTextAssisted).toBe(false)

  platform.answers('showModal', { confirm: true })
  await findTitle()
  expect(draft).toMatchObject({ title: '很好的一天', isTitleAssisted: true })
})
