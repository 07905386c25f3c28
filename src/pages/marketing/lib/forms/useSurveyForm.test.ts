import { expect, it } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { useSurveyForm } from './useSurveyForm'

it('keeps to the survey that a visitor has filled in, also where their account has another one to answer', async () => {
  const survey = (id: number) => ({ id, questions: [{ type: 'radio', text: `${id}`, options: ['a', 'b'] }] })
  platform.api({ 'GET /surveys': { list: [{ id: 2 }] }, 'GET /survey/2': survey(2), 'GET /survey/1': survey(1) })
  const { page, model } = await openModel(useSurveyForm)
  await model.open('')
  model.choose(0, 1)

  saveSession('token', { id: 1 })
  platform.api({ 'GET /surveys': { list: [{ id: 1 }] }, 'GET /survey/2': { ...survey(2), is_submitted: true } })
  await callHook(page, 'show')
  expect([model.survey.value?.id, model.isDone.value]).toEqual([2, true])
})
