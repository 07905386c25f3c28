/** Tasks that are finished by evidence: pictures, links, a share, a stay on a page, a brand one joined. */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { bodyOf } from '@/api/helpers'
import { taskApi, type TaskVerification } from '@/api/modules/task'
import { usePageTimers } from '@/composables/usePageTimers'
import { showToast } from '@/utils/dialog'
import { recordOf, type PlainRecord } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openPage, pageUrl } from '@/utils/navigation'
import { callPlatform } from '@/utils/platform'
import { siteRoot } from '@/utils/server-address'
import { copyText } from '@/utils/clipboard'
import { reasonOr } from '@/utils/request'
import { within } from '@/utils/within'
import { rememberUploads } from '@/utils/upload/remembered'
import { isBrowseTask, openMiniProgram, stayOf, webAddress, withToken } from '../detail/go-do'
import { readRunningTask, saveRunningTask } from '@/utils/running-task'
import { resolveTaskTarget, type TaskTargetResolution } from '../detail/target'
import { isProofTask, isSigninTask, rewardOf, typeOf, verifyModeOf, type TaskDetail } from '../detail/task-state'
import { findNextTask, openNextTask } from './next-task'
import { rewardOfCheck, useReward } from './useReward'

const AFTER_SUCCESS = 1800
const SHARE_CHECK = 1500
/** The reward does not wait longer to learn what comes next. */
const NEXT_MS = 1000

export type Kind = 'share' | 'proof' | 'member' | 'collect' | 'code' | 'browse' | 'page'

