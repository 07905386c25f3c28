/** Loads who follows the creator. Samples stand where the server has said nothing yet, and say that they are samples. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { darenApi } from '@/api/modules/daren'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { useRefreshOnShow } from '@/composables/useRefreshOnShow'
import { logger } from '@/utils/log'
import { within } from '@/utils/within'
import { mergeAudience, type Audience, type AudiencePart } from './audience'

/** `more` loads what else the page shows, at the same time. */
export function useAudience(samples: () => Audience, more: () => Promise<unknown> = async () => {}) {
  const audience = shallowRef(samples())
  const real = ref<AudiencePart[]>([])
  const isLoading = ref(true)
  const isLoaded = computed(() => real.value.length > 0)
  const { arm, clear } = useLoadTimeout({ onTimeout: () => (isLoading.value = false) })

  async function load(): Promise<void> {
    clear()
    arm()
    try {
      const [answer] = await Promise.all([darenApi.getDarenStatistics(), within(6000, more())])
      const merged = mergeAudience(audience.value, bodyOf(answer))
      audience.value = merged.audience
      real.value = [...new Set([...real.value, ...merged.real])]
    } catch (error) {
      logger.error('获取粉丝数据失败:', error)
      throw error
    } finally {
      isLoading.value = false
      clear()
    }
  }
  useRefreshOnShow(load)
  /** Whoever asks again does not wait for the call that hangs. What is read as the page comes back takes nothing away. */
  function refresh(): Promise<void> {
    isLoading.value = true
    return load().catch(() => {})
  }

  const isSample = (part: AudiencePart) => !real.value.includes(part)
  /** The server paints none of a few followers: it would tell who they are. */
  const hasPortrait = computed(() => !isLoaded.value || !(['gender', 'age', 'region'] as const).every(isSample))
  return { audience, isLoading, isLoaded, isSample, hasPortrait, refresh }
}
