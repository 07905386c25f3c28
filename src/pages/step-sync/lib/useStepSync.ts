/** Today's steps, brought from the host to the server, and the task that they finish. */
import { computed, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { STEPS_REFUSED } from '@/api/codes/steps'
import { isRefused } from '@/api/codes'
import { stepsApi, type DaySteps } from '@/api/modules/steps'
import { taskApi } from '@/api/modules/task'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { confirmDialog, noticeDialog, showToast } from '@/utils/dialog'
import { flagIn, numberIn, textIn } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { callPlatform } from '@/utils/platform'
import { isAlreadyTold, reasonOr, type ApiRequestError } from '@/utils/request'
import { isForbidden, isUnknownHere, readHostSteps, renewHostSteps, type SealedSteps } from './host-steps'

export const sayOfSteps = textsOf('stepSyncPage')
const say = sayOfSteps
const USUAL_TARGET = 10_000
/**
 * Brings the answers of `sync` and `getToday` into one shape, so that `record` can be filled from
 * either.
 */
const stepsIn = (answer: Partial<DaySteps>): DaySteps => ({
  step_count: numberIn(answer, 'step_count'),
  step_date: textIn(answer, 'step_date'),
})
/** By its number, or by its words where a server has none for it. */
const isSaid = (error: unknown, code: number, words: RegExp) => isRefused(error, code) || words.test(reasonOr(error, ''))

/**
 * `start` comes first: until then there is no task and the target is the usual one. `sync` then
 * reads the host's steps, `upload` sends them and fills `record`, and the figures below follow
 * from that.
 */
export function useStepSync() {
  const taskId = ref(0)
  const target = ref(USUAL_TARGET)
  const needsSetting = ref(false)
  const isTaskDone = ref(false)
  const { leave } = usePageTimers()
  // Visitors have no record, and so 0 steps, without a request.
  const { record, open: load } = useRecord(async () => {
    if (!getAccessToken()) return undefined
    const answer = bodyOf(await stepsApi.getToday())
    return { ...stepsIn(answer), synced: flagIn(answer, 'synced') }
  })
  const steps = computed(() => record.value?.step_count ?? 0)
  const stepsLeft = computed(() => Math.max(0, target.value - steps.value))
  // `start` keeps the target at 1 or more, so this never divides by 0. 9,000 of 10,000 gives 90,
  // and 12,000 stays at 100.
  const progress = computed(() => Math.min(100, Math.round((steps.value / target.value) * 100)))

  function start(query: { task_id?: string; target_steps?: string }) {
    taskId.value = Number(query.task_id) || 0
    // A missing target becomes 10,000. The text `0` is not empty and thus counts as given: it ends
    // up as 1, as does a word that is no number.
    target.value = Math.max(1, Number(query.target_steps || USUAL_TARGET) || 0)
  }

  // A failure ends here and is not thrown on: the steps are already with the server, whatever
  // becomes of the task.
  async function verify() {
    const body = { verify_mode: 'step_auto', page_duration: 0, scroll_percent: 0, page_url: '/pages/step-sync/index' }
    try {
      const { verified, message } = bodyOf(await taskApi.verifyTask(taskId.value, body))
      isTaskDone.value = !!verified
      showToast(message || say(verified ? 'verifiedDefault' : 'notReachedDefault'), { done: isTaskDone.value })
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('verifyFailed')))
    }
  }

  function explain(error: ApiRequestError) {
    // Asked before `isAlreadyTold`, since this dialog says what to do, even where a toast has told
    // of the failure.
    if (isSaid(error, STEPS_REFUSED.notYet, /尚未更新|未获取到步数/))
      return noticeDialog({ title: say('todayDataTitle'), note: say('todayDataPending') })
    if (isAlreadyTold(error)) return
    // Words that speak only of a failed request or of the network give way to the page's own text.
    const words = error.isOffline || error.isWordless ? '' : reasonOr(error, '')
    showToast(words && !/请求失败|网络/.test(words) ? words : say('networkError'))
  }

  // `isRenewed` marks the second try, after which a lost session is explained like other failures:
  // otherwise the two could go round forever.
  async function upload({ encryptedData, iv }: SealedSteps, isRenewed = false): Promise<void> {
    try {
      const answer = bodyOf(await stepsApi.sync({ encrypted_data: encryptedData, iv }))
      if (Object.keys(answer).length) record.value = { ...stepsIn(answer), synced: true }
      else {
        // Nobody said how many there are, nor whether they were taken.
        await load()
        if (!record.value?.synced) return
      }
    } catch (error) {
      if (isRenewed || !isSaid(error, STEPS_REFUSED.sessionOver, /会话已过期/)) return void explain(error as ApiRequestError)
      const renewed = await renewHostSteps().catch((failure) => {
        showToast(say('readFailed') + (isAlreadyTold(failure) ? say('tryAgain') : reasonOr(failure, say('tryAgain'))))
        return undefined
      })
      // The second call does the rest, toast and task included, so this one must stop here.
      // Without renewed steps it stops too, the reason having been told.
      return renewed && upload(renewed, true)
    }
    showToast(say('syncSuccess'), { done: true })
    if (!taskId.value) return
    // Already reckoned with the new `record`, from which it is computed.
    if (!stepsLeft.value) return verify()
    showToast(say('notReachedToast', { n: steps.value, target: target.value, left: stepsLeft.value }), { duration: 3000 })
  }

  // Whether the permission was given is not looked at: the next `sync` finds out and sets
  // `needsSetting` again if need be.
  const openSetting = () =>
    callPlatform('openSetting')
      .then(() => void (needsSetting.value = false))
      .catch(() => {})

  // The order matters: a host that knows no steps is told apart first, then a refusal, and what is
  // left is taken for steps switched off. It resolves to nothing, and by that `sync` knows that
  // there is nothing to upload.
  async function askForSteps(error: unknown): Promise<void> {
    if (isUnknownHere(error)) return showToast(say('mpOnly'))
    if (!isForbidden(error)) return void noticeDialog({ title: say('notEnabledTitle'), note: say('notEnabledContent') })
    needsSetting.value = true
    const question = { title: say('needAuth'), note: say('needAuthContent'), yes: say('goSettingShort'), no: t('common.cancel') }
    if (await confirmDialog(question)) await openSetting()
  }

  const { busy: isSyncing, run: sync } = useAction(async () => {
    if (!getAccessToken()) {
      showToast(t('common.loginFirst'))
      // The wait leaves time to read the toast before the login covers the page.
      return leave(openLogin, 800)
    }
    needsSetting.value = false
    const sealed = await readHostSteps().catch(askForSteps)
    if (sealed) await upload(sealed)
  })

  return { taskId, target, record, steps, stepsLeft, progress, needsSetting, isTaskDone, isSyncing, start, load, sync, openSetting }
}
