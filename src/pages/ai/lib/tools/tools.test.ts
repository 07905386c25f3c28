import { expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { momentText, parseServerTime } from '@/utils/server-time'
import '../texts-tools'
import { readPastMessage, useAiChat } from './useAiChat'
import { useContentReview, verdictOf } from './useContentReview'
import { useReviewAssistant } from './useReviewAssistant'

const NOW = parseServerTime('2026-03-08 10:05:00')!
const linesOf = ({ messages }: ReturnType<typeof useAiChat>) => messages.value.map(({ role, content }) => `${role}: ${content}`)
const settled = () => vi.waitFor(() => expect(platform.requests.length).toBeGreaterThan(0)).then(() => new Promise((go) => setTimeout(go)))

it.each([
  [{ role: 'assistant', content: '好', created_at: '2026-03-08 10:05:00' }, 'assistant', '好'],
  [{ is_user: true, message: '问', timestamp: NOW }, 'user', '问'],
  [{ response: '答', timestamp: NOW / 1000 }, 'assistant', '答'],
])('reads a past message: case %#', (past, role, content) => {
  const { timestamp, ...message } = readPastMessage(past)
  expect([message, momentText(timestamp)]).toEqual([{ role, content }, '2026-03-08 10:05'])
})

it('asks in one conversation, and keeps what was not sent for another try', async () => {
  saveSession('token', { id: 1 })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const chat = useAiChat(() => {})
  platform.api({ 'GET /ai/conversations': [], 'POST /ai/chat': { content: '100 枚抵 1 元', session_id: '7' } })
  chat.open('金蛋是什么')
  chat.askQuickly('还没答完')
  await settled()
  expect(platform.requests).toMatchObject([{ path: '/ai/chat', data: { message: '金蛋是什么', session_id: '' } }])

  platform.api({ 'POST /ai/chat': fail(500, '', 500) })
  chat.askQuickly(' 怎么换 ')
  await vi.waitFor(() => expect(chat.messages.value.at(-1)).toMatchObject({ content: '怎么换', failed: true }))
  await vi.waitFor(() => expect(chat.isSending.value).toBe(false))

  platform.api({ 'POST /ai/chat': {} })
  chat.sendAgain(chat.messages.value.at(-1)!)
  await vi.waitFor(() => expect(linesOf(chat)).toHaveLength(4))
  expect(platform.requests.at(-1)!.data).toEqual({ message: '怎么换', session_id: '7' })
  expect(linesOf(chat).slice(0, 3)).toEqual(['user: 金蛋是什么', 'assistant: 100 枚抵 1 元', 'user: 怎么换'])
  expect(linesOf(chat)[3]).toContain('答不上来')
})

it('shows a question and its answer once, also where the past comes after them', async () => {
  saveSession('token', { id: 1 })
  const past = ['早上好', '你好'].map((content) => ({ content }))
  let goOn: (answer: unknown) => void = () => {}
  platform.api({ 'GET /ai/conversations': () => new Promise((resolve) => (goOn = resolve)), 'POST /ai/chat': { reply: '换好物' } })
  const chat = useAiChat(() => {})
  chat.open()
  chat.askQuickly('怎么换')
  await vi.waitFor(() => expect(linesOf(chat)).toHaveLength(2))
  platform.api({ 'GET /ai/conversations': [...past, { role: 'user', content: '怎么换' }, { content: '换好物' }] })
  goOn(past)
  await vi.waitFor(() => expect(chat.isLoading.value).toBe(false))
  expect(chat.messages.value.map(({ content }) => content)).toEqual(['早上好', '你好', '怎么换', '换好物'])
})

it('checks nothing that is missing, and keeps the last result when a check fails', async () => {
  saveSession('token', { id: 1 })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { draft, result, problem, isReviewing, review } = useContentReview()
  review()
  Object.assign(draft, { type: 'image', text: '有字没有图' })
  review()
  draft.type = 'video'
  review()
  expect(platform.calls('showToast').map(({ title }) => title)).toEqual(['先写一段文字', '先选一张图片', '先选一段视频'])
  expect(platform.requests).toEqual([])

  draft.type = 'text'
  const verdict = { passed: true, risk: 'low', points: [], evaluation: '' }
  platform.api({ 'POST /ai/review-content': verdict })
  review()
  await vi.waitFor(() => expect(result.value).toEqual(verdict))
  await vi.waitFor(() => expect(isReviewing.value).toBe(false))
  platform.api({ 'POST /ai/review-content': fail(500, '', 500) })
  review()
  await vi.waitFor(() => expect(problem.value).toContain('再试一次'))
  expect(result.value).toEqual(verdict)
})

it('calls no picture good that was chosen while a text was being checked', async () => {
  saveSession('token', { id: 1 })
  let goOn: (answer: unknown) => void = () => {}
  platform.api({ 'POST /ai/review-content': () => new Promise((resolve) => (goOn = resolve)) })
  const { draft, result, isReviewing, review } = useContentReview()
  draft.text = '今天走了很远的路'
  review()
  await vi.waitFor(() => expect(platform.requests).toHaveLength(1))
  draft.type = 'image'
  goOn({ passed: true, risk: 'low' })
  await vi.waitFor(() => expect(isReviewing.value).toBe(false))
  expect(result.value).toBeUndefined()
  draft.type = 'text'
  expect(result.value).toMatchObject({ passed: true })
})

it.each([
  [{ total_score: 90, evaluation: '不错' }, true, 'low'],
  [{ total_score: 40 }, false, 'high'],
  [{ total_score: 90, passed: false }, false, 'low'],
])('reads a check that says no more than %o', (answer, passed, risk) =>
  expect(verdictOf(answer)).toMatchObject({ passed, risk, points: [] }),
)

it('leads a visitor to the login and back, with the text still there', () => {
  const { draft, review } = useContentReview()
  draft.text = '今天走了很远的路'
  review()
  expect(platform.calls('navigateTo').map(({ url }) => url)).toEqual([expect.stringContaining('/pages/login/index')])
  expect([platform.requests, draft.text]).toEqual([[], '今天走了很远的路'])
})

it('writes a review only from a whole form, also when the answer is a bare text', async () => {
  saveSession('token', { id: 1 })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { form, text, earlier, error, generate } = useReviewAssistant()
  Object.assign(form, { product_name: '粗陶小杯', experience: '  ' })
  await generate()
  expect(platform.requests).toEqual([])

  form.experience = '握着很稳'
  platform.api({ 'POST /ai/generate-review': '握着很稳。' })
  await generate()
  expect([text.value, earlier.value]).toMatchObject(['握着很稳。', [{ title: '粗陶小杯', content: '握着很稳。' }]])

  platform.api({ 'POST /ai/generate-review': {} })
  await generate()
  expect([!!error.value, text.value, earlier.value.length]).toEqual([true, '握着很稳。', 1])
})
