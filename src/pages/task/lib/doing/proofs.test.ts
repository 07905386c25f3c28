import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { TASK_STATUS } from '@/api/codes/task'
import AppButton from '@/components/common/AppButton.vue'
import { useRewardPopup } from '@/components/reward/useRewardPopup'
import { saveSession } from '@/utils/auth'
import { choosePictures } from '@/utils/upload/choose'
import { saveRunningTask } from '@/subjects/tasks/running-task'
import CompletePage from '../../complete.vue'
import { useTaskCompletion } from './useTaskCompletion'
import TaskClosed from '../detail/TaskClosed.vue'
import { useVideoTask } from './useVideoTask'

const { show } = vi.hoisted(() => ({ show: vi.fn() }))
vi.mock('@/utils/rewarded-ad', async (original) => ({
  ...(await original<object>()),
  showRewardedVideoAd: show,
  preloadRewardedVideoAd: async () => {},
}))

beforeEach(() => {
  vi.useFakeTimers()
  saveSession('a.b.c', { id: 1 })
})

const sent = (path: string) => platform.requests.filter((request) => request.path.endsWith(path)).map(({ data }) => data)

it('asks for a picture or a link, and sends each link by itself', async () => {
  platform.api({
    'GET /tasks/detail/1': { id: 1, title: '写评价', verify_mode: 'external_review' },
    'GET /tasks/1/verify-assets': {},
    'POST /tasks/1/proof': { message: '收到' },
  })
  const page = useTaskCompletion()
  await page.loadCompletionTask('1')
  page.proof.note = '去过了'
  await page.submitTaskProof()
  expect(page.message.value).toBe('请上传截图或填写第三方平台评价链接')
  page.proof.links = 'https://a.cn, https://b.cn\nhttps://c.cn，https://d.cn\n'
  void page.submitTaskProof()
  await flushPromises()
  expect(sent('/proof')).toMatchObject([
    { images: [], content: '去过了', proof_links: ['https://a.cn', 'https://b.cn', 'https://c.cn', 'https://d.cn'] },
  ])
})

it('keeps a proof when the page is left, and once it is refused, but not for another day', async () => {
  const task = { id: 1, title: '写评价', verify_mode: 'external_review', user_task_status: 1, task_period: 'daily', reject_reason: '' }
  platform.api({
    'GET /tasks/detail/1': () => task,
    'GET /tasks/1/verify-assets': {},
    'POST /tasks/1/proof': { message: '收到' },
  })
  platform.answers('chooseImage', { tempFilePaths: ['a'] })
  platform.answers('uploadFile', { statusCode: 200, data: JSON.stringify({ code: 200, data: { url: '/a.png' } }) })
  async function open() {
    const page = useTaskCompletion()
    await page.loadCompletionTask('1')
    return page
  }
  const first = await open()
  first.proof.images = await choosePictures(1)
  first.proof.note = '去过了'
  await flushPromises()
  const later = await open()
  expect(later.proof).toMatchObject({ images: ['a'], links: '', note: '去过了' })
  void later.submitTaskProof()
  await flushPromises()
  task.reject_reason = '看不清'
  const again = await open()
  again.proof.note = '重新拍了'
  void again.submitTaskProof()
  await flushPromises()
  expect(sent('/proof')).toMatchObject([
    { images: ['/a.png'], content: '去过了' },
    { images: [expect.stringMatching(/\/a\.png$/)], content: '重新拍了' },
  ])
  expect(platform.calls('uploadFile')).toHaveLength(1)
  task.reject_reason = ''
  expect((await open()).proof).toMatchObject({ images: [], links: '', note: '' })
})

it('shows a task before its check is told about, and the words that stand beside the result', async () => {
  let tell: (assets: object) => void = () => {}
  platform.api({
    'GET /tasks/detail/9': { id: 9, title: '逛一逛', user_has_task: true },
    'GET /tasks/9/verify-assets': () => new Promise((resolve) => (tell = resolve)),
    'POST /tasks/9/verify': { message: '还没逛够', data: { verified: false } },
  })
  const page = useTaskCompletion()
  void page.loadCompletionTask('9')
  await vi.advanceTimersByTimeAsync(5000)
  expect([page.state.value, page.task.value?.title]).toEqual(['ready', '逛一逛'])
  tell({ qr_image: '/code.png' })
  await flushPromises()
  expect(page.assets.value.qr_image).toBe('/code.png')
  await page.verifyCompletion()
  expect(page.message.value).toBe('还没逛够')
})

