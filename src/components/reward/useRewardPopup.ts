/**
 * The moment in which gold eggs arrive. `AppPage` shows it, so it needs no place in a view; several rewards come one after another.
 * How loud it is depends on what was earned alone: `RewardPopup`.
 */
import { reactive } from 'vue'
import { endDone } from '@/utils/dialog'

interface Reward {
  title: string
  amount: number
  description: string
  inAdCoins: boolean
  /** What has paid itself in the same breath. */
  beside?: { name: string; amount: number }
  /** Runs when the member has taken it. */
  taken?: () => unknown
}

/** Between two rewards, so that a second tap does not take the next one unseen. */
const PAUSE_MS = 400
/** The page that brought the news may have a reward of its own to show. */
const PAGE_FIRST_MS = 600

const popup = reactive({
  visible: false,
  title: '',
  amount: 0,
  description: '',
  inAdCoins: false,
  beside: undefined as Reward['beside'],
})
const waiting: Reward[] = []
let news: Reward[] = []

function show({ title, amount, description, inAdCoins, beside }: Reward): void {
  Object.assign(popup, { visible: true, title, amount, description, inAdCoins, beside })
}

function close(reward = waiting[0]): void {
  if (!reward || reward !== waiting[0]) return
  waiting.shift()
  popup.visible = false
  reward.taken?.()
  if (waiting.length) setTimeout(() => waiting[0] && !popup.visible && show(waiting[0]), PAUSE_MS)
}

function add(reward: Reward): () => void {
  if (waiting.push(reward) === 1) show(reward)
  return () => close(reward)
}

/** Gives what closes it again, for a reward that does not wait for a tap. */
function showPopup(title: string, amount: number, description = '', inAdCoins = false, taken?: () => unknown): () => void {
  const earlierReward = news.find((reward) => reward.inAdCoins === inAdCoins)
  news = news.filter((reward) => reward !== earlierReward)
  return add({
    title,
    amount,
    description,
    inAdCoins,
    taken,
    beside: earlierReward && { name: earlierReward.description, amount: earlierReward.amount },
  })
}

/** For what has paid itself: it stands beside the page's own reward, or else alone. */
function showNews(title: string, amount: number, description: string, inAdCoins: boolean): void {
  const reward = { title, amount, description, inAdCoins }
  news.push(reward)
  setTimeout(() => {
    if (!news.includes(reward)) return
    news = news.filter((other) => other !== reward)
    endDone()
    add(reward)
  }, PAGE_FIRST_MS)
}

export const useRewardPopup = () => ({ popup, showPopup, showNews, closePopup: () => close() })

export type ShowPopup = typeof showPopup
