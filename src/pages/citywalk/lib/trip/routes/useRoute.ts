/** One route: following who made it, and walking it. */
import { computed } from 'vue'
import { bodyOf, orMissing } from '@/api/helpers'
import { tripRouteApi, type TripRouteDetail } from '@/api/modules/trip-route'
import { REFUSED } from '@/api/codes'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { tellFollow } from '@/subjects/community/follows'
import { encrypted } from '@/subjects/walks/encrypted'
import { clearSession, getAccessToken, getOwnId } from '@/utils/auth'
import { confirmDialog, showToast } from '@/utils/dialog'
import { isPlainObject, numberIn, rowsOf } from '@/utils/fields'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import { saysLogin } from '../says-login'
import { isOfficial, sayOfRoute as say } from './route'

/** Over several days its stops would lie among others, in another order. */
const ONE_DAY_MIN = 480

export function useRoute() {
  const { isHere } = usePageTimers()
  const {
    record: route,
    state,
    open,
    reload,
  } = useRecord(async (id: string) => {
    const answer = id ? await orMissing(tripRouteApi.getRoute(id), REFUSED.notThere) : undefined
    const found = encrypted(bodyOf(answer).route)
    return isPlainObject(found) ? (found as TripRouteDetail) : undefined
  })
  const stops = computed(() => rowsOf(route.value?.stops))
  const canFollow = computed(() => {
    const owner = numberIn(route.value, 'owner_user_id')
    return !!route.value && !isOfficial(route.value) && owner > 0 && owner !== getOwnId()
  })

  async function askToLogIn(note: string): Promise<void> {
    if (await confirmDialog({ title: say('needsLogin'), note, yes: say('logIn'), no: say('notNow') })) await openLogin()
  }
  const { busy: isFollowing, run: follow } = useAction(async () => {
    const shown = route.value
    if (!shown) return
    if (!getAccessToken()) return askToLogIn(say('logInToFollow'))
    try {
      const { following = !shown.is_following } = bodyOf(await tripRouteApi.follow(shown.id, shown.is_following ? 'unfollow' : 'follow'))
      const is_following = !!following
      route.value = { ...shown, is_following }
      tellFollow(`user ${shown.owner_user_id}`, is_following)
      showToast(say(is_following ? 'followed' : 'unfollowed'))
    } catch (error) {
      if (!saysLogin(error)) throw error
      clearSession()
      await askToLogIn(say('logInAgain'))
    }
  })

  const { busy: isLeaving, run: walk } = useAction(async () => {
    const shown = route.value
    if (!shown) return
    if (getAccessToken() && !isOfficial(shown)) await tripRouteApi.markWalked(shown.id).catch(() => {})
    if (!isHere()) return
    const ids = stops.value.map((stop) => numberIn(stop, 'spot_id')).filter(Boolean)
    const places = ids.length ? { spot_ids: ids.join(), minutes: ONE_DAY_MIN } : {}
    await openPage(pageUrl('/pages/citywalk/trip-create', { city: shown.city, ...places }))
  })

  return { route, state, open, reload, stops, canFollow, isFollowing, follow, isLeaving, walk }
}
