/*
 * Runs the job board and the application for a job against faked API answers, and checks both what
 * they hold and what they asked for. The second test is one long story: guest, login, refusal,
 * success, and at last a lost resume. Its steps depend on each other, since each goes on with the
 * same model and with the answers set before.
 */
import { expect, it } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { CAMPUS_REFUSED } from '@/api/codes/campus'
import { saveSession } from '@/utils/auth'
import { tellChange } from '@/utils/request/changes'
import { useJobApplication } from './useJobApplication'
import { useJobBoard } from './useJobBoard'

it('asks for the typed city with each search, and keeps what was looked for on further pages', async () => {
  const askedPages: unknown[] = []
  platform.api({
    'GET /campus/jobs': ({ data }: { data: { page: number; city: string; job_type: number } }) => {
      askedPages.push([data.page, data.city, data.job_type])
      return { list: [{ id: data.page }], pagination: { total: 2, per_page: 1, current_page: data.page, last_page: 2 } }
    },
  })
  const { model } = await openModel(useJobBoard)
  model.words.value = ' 广州 '
  await model.search(2)
  // Typed after the search and never searched for: page 2 must still ask for 广州, because only
  // `search` copies the typed words into the city.
  model.words.value = '上'
  await model.jobs.loadMore()
  expect([askedPages, model.jobs.items.value]).toEqual([
    [
      [1, '广州', 2],
      [2, '广州', 2],
    ],
    [{ id: 1 }, { id: 2 }],
  ])
})

it('reads the resume again after the login, and says why an application was refused', async () => {
  platform.api({
    'GET /campus/jobs/1': { title: '周末咖啡师' },
    'GET /campus/jobs/resume-preview': { resume: { user_id: 1 } },
    'POST /campus/jobs/apply': fail(CAMPUS_REFUSED.notStudent, '先认证学生身份'),
  })
  const { page, model } = await openModel(useJobApplication)
  await model.open(1)
  expect([model.preview.value.isGuest, model.resume.value]).toEqual([true, undefined])
  await model.send()
  expect(platform.calls('navigateTo').at(-1).url).toContain('/pages/login/index')

  // The preview was read as a guest. Only after the session, the told change and the page's show
  // hook is the resume expected to be there.
  saveSession('a', {})
  tellChange()
  await callHook(page, 'show')
  expect(model.resume.value).toEqual({ user_id: 1 })
  await model.send()
  expect(platform.calls('showModal').at(-1)).toMatchObject({ title: '投递未成功', content: '先认证学生身份' })
  expect(model.isSent.value).toBe(false)

  // Only this route gets a new answer; the job and the resume go on as set above.
  platform.api({ 'POST /campus/jobs/apply': { success: true } })
  await model.send()
  expect(model.isSent.value).toBe(true)
  expect(platform.requests.at(-1)!.data).toEqual({ job_id: 1 })

  // A refused preview must cost the resume alone: the job's title is still read and shown.
  platform.api({ 'GET /campus/jobs/resume-preview': fail(40001, '没有资料') })
  await model.reload()
  expect([model.record.value?.job.title, model.resume.value]).toEqual(['周末咖啡师', undefined])
})
