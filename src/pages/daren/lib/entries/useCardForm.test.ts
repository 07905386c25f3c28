/*
 * Drives the form of a creator's card without its page: filling it in, saving it, and finding it
 * again. The API modules are spied on where the sent values or the number of calls matter, and the
 * fake platform answers the rest. The tests follow the order the form needs: `open` first, then
 * typing, then `save`, with failures put in between to show what has to survive them.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { darenCardApi } from '@/api/modules/daren-card'
import { userApi } from '@/api/modules/user'
import { saveSession } from '@/utils/auth'
import * as uploads from '@/utils/upload'
import { choosePictures } from '@/utils/upload/choose'
import { useCardForm } from './useCardForm'

const toasts = () => platform.calls('showToast').map(({ title }) => title)

// The spies sit on objects that all tests share; left in place, one test's answers would reach the
// next.
beforeEach(() => vi.restoreAllMocks())

it('sends a card as the server keeps it, its picture first, and once', async () => {
  // The first attempt fails and later ones succeed, so the retry can be compared with what was
  // sent before.
  const add = vi.spyOn(darenCardApi, 'addDarenCard').mockRejectedValueOnce(new Error('offline'))
  add.mockResolvedValue({ id: 1 } as never)
  const upload = vi.spyOn(uploads, 'uploadImageFile').mockResolvedValue({ url: 'https://site.example/uploads/a.png' } as never)
  const {
    form,
    problem,
    open,
    entry: { picked, save, saving },
  } = useCardForm()
  await open()
  form.nickname = ' '
  expect(problem.value).toBe('darenCardAddPage.needNickname')
  // Untidy on purpose: '12.7' followers are sent as 12, the price 'abc' as 0, and the tags are
  // split at both kinds of comma with the empty one dropped.
  Object.assign(form, { nickname: ' 慢慢走 ', platform: 'dianping', url: ' x ', followers: '12.7', price: 'abc', tagsInput: 'a, b，c,,d' })
  picked.value = 'tmp/a.png'

  // A visitor logs in above the form, which stays as it is.
  await save()
  // One page was opened for the visitor, and no card was sent.
  expect([platform.calls('navigateTo').length, add.mock.calls.length]).toEqual([1, 0])
  saveSession('token', { id: 1 })
  await save()
  // The failed attempt ends `saving` and leaves the name just as it was typed, blanks included;
  // trimming happens only in what is sent.
  expect([toasts(), saving.value, form.nickname]).toEqual([[], false, ' 慢慢走 '])
  // Two taps without waiting: the second must not send another card.
  save()
  save()
  await flushPromises()
  // The retry uses the picture uploaded by the failed attempt instead of uploading it again.
  expect(upload).toHaveBeenCalledTimes(1)
  expect(add).toHaveBeenCalledTimes(2)
  // The key must equal that of the first attempt, so that both requests can be known as one card
  // should the first have arrived after all.
  expect(add.mock.calls[1]).toEqual([
    {
      nickname: '慢慢走',
      idempotency_key: (add.mock.calls[0] as [{ idempotency_key?: string }])[0].idempotency_key ?? '',
      platform: 'dianping',
      platform_name: expect.any(String),
      card_url: 'x',
      fans_count: 12,
      is_default: 0,
      extra_data: { price: 0, tags: ['a', 'b', 'c', 'd'], description: '' },
      avatar_url: 'https://site.example/uploads/a.png',
    },
  ])
  // `saving` stays true after success, so no further tap can send the card again.
  expect([toasts().length, saving.value]).toEqual([1, true])
})

it('begins a new card with the member, but never over what was typed meanwhile', async () => {
  saveSession('token', { id: 1, avatar: '/a.png' })
  let answer: (member: object) => void = () => {}
  vi.spyOn(userApi, 'getUserInfoSilent').mockReturnValue(new Promise((resolve) => (answer = resolve)) as never)
  const {
    form,
    open,
    entry: { avatar },
  } = useCardForm()
  const opening = open()
  await flushPromises()
  // Typed while the member is still being fetched, so the nickname in the late answer must give
  // way. The avatar stays the one from the saved session.
  form.nickname = '新名字'
  answer({ nickname: '林小满', avatar: '/b.png' })
  await opening
  expect([form.nickname, avatar.value]).toEqual(['新名字', '/a.png'])
})

it('finds a new card again after a step back, with the picture that was chosen for it', async () => {
  platform.answers('chooseImage', { tempFilePaths: ['tmp/a.png'] })
  const before = useCardForm()
  await before.open()
  before.form.nickname = '慢慢走'
  before.entry.picked.value = (await choosePictures(1))[0]!
  await flushPromises()
  // A second form that gets nothing from the first: name and picture can only come from what was
  // kept.
  const { form, entry, open } = useCardForm()
  await open()
  expect([form.nickname, entry.picked.value]).toEqual(['慢慢走', 'tmp/a.png'])
})

it('writes into a card only once it is there', async () => {
  const load = vi.spyOn(darenCardApi, 'getDarenCard').mockRejectedValueOnce(new Error('offline'))
  const update = vi.spyOn(darenCardApi, 'updateDarenCard').mockResolvedValue({ id: 7 } as never)
  const {
    form,
    open,
    entry: { isReady, retry, save },
  } = useCardForm()
  await open('7')
  Object.assign(form, { nickname: 'x', platform: 'other', url: 'x' })
  await save()
  // The card couldn't be read, so saving must not overwrite it with a form that never held its
  // values.
  expect([isReady.value, update.mock.calls]).toEqual([false, []])
  load.mockResolvedValue({ id: 7, nickname: '阿栗', platform: 'tieba', card_url: 'x', followers: 860 })
  await retry()
  // The first successful reading replaces what was typed before. The platform 'tieba' turns into
  // 'dianping', and the followers become text for the field.
  expect([isReady.value, form]).toMatchObject([true, { nickname: '阿栗', platform: 'dianping', followers: '860' }])
  // Another answer, later, is no reason to take away what was typed.
  form.nickname = '阿栗栗'
  await retry()
  expect(form.nickname).toBe('阿栗栗')
})

it('fills the form from the list where a server shows no card alone', async () => {
  // Card 7 is refused by itself but stands in the list, which is enough to fill the form. Card 8
  // is in neither place and counts as missing.
  platform.api({ 'GET /daren-cards/7': fail(404), 'GET /daren-cards': { list: [{ id: 7, nickname: '阿栗' }] } })
  const { form, open, entry } = useCardForm()
  await open('7')
  expect([entry.isReady.value, form.nickname]).toEqual([true, '阿栗'])
  await open('8')
  expect(entry.state.value).toBe('missing')
})
