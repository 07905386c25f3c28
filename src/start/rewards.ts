/** Rewards that paid themselves: whatever call brings the news, the member hears of it on the page where they are. */
import { useRewardPopup } from '@/components/reward/useRewardPopup'
import { useUserStore } from '@/stores/user'
import { onAppHide, onAppShow } from '@/utils/app-hooks'
import { t } from '@/utils/i18n'
import { dropRunningTask, readRunningTask } from '@/subjects/tasks/running-task'
import type { RewardNews } from '@/utils/request/errors'
import { REWARDS_CAME } from '@/utils/request/rewards'

/** More of them are counted. */
const MOST_NAMES = 2

const { showNews } = useRewardPopup()

function sayWhatFor(news: RewardNews[]): string {
  const names = news
    .slice(0, MOST_NAMES)
    .map(({ message }) => message)
    .join(t('parts.and'))
  return news.length > MOST_NAMES ? t('parts.andOthers', { names, n: news.length }) : names
}

/** All that shows the balance counts on at once. */
const countOn = () =>
  void useUserStore()
    .getIntegralBalance()
    .catch(() => {})

/** While the phone lies aside, nothing counts on: home tells whoever comes back how many eggs came meanwhile. */
let isAway = false
let hasNews = false
onAppHide(() => void (isAway = true))
onAppShow(() => {
  if (hasNews) countOn()
  isAway = hasNews = false
})
// A friend or a shop may have sent some, or an order has given them back.
uni.$on('ws:notification', () => {
  if (isAway) hasNews = true
  else countOn()
})
uni.$on(REWARDS_CAME, (news: RewardNews[]) => {
  countOn()
  // Nobody has to go back to a task to learn that it is done.
  if (news.some(({ message }) => message === readRunningTask().title)) dropRunningTask()
  for (const coin of ['eggs', 'ad']) {
    const rewards = news.filter((reward) => reward.coin === coin)
    const sum = rewards.reduce((eggs, { amount }) => eggs + amount, 0)
    if (sum) showNews(t('parts.rewardCame'), sum, sayWhatFor(rewards), coin === 'ad')
  }
})