it.each([
  [3000, { visible: true, title: '分享核验通过', amount: 15, description: '接下来：每日签到' }, 7],
  // Nobody knows whether it came: the task itself tells.
  [60_000, { visible: false }, 5],
])('fetches what a passed check leaves waiting, shows it once, and leads on to a task that can be begun: %i', async (ms, popup, next) => {
  const open = { user_task_status: 0, task_type: 'signin' }
  let status_num = 1
  platform.api({
    'GET /tasks/detail/5': () => {
      const task = { id: 5, title: '分享', verify_mode: 'share_verify', reward_integral: 12, record_id: 50, status_num }
      return new Promise((resolve) => setTimeout(resolve, status_num === 1 ? 0 : ms, task))
    },
    'GET /tasks/5/verify-assets': {},
    'POST /tasks/5/share-record': {},
    'POST /tasks/5/verify': () => {
      status_num = 10
      return { verified: true, message: '去领取奖励吧', reward_integral: 12 }
    },
    'POST /unified/records/50/claim-reward': { reward_integral: 15 },
    'GET /tasks': {
      list: [
        { ...open, id: 5 },
        { ...open, id: 6, task_locked: true },
        { ...open, id: 7, title: '每日签到' },
      ],
    },
  })
  const page = useTaskCompletion()
  void page.loadCompletionTask('5')
  await vi.advanceTimersByTimeAsync(100)
  void page.shareAndVerify()
  await vi.advanceTimersByTimeAsync(6100)
  expect(useRewardPopup().popup).toMatchObject(popup)
  await vi.advanceTimersByTimeAsync(3000)
  expect(platform.calls('redirectTo').at(-1)?.url).toBe(`/pages/task/detail?id=${next}`)
})

it('says that a task is done where only the answer to its check got lost', async () => {
  const task = { id: 5, title: '分享', verify_mode: 'share_verify', user_task_status: 1 }
  platform.api({
    'GET /tasks/detail/5': () => task,
    'GET /tasks/5/verify-assets': {},
    'POST /tasks/5/share-record': {},
    'POST /tasks/5/verify': () => {
      task.user_task_status = TASK_STATUS.done
      throw new Error('timeout')
    },
  })
  const page = await openPage(CompletePage, { id: '5' })
  await vi.advanceTimersByTimeAsync(100)
  page.findAllComponents(AppButton).at(-1)!.vm.$emit('tap')
  await vi.advanceTimersByTimeAsync(1000)
  expect(page.findComponent(TaskClosed).exists()).toBe(true)
})

it('checks once what was done at the brand, where the answer gets lost on a slow line', async () => {
  const slow = (answer: object) => () => new Promise((resolve) => setTimeout(resolve, 3500, answer))
  platform.api({
    'GET /tasks/detail/5': { id: 5, title: '入会', verify_mode: 'join_membership', user_task_status: TASK_STATUS.joined },
    'GET /tasks/5/verify-assets': slow({}),
    'POST /tasks/5/verify': () => slow({})().then(() => Promise.reject(new Error('timeout'))),
  })
  saveRunningTask({ taskId: '5', title: '', reward: 0, startAt: Date.now(), minSeconds: 0, address: '', returnUrl: '' })
  await openPage(CompletePage, { id: '5' })
  await vi.advanceTimersByTimeAsync(60_000)
  expect(sent('/verify')).toHaveLength(1)
})

it('has a long enough visit checked once', async () => {
  const task = {
    id: 2,
    title: '逛一逛',
    task_type: 'browse',
    verify_mode: 'browse_auto',
    user_has_task: 1,
    task_config: { min_stay_seconds: 15 },
  }
  platform.api({
    'GET /tasks/detail/2': task,
    'GET /tasks/2/verify-assets': {},
    'POST /tasks/2/verify': { verified: false, message: '还差一点' },
  })
  saveRunningTask({
    taskId: '2',
    title: '',
    reward: 0,
    startAt: Date.now() - 20_000,
    minSeconds: 15,
    address: '/pages/home/index',
    returnUrl: '',
  })
  const page = useTaskCompletion()
  await page.loadCompletionTask('2')
  await page.loadCompletionTask('2')
  await flushPromises()
  expect(sent('/verify')).toMatchObject([{ verify_mode: 'browse_auto', page_duration: 20, scroll_percent: 100 }])
  expect(page.message.value).toBe('还差一点')
})

