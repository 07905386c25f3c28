import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { t } from '@/utils/i18n'
import ExclusiveTasks from '../../exclusive-tasks.vue'

it('lists all tasks again once the filter is taken back, however its panel is closed', async () => {
  saveSession('token', { id: 2 })
  const tasks = ['share', 'review'].map((task_type, i) => ({ id: i + 1, title: task_type, task_type, status: 'available' }))
  platform.api({
    'GET /daren/tasks': ({ data }: { data: { task_type?: string } }) => ({
      list: tasks.filter(({ task_type }) => !data.task_type || task_type === data.task_type),
    }),
  })
  const page = await openPage(ExclusiveTasks)
  const tap = async (place: string, words = '') => {
    await page
      .findAll(place)
      .find((found) => found.text().includes(words))!
      .trigger('click')
    await flushPromises()
  }
  const titles = () => page.findAll('.title').map((title) => title.text())

  await tap('.bar .button')
  await tap('.panel .pk-chip', t('exclusiveTaskPage.typeShare'))
  await tap('.panel .app-button', t('common.ok'))
  expect(titles()).toEqual(['share'])
  await tap('.bar .button')
  await tap('.panel .app-button', t('common.reset'))
  await tap('.scrim')
  expect(titles()).toEqual(['share', 'review'])
})
