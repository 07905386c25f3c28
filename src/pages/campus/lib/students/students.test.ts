/*
 * Drives the verification model against stubbed answers, then checks the two plain functions that
 * word the "my campus" page. Each `platform.api` call sets what the next `load` or `submit` meets,
 * so stubs and calls have to keep their order. Within a case the model, its form and its photos
 * live on, and later steps build on what earlier ones left there.
 */
import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { getChanges } from '@/utils/request/changes'
import { headOf, obstacleOf } from './my-campus'
import { useStudentVerification } from './useStudentVerification'

const toasts = () => platform.calls('showToast').map(({ title }) => title)

it('lets a visitor fill in the form, and asks for the login only to send it', async () => {
  const { model } = await openModel(useStudentVerification)
  await model.open({ univ_key: 'canal', name: '运河大学' })
  expect([model.record.value, model.schoolName.value]).toEqual([{ state: 'guest' }, '运河大学'])
  // With a key alone the name is still empty after loading, so `open` asks the university endpoint
  // for it.
  platform.api({ 'GET /university/lake': { school_name: '湖滨大学' } })
  const { model: other } = await openModel(useStudentVerification)
  await other.open({ univ_key: 'lake' })
  expect([other.form.univ_key, other.schoolName.value]).toEqual(['lake', '湖滨大学'])

  // `missing` names the first gap only: school, then name, then photos. ' 林 ' trims to one
  // character, below the two required; '林小满' has three and lets the check move on to the photos.
  for (const [change, words] of [
    [{ real_name: ' 林 ' }, '请填写真实姓名'],
    [{ real_name: '  ' }, '请填写真实姓名'],
    [{ real_name: '林小满' }, '请上传学生证或学信网报告'],
  ] as const) {
    Object.assign(model.form, change)
    await model.submit()
    expect(toasts().at(-1)).toBe(words)
  }
  model.photos.value = ['blob:1']
  // The session is checked before the upload, hence the dialog and no `uploadFile` call.
  await model.submit()
  expect([platform.calls('showModal')[0].title, platform.calls('uploadFile')]).toEqual(['需要登录', []])
  expect(model.form.real_name).toBe('林小满')
})

it('tells a failure from a missing login, and sends the same wish under the same key', async () => {
  saveSession('a', {})
  // A 500 is no refusal, so `ownRecord` throws it on; the 40001 below counts as one and becomes
  // `none`.
  platform.api({ 'GET /campus/verify/status': fail(500, '坏了') })
  const { model } = await openModel(useStudentVerification)
  await model.open({})
  expect([model.record.value, model.state.value]).toEqual([undefined, 'error'])
  platform.api({ 'GET /campus/verify/status': fail(40001, '还没有提交过') })
  await model.load()
  expect(model.record.value).toEqual({ state: 'none' })
  // An empty answer takes the same fallback through `??`, without any error.
  platform.api({ 'GET /campus/verify/status': () => null })
  await model.load()
  expect([model.record.value, model.state.value]).toEqual([{ state: 'none' }, 'ready'])

  const school = { school_id: 1, univ_key: 'canal', school_name: '运河大学' }
  const sent: Record<string, unknown>[] = []
  platform.api({
    'GET /campus/verify/status': { state: 'rejected', school, real_name: '林小满', department: '文学院' },
    'POST /campus/verify/submit': ({ data }: { data?: unknown }) => {
      // Noted before the answer is picked: the length is 1 at the first sending, which fails, and
      // 2 at the second, which succeeds.
      sent.push(data as Record<string, unknown>)
      return (sent.length > 1 ? { message: '已提交，等待审核' } : fail(500, '坏了')) as never
    },
  })
  platform.answers('uploadFile', { statusCode: 200, data: '{"code":200,"data":{"url":"/uploads/1.png"}}' })
  await model.load()
  expect([model.schoolName.value, model.form.real_name]).toEqual(['运河大学', '林小满'])
  // The page reads again as it comes back from the camera.
  model.form.department = ''
  // The form is filled from the record only once, so '文学院' doesn't return to the emptied field.
  await model.load()
  expect(model.form.department).toBe('')
  model.photos.value = ['blob:1']
  await model.submit()
  // The failure leaves `submitVerification` before the photos are cleared, so the second try has
  // them still.
  expect(model.photos.value).toEqual(['blob:1'])
  await model.submit()
  expect(sent[0]).toMatchObject({ univ_key: 'canal', school_id: 1, images: ['/uploads/1.png'], student_no: '' })
  // Whole bodies are compared, including what `once` adds to the form.
  expect([sent[1], toasts().at(-1), model.photos.value]).toEqual([sent[0], '已提交，等待审核', []])
})

it('has the pages below read again once somebody is verified', async () => {
  saveSession('a', {})
  const { model } = await openModel(useStudentVerification)
  platform.api({ 'GET /campus/verify/status': { state: 'pending' } })
  await model.open({})
  // Taken after `pending` was read, so that only the step to `verified` can raise the number.
  const before = getChanges()
  platform.api({ 'GET /campus/verify/status': { state: 'verified' } })
  await model.load()
  expect(getChanges()).toBeGreaterThan(before)
})

it('says on one’s own campus who somebody is, or what is missing', () => {
  // Staff is looked at before anything else: the state `none` doesn't matter here.
  expect(headOf({ state: 'none', campus_staff: 1 })).toMatchObject({ name: 'Tessmoor', badge: '机构身份' })
  expect(headOf({ state: 'verified', school: { school_name: '运河大学', city: '杭州' } })).toMatchObject({ name: '运河大学', line: '杭州' })
  const verify = { reject_reason: '看不清', school: { univ_key: 'canal' } }
  expect(obstacleOf({ state: 'rejected', verify })).toMatchObject({ note: '看不清', url: '/pages/campus/verify?univ_key=canal' })
  // No state at all means guest, while one without texts of its own, such as `expired`, gets those
  // of `none`.
  expect([obstacleOf({}).isGuest, obstacleOf({ state: 'expired' }).title]).toEqual([true, '还没完成学生认证'])
})
