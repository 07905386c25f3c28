/** The moment a reward arrives: an egg falls, opens, and is yours. All its steps end together. */
import { onUnload } from '@dcloudio/uni-app'
import { reactive } from 'vue'
import { taskApi } from '@/api/modules/task'
import { useBalance } from '@/composables/useBalance'
import { t } from '@/utils/i18n'

export function useReward(afterwards: () => void = () => {}) {
  const reward = reactive({
    isShown: false,
    isFalling: false,
    isOpen: false,
    isFinished: false,
    isLate: false,
    amount: 0,
    caption: '',
    runs: 0,
  })
  let timers: ReturnType<typeof setTimeout>[] = []

  /** The other pages show the same balance. */
  const tellBalance = useBalance(() => {})
  async function loadBalance() {
    const stats = await taskApi.getUserTaskStats().catch(() => undefined)
    if (stats?.available_points !== undefined) tellBalance(stats.available_points)
  }

  function cancel() {
    timers.forEach(clearTimeout)
    timers = []
  }

  function playRewardAnimation(amount: unknown, caption = t('taskDetailPage.pointsClaimed')) {
    cancel()
    void loadBalance()
    Object.assign(reward, {
      isShown: true,
      isFalling: false,
      isOpen: false,
      isFinished: false,
      isLate: false,
      amount: Number(amount) || 0,
      caption,
      runs: reward.runs + 1,
    })
    const steps: [delay: number, step: () => void][] = [
      [
        220,
        () => {
          reward.isFalling = true
        },
      ],
      [
        2250,
        () => {
          Object.assign(reward, { isFalling: false, isOpen: true })
          uni.vibrateShort?.({ type: 'light', fail: () => {} } as never)
        },
      ],
      [
        2850,
        () => {
          reward.isOpen = false
        },
      ],
      [
        3150,
        () => {
          Object.assign(reward, { isShown: false, isFinished: true })
          afterwards()
        },
      ],
      [
        6800,
        () => {
          reward.isLate = true
        },
      ],
    ]
    timers = steps.map(([delay, step]) => setTimeout(step, delay))
  }
  onUnload(cancel)

  return { reward, playRewardAnimation }
}
