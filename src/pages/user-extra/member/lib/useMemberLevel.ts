/** Loads the member's level and the ladder for one page. */
import { computed, ref, shallowRef } from 'vue'
import { levelApi } from '@/api/modules/level'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { getAccessToken } from '@/utils/auth'
import { within } from '@/utils/within'
import { buildMemberLevelSummary, type MemberLevelSummary } from './member-level'

/** A server that takes longer to work it out has the level of before. */
const REFRESH_MS = 3000

export function useMemberLevel() {
  const loading = ref(false)
  const error = ref('')
  const summary = shallowRef(buildMemberLevelSummary())
  /** Until the server has answered, the summary says nothing about this member. */
  const isLoaded = ref(false)
  const watchdog = useLoadTimeout({
    onTimeout: () => {
      loading.value = false
    },
  })

  /** With `refresh` the server works the level out anew first. */
  async function load({ refresh = true } = {}): Promise<MemberLevelSummary> {
    loading.value = true
    watchdog.arm()
    error.value = ''
    try {
      if (refresh && getAccessToken()) await within(REFRESH_MS, levelApi.refreshUserLevel())
      const answers = await Promise.all([levelApi.getUserLevel(), levelApi.getUserLevels()])
      const found = buildMemberLevelSummary(...answers)
      summary.value = found
      isLoaded.value = true
      return found
    } catch (failure) {
      error.value = (failure as { message?: string } | undefined)?.message || 'member_level_load_failed'
      throw failure
    } finally {
      loading.value = false
      watchdog.clear()
    }
  }

  return {
    loading,
    error,
    isLoaded,
    summary,
    levels: computed(() => summary.value.levels),
    metrics: computed(() => summary.value.metrics),
    load,
  }
}
