/**
 * Sharing a trip. Its pages are its member's alone, so friends get the copy that the server keeps:
 *   useTripShare(plan, () => say('shareTitle'))
 */
import { onLoad } from '@dcloudio/uni-app'
import { computed, ref, watch, type Ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import type { TripPlan } from '@/api/modules/trip'
import { tripShareApi } from '@/api/modules/trip-share'
import { useShareMenu } from '@/composables/useShareMenu'
import { openPage, pageUrl } from '@/utils/navigation'
import { pageQuery } from '@/utils/page-query'
import type { ApiRequestError } from '@/utils/request/errors'
import { SHARE_BANNER } from '@/subjects/share/brand'
import { isVerdict } from './arrivals'

export const sharedTripUrl = (token: string): string => pageUrl('/pages/citywalk/trip-shared', { token })

export function useTripShare(plan: Readonly<Ref<Pick<TripPlan, 'id'> | undefined>>, title: () => string) {
  /** Where friends see the trip, once the server has said it. */
  const path = ref('')
  /** This server keeps no copies: another try would fail as well. */
  const isUnable = ref(false)
  async function publish(isQuiet: boolean): Promise<void> {
    const id = plan.value?.id
    const { token } = bodyOf(await tripShareApi.share(id!, isQuiet))
    if (token && id === plan.value?.id) path.value = sharedTripUrl(token)
  }
  // Read anew, the trip may have other stops, and the copy follows.
  const publishQuietly = () =>
    publish(true).catch((error: ApiRequestError) => {
      isUnable.value = isVerdict(error)
    })
  watch(plan, (now) => now && void publishQuietly(), { immediate: true })

  /** Without a copy the trip itself is shared. */
  const unshared = computed(() => (isUnable.value ? plan.value?.id : undefined))
  useShareMenu({
    title,
    path: () => path.value || (unshared.value ? pageUrl('/pages/citywalk/trip-detail', { id: unshared.value }) : undefined),
    moments: () => path.value.split('?')[1] || (unshared.value ? `id=${unshared.value}` : undefined),
    imageUrl: SHARE_BANNER,
  })
  // A card in moments opens the page from which it was shared.
  onLoad((query) => {
    const { id, token } = pageQuery(query)
    if (token && !id) void openPage(sharedTripUrl(token), { replace: true })
  })
  return { path, isUnable, publish }
}
