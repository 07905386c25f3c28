/** Tells of the gold eggs that a comment or a post has earned, over the page and for a moment. */
import { reactive } from 'vue'
import type { ContentReward } from '@/api/modules/community'
import { usePageTimers } from '@/composables/usePageTimers'
import { isPlainObject, numberOf, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { writeStorageSafe } from '@/utils/storage'

const SHOWN_MS = 3200
const NEWS_MS = 1500
/** A push message about the same eggs then says nothing more, see `handlePushClick`. */
const SHOWN_REWARD_KEY = 'last_content_reward_log_id'

const amountOf = (value: unknown) => Math.max(0, numberOf(value))

type RewardAnswer = (Foreign<ContentReward> & { reward?: Foreign<ContentReward> | null }) | null | undefined

/** Undefined when there is nothing to be glad about. */
function rewardIn(answer: RewardAnswer, label: string) {
  const record: Foreign<ContentReward> | null | undefined = isPlainObject(answer) && answer.reward ? answer.reward : answer
  if (!isPlainObject(record)) return undefined
  const points = amountOf(record.points)
  if (!points) return undefined
  return {
    points,
    balance: record.balance === undefined || record.balance === null ? undefined : amountOf(record.balance),
    issued: record.issued === true || record.status === 'issued',
    logId: amountOf(record.log_id),
    hours: amountOf(record.delay_hours),
    label: String(record.action_label || label),
    message: String(record.message || ''),
  }
}

export function useContentReward() {
  const feedback = reactive({ visible: false, points: 0, balance: undefined as number | undefined, issued: true, message: '' })
  const { later } = usePageTimers()
  let callOff = () => {}

  function hideContentReward(): void {
    callOff()
    feedback.visible = false
  }

  /** `label` names what earned it. Answers whether there was a reward to show: without one the page says itself that it worked. */
  function showContentReward(answer: RewardAnswer, label = t('contentReward.takingPart')): boolean {
    const reward = rewardIn(answer, label)
    if (!reward) return false
    callOff()
    const { points, balance, issued, logId, hours } = reward
    const message = reward.message || t(issued ? 'contentReward.received' : 'contentReward.coming', { label: reward.label, n: hours })
    Object.assign(feedback, { visible: true, points, balance, issued, message })
    if (logId) {
      writeStorageSafe(SHOWN_REWARD_KEY, String(logId))
      // Also when the page has been left by then.
      setTimeout(() => uni.$emit('notifications:changed'), NEWS_MS)
    }
    callOff = later(SHOWN_MS, hideContentReward)
    return true
  }

  return { feedback, showContentReward, hideContentReward }
}
