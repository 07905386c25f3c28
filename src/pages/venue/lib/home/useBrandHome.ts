/** The home page of one brand: its record, and whether the member follows and keeps it. */
import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { brandApi, brandFollowApi, type BrandRecord } from '@/api/modules/brand'
import { useAction } from '@/composables/useAction'
import { askBrand } from '@/composables/useColdStartTheme'
import { openAgain, useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { flagIn, numberOf, presentIn } from '@/utils/fields'
import { brandOf } from '@/subjects/brands/brand'
import { onFollow } from '@/subjects/community/follows'
import { textsOf } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { reasonOr } from '@/utils/request'
import type { BrandEntry } from './entry'

const say = textsOf('venueBrandPage')
const isLostSession = (error: unknown) => /SILENT_401|登录/.test(String((error as Error | undefined)?.message))

/** On a campus a session that has ended leads to the login at once. */
export function useBrandHome(whenKnown: () => unknown, { isCampus = false } = {}) {
  const entry = shallowRef<BrandEntry>()
  const follow = reactive({ isOn: false, fans: 0 })
  const favorite = reactive({ isOn: false, count: 0 })
  const firstLoad = ref<Promise<void>>()

  const { record, state, open, reload } = useRecord(
    async ({ homepageId, brandId }: BrandEntry) => {
      const found = await orMissing(askBrand(homepageId, brandId), REFUSED.notThere)
      if (!found) return undefined
      readMember(found)
      return bodyOf<BrandRecord>(found)
    },
    { failure: '获取品牌数据失败' },
  )

  const brand = computed(() => record.value && brandOf(record.value))
  const brandId = computed(() => entry.value?.brandId || brand.value?.id || 0)
  const homepageId = computed(() => brand.value?.homepageId || entry.value?.homepageId || 0)

  function readMember(answer: BrandRecord): void {
    const { isFollowed, fans, isFavorite, favorites } = brandOf(bodyOf(answer))
    Object.assign(follow, { isOn: isFollowed, fans })
    Object.assign(favorite, { isOn: isFavorite, count: favorites })
  }

  /** All that hangs on the brand is asked for once it is known. */
  async function load(): Promise<void> {
    if (!record.value) return
    // The record may say nothing of the member.
    if (isCampus && getAccessToken()) void askStates().then(takeStates)
    await whenKnown()
  }

  function start(askedEntry: BrandEntry): Promise<void> {
    entry.value = askedEntry
    return (firstLoad.value = open(askedEntry).then(load))
  }

  const refresh = () => reload().then(load)
  openAgain({ record, state }, refresh)

  /** Each answer may fail alone: then what is known stays. */
  const askStates = () =>
    Promise.all([
      brandFollowApi.getFollowStatus(brandId.value).catch(() => undefined),
      brandApi.getBrandFavorite({ brand_id: brandId.value }, true).catch(() => undefined),
    ])
  function takeStates([followed, keptMark]: Awaited<ReturnType<typeof askStates>>): void {
    const [toldFollow, marked] = [bodyOf(followed), bodyOf(keptMark)]
    if (presentIn(toldFollow, 'is_followed', 'followed') !== undefined) follow.isOn = flagIn(toldFollow, 'is_followed', 'followed')
    if (presentIn(marked, 'is_favorited') !== undefined) favorite.isOn = flagIn(marked, 'is_favorited')
  }

  /** After a login elsewhere, say. */
  async function refreshFollow(): Promise<void> {
    const id = brandId.value
    if (!id) return
    const [detail, states] = await Promise.all([brandApi.getDetail({ id }).catch(() => undefined), askStates()])
    const fans = follow.fans
    if (detail) readMember(detail)
    follow.fans ||= fans
    takeStates(states)
  }

  function showFollow(isOn: boolean): void {
    if (follow.isOn !== isOn) Object.assign(follow, { isOn, fans: Math.max(0, follow.fans + (isOn ? 1 : -1)) })
  }
  // The brand may have been read while it was under way, here or on the page before, and not know of it.
  onScopeDispose(onFollow((whom, isFollowed) => whom === `brand ${brandId.value}` && showFollow(isFollowed)))

  /** Shown at once and taken back if the server refuses, as the favourite is. */
  const { busy: isFollowing, run: toggleFollow } = useAction(async () => {
    if (!getAccessToken()) return void openLogin()
    if (!brandId.value) return
    const before = { ...follow }
    const isWanted = !before.isOn
    showFollow(isWanted)
    try {
      await brandApi[isWanted ? 'follow' : 'unfollow']({ brand_id: brandId.value })
    } catch (error) {
      Object.assign(follow, before)
      if (isCampus && isLostSession(error)) return void openLogin()
      return showToast(isLostSession(error) ? say('sessionExpired') : reasonOr(error, say('opFailed')))
    }
    showToast(say(isWanted ? 'followSuccess' : 'unfollowed'), { done: isWanted })
  })

  const { run: toggleFavorite } = useAction(async () => {
    if (!getAccessToken()) return void openLogin()
    if (!brandId.value) return
    const before = { ...favorite }
    const isWanted = !before.isOn
    Object.assign(favorite, { isOn: isWanted, count: Math.max(0, before.count + (isWanted ? 1 : -1)) })
    try {
      const answer = bodyOf(await brandApi[isWanted ? 'favoriteBrand' : 'unfavoriteBrand']({ brand_id: brandId.value }))
      if (presentIn(answer, 'is_favorited') !== undefined) favorite.isOn = flagIn(answer, 'is_favorited')
      const isDone = favorite.isOn === isWanted
      if (!isDone) favorite.count = before.count
      if (presentIn(answer, 'favorite_count') !== undefined) favorite.count = numberOf(answer.favorite_count)
      showToast(say(!isDone ? 'opFailed' : isWanted ? 'collectSuccess' : 'uncollectSuccess'), { done: isDone && isWanted })
    } catch (error) {
      Object.assign(favorite, before)
      if (isLostSession(error)) await openLogin()
      else showToast(reasonOr(error, say('opFailed')))
    }
  })

  return {
    entry,
    record,
    state,
    brand,
    brandId,
    homepageId,
    follow,
    favorite,
    isFollowing,
    start,
    refresh,
    refreshFollow,
    toggleFollow,
    toggleFavorite,
  }
}
