/** The moment in which gold eggs arrive. `AppPage` shows it, so it needs no place in a view; several rewards come one after another. */
import { reactive } from 'vue'

interface Reward {
  title: string
  amount: number
  description: string
  inAdCoins: boolean
  /** Runs when the member has taken it. */
  taken?: () => unknown
}

/** Between two rewards, so that a second tap does not take the next one unseen. */
const PAUSE_MS = 400

const popup = reactive({ visible: false, title: '', amount: 0, description: '', inAdCoins: false })
const waiting: Reward[] = []

function show({ title, amount, description, inAdCoins }: Reward): void {
  Object.assign(popup, { visible: true, title, amount, description, inAdCoins })
}

function close(reward = waiting[0]): void {
  if (!reward || reward !== waiting[0]) return
  waiting.shift()
  popup.visible = false
  reward.taken?.()
  if (waiting.length) setTimeout(() => waiting[0] && !popup.visible && show(waiting[0]), PAUSE_MS)
}

/** Gives what closes it again, for a reward that does not wait for a tap. */
function showPopup(title: string, amount: number, description = '', inAdCoins = false, taken?: () => unknown): () => void {
  const reward: Reward = { title, amount, description, inAdCoins, taken }
  if (waiting.push(reward) === 1) show(reward)
  return () => close(reward)
}

export const useRewardPopup = () => ({ popup, showPopup, closePopup: () => close() })

export type ShowPopup = typeof showPopup
