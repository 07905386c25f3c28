/*
 * Opens the page of exclusive tasks and works it through its tabs and buttons, then compares the
 * words it shows. The answers are cut into pages as a server would do it, from a list that shrinks
 * when a task is taken.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { callHook, openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { t } from '@/utils/i18n'
import ExclusiveTasks from './exclusive-tasks.vue'

it('skips no open task on the next page after one was taken', async () => {
  saveSession('token', { id: 2 })
  // Twelve tasks make pages of ten and two. Once task 1 is taken, page 2 holds task 12 alone,
  // because 11 has moved up to page 1; simply asking for the next page would skip it.
  let tasks = Array.from({ length: 12 }, (_, i) => ({ id: i + 1, title: `${i + 1}`, status: 'available' }))
  platform.api({
    'GET /daren/tasks': ({ data: { page } }: { data: { page: number } }) => ({ list: tasks.slice((page - 1) * 10, page * 10) }),
    'POST /daren/tasks/claim': ({ data }: { data: { task_id: number } }) => {
      tasks = tasks.filter(({ id }) => id !== data.task_id)
    },
  })
  const page = await openPage(ExclusiveTasks)
  const tap = async (place: string, words: string) => {
    await page
      .findAll(place)
      .find((found) => found.text() === words)!
      .trigger('click')
    await flushPromises()
  }
  await tap('.pk-tab', t('exclusiveTaskPage.available'))
  await tap('.app-button', t('exclusiveTaskPage.claimNow'))
  await callHook(page, 'reachBottom')
  expect(page.findAll('.title').map((title) => title.text())).toEqual(tasks.map(({ title }) => title))
})

it('names the days that are left, and the last one by words', async () => {
  saveSession('token', { id: 2 })
  // Task 1 has 2 days left and is told in days; task 2 has 0 and gets the words for the last day.
  platform.api({ 'GET /daren/tasks': { list: [2, 0].map((duration, id) => ({ id: id + 1, title: 'x', status: 'available', duration })) } })
  const words = (await openPage(ExclusiveTasks)).text()
  expect(words).toContain(t('exclusiveTaskPage.validDays', { n: 2 }))
  expect(words).toContain(t('exclusiveTaskPage.lastDay'))
})
