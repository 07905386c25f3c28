/**
 * The clock of a game that goes on while nobody looks. A phone's own clock can be set to anything, so the time that passed
 * while the page was closed, hidden or asleep counts only once the server has named the time; until then the game's time goes
 * on from where it stood.
 *   const clock = useAwayClock('duck_garden', garden.lastSeenAt, { onAway: (at) => mark(at), onBack: ({ now }) => credit(now) })
 *   clock.read()      the moment, for rules that take one; `clock.now` shows it and is renewed each second
 */
import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { getCurrentInstance, onBeforeUnmount, ref } from 'vue'
import { gameApi } from '@/api/modules/game'
import { usePageTimers } from '@/composables/usePageTimers'
import { isSilent401 } from '@/utils/request/errors'
import type { ApiRequestError } from '@/utils/request'
import { serverNow } from '@/utils/server-time'

/** So long no phone hangs: it slept, or somebody has set its clock. */
const SLEPT_MS = 60_000
const ASK_AGAIN_MS = 10_000

export interface Return {
  now: number
  /** What was noted since this moment was noted under a clock that stood still before, and was wrong by so much. */
  since: number
  by: number
}
interface Hooks {
  onAway: (at: number) => unknown
  onBack: (back: Return) => unknown
  /** After each second that the page is seen. */
  onTick?: () => unknown
}

export function useAwayClock(game_type: string, lastSeen: number, { onAway, onBack, onTick }: Hooks) {
  let time = lastSeen || serverNow()
  /** What the phone's clock showed then. */
  let phone = Date.now()
  let since = time
  let isSure = false
  let isHidden = false
  let askedAt = 0
  const now = ref(time)
  const { every, isGone } = usePageTimers()

  /** The time now. Where the phone's clock has leapt, the leap does not count yet. */
  function read(): number {
    const passed = Date.now() - phone
    phone = Date.now()
    if (passed < 0 || passed > SLEPT_MS) {
      if (!isHidden) onAway(time)
      if (isSure) since = time
      isSure = false
      askedAt = 0
    } else time += passed
    return (now.value = time)
  }

  async function ask() {
    if (isSure || isHidden || Date.now() - askedAt < ASK_AGAIN_MS) return
    const thisAskedAt = (askedAt = Date.now())
    // Any answer names the time: a refusal too, whatever its code, and that of a visitor.
    const isAnswered = await gameApi.askTime({ game_type }).then(
      () => true,
      (error: ApiRequestError) => isSilent401(error) || error.bizCode !== undefined || Number(error.statusCode) < 500,
    )
    if (!isAnswered || isGone()) return
    read()
    // The clock leapt again, or the page was left, while the server answered.
    if (isHidden || askedAt !== thisAskedAt) return
    const by = serverNow() - time
    now.value = time += by
    isSure = true
    onBack({ now: time, since, by })
  }

  every(1000, () => {
    read()
    // Timers wake first when the page is shown again: the time away is still to be credited.
    if (isHidden) return
    void ask()
    onTick?.()
  })
  void ask()

  function leave() {
    if (!isHidden) onAway(read())
    isHidden = true
  }
  onHide(leave)
  onUnload(leave)
  if (getCurrentInstance()) onBeforeUnmount(leave)
  onShow(() => {
    if (!isHidden) return
    read()
    isHidden = false
    if (isSure) onBack({ now: time, since: time, by: 0 })
    else void ask()
  })

  return {
    now,
    read,
    /** Whether the server has named the time since the page was last opened or seen. */
    isSure: () => isSure,
  }
}
