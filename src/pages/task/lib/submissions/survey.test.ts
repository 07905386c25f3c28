import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { platform } from '@tests/platform'
import { useSurvey } from './useSurvey'

const QUESTIONS = [
  { type: 'single', required: true, title: '哪一类？', options: ['喜剧', '武侠'] },
  { type: 'multiple', required: true, title: '哪些晚上？', options: ['周五', '周六'] },
  { type: 'text', title: '还有吗？' },
]

it('goes on only from an answered question, keeps answers through a reload, and sends them once', async () => {
  platform.api({ 'GET /survey/4': { data: { questions: QUESTIONS } }, 'POST /survey/4/submit': {} })
  const survey = useSurvey()
  await survey.load()
  expect(platform.requests).toEqual([])
  survey.id.value = '4'
  await survey.load()
  expect([survey.answers.value, survey.canGoOn.value]).toEqual([['', [], ''], false])

  survey.next()
  expect(survey.index.value).toBe(0)
  survey.choose(0)
  survey.next()
  survey.choose(1)
  survey.choose(0)
  await survey.load()
  platform.api({ 'GET /survey/4': null, 'POST /survey/4/submit': {} })
  await survey.load()
  expect([survey.index.value, survey.answers.value]).toEqual([1, [0, [0, 1], '']])
  survey.next()
  expect(survey.progress.value).toBe(100)
  survey.next()
  survey.next()
  await flushPromises()
  survey.next()
  await flushPromises()
  expect(platform.requests.filter(({ method }) => method === 'POST')).toMatchObject([{ data: { answers: [0, [0, 1], ''] } }])
})
