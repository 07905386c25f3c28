/** What the reward popup of a page says; with `RewardPopup` in its view. */
import { reactive } from 'vue'

export function useRewardPopup() {
  const popup = reactive({ visible: false, title: '', amount: 0, description: '', inAdCoins: false })

  function showPopup(title: string, amount: number, description = '', inAdCoins = false): void {
    Object.assign(popup, { visible: true, title, amount, description, inAdCoins })
  }

  return { popup, showPopup }
}

export type ShowPopup = ReturnType<typeof useRewardPopup>['showPopup']
