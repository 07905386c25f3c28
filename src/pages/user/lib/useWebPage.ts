/** One web page inside the app: with the member's session on our own site, and with the clock of a running task. */
import { computed, ref, shallowRef } from 'vue'
import { reasonOr, requestClient } from '@/utils/request'
import type { SessionBundle } from '@/api/modules/session'
import { usePageTimers } from '@/composables/usePageTimers'
import { onSessionChanged } from '@/composables/useSessionChange'
import { useUserStore } from '@/stores/user'
import { getAccessToken, getRefreshToken, getStoredUserInfo } from '@/utils/auth'
import { askHostLogin } from '@/utils/auth/host'
import { getMiniProgramAppId } from '@/utils/build-env'
import { showToast } from '@/utils/dialog'
import { textsOf } from '@/utils/i18n'
import { getStoredInviteCode } from '@/subjects/members/invite'
import { openLogin, openPage } from '@/utils/navigation'
import { isTrustedAddress, parseWebAddress } from '@/utils/own-server'
import { failureText } from '@/utils/platform'
import { readRunningTask, type RunningTask } from '@/subjects/tasks/running-task'
import { appendSessionParams, isSiteLoginUrl, resolveLoginTarget, siteLoginAddress } from './web-address'

const say = textsOf('webviewPage')
const OWN_ROUTE = 'pages/user/webview/index'
const HOST_PATIENCE = 8000

export function useWebPage() {
  const user = useUserStore()
  const { later } = usePageTimers()
  const sourceUrl = ref('')
  const viewUrl = ref('')
  const showLoginCard = ref(false)
  const loggingIn = ref(false)
  const statusText = ref('')
  const statusIsError = ref(false)
  const isExternal = ref(false)
  const runningTask = shallowRef<Partial<RunningTask>>()
  const secondsLeft = ref(0)
  let clock: ReturnType<typeof setInterval> | undefined

  const taskLine = computed(() => {
    const { minSeconds, title = '' } = runningTask.value ?? {}
    if (!(Number(minSeconds) > 0)) return say('task', { title })
    return secondsLeft.value ? say('taskLeft', { n: secondsLeft.value }) : say('taskDone')
  })

  function open({ url, external }: Partial<Record<string, string>>) {
    isExternal.value = external === '1'
    // A script or a file is no page: in the web build it would run with the rights of the app itself.
    if (!parseWebAddress(url)) return
    sourceUrl.value = url!.trim()
    show()
  }

  function show() {
    showLoginCard.value = !user.isLoggedIn
    if (!user.isLoggedIn) {
      viewUrl.value = sourceUrl.value
      return
    }
    const target = isSiteLoginUrl(sourceUrl.value) ? resolveLoginTarget(sourceUrl.value) : sourceUrl.value
    viewUrl.value = appendSessionParams(target, {
      token: getAccessToken() || user.token,
      refreshToken: getRefreshToken(),
      userInfo: getStoredUserInfo(),
    })
  }

  async function wechatQuickLogin() {
    if (loggingIn.value) return
    loggingIn.value = true
    statusIsError.value = false
    statusText.value = say('asking')
    try {
      const { code } = await askHostLogin('weixin', HOST_PATIENCE)
      if (!code) throw new Error(say('noCode'))
      statusText.value = say('entering')
      const answer = await requestClient.post<SessionBundle & { message?: string }>(
        '/auth/wechat-login',
        { appid: getMiniProgramAppId(), code, invite_code: getStoredInviteCode() },
        true,
        true,
      )
      if (!answer?.token) throw new Error(answer?.message || say('refused'))
      await user.login(answer)
      viewUrl.value = appendSessionParams(resolveLoginTarget(sourceUrl.value), {
        token: getAccessToken() || answer.token,
        refreshToken: getRefreshToken() || answer.refresh_token,
        userInfo: getStoredUserInfo() ?? answer.user_info,
      })
      statusText.value = say('done')
      showToast(say('loggedIn'), { done: true })
      later(200, () => {
        showLoginCard.value = false
      })
    } catch (error) {
      const { message } = error as { message?: string }
      statusIsError.value = true
      if (message === 'TIMEOUT') statusText.value = say('timeout')
      else if (/not support/i.test(failureText(error))) statusText.value = say('noWechat')
      else statusText.value = reasonOr(error, say('failed'))
    } finally {
      loggingIn.value = false
    }
  }

  /** The login of our site leads back to a page of that site. To any other page, the app's own does. */
  function openSiteLogin() {
    if (!isTrustedAddress(sourceUrl.value)) return void openLogin()
    viewUrl.value = siteLoginAddress(sourceUrl.value)
    showLoginCard.value = false
  }
  function browseWithoutLogin() {
    viewUrl.value = sourceUrl.value
    showLoginCard.value = false
  }

  onSessionChanged(() => showLoginCard.value && show())

  const stopClock = () => clearInterval(clock)
  function tick() {
    const { minSeconds, startAt } = runningTask.value ?? {}
    const now = Date.now()
    const elapsed = Math.max(0, Math.floor((now - Number(startAt ?? now)) / 1000))
    secondsLeft.value = Math.max(0, (Number(minSeconds) || 0) - elapsed)
    if (!secondsLeft.value) stopClock()
  }
  function watchStay() {
    const task = readRunningTask()
    runningTask.value = task.targetPath === OWN_ROUTE ? task : undefined
    stopClock()
    clock = setInterval(tick, 1000)
    tick()
  }

  const returnToTask = () => runningTask.value?.returnUrl && openPage(runningTask.value.returnUrl)

  return {
    sourceUrl,
    viewUrl,
    showLoginCard,
    loggingIn,
    statusText,
    statusIsError,
    isExternal,
    runningTask,
    taskLine,
    open,
    wechatQuickLogin,
    openSiteLogin,
    browseWithoutLogin,
    watchStay,
    stopClock,
    returnToTask,
  }
}
