/** Claims many task rewards, strictly one after another: the server books each by itself. */
import { computed, reactive, ref, type Ref } from 'vue'
import { taskApi } from '@/api/modules/task'
import { usePageTimers } from '@/composables/usePageTimers'
import { confirmDialog, showToast } from '@/utils/dialog'
import { t, textsOf } from '@/utils/i18n'
import { whileLoading } from '@/utils/request'
import { isClaimable, type TaskItem } from '@/subjects/tasks/task'
import { isAdTask } from '@/subjects/tasks/task-kinds'
import { recordKey, rewardSum } from './own-task'

const say = textsOf('myTaskPage')
const EFFECT_TIME = 2200
const TOAST_TIME = 2500

/**
 * What claiming needs of the lists: settle takes claimed tasks out at once, loadMyTasks then
 * fetches the server's view.
 */
interface Lists {
  items: Ref<TaskItem[]>
  waiting: Ref<TaskItem[]>
  loadMyTasks: () => Promise<unknown>
  settle: (tasks: TaskItem[]) => void
}

/**
 * Both ways of claiming, all that wait or only the chosen ones, end in claimRecordsInTurn, which
 * holds the claiming flag, sends the requests and reports the outcome.
 */
export function useClaimInTurn({ items, waiting, loadMyTasks, settle }: Lists) {
  const { later } = usePageTimers()
  const claiming = ref(false)
  const progress = reactive({ done: 0, total: 0 })
  const effect = reactive({ isShown: false, amount: 0 })
  const selecting = ref(false)
  // Holds record keys and not tasks, so a choice still fits after a reload has brought new
  // objects.
  const selected = ref<string[]>([])

  const progressText = () => say('claimingAll', { cur: progress.done, total: progress.total })
  const shownWaiting = computed(() => items.value.filter(isClaimable))
  // Looks the keys up among the tasks shown now; a key whose task has left the list counts for
  // nothing.
  const chosen = computed(() => shownWaiting.value.filter((task) => selected.value.includes(recordKey(task))))
  // The check on the length keeps an empty list from counting as fully chosen.
  const hasAll = computed(() => shownWaiting.value.length > 0 && chosen.value.length >= shownWaiting.value.length)
  const chosenSum = computed(() => rewardSum(chosen.value))

  async function claimRecordsInTurn(tasks: TaskItem[]): Promise<void> {
    // Drops tasks without a record and keeps the first of each key: 21, 22, 21, none, 23 become
    // 21, 22, 23. The total in the progress text counts these.
    const records = tasks.filter(
      (task, index) => recordKey(task) && index === tasks.findIndex((other) => recordKey(other) === recordKey(task)),
    )
    // Nothing is awaited between this check and setting the flag, so two calls can't both get
    // through.
    if (claiming.value || !records.length) return
    claiming.value = true
    Object.assign(progress, { done: 0, total: records.length })
    const claimed: TaskItem[] = []
    await whileLoading(progressText(), async (tell) => {
      for (const task of records) {
        try {
          // The request shows no loading of its own, as whileLoading already shows one with the
          // progress. Awaiting it here is what keeps the claims in turn.
          await taskApi.claimReward(recordKey(task), { showLoading: false })
          claimed.push(task)
        } catch {
          /* Counted below; the others still get their turn. */
        }
        // Counts attempts, not successes, so the text reaches the total even if some claims fail.
        progress.done += 1
        tell(progressText())
      }
    })
    claiming.value = false
    // Comes before the reload, so that claimed rewards are no longer offered while it runs or if
    // it fails.
    settle(claimed)

    const points = rewardSum(claimed)
    // The check on the length is needed because every() is true for an empty list, and nothing
    // claimed would pass for ad coins only.
    const onlyCoins = claimed.length > 0 && claimed.every(isAdTask)
    if (claimed.length && !onlyCoins) {
      Object.assign(effect, { isShown: true, amount: points })
      later(EFFECT_TIME, () => {
        effect.isShown = false
      })
    }
    const failures = records.length - claimed.length
    // One failure is enough for the partial message: 2 claimed of 3 tells of 2 and 1. The effect
    // above still shows the sum of those that came.
    if (failures) showToast(say('claimAllPartial', { ok: claimed.length, fail: failures }), { duration: TOAST_TIME })
    else {
      const words = onlyCoins ? t('taskDetailPage.adPointsClaimed') : say('claimAllDone', { n: claimed.length, points })
      showToast(words, { done: true, duration: TOAST_TIME })
    }
    // Not awaited: claiming is over for the caller before the lists are fresh.
    void loadMyTasks()
  }

  async function claimAllWaiting(): Promise<void> {
    if (claiming.value) return
    // The separately loaded list can reach beyond the page shown; if it is empty or hasn't come,
    // the claimable tasks on show are used.
    const tasks = waiting.value.length ? waiting.value : shownWaiting.value
    if (!tasks.length) return showToast(say('claimAllEmpty'))
    const yes = await confirmDialog({
      title: say('claimAllBtn'),
      note: say('claimAllConfirm', { n: tasks.length }),
      yes: say('claimAllBtn'),
      no: say('claimAllNo'),
    })
    // Another claim may have begun while the dialog was open; claimRecordsInTurn checks for that
    // again.
    if (yes) await claimRecordsInTurn(tasks)
  }

  const selectAll = () => {
    selected.value = shownWaiting.value.map(recordKey)
  }
  const stopSelecting = () => {
    selecting.value = false
    selected.value = []
  }
  function toggleSelecting() {
    if (selecting.value) return stopSelecting()
    selecting.value = true
    selectAll()
  }
  const toggleAll = () => (hasAll.value ? void (selected.value = []) : selectAll())
  function toggle(task: Pick<TaskItem, 'record_id'>) {
    const key = recordKey(task)
    selected.value = selected.value.includes(key) ? selected.value.filter((one) => one !== key) : [...selected.value, key]
  }

  async function claimSelected(): Promise<void> {
    if (claiming.value) return
    // Has to be read before stopSelecting, which clears the keys and with them the computed
    // choice.
    const tasks = chosen.value
    if (!tasks.length) return showToast(say('selectNoneHint'))
    stopSelecting()
    await claimRecordsInTurn(tasks)
  }

  return {
    claiming,
    progress,
    progressText,
    effect,
    selecting,
    selected,
    chosen,
    hasAll,
    chosenSum,
    claimRecordsInTurn,
    claimAllWaiting,
    claimSelected,
    toggleSelecting,
    stopSelecting,
    toggleAll,
    toggle,
  }
}
