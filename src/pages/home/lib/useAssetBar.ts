/** The member's eggs on the home page: how many there are, what came today, and what waits to be claimed. */
import { reactive, ref } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { taskApi, type TaskStats, type TaskRecord } from '@/api/modules/task'
import type { ShowPopup } from '@/components/reward/useRewardPopup'
import { balanceBeside, useBalance } from '@/composables/useBalance'
import { getAccessToken, getEndedSessions } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { numberOf, textOf, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { earnedToday } from '@/subjects/tasks/task'
import { isAdTask } from '@/subjects/tasks/task-kinds'

/** Each record once; those without an id cannot be claimed. */
function claimableOf(answer: unknown): Foreign<TaskRecord>[] {
  const records = new Map<string, Foreign<TaskRecord>>()
  for (const record of extractList<Foreign<TaskRecord>>(answer)) {
    const key = textOf(record.record_id || record.id)
    if (key && key !== '0' && !records.has(key)) records.set(key, record)
  }
  return [...records.values()]
}

/** What no answer has named nobody knows. */
const UNKNOWN = undefined as number | undefined

const empty = () => ({
  availablePoints: UNKNOWN,
  todayEarnings: UNKNOWN,
  statsLoaded: false,
  claimable: [] as Foreign<TaskRecord>[],
})

export function useAssetBar(showPopup: ShowPopup) {
  const assets = reactive(empty())
  const claiming = ref(false)
  const tellBalance = useBalance((eggs) => {
    assets.availablePoints = eggs
  })

  async function loadAssetBar(): Promise<void> {
    if (!getAccessToken()) return
    const ended = getEndedSessions()
    try {
      const [stats, records] = await Promise.all([
        taskApi.getUserTaskStats().catch(() => undefined),
        taskApi.getMyTasks({ status: 'waiting_claim', page: 1, per_page: 50 }).catch(() => undefined),
      ])
      const figures: Foreign<TaskStats> | undefined = stats && bodyOf(stats)
      const eggs = figures && (await balanceBeside(figures))
      // The member may have left meanwhile.
      if (ended !== getEndedSessions()) return
      if (figures) {
        assets.availablePoints = eggs ?? assets.availablePoints
        assets.todayEarnings = earnedToday(figures)
        assets.statsLoaded = true
        if (eggs !== undefined) tellBalance(eggs)
      }
      // What nobody knows of can't be claimed.
      assets.claimable = claimableOf(records)
    } catch (error) {
      logger.error('加载首页资产条失败:', error)
    }
  }

  async function claimAllAssetRewards(): Promise<void> {
    if (claiming.value || !assets.claimable.length) return
    claiming.value = true
    let [claimed, sum, failed] = [0, 0, 0]
    for (const record of [...assets.claimable]) {
      try {
        const answer = bodyOf(await taskApi.claimReward((record.record_id || record.id) as number))
        // Ad coins are no eggs.
        if (!isAdTask(record)) sum += numberOf(answer.reward_integral ?? answer.integral ?? answer.points ?? record.reward_integral)
        claimed += 1
        assets.claimable = assets.claimable.filter((other) => other !== record)
      } catch {
        failed += 1
      }
    }
    claiming.value = false
    const missing = failed ? t('homePage.assetClaimFailedToast', { n: failed }) : ''
    if (claimed) showPopup(t('homePage.assetClaimedToast', { n: claimed }), sum, missing)
    else showToast(missing)
    void loadAssetBar()
  }

  const resetAssets = () => void Object.assign(assets, empty())

  return { assets, claiming, loadAssetBar, claimAllAssetRewards, resetAssets }
}
