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

  /** The level that an address asks for wins, when there is such a level; else the member's own. */
  async function load(wantedLevel = 0) {
    loading.value = true
    watchdog.arm()
    const [levels, level, rules] = await Promise.allSettled([
      levelApi.getUserLevels(),
      inTime(levelApi.getUserLevelSilent(), BESIDE_MS),
      inTime(walletApi.getWithdrawRules(), BESIDE_MS),
    ])
    for (const answer of [levels, level, rules]) {
      if (answer.status === 'rejected') logger.warn('加载等级权益失败:', answer.reason)
    }
    hasGaps.value = !!getAccessToken() && [level, rules].some((answer) => answer.status === 'rejected' && !isRefusal(answer.reason))
    if (levels.status === 'fulfilled') tabs.value = readTabs(levels.value)
    if (level.status === 'fulfilled') memberLevel.value = levelValueIn(recordOf(unwrapData(level.value)))
    if (rules.status === 'fulfilled') {
      const answer = recordOf(unwrapData(rules.value))
      withdrawals.value = { isOpen: !!(answer.global_enabled ?? withdrawals.value.isOpen), rules: rulesByLevel(answer.rules) }
    }
    const isWantedThere = wantedLevel > 0 && tabs.value.some(({ level }) => level === wantedLevel)
    // Another try leaves the member with the level that they chose meanwhile.
    if (selected.value === begun) selected.value = begun = isWantedThere ? wantedLevel : memberLevel.value || begun
    loading.value = false
    watchdog.clear()
  }

  const record = computed(() => tabs.value.find(({ level }) => level === selected.value) ?? tabOf({ level: selected.value }))
  const sections = computed(() => sectionsOf(record.value, memberLevel.value, withdrawals.value))

  return { loading, hasGaps, tabs, memberLevel, selected, record, sections, load }
}
