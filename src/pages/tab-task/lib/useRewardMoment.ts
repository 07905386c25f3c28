/** The moment in which gold eggs arrive: a popup, a touch in the hand, and an egg that flies to the balance. */
import { reactive } from 'vue'
import { useRewardPopup } from '@/components/reward/useRewardPopup'
import { usePageTimers } from '@/composables/usePageTimers'
import { callPlatform } from '@/utils/platform'
import type { Rect } from './usePageRects'

const FLIGHT_MS = 620

const vibrate = (type: 'light' | 'medium') => void callPlatform('vibrateShort', { type }).catch(() => {})

export function useRewardMoment(findRects: (...selectors: string[]) => Promise<(Rect | undefined)[]>, updateBalance: () => unknown) {
  const { showPopup } = useRewardPopup()
  /** Window pixels: where the egg starts, and how far it goes. */
  const flight = reactive({ show: false, sx: 0, sy: 0, dx: 0, dy: 0 })
  const { later } = usePageTimers()
  let stopTimer = () => {}

  async function flyToLedgerBalance(origin = '.floating-claim-btn'): Promise<void> {
    try {
      const [from, to] = await findRects(origin, '.ledger-balance')
      const { windowWidth, windowHeight } = uni.getWindowInfo()
      const [sx, sy] = from ? [from.left + from.width / 2, from.top + from.height / 2] : [windowWidth - 80, windowHeight - 140]
      const [x, y] = to ? [to.left + Math.min(to.width, 120) / 2, to.top + to.height / 2] : [windowWidth - 90, 70]
      Object.assign(flight, { show: true, sx, sy, dx: x - sx, dy: y - sy })
      stopTimer()
      stopTimer = later(FLIGHT_MS, () => {
        flight.show = false
        updateBalance()
      })
    } catch {
      updateBalance()
    }
  }

  return { flight, showPopup, flyToLedgerBalance, tapCue: () => vibrate('light'), coinCue: () => vibrate('medium') }
}
