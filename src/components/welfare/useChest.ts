/** The welfare chest: what its next opening costs, the wait before it, and opening it, for free or for a watched video. */
import { computed, onMounted, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { welfareApi, type ChestOpening, type ChestStatus } from '@/api/modules/welfare'
import { useRewardPopup } from '@/components/reward/useRewardPopup'
import { useAction } from '@/composables/useAction'
import { useCountdown } from '@/composables/useCountdown'
import { usePageTimers } from '@/composables/usePageTimers'
import { getAccessToken, getEndedSessions } from '@/utils/auth'
import { numberOf, withoutNulls } from '@/utils/fields'
import { t, textsOf, type TextKey } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { isAlreadyTold, reasonOr, isRefusal } from '@/utils/request'
import { preloadRewardedVideoAd, resolveAdUnitId, RewardedAdError, showRewardedVideoAd } from '@/utils/rewarded-ad'
import { parseServerTime, serverNow } from '@/utils/server-time'

const say = textsOf('welfarePage')
const TOAST_MS = 2400
const TIP_MS = 2600

/** What holds until the server has said more. */
const unknownChest = (): ChestStatus => ({
  next_action: 'free',
  next_reward: 0,
  next_seq: 1,
  opened_today_count: 0,
  countdown_seconds: 60,
  cooldown_remaining: 0,
  next_open_at: '',
  video_reward_min: 0,
  video_reward_max: 0,
  daily_limit: 10,
  ad_unit_id: '',
  video_watch_token: '',
})

/** One for each request, so that a doubled one opens nothing twice. */
export const newChestKey = () => `welfare-chest-${Date.now()}-${Math.random().toString(36).slice(2, 10).padEnd(8, '0')}`

const toast = (title: string) => void uni.showToast({ title, icon: 'none', duration: TOAST_MS, fail: () => {} })

/** Until the next one opens. A moment that is no time means no wait. */
export const secondsToWait = ({ next_open_at: moment, cooldown_remaining = 0 }: Partial<ChestStatus>): number =>
  moment ? ((parseServerTime(moment) ?? 0) - serverNow()) / 1000 : cooldown_remaining

export interface ChestReward {
  amount: number
  seq: number
}

export function useChest(tell: { state: (status: ChestStatus) => void; rewarded: (reward: ChestReward) => void }) {
  const status = shallowRef(unknownChest())
  /** Where nothing is told of it, it can be opened all the same: the server says then whether it may be. */
  let isTold = false
  const isLoading = ref(true)
  const isLoggedIn = ref(!!getAccessToken())
  const isOpen = ref(false)
  const { busy: isBusy, run: openChest } = useAction(() => (mode.value === 'free' ? openFree() : openForVideo()))
  const mode = ref<'free' | 'video' | 'limit'>('free')
  const offer = ref({ reward: 0, seq: 1 })
  const tip = ref('')
  const { later } = usePageTimers()
  const { showPopup } = useRewardPopup()
  let forgetTip = () => {}
  /** Not answered yet. Sent again with the same key it brings what was inside, and nobody watches twice. */
  let unheard: Parameters<typeof welfareApi.openChest> | undefined

  const opensAt = ref<number>()
  const { msLeft } = useCountdown(
    () => opensAt.value,
    () => void refresh(false),
  )
  const countdown = computed(() => Math.ceil(msLeft.value / 1000))
  const startCountdown = (seconds: number) => void (opensAt.value = seconds > 0 ? serverNow() + seconds * 1000 : undefined)

  const isAtLimit = computed(() => status.value.next_action === 'limit')
  const isDisabled = computed(() => isBusy.value || countdown.value > 0)

  function showTip(text: string) {
    forgetTip()
    tip.value = text
    forgetTip = later(TIP_MS, () => void (tip.value = ''))
  }

  function showError(error: unknown, usual: TextKey) {
    if (isAlreadyTold(error)) return
    const text = reasonOr(error, t(usual))
    if (isOpen.value) showTip(text)
    else toast(text)
  }

  /** Keeps what it knew when the server does not answer, and says that it did not. */
  async function refresh(withCountdown = true): Promise<boolean> {
    isLoggedIn.value = !!getAccessToken()
    if (!isLoggedIn.value) {
      status.value = unknownChest()
      isTold = false
      unheard = undefined
      startCountdown(0)
      isLoading.value = false
      return false
    }
    const ended = getEndedSessions()
    try {
      const { chest } = bodyOf(await welfareApi.getChestStatus())
      if (ended !== getEndedSessions()) return false
      status.value = { ...unknownChest(), ...withoutNulls(chest ?? {}) }
      isTold = true
      tell.state(status.value)
      if (withCountdown) startCountdown(secondsToWait(status.value))
      return true
    } catch {
      return false
    } finally {
      isLoading.value = false
    }
  }

  /** Why the chest cannot be opened now, said to the member. */
  function refuse(): boolean {
    if (isAtLimit.value) toast(say('chestLimit'))
    else if (countdown.value > 0) toast(say('chestCooldown', { n: countdown.value }))
    else return false
    return true
  }

  function takeOffer() {
    const { next_action, next_reward, next_seq, opened_today_count, ad_unit_id } = status.value
    mode.value = next_action === 'free' ? 'free' : next_action === 'limit' ? 'limit' : 'video'
    offer.value = { reward: next_reward, seq: isTold ? next_seq || opened_today_count + 1 : 0 }
    // The video is there when the member wants it; a failure shows when it is asked for.
    if (mode.value === 'video' && ad_unit_id) preloadRewardedVideoAd(ad_unit_id).catch(() => {})
  }

  async function open(): Promise<void> {
    if (!getAccessToken()) return void openLogin()
    if (isLoading.value || refuse()) return
    await refresh()
    if (!getAccessToken() || refuse()) return
    tip.value = ''
    takeOffer()
    isOpen.value = true
  }

  function close() {
    if (isBusy.value) return
    isOpen.value = false
    tip.value = ''
  }

  /** When the next chest opens, and for what. */
  function nextChest(n: number): string {
    if (isAtLimit.value) return say('chestLimit')
    return say(status.value.next_action === 'free' ? 'chestNext' : 'chestNextVideo', { n })
  }

  /** The eggs are in the account; now the wait for the next chest begins. After a free one the dialog goes on with that. */
  async function celebrate(answer: ChestOpening): Promise<void> {
    const { reward_integral, opened_seq } = bodyOf(answer)
    const amount = numberOf(reward_integral, offer.value.reward)
    const wait = status.value.countdown_seconds
    tell.rewarded({ amount, seq: opened_seq ?? offer.value.seq })
    // The answer may have come at the second try only.
    tip.value = ''
    const isKnown = await refresh(false)
    startCountdown(wait)
    isOpen.value = mode.value === 'free' && isKnown && !isAtLimit.value
    if (isOpen.value) takeOffer()
    showPopup(say('chestSuccess'), amount, isOpen.value || !isTold ? '' : nextChest(wait))
  }

  /** A chest that stays shut may have been opened elsewhere: the dialog goes on with what there is now. */
  async function explain(error: unknown, usual: TextKey): Promise<void> {
    if (isRefusal(error) && (await refresh())) {
      takeOffer()
      isOpen.value = !isAtLimit.value
    }
    showError(error, usual)
  }

  async function claim(opening: NonNullable<typeof unheard>) {
    unheard = opening
    try {
      const answer = await welfareApi.openChest(...opening)
      unheard = undefined
      await celebrate(answer)
    } catch (error) {
      // What was refused once is refused again.
      if (isRefusal(error)) unheard = undefined
      throw error
    }
  }

  async function openFree() {
    const tell = (error: unknown) => explain(error, 'welfarePage.chestOpenFailed')
    await claim(unheard ?? [newChestKey()]).catch(tell)
    // It is open all the same, and only the answer got lost: asked again, the server says what was inside.
    if (unheard && (await refresh()) && status.value.next_action !== 'free') await claim(unheard).catch(tell)
  }

  async function openForVideo() {
    const unit = resolveAdUnitId(status.value.ad_unit_id)
    if (!unit) return showTip(say('chestAdUnavailable'))
    const start = Date.now()
    try {
      if (unheard) return await claim(unheard)
      const { completed } = await showRewardedVideoAd(unit)
      if (!completed) return showTip(say('chestVideoNotCompleted'))
      const watched = {
        video_completed: true,
        video_watch_id: status.value.video_watch_token,
        video_watched_seconds: Math.max(1, Math.floor((Date.now() - start) / 1000)),
      } as const
      await claim([newChestKey(), watched])
    } catch (error) {
      const code = error instanceof RewardedAdError ? error.code : ''
      if (code === 'AD_NOT_CONFIGURED') showTip(say('chestAdNotConfigured'))
      else if (code === 'AD_VERSION_UNSUPPORTED') showTip(say('chestAdUnavailable'))
      else await explain(error, 'welfarePage.chestAdLoadFailed')
    }
  }

  async function confirm(): Promise<void> {
    if (isDisabled.value || mode.value === 'limit') return
    await openChest()
  }

  onMounted(() => refresh())

  return {
    status,
    isLoading,
    isLoggedIn,
    isOpen,
    isBusy,
    isDisabled,
    isAtLimit,
    mode,
    offer,
    tip,
    countdown,
    refresh,
    open,
    close,
    confirm,
  }
}
