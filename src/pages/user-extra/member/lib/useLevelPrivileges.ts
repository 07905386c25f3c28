/** The levels with their privileges, and which of them is looked at. */
import { computed, ref, shallowRef } from 'vue'
import { levelApi } from '@/api/modules/level'
import { walletApi } from '@/api/modules/wallet'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { getAccessToken } from '@/utils/auth'
import { recordOf } from '@/utils/fields'
import { logger } from '@/utils/log'
import { isRefusal } from '@/utils/request'
import { inTime } from '@/utils/within'
import { readTabs, rulesByLevel, sectionsOf, tabOf, type LevelTabRecord, type Withdrawals } from './level-privileges'
import { levelValueIn, unwrapData } from './member-level'

/** The levels wait no longer for what stands beside them. */
const BESIDE_MS = 3000

export function useLevelPrivileges() {
  const loading = ref(false)
  /** Without the member's level nobody knows what is open to them. */
  const hasGaps = ref(false)
  const tabs = shallowRef<LevelTabRecord[]>([])
  const withdrawals = shallowRef<Withdrawals>({ isOpen: false, rules: new Map() })
  const memberLevel = ref(0)
  const selected = ref(1)
  /** What stood there before the member chose. */
  let begun = selected.value
  const watchdog = useLoadTimeout({
    onTimeout: () => {
      loading.value = false
    },
  })

  let loads = 0
  /** The level that an address asks for wins, when there is such a level; else the member's own. */
  async function load(wantedLevel = 0) {
    const current = ++loads
    loading.value = true
    watchdog.arm()
    const levels = levelApi.getUserLevels().then((answer) => {
      tabs.value = readTabs(answer)
    })
    const beside = [
      levelApi.getUserLevelSilent().then((answer) => {
        memberLevel.value = levelValueIn(recordOf(unwrapData(answer)))
      }),
      walletApi.getWithdrawRules().then((found) => {
        const answer = recordOf(unwrapData(found))
        withdrawals.value = { isOpen: !!(answer.global_enabled ?? withdrawals.value.isOpen), rules: rulesByLevel(answer.rules) }
      }),
    ]
    for (const call of [levels, ...beside]) call.catch((error) => logger.warn('加载等级权益失败:', error))

    async function show(calls: Promise<void>[]) {
      const [, ...answers] = await Promise.allSettled([levels, ...calls])
      if (current !== loads) return
      hasGaps.value = !!getAccessToken() && answers.some((answer) => answer.status === 'rejected' && !isRefusal(answer.reason))
      const isWantedThere = wantedLevel > 0 && tabs.value.some(({ level }) => level === wantedLevel)
      // Another try leaves the member with the level that they chose meanwhile.
      if (selected.value === begun) selected.value = begun = isWantedThere ? wantedLevel : memberLevel.value || begun
      loading.value = false
      watchdog.clear()
    }
    await show(beside.map((call) => inTime(call, BESIDE_MS)))
    // What comes late still counts.
    await show(beside)
  }

  const record = computed(() => tabs.value.find(({ level }) => level === selected.value) ?? tabOf({ level: selected.value }))
  const sections = computed(() => sectionsOf(record.value, memberLevel.value, withdrawals.value))

  return { loading, hasGaps, tabs, memberLevel, selected, record, sections, load }
}
