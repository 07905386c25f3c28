/** The membership card: each answer fills its part as it comes, and only the level's own can fail the page. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf, extractList, orRefused } from '@/api/helpers'
import { darenApi, type JoinedBrand } from '@/api/modules/daren'
import { levelApi, type LevelRecord, type MemberPrivilegeRecord, type UserLevelRecord } from '@/api/modules/level'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { useUserStore } from '@/stores/user'
import { countOf, isPlainObject, isYes, numberOf, rowsOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'

const MOST_PRIVILEGES = 5
const MOST_BRANDS = 4

export function readCard(answer: Partial<UserLevelRecord>) {
  const current: Partial<LevelRecord> = isPlainObject(answer.current_level) ? answer.current_level : {}
  const next = answer.next_level
  const [growth, from, to] = [numberOf(answer.current_growth), numberOf(current.growth_min), numberOf(next?.growth_min)]
  const growthLeft = numberOf(answer.upgrade_remaining, next?.need_growth, to - growth)
  const progress = numberOf(answer.upgrade_progress, to > from ? ((growth - from) / (to - from)) * 100 : 0)
  return {
    nickname: answer.nickname || '',
    avatar: answer.avatar || '',
    growth,
    // The last level has no end.
    targetGrowth: (isYes(answer.is_max_level) ? growth : countOf(current.growth_max, to)) || 100,
    nextLevelName: next?.name ?? '',
    currentLevelName: current.name || answer.level_name || t('memberPage.normalMember'),
    upgradeProgress: Math.min(100, Math.max(0, Math.round(progress))),
    upgradeRemaining: Math.max(0, growthLeft),
    isVerified: numberOf(answer.is_verified) === 2,
    avatar_frame_unlocked: !!answer.avatar_frame_unlocked,
    frame: answer.worn?.frame,
  }
}

export function useGeneralMember() {
  const user = useUserStore()
  const loading = ref(true)
  const member = shallowRef<ReturnType<typeof readCard>>()
  const levels = shallowRef<Partial<LevelRecord & { min_growth: number }>[]>([])
  const granted = shallowRef<MemberPrivilegeRecord[]>([])
  /** Unknown until the answer is there. */
  const brands = shallowRef<JoinedBrand[]>()
  const watchdog = useLoadTimeout({
    onTimeout: () => {
      loading.value = false
    },
  })

  const nextLevelName = computed(() => {
    const current = levels.value.findIndex(({ is_current }) => is_current)
    return member.value?.nextLevelName || (current >= 0 && levels.value[current + 1]?.name) || t('memberPage.nextLevel')
  })

  async function load(): Promise<void> {
    loading.value = true
    watchdog.arm()
    const quietly = (error: unknown) => logger.warn('加载会员数据失败:', error)
    const others = Promise.all([
      levelApi.getUserLevels().then((answer) => {
        levels.value = extractList(answer)
      }, quietly),
      levelApi.getUserPrivileges().then((answer) => {
        granted.value = extractList(answer)
      }, quietly),
      // Not every server tells it to those who are no creators.
      orRefused(darenApi.getDarenInfo()).then((answer) => {
        brands.value = rowsOf(bodyOf(answer).brands).slice(0, MOST_BRANDS)
      }, quietly),
    ])
    try {
      const found = readCard(bodyOf(await levelApi.getUserLevel()))
      // Not every answer about the level says whose it is.
      const { nickname, avatar } = user.userInfo
      member.value = { ...found, nickname: found.nickname || nickname, avatar: found.avatar || avatar }
    } catch (error) {
      logger.error('加载会员数据失败:', error)
    }
    loading.value = false
    watchdog.clear()
    await others
  }

  return {
    loading,
    member,
    levels,
    privileges: computed(() => granted.value.slice(0, MOST_PRIVILEGES)),
    privilegeCount: computed(() => granted.value.length),
    brands,
    nextLevelName,
    load,
  }
}
