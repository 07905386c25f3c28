/** Three reels that turn until the server has said where they stop. */
import { onLoad } from '@dcloudio/uni-app'
import { computed, ref, watch } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { gameApi, type SlotSpin } from '@/api/modules/game'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { numberIn, textIn } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { requestKeys } from '@/utils/request-key'
import { useWins } from './wins'

const FREE_A_DAY = 5
/** The right reel rests first, each further one a moment later. */
const [FIRST_REST_MS, NEXT_REST_MS] = [1400, 300]
const LOOKS = {
  jackpot: { icon: 'medal-filled', color: '#F59E0B' },
  match: { icon: 'star-filled', color: '#F59E0B' },
  none: { icon: 'help-filled', color: '#9CA3AF' },
}

export function useSlotMachine() {
  const { later } = usePageTimers()
  const wait = (ms: number) => new Promise<void>((done) => later(ms, done))

  /** Only the server knows how many a member has left. */
  const unasked = () => (getAccessToken() ? undefined : FREE_A_DAY)
  const chances = ref(unasked())
  const isOver = computed(() => chances.value === 0)
  const { record: stats, open } = useRecord(
    // A server that counts none for each member gives the usual ones for each visit.
    async () => (await orMissing(gameApi.getUserStats({ game_type: 'slot_machine' }), REFUSED.notThere)) ?? {},
  )
  onLoad(() => open())
  watch(stats, (newStats) => {
    chances.value = newStats ? (newStats.free_chances ?? chances.value ?? FREE_A_DAY) : unasked()
  })

  const reels = ref([
    ['heart-filled', 'star-filled', 'fire-filled'],
    ['vip', 'gift-filled', 'flag-filled'],
    ['fire-filled', 'heart-filled', 'medal-filled'],
  ])
  const turning = ref([false, false, false])
  const result = ref<{ icon: string; color: string; text: string; points: number }>()
  const { wins, note } = useWins()
  let once = requestKeys()

  async function rest(): Promise<void> {
    turning.value = [true, true, false]
    await wait(NEXT_REST_MS)
    turning.value = [true, false, false]
    await wait(NEXT_REST_MS)
  }

  /** Some servers tell a prize by its sum alone. */
  function tell(prize?: Partial<SlotSpin['prize']>): void {
    const points = numberIn(prize, 'points')
    const sum = points > 0 ? t('marketingSlotMachinePage.historyPoints', { n: `+${points}` }) : ''
    const look = LOOKS[prize?.type ?? (sum ? 'match' : 'none')] ?? LOOKS.none
    result.value = { ...look, text: textIn(prize, 'text') || sum || t('marketingSlotMachinePage.lost'), points }
    if (sum) note({ icon: 'medal', color: '#F59E0B', desc: sum })
  }

  const { busy: spinning, run: spin } = useAction(async () => {
    if (isOver.value) return
    if (!getAccessToken()) return void openLogin()
    result.value = undefined
    turning.value = [true, true, true]
    try {
      const [answer] = await Promise.all([gameApi.spinSlotMachine(once({})), wait(FIRST_REST_MS)])
      once = requestKeys()
      const { symbols, prize, chances: chancesLeft } = bodyOf(answer)
      if (!symbols && !prize) return
      // A prize counts also where its line did not come whole.
      if (symbols?.length === reels.value.length) reels.value = symbols
      chances.value = chancesLeft ?? (chances.value && chances.value - 1)
      await rest()
      tell(prize)
    } finally {
      turning.value = [false, false, false]
    }
  })

  return { chances, isOver, reels, turning, result, wins, spinning, spin }
}
