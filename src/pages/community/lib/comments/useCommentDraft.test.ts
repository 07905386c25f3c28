import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { fail, platform } from '@tests/platform'
import { communityApi } from '@/api/modules/community'
import { clearSession, saveSession } from '@/utils/auth'
import '../texts-comments'
import { useCommentDraft } from './useCommentDraft'
import { useCommentSender } from './useCommentSender'
import { useThread } from './useThread'

const open = () => {
  const { say } = useCommentSender(communityApi.addComment, vi.fn())
  return useCommentDraft((body) => say({ id: 1, ...body }))
}
beforeEach(() => saveSession('token', { id: 1 }))
const SWITCH = { 'GET /ugc/config': { ugc_enabled: 1, community: 1 } }
const sent = () => platform.requests.filter(({ method }) => method === 'POST').map(({ data }) => data as Record<string, unknown>)

it('keeps what failed, and sends it under the same key once more; a comment begun before waits meanwhile', async () => {
  platform.api({ ...SWITCH, 'POST /community/comment': fail(500, '忙') })
  const { draft, answer, submit } = open()
  draft.text = '路上看到'
  answer({ id: 4, name: '阿栗' })
  expect(draft.text).toBe('')
  draft.text = ' 收到 '
  await submit()
  expect(draft).toMatchObject({ text: ' 收到 ', answered: { id: 4 } })

  // An answer without a word is one all the same.
  platform.api({ ...SWITCH, 'POST /community/comment': () => null })
  await submit()
  expect(draft).toMatchObject({ text: '路上看到', answered: undefined })
  const [first, second] = sent()
  expect(first).toMatchObject({ id: 1, content: '收到', parent_id: 4 })
  expect(second).toEqual(first)
  expect(platform.calls('showToast').at(-1)).toMatchObject({ title: '回复成功' })
})

it('keeps what is written while a comment is on its way, and sends it after that', async () => {
  const answers: ((answer: object) => void)[] = []
  platform.api({ ...SWITCH, 'POST /community/comment': () => new Promise((resolve) => answers.push(resolve)) })
  const { draft, submit } = open()
  draft.text = '先到'
  const first = submit()
  draft.text = '后到'
  const second = submit()
  await flushPromises()
  answers.forEach((answer) => answer({}))
  await Promise.all([first, second])
  expect([sent().map(({ content }) => content), draft.text]).toEqual([['先到'], '后到'])
})

it('says the same words under another post anew, though the answer to the first ones got lost', async () => {
  platform.api({ ...SWITCH, 'POST /community/comment': fail(500, '忙') })
  const { say } = useCommentSender(communityApi.addComment, vi.fn())
  for (const id of [1, 2]) await say({ id, content: '支持' })
  const [first, second] = sent()
  expect(second!.idempotency_key).not.toBe(first!.idempotency_key)
})

it('stands there again as an answer only where something was written', async () => {
  const begin = () => {
    const writing = open()
    writing.keep(7)
    return writing
  }
  const { draft, answer } = begin()
  answer({ id: 4, name: '阿栗' })
  await nextTick()
  expect(begin().draft.answered).toBeUndefined()
  draft.text = '收到'
  await nextTick()
  expect(begin().draft).toMatchObject({ text: '收到', answered: { id: 4 } })
})

it('adds pictures up to three, and stops at the first that does not arrive', async () => {
  platform.answers('chooseImage', { tempFilePaths: ['a', 'b', 'c'] })
  platform.answers('uploadFile', ({ filePath }: { filePath: string }) => ({
    statusCode: 200,
    data: JSON.stringify(filePath === 'b' ? { code: 500, message: '坏了' } : { code: 200, data: { url: `https://x.test/${filePath}` } }),
  }))
  const { draft, addPictures } = open()
  draft.images = ['https://x.test/0']
  await addPictures()
  expect(platform.calls('chooseImage')[0]).toMatchObject({ count: 2 })
  expect(draft.images).toEqual(['https://x.test/0', 'https://x.test/a'])

  draft.images = ['1', '2', '3']
  await addPictures()
  expect(platform.calls('showToast').at(-1)).toMatchObject({ title: '最多 3 张图片' })
})

it('lets a visitor log in above the page for a like, a comment or its pictures, so that what led there stays, and the words with it', async () => {
  clearSession()
  platform.api(SWITCH)
  await uni.navigateTo({ url: '/pages/community/detail?id=1' })
  const routes = () => platform.pages.slice(-2).map(({ route }) => route)
  await useThread(() => Promise.resolve([])).toggleLike({ id: 4, isLiked: false, likeCount: 2 } as never)
  expect(routes()).toEqual(['pages/community/detail', 'pages/login/index'])
  await uni.navigateBack()
  const { draft, submit, addPictures } = open()
  draft.text = '路上看到'
  await submit()
  expect([routes(), draft.text, sent()]).toEqual([['pages/community/detail', 'pages/login/index'], '路上看到', []])
  await uni.navigateBack()
  await addPictures()
  expect([routes().at(-1), platform.calls('chooseImage')]).toEqual(['pages/login/index', []])
})
