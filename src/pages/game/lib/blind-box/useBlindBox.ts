/** Three boxes, each with its price. The server charges and draws, once for each wish. */
import { onShow } from '@dcloudio/uni-app'
import { computed, ref, watch } from 'vue'
import { bodyOf } from '@/api/helpers'
import { gameApi } from '@/api/modules/game'
import { agreesToPay } from '@/components/game/luck/ask-price'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { numberIn, presentIn, textIn } from '@/utils/fields'
import { playEndCue, playTapCue } from '@/game-kit/sound'
import { t } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { isRefusal } from '@/utils/request'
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
  /** An answer that does not name it says nothing new. */
  const points = ref<number>()
  watch(info, (freshInfo) => {
    if (presentIn(freshInfo, 'points') !== undefined) points.value = numberIn(freshInfo, 'points')
  })

  const touched = ref<Box['id']>()
  const isOpen = ref(false)
  const prize = ref<{ name: string; isWin: boolean }>()
  const isTold = ref(false)

  const { busy, run: openBox } = useAction(async ({ id, price }: Box) => {
    if (!getAccessToken()) return void openLogin()
    if (points.value !== undefined && points.value < price && unanswered !== id) return showToast(t('blindBoxPage.insufficientPoints'))
    if (unanswered !== id && !(await agreesToPay(price))) return
    playTapCue()
    touched.value = id
    unanswered = id
    try {
      const [answer] = await Promise.all([gameApi.openBlindBox(once({ box_type: id })), wait(SHAKE_MS)])
      once = requestKeys()
      unanswered = undefined
      const opened = bodyOf(answer)
      const name = textIn(opened, 'prize_name')
      const is_win = opened.is_win ?? !!name
      prize.value = { name: name || t('blindBoxPage.thanksPrize'), isWin: !!is_win }
      isOpen.value = true
      playEndCue(!!is_win)
      await wait(LOOK_MS)
      isTold.value = true
      void load()
    } catch (error) {
      // The server said no: nothing was paid, and the next tap is asked again.
      if (isRefusal(error)) {
        once = requestKeys()
        unanswered = undefined
      }
      throw error
    } finally {
      touched.value = undefined
      isOpen.value = false
    }
  })

  const stateOf = ({ id }: Box) => (touched.value !== id ? '' : isOpen.value ? 'opening' : 'shaking')
  return {
    points,
    winners: computed(() => info.value?.winners ?? []),
    busy,
    touched,
    stateOf,
    prize,
    isTold,
    openBox,
  }
}
