/** Cards that the server deals: each stays the member's until it is scratched, and opens a moment after the first touch. */
import { onLoad } from '@dcloudio/uni-app'
import { computed, ref, watch } from 'vue'
import { bodyOf } from '@/api/helpers'
import { gameApi, type GamePrize, type ScratchPrize } from '@/api/modules/game'
import { scratchKind } from '@/components/game/luck/scratch-kind'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { onSessionChanged } from '@/composables/useSessionChange'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { numberIn, numberOf, rowsOf, textIn, type Foreign } from '@/utils/fields'
import { playEndCue, playTapCue } from '@/game-kit/sound'
import { textsOf } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { isRefusal } from '@/utils/request'

const say = textsOf('scratchPage')
const CARDS_A_DAY = 3
const OPENS_AFTER_MS = 400

/** What lies under the silver. A prize may come as a name and a sum alone. */
function readPrize(rawPrize: Foreign<ScratchPrize>): ScratchPrize {
  const value = numberIn(rawPrize, 'value')
  const name = textIn(rawPrize, 'name', 'text') || say('nothing')
  const type = scratchKind(rawPrize)
  const isSumUnsaid = type === 'points' && value > 0 && !name.includes(String(value))
  return { type, value, name, text: isSumUnsaid ? `${name} ${say('sum', { n: value })}` : name }
}
const KINDS: Record<string, GamePrize['type']> = { points: 'integral', coupon: 'coupon' }

/** `cover` lays whole silver over the card. */
export function useScratch(cover: () => void) {
  const { later } = usePageTimers()
  const { record: stats, open } = useRecord(async () => (await gameApi.getUserStats({ game_type: 'guaguale' })) ?? {}, {
    failure: '加载游戏数据失败:',
  })
  onLoad(() => void open())
  onSessionChanged(open)

  const state = ref<'none' | 'active' | 'revealed'>('none')
  const chances = ref(CARDS_A_DAY)
  const total = ref(0)
  const wins = ref(0)
  watch(stats, (newStats) => {
    if (!newStats) return
    // A card that lies here has told how many are left after it. Not every server counts it among them.
    if (state.value !== 'active') chances.value = numberOf(newStats.remaining_chances, CARDS_A_DAY)
    total.value = numberOf(newStats.total_points)
    wins.value = numberOf(newStats.win_count)
  })

  const prize = ref<ScratchPrize>()
  /** What is said of the card that lies open. Beyond the day's limit, eggs come on the next days. */
  const outcome = ref<'won' | 'coming' | 'thanksToast'>('thanksToast')
  /** What may lie under a card, as far as cards have told. */
  const pool = ref<GamePrize[]>([])
  let key = ''
  let card = 0
  let isTouched = false

  const { busy: dealing, run: start } = useAction(async () => {
    if (!getAccessToken()) return void openLogin()
    if (chances.value <= 0) return showToast(say('noChances'))
    const answer = await gameApi.startScratchCard(key ? { idempotency_key: key } : undefined).catch((error: unknown) => {
      // Another phone may have used up the cards.
      if (isRefusal(error)) void open()
      throw error
    })
    const dealt = bodyOf(answer)
    // Without a card none was used up.
    chances.value = Math.max(0, numberOf(dealt.remaining_count, chances.value - Number(!!dealt.session_id)))
    if (!dealt.session_id) return showToast(say('noChances'))
    card = Number(dealt.session_id)
    key = textIn(dealt, 'idempotency_key') || key
    const prizes = rowsOf(dealt.pool).map((row) => readPrize(row))
    if (prizes.length) pool.value = prizes.map(({ type, text }) => ({ type: KINDS[type] ?? 'thanks', name: text }))
    prize.value = dealt.prize && readPrize(dealt.prize)
    isTouched = false
    state.value = 'active'
    cover()
  })

  /** The silver is whole again, and the next touch asks once more. Where that helps nobody, the member takes another card. */
  function close(isLost: boolean): void {
    isTouched = false
    cover()
    if (!isLost) return
    state.value = 'none'
    void open()
  }

  const { busy: opening, run: reveal } = useAction(async () => {
    const answer = await gameApi.scratch({ session_id: card }).catch((error: unknown) => {
      close(isRefusal(error))
      throw error
    })
    const { prize: rawPrize, is_coming } = bodyOf(answer)
    if (!rawPrize) {
      close(true)
      return showToast(say('unanswered'))
    }
    const won = (prize.value = readPrize(rawPrize))
    state.value = 'revealed'
    const isEggs = won.type === 'points' && won.value > 0
    // Eggs without a sum are none.
    const hasWon = isEggs || won.type === 'coupon'
    outcome.value = is_coming ? 'coming' : hasWon ? 'won' : 'thanksToast'
    playEndCue(hasWon)
    showToast(say(isEggs ? 'winToast' : won.type === 'coupon' ? 'couponToast' : 'thanksToast'), {
      done: isEggs,
    })
    if (!isEggs) return
    total.value += won.value
    wins.value++
  })

  /** A finger is on the silver. */
  function touched(): void {
    if (state.value !== 'active' || isTouched) return
    isTouched = true
    playTapCue()
    later(OPENS_AFTER_MS, reveal)
  }

  return {
    chances,
    isKnown: computed(() => !!stats.value),
    total,
    wins,
    state,
    isActive: computed(() => state.value === 'active'),
    prize,
    outcome,
    pool,
    dealing,
    start,
    opening,
    touched,
  }
}
