/** Three boxes, each with its price. The server charges and draws, once for each wish. */
import { onShow } from '@dcloudio/uni-app'
import { computed, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { gameApi } from '@/api/modules/game'
import { agreesToPay } from '@/components/game/luck/ask-price'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { playEndCue, playTapCue } from '@/game-kit/sound'
import { t } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { requestKeys } from '@/utils/request-key'

/** With the share of boxes that hold something. */
export const BOXES = [
  { id: 'bronze', price: 100, rate: 80 },
  { id: 'silver', price: 500, rate: 60 },
  { id: 'gold', price: 1000, rate: 40 },
] as const
type Box = (typeof BOXES)[number]

/** A box shakes so long at least, and stands open for a moment before one reads what was in it. */
const [SHAKE_MS, LOOK_MS] = [700, 500]

/** The same wish keeps its key, also for whoever leaves and comes back after an answer got lost. */
let once = requestKeys()
/** It may be paid for already, and then needs no more eggs. */
let unanswered: Box['id'] | undefined

export function useBlindBox() {
  const { later } = usePageTimers()
  const wait = (ms: number) => new Promise<void>((done) => later(ms, done))

  const { record: info, open: load } = useRecord(async () => bodyOf(await gameApi.getBlindBoxInfo()), { failure: '加载金蛋数据失败:' })
  onShow(() => void load())

  const touched = ref<Box['id']>()
  const isOpen = ref(false)
  const prize = ref<{ name: string; isWin: boolean }>()
  const isTold = ref(false)

  const { busy, run: openBox } = useAction(async ({ id, price }: Box) => {
    if (!getAccessToken()) return void openLogin()
    const { points } = info.value ?? {}
    if (points !== undefined && points < price && unanswered !== id) return showToast(t('blindBoxPage.insufficientPoints'))
    if (unanswered !== id && !(await agreesToPay(price))) return
    playTapCue()
    touched.value = id
    unanswered = id
    try {
      const [answer] = await Promise.all([gameApi.openBlindBox(once({ box_type: id })), wait(SHAKE_MS)])
      once = requestKeys()
      unanswered = undefined
      const { prize_name, is_win = !!prize_name } = bodyOf(answer)
      prize.value = { name: prize_name || t('blindBoxPage.thanksPrize'), isWin: !!is_win }
      isOpen.value = true
      playEndCue(!!is_win)
      await wait(LOOK_MS)
      isTold.value = true
      void load()
    } finally {
      touched.value = undefined
      isOpen.value = false
    }
  })

  const stateOf = ({ id }: Box) => (touched.value !== id ? '' : isOpen.value ? 'opening' : 'shaking')
  return {
    points: computed(() => info.value?.points),
    winners: computed(() => info.value?.winners ?? []),
    busy,
    touched,
    stateOf,
    prize,
    isTold,
    openBox,
  }
}
