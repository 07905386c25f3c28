/*
 * Runs the profile page's model without its view: useProfile reads and saves the record, and
 * useProfileEdits works on the same reactive profile and saves through it. Most tests set the
 * server's answers, open the profile with openProfile, act, and then compare the requests sent,
 * the toasts and the state. Work that the code starts without awaiting is let finish with
 * flushPromises. The last test checks the pure helpers that turn the record into words.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import { UPLOAD_REFUSED } from '@/api/codes/upload'
import { saveSession } from '@/utils/auth'
import { maskPhone } from '@/utils/phone'
import { levelName } from '@/subjects/eggs/member-level'
import { birthdayAt, birthdayColumns, birthdayIndex, creditOf, creditText, levelOf, levelShare } from './profile'
import { useProfile } from './useProfile'
import { useProfileEdits } from './useProfileEdits'

const member = { id: 9, nickname: '小鹿', avatar: '/a.png', phone: '', gender: 2, birthday: '', province: '', email: '' }
/**
 * The path begins with a slash, while the route it is compared with has none; readTask has to
 * match them all the same.
 */
const task = { taskId: 10, title: '完善资料', targetPath: '/pages/user/profile', returnUrl: '/pages/task/detail?id=10' }
const sent = (method: string) => platform.requests.filter((request) => request.method === method).map(({ path, data }) => [path, data])
const toasts = () => platform.calls('showToast').map(({ title }) => title)

beforeEach(() => saveSession('token', { id: 9 }))

/**
 * The task is read before the record, because load ends by verifying whatever task is known by
 * then.
 */
async function openProfile() {
  const model = useProfile()
  model.readTask()
  await model.load()
  return { ...model, ...useProfileEdits(model.profile, model.saveProfileFields) }
}

it('knows the member under either name of the number', async () => {
  // `id` is cleared so that only `user_id` carries the number, and the profile must still end up
  // with an `id`.
  platform.api({ 'GET /user/profile': { ...member, id: undefined, user_id: 9 } })
  const { state, profile } = await openProfile()
  expect([state.value, profile.id]).toEqual(['ready', 9])
})

it('lets a member whose record never comes change it', async () => {
  platform.api({ 'GET /user/profile': fail(404, '', 404), 'PUT /user/profile': {} })
  const { state, profile, saveProfileFields } = await openProfile()
  // Saving does not depend on the state: the change is sent and shown although the record was
  // never read.
  await saveProfileFields({ nickname: '鹿' })
  expect([state.value, profile.nickname]).toEqual(['error', '鹿'])
})

it('asks for the task only once nothing is missing, and forgets it when it is done', async () => {
  platform.storage.set('taskRunningContext', task)
  // The route answers with this very object, so changing it further down changes the next verdict.
  const done = { verified: false, message: '还差一点' }
  platform.api({ 'GET /user/profile': member, 'PUT /user/profile': {}, 'POST /tasks/10/verify': () => done })
  const { saveProfileFields, task: running, items } = await openProfile()
  // Avatar and nickname are there and the phone is empty, so loading alone must not ask the
  // server.
  expect([items.value.map((item) => item.done), sent('POST')]).toEqual([[true, true, false], []])
  await saveProfileFields({ phone: '13800000009' })
  // Saving does not wait for the verification, so its toast is there only after the pending
  // promises have run.
  await flushPromises()
  expect([toasts().at(-1), running.value?.taskId]).toEqual(['还差一点', 10])
  Object.assign(done, { verified: true })
  // The refused task was kept, which is why an unrelated save is enough to ask once more.
  await saveProfileFields({ nickname: '鹿' })
  await flushPromises()
  expect([running.value, platform.storage.has('taskRunningContext')]).toEqual([undefined, false])
})

