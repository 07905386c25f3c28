import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import Board from './cooperation.vue'
import Cooperations from './cooperations.vue'
import ExclusiveTasks from './exclusive-tasks.vue'

it.each([
  ['cooperations', Cooperations, '/daren/cooperations', 'cooperation'],
  ['the board', Board, '/daren/cooperations', 'cooperation'],
  ['tasks', ExclusiveTasks, '/daren/tasks', 'task'],
])('shows in the open list of %s that the work was accepted', async (_name, List, path, biz_type) => {
  saveSession('token', { id: 2 })
  const serve = (status: string) => platform.api({ [`GET ${path}`]: { list: [{ id: 1, title: '一盏茶', status }] } })
  serve('in_progress')
  const page = await openPage(List)
  const before = page.text()
  serve('completed')
  uni.$emit('ws:notification', { biz_type })
  await flushPromises()
  expect(page.text()).not.toBe(before)
})