it('starts the first video by itself, and counts only those watched to the end', async () => {
  platform.api({
    'GET /tasks/detail/3': { id: 3, title: '看视频', reward_integral: 10, target: 1, complete_rule: '{"target":3}' },
    'POST /tasks/3/verify': { verified: false, progress: 1 },
  })
  show.mockResolvedValueOnce({ completed: false }).mockResolvedValueOnce({ completed: true })
  const { page, start, watch } = useVideoTask()
  await start({ task_id: '3', ad_unit_id: 'unit' })
  await vi.advanceTimersByTimeAsync(600)
  expect([page.status, sent('/verify')]).toEqual(['ready', []])
  await watch()
  expect(sent('/verify')).toEqual([{ verify_mode: 'ad_reward_auto', ad_type: 'rewarded_video', watch_duration: 25 }])
  expect(page).toMatchObject({ status: 'ready', done: 1, required: 3, progress: '1/3' })
})

it('shows no video of a task of yesterday, which would count for nothing, where the page was left open overnight', async () => {
  const task = { id: 3, title: '看三个视频', verify_mode: 'ad_reward_auto', user_task_status: 1, complete_rule: { target: 3 } }
  platform.api({ 'GET /tasks/detail/3': () => task, 'POST /tasks/3/verify': { verified: false, progress: 1 } })
  show.mockReset().mockResolvedValue({ completed: true })
  const { page, start, watch } = useVideoTask()
  await start({ task_id: '3', ad_unit_id: 'unit' })
  await watch()
  expect([page.status, show.mock.calls.length]).toEqual(['ready', 1])
  task.user_task_status = 0
  vi.setSystemTime(Date.now() + 24 * 3600_000)
  // Nor upon a second tap, while the task is still being read.
  await Promise.all([watch(), watch()])
  expect([page.status, show.mock.calls.length]).toEqual(['closed', 1])
})

it('shows what the address says of a video task while the task itself does not load', async () => {
  platform.api({})
  const { page, start } = useVideoTask()
  await start({ task_id: '3', ad_unit_id: 'unit', title: '看三个视频', reward: '10', target: '3' })
  expect(page).toMatchObject({ status: 'ready', title: '看三个视频', reward: 10, required: 3 })
})

it('asks the server about a store review once the member is back, and says nothing when none was written', async () => {
  platform.api({
    'GET /tasks/detail/4': { id: 4, title: '写评价', task_type: 'dianping', verify_mode: 'screenshot_ocr', brand_id: 13 },
    'GET /tasks/4/verify-assets': {},
    'POST /tasks/4/verify': { verified: false, message: '请先上传' },
  })
  const page = useTaskCompletion()
  await page.loadCompletionTask('4')
  expect([page.hasStoreReview.value, sent('/4/verify')]).toEqual([true, []])
  page.openStoreReview()
  expect(platform.calls('navigateTo').at(-1)?.url).toBe('/pages/task/review-form?task_id=4&brand_id=13')
  await page.loadCompletionTask()
  await page.loadCompletionTask()
  expect([sent('/4/verify').length, page.message.value]).toEqual([1, ''])
})

it('has the task of a brand checked as soon as the member is back from it', async () => {
  platform.api({
    'GET /tasks/detail/6': { id: 6, title: '加入会员', verify_mode: 'join_membership', brand_id: 13, user_has_task: true },
    'GET /tasks/6/verify-assets': {},
    'POST /tasks/6/verify': { verified: false, message: '还没加入' },
  })
  const page = useTaskCompletion()
  await page.loadCompletionTask('6')
  expect(sent('/6/verify')).toEqual([])
  await page.openTaskTarget()
  await page.loadCompletionTask()
  expect([sent('/6/verify').length, page.message.value, page.verifying.value]).toEqual([1, '', false])
})

it('offers the name of another program that has no address and does not open here', async () => {
  platform.api({
    'GET /tasks/detail/8': { id: 8, title: '逛小程序', user_has_task: true, task_config: { target_appid: 'wx1', target_path: 'pages/a' } },
    'GET /tasks/8/verify-assets': {},
  })
  const page = useTaskCompletion()
  await page.loadCompletionTask('8')
  void page.openTaskTarget()
  await vi.advanceTimersByTimeAsync(1000)
  expect([page.message.value, platform.calls('setClipboardData')]).toMatchObject(['', [{ data: 'wx1:pages/a' }]])
})