it('saves only what differs, one change at a time, and keeps the words of a failed one', async () => {
  platform.api({ 'GET /user/profile': member, 'PUT /user/profile': fail(REFUSED.badEntry, '昵称太长') })
  const { profile, editor, editText, keepText, saveProfileFields, openSheet, turn, keepColumns, keepRegion } = await openProfile()
  // None of these may be sent: the first equals the stored name once trimmed, the second is empty,
  // `a@b` has no dot after the at sign, an empty email just closes the dialog, and an empty
  // signature equals a missing one.
  for (const [field, draft] of [
    ['nickname', ' 小鹿 '],
    ['nickname', '  '],
    ['email', 'a@b'],
    ['email', ''],
    ['signature', ''],
  ] as const) {
    editText(field)
    editor.draft = draft
    await keepText()
  }
  // The birthday wheel was not turned, and the gender wheel stands on the stored value, so keeping
  // either changes nothing.
  openSheet('birthday')
  keepColumns()
  openSheet('gender')
  keepColumns()
  const region = { province: '北京市', city: '北京市', district: '东城区', province_code: '', city_code: '', district_code: '' }
  keepRegion(region, false)
  expect(sent('PUT')).toEqual([])

  editText('nickname')
  editor.draft = '鹿'
  await keepText()
  // After a failed save the dialog stays open with the typed words, while the profile still holds
  // the old name.
  expect([editor.isOpen, editor.draft, profile.nickname, toasts().at(-1)]).toEqual([true, '鹿', '小鹿', '昵称太长'])
  // Each round reads the draft that the dialog opens with and then leaves a half sentence behind.
  // The second opening of the signature brings it back; the nickname began anew from the profile.
  const begun = (['nickname', 'signature', 'signature'] as const).map((field) => {
    editText(field)
    const { draft } = editor
    editor.draft = '半句话'
    return draft
  })
  expect(begun).toEqual(['小鹿', '', '半句话'])

  platform.api({ 'PUT /user/profile': {} })
  openSheet('birthday')
  // The years begin 70 back, so index 30 is the year 40 back.
  turn([30, 1, 30])
  keepColumns()
  // The birthday is still being saved, so this one is turned away with `false` and never reaches
  // the server.
  expect(await saveProfileFields({ nickname: '也不行' })).toBe(false)
  await flushPromises()
  keepRegion(region, true)
  await flushPromises()
  // The first request is the refused nickname. The region is sent without its codes, with the
  // district under `area`.
  expect(sent('PUT').slice(1)).toEqual([
    ['/user/profile', { birthday: `${new Date().getFullYear() - 40}-02-31` }],
    ['/user/profile', { province: '北京市', city: '北京市', area: '东城区' }],
  ])
  expect(platform.storage.get('auth_user_info')).toMatchObject({ id: 9, area: '东城区' })
})

// Only the first answer brings a new address. A refusal inside a 200, a 502 with a page for a body
// and a thrown error each leave the old photo, and only the refusal has words of its own to show.
it.each([
  [{ statusCode: 200, data: JSON.stringify({ code: 200, data: { url: '/new.png' } }) }, '/new.png', '已保存'],
  [{ statusCode: 200, data: JSON.stringify({ code: UPLOAD_REFUSED.tooLarge, message: '图片太大' }) }, '/a.png', '图片太大'],
  [{ statusCode: 502, data: '<html>' }, '/a.png', '上传失败'],
  [
    () => {
      throw new Error('offline')
    },
    '/a.png',
    '上传失败，请重试',
  ],
])('keeps the photo until a new one has arrived: %#', async (answer, avatar, words) => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  platform.api({ 'GET /user/profile': member, 'PUT /user/profile': {} })
  platform.answers('uploadFile', answer)
  const { profile, changeAvatar } = await openProfile()
  await changeAvatar()
  expect([profile.avatar, toasts().at(-1)]).toEqual([avatar, words])
})

it('puts the record into words', () => {
  // Level 0 is read as level 1. Level 7 has no name and becomes `LV7`, and its share stays at 100.
  expect([0, 1, 5, 6, 7].map((user_level) => [levelName(levelOf({ user_level })), levelShare(levelOf({ user_level }))])).toEqual([
    ['新手', 15],
    ['新手', 15],
    ['铂金', 95],
    ['钻石', 100],
    ['LV7', 100],
  ])
  // The score is shown as a tenth, rounded down: 699 gives 69 and 899 gives 89, so the best word
  // begins at exactly 900.
  expect([699, 899, 900].map(creditText)).toEqual(['信誉分 69 · 待提升', '信誉分 89 · 良好', '信誉分 90 · 优秀'])
  expect([creditOf({ credit_score: { credit_score: 812 } }), creditOf({ credit_score: 700 }), creditOf({})]).toEqual([812, 700, 0])
  expect([maskPhone('13800000009'), maskPhone('0571123456'), maskPhone()]).toEqual(['138****0009', '0571123456', ''])
  const columns = birthdayColumns(2026)
  // The columns run from 1956 to 2026. No birthday opens at index 25, the year 1981; 1950 lies
  // before the first year and gives -1.
  expect([birthdayIndex('', columns), birthdayIndex('1950-03-02', columns), birthdayIndex('2026-12-31', columns)]).toEqual([
    [25, 0, 0],
    [-1, 2, 1],
    [70, 11, 30],
  ])
  // A year of -1 makes the whole date empty, so a birthday outside the columns is not replaced by
  // a made-up one.
  expect([birthdayAt([-1, 2, 1], columns), birthdayAt([0, 0, 8], columns)]).toEqual(['', '1956-01-09'])
})
