/** One scratch card at a time. What lies under it is the server's, and the member's once it is booked. */
import { onLoad } from '@dcloudio/uni-app'
import { computed, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { gameApi, type ScratchPrize } from '@/api/modules/game'
import { RUBBED } from '@/components/game/luck/cover'
import { scratchKind } from '@/components/game/luck/scratch-kind'
import { useAction } from '@/composables/useAction'
import { onShowOrNewDay } from '@/composables/useNews'
import { onSessionChanged } from '@/composables/useSessionChange'
import { getAccessToken, getOwnId } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { isBlank, textOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { isRefusal } from '@/utils/request'
import { dayText } from '@/utils/server-time'
import { within } from '@/utils/within'
import { useWins } from './wins'

const HALF = 0.5
/** So long members wait for a card. */
const PATIENCE_MS = 6000
/** Where the server counts none. */
const USUAL_CARDS = 3

/** Some servers tell a prize by its name and sum alone. */
const prizeOf = (prize: ScratchPrize): ScratchPrize => ({
  ...prize,
  type: prize.type || scratchKind(prize),
  text: textOf(prize.text, prize.name) || (prize.value ? t('scratchCardPage.sum', { n: prize.value }) : ''),
})

/** `cover` lays the silver over a new card. */
export function useScratchCard(cover: () => void) {
  const state = ref<'loading' | 'ready' | 'guest' | 'none' | 'error'>('loading')
  const prize = ref<ScratchPrize>()
  const remaining = ref(0)
  const isRevealed = ref(false)
  const isBooked = ref(false)
  /** To whoever got many eggs for nothing lately, those that were won come over several days. */
  const isComing = ref(false)
  const isClaimed = ref(false)
  const { wins, note } = useWins()
  let session = 0
  let rubbed = 0
  let dealtOn = ''

  /** A card that comes late lies there all the same, unless another one was asked for, or the member has left. */
  let deals = 0
  async function layCard(current: number): Promise<true> {
    const card = bodyOf(await gameApi.startScratchCard())
    if (current !== deals) return true
    // An empty answer counts none: there are as many as before.
    remaining.value = card.remaining_count ?? (dealtOn && isBlank(card) ? remaining.value : USUAL_CARDS)
    dealtOn = dayText()
    session = card.session_id ?? 0
    prize.value = card.prize ? prizeOf(card.prize) : undefined
    // Some servers tell only once it is scratched what lies under the silver.
    state.value = prize.value || session || remaining.value > 0 ? 'ready' : 'none'
    isRevealed.value = isBooked.value = isComing.value = isClaimed.value = false
    rubbed = 0
    cover()
    return true
  }
  let player = 0
  const { busy: dealing, run: deal } = useAction(async () => {
    deals++
    player = getOwnId()
    if (!getAccessToken()) return void (state.value = 'guest')
    if (!prize.value) state.value = 'loading'
    if (!(await within(PATIENCE_MS, layCard(deals))) && !prize.value) state.value = 'error'
  })
  onLoad(() => deal())
  // A new day has new cards; the one that lies here stays the member's.
  onShowOrNewDay(() => dealtOn && dealtOn !== dayText() && deal())
  onSessionChanged(() => {
    // A session that is merely renewed takes no card away.
    if (player === getOwnId()) return
    prize.value = undefined
    void deal()
  })

  const { busy: booking, run: book } = useAction(async () => {
    const answer = await gameApi.scratch(session ? { session_id: session } : undefined).catch((error: unknown) => {
      // Asked again, the server would refuse it again: the next card takes its place.
      if (isRefusal(error)) {
        prize.value = undefined
        void deal()
      }
      throw error
    })
    const { prize: booked, is_coming } = bodyOf(answer)
    // A server may only say that it counts: then it is what was dealt.
    if (booked) prize.value = prizeOf(booked)
    isComing.value = !!is_coming
    isBooked.value = true
  })

  /** A finger has moved over the card, or only touched it. */
  function scratched(hasMoved = true): void {
    if (!hasMoved || isRevealed.value || state.value !== 'ready') return
    rubbed += RUBBED
    if (rubbed <= HALF) return
    isRevealed.value = true
    void book()
  }

  function claim(): void {
    if (!prize.value || isClaimed.value) return
    isClaimed.value = true
    const isCoupon = prize.value.type === 'coupon'
    note({ icon: isCoupon ? 'wallet-filled' : 'medal', color: isCoupon ? '#2563EB' : '#F59E0B', desc: prize.value.text })
    showToast(t('scratchCardPage.claimSuccess'), { done: true })
  }

  const canClaim = computed(() => isBooked.value && !!prize.value && !isClaimed.value)
  return { state, prize, remaining, isRevealed, isBooked, isComing, canClaim, wins, dealing, deal, booking, book, scratched, claim }
}
