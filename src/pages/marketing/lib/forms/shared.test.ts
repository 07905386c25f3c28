import { expect, it } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { getDefaultSharePayload } from '@/subjects/share/payload'
import Survey from '../../survey/index.vue'
import Vote from '../../vote/index.vue'

it.each([
  ['survey', Survey],
  ['vote', Vote],
])('sends friends the %s that is open, also where it was only the first of the list', async (name, page) => {
  platform.api({ [`GET /${name}s`]: { list: [{ id: 7 }] }, [`GET /${name}/7`]: { id: 7, questions: [], options: [] } })
  await openPage(page)
  expect(getDefaultSharePayload().path).toMatch(/\?id=7$/)
})