export function useTaskCompletion() {
  const task = shallowRef<TaskDetail>()
  const assets = shallowRef<PlainRecord>({})
  const message = ref('')
  const state = ref<'loading' | 'ready' | 'error'>('loading')
  const verifying = ref(false)
  const submitting = ref(false)
  const sharing = ref(false)
  const isRunning = ref(false)
  const secondsLeft = ref(0)
  const proof = reactive({ images: [] as string[], links: '', note: '' })
  // What was missing is being added.
  watch(
    proof,
    () => {
      message.value = ''
    },
    { flush: 'sync' },
  )
  const { later, leave, every } = usePageTimers()
  const { reward, playRewardAnimation } = useReward()
  let id = ''
  let startAt = 0
  let hasAutoVerified = false
  let stopClock = () => {}

  const config = computed(() => ({ ...recordOf(assets.value.task_config), ...recordOf(task.value?.task_config) }))
  const requirements = computed(() => ({ ...recordOf(assets.value.requirements), ...recordOf(task.value?.requirements) }))
  const mode = computed(() => (task.value ? verifyModeOf(task.value) : ''))
  const fallback = computed(() => String(task.value?.target_url || config.value.target_url || ''))
  const brandId = computed(() => Number(task.value?.brand_id || config.value.brand_id) || 0)
  const minSeconds = computed(() => (task.value ? stayOf(task.value) : 0))
  /** The stores of the brand can be reviewed here, in place of a picture of a review elsewhere. */
  const hasStoreReview = computed(() => !!task.value && typeOf(task.value) === 'dianping' && brandId.value > 0)
  const storeName = computed(() => String(config.value.store_name ?? ''))
  let isReviewing = false
  const isAutoBrowse = computed(() => !!task.value && isBrowseTask(task.value) && mode.value === 'browse_auto')

  const kind = computed<Kind>(() => {
    const current = task.value
    if (!current) return 'page'
    if (mode.value === 'join_membership') return 'member'
    if (mode.value === 'brand_collect') return 'collect'
    if (mode.value === 'share_verify' || typeOf(current) === 'share') return 'share'
    if (mode.value.includes('wechat') && assets.value.qr_image) return 'code'
    if (isProofTask(current)) return 'proof'
    return isAutoBrowse.value ? 'browse' : 'page'
  })

  const stay = () => (startAt ? Math.max(0, Math.floor((Date.now() - startAt) / 1000)) : 0)

  async function loadCompletionTask(taskId = id) {
    id = taskId
    try {
      const record = bodyOf(await taskApi.getTaskDetail(id, true)) as TaskDetail
      assets.value = bodyOf((await taskApi.getVerifyAssets(id).catch(() => undefined)) as PlainRecord)
      record.title ||= String(assets.value.title ?? '')
      record.reward_integral ??= Number(assets.value.reward_integral) || 0
      task.value = record
      state.value = 'ready'
      resumeRunning()
      await checkStoreReview()
    } catch (error) {
      state.value = task.value ? 'ready' : 'error'
      message.value = reasonOr(error, t('common.loadFailed'))
    }
  }

  function openStoreReview() {
    isReviewing = true
    openPage(pageUrl('/pages/task/review-form', { task_id: id, brand_id: brandId.value }))
  }

  /** The member comes back from there, perhaps without a word: then nothing is wrong. */
  async function checkStoreReview() {
    if (!isReviewing) return
    isReviewing = false
    const result = await taskApi.verifyTask(id, { verify_mode: mode.value }).then(bodyOf, () => undefined)
    if (result?.verified) await succeed(task.value!, result, 'taskCompletePage.verifyPassed')
  }

  /** The member comes back, or the page was opened again from the bar of the running task. */
  function resumeRunning() {
    const running = readRunningTask()
    if (!isRunning.value && String(running.taskId) === id) {
      isRunning.value = true
      startAt = Number(running.startAt) || Date.now()
      hasAutoVerified = false
      watchStay()
    }
    if (isRunning.value && isAutoBrowse.value && task.value?.user_has_task && !hasAutoVerified && stay() >= minSeconds.value) {
      hasAutoVerified = true
      verifyCompletion({ page_duration: stay(), scroll_percent: 100 })
    }
  }

  function watchStay() {
    stopClock()
    const tick = () => {
      secondsLeft.value = Math.max(0, minSeconds.value - stay())
      if (!secondsLeft.value) stopClock()
    }
    tick()
    stopClock = every(1000, tick)
  }

  function run(address: string) {
    isRunning.value = true
    startAt = Date.now()
    saveRunningTask({
      taskId: id,
      title: task.value?.title ?? '',
      reward: task.value ? rewardOf(task.value) : 0,
      startAt,
      minSeconds: minSeconds.value,
      address,
      returnUrl: `/pages/task/complete?id=${id}`,
    })
  }

  const merged = (extra: object = {}) => ({ ...task.value, task_config: config.value, requirements: requirements.value, ...extra }) as never

  function openBrand(route: string, missing: string) {
    if (!brandId.value) {
      message.value = t(missing)
      return
    }
    const address = `${route}?brand_id=${brandId.value}`
    run(address)
    openPage(`${address}&from=task&task_id=${id}`)
  }

  async function offerCopy(title: string, content: string, text: string) {
    await callPlatform('showModal', { title, content, showCancel: false }).catch(() => {})
    await copyText(text)
  }

  async function openResolved(resolution: TaskTargetResolution, target: string, address: string) {
    if (resolution.mode === 'mini_program') {
      await openMiniProgram(resolution).catch(() => offerCopy(t('taskTarget.programClosed'), t('taskTarget.copyReady'), address))
      return
    }
    if (resolution.mode === 'unsupported' || resolution.mode === 'missing')
      return offerCopy(t('taskTarget.notHere'), t('taskTarget.noProgram'), address || target)
    if (target.startsWith('/pages/')) return void openPage(target)
    openPage(pageUrl('/pages/user/webview/index', { url: address, external: resolution.external && 1 }))
  }

  async function openTaskTarget() {
    const current = task.value
    if (!current) return
    message.value = ''
    if (kind.value === 'member') return openBrand('/pages/venue/brand/member', 'taskCompletePage.memberBrandMissing')
    if (kind.value === 'collect') return openBrand('/pages/venue/brand/index', 'taskCompletePage.brandPageMissing')
    if (isSigninTask(current)) {
      const address = pageUrl('/pages/ai/signin/index', { task_id: id })
      run(address)
      return void openPage(address)
    }
    const resolution = resolveTaskTarget(
      merged({ id: Number(id), brand_id: brandId.value, merchant_id: current.merchant_id || config.value.merchant_id || 0 }),
    )
    const target = resolution.url || fallback.value
    if (!target) {
      message.value = t('taskCompletePage.targetNotConfigured')
      return
    }
    const address =
      resolution.mode === 'webview' ? webAddress(target, current.merchant_task_id || assets.value.merchant_task_id || id) : target
    run(address)
    if (isAutoBrowse.value) {
      hasAutoVerified = false
      watchStay()
      taskApi.browseReport(id, { page_url: target }).catch(() => {})
    }
    await openResolved(resolution, target, resolution.mode === 'webview' ? withToken(address) : address)
  }

  async function copyTaskTargetLink() {
    const { mode: found, url, appId, path } = resolveTaskTarget(merged())
    const text = url || fallback.value || (found === 'mini_program' ? [appId, path].filter(Boolean).join(':') : '')
    if (!text) {
      message.value = t('taskCompletePage.targetNotConfigured')
      return
    }
    await copyText(text.startsWith('/') ? siteRoot + text : text)
    showToast(t('taskCompletePage.linkCopied'), { done: true })
  }

  /** The words of the check and what it brought; then the next task. The button stays busy until then. */
  async function succeed(current: TaskDetail, result: Partial<TaskVerification>, words: string) {
    // What is handed in is looked at first: only a passed check brings a reward.
    const [next, booked] = await Promise.all([within(NEXT_MS, findNextTask(id)), !!result.verified && rewardOfCheck(current, result)])
    // The server's words may ask to fetch what has just been fetched.
    const title = booked && !current.auto_granted ? t(words) : result.message || t(words)
    if (booked) playRewardAnimation(current, booked, title, next && t('taskCompletePage.next', { title: next.title }))
    else showToast(title, { done: true })
    // A reward that could not be fetched waits on the task's own page.
    await leave(() => openNextTask(booked === undefined ? current : next), AFTER_SUCCESS)
  }

  async function verifyCompletion(extra: { page_duration?: number; scroll_percent?: number } = {}) {
    if (verifying.value) return
    verifying.value = true
    message.value = ''
    try {
      const answer = await taskApi.verifyTask(id, {
        verify_mode: mode.value,
        page_duration: 0,
        scroll_percent: 0,
        page_url: fallback.value,
        ...extra,
      })
      const result = bodyOf(answer)
      if (result.verified) await succeed(task.value!, result, 'taskCompletePage.verifyPassed')
      else message.value = result.message || t('taskCompletePage.verifyNotPassed')
    } catch (error) {
      message.value = reasonOr(error, t('myTaskPage.verifyFailed'))
    } finally {
      verifying.value = false
    }
  }

  const uploadAll = rememberUploads('task_proof')

  async function submitTaskProof() {
    if (!proof.images.length && !proof.links.trim()) {
      message.value = t('taskCompletePage.proofRequired')
      return
    }
    submitting.value = true
    message.value = ''
    try {
      const answer = await taskApi.submitProof(id, {
        images: await uploadAll(proof.images),
        content: proof.note,
        proof_links: proof.links
          .split(/[\n,，]/)
          .map((link) => link.trim())
          .filter(Boolean),
        store_name: config.value.store_name ?? '',
        platform: config.value.platform ?? 'dianping',
      })
      await succeed(task.value!, { message: bodyOf(answer).message }, 'taskCompletePage.submitSuccess')
    } catch (error) {
      submitting.value = false
      message.value = reasonOr(error, t('taskCompletePage.submitFailedRetry'))
    }
  }

  async function shareAndVerify() {
    sharing.value = true
    message.value = ''
    try {
      await taskApi.recordTaskShare(id, { platform: 'wechat' })
      const result = bodyOf(await taskApi.verifyTask(id, { verify_mode: mode.value || 'share_verify' }))
      if (result.verified) {
        await succeed(task.value!, result, 'taskCompletePage.shareVerifyPassed')
      } else {
        message.value = result.message || t('taskCompletePage.shareRecorded')
        later(SHARE_CHECK, loadCompletionTask)
      }
    } catch (error) {
      message.value = reasonOr(error, t('taskCompletePage.shareVerifyFailed'))
    } finally {
      sharing.value = false
    }
  }

  function openAuthCustomerService() {
    const platform =
      recordOf(task.value && (task.value as unknown as PlainRecord).verify_assets).auth_platform || assets.value.auth_platform || ''
    const merchant = task.value?.merchant_id || assets.value.merchant_id || config.value.merchant_id || 0
    openPage(
      pageUrl('/pages/user/customer-service/index', {
        source: 'brand_task_auth',
        auth_platform: String(platform),
        merchant_id: Number(merchant),
        task_id: id,
      }),
    )
  }

  return {
    task,
    assets,
    kind,
    storeName,
    hasStoreReview,
    state,
    message,
    verifying,
    submitting,
    sharing,
    isRunning,
    secondsLeft,
    minSeconds,
    proof,
    reward,
    loadCompletionTask,
    openStoreReview,
    openTaskTarget,
    copyTaskTargetLink,
    verifyCompletion,
    submitTaskProof,
    shareAndVerify,
    openAuthCustomerService,
  }
}
