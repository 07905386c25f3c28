/** How far a member has come on a ladder. */
import type { LadderLevel, LadderRewardConfig } from '@/api/modules/marketing'
import { numberOf, rowsOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'

const say = textsOf('ladderRewardPage')

export type LevelState = 'reached' | 'current' | 'upcoming'

function rewardText({ reward_type, reward_value, reward_name }: LadderLevel): string {
  if (reward_type === 'points') return say('pointsReward', { n: numberOf(reward_value) })
  return reward_type === 'coupon' ? say('couponReward') : (reward_name ?? '')
}

export function readLadder(config: LadderRewardConfig, index: number) {
  const cur = numberOf(config.current_value)
  const reached = numberOf(config.reached_level)
  const levels = rowsOf(config.levels).map((each) => ({ ...each, level: numberOf(each.level), threshold: numberOf(each.threshold) }))
  const next = config.next_level ?? undefined
  const target = numberOf(next?.threshold)
  const isDone = !!config.all_completed

  const words = () => {
    if (isDone) return say('allDone', { cur })
    return next ? say('needNext', { remain: Math.max(0, target - cur), cur, target }) : say('cumulative', { cur })
  }
  const percent = () => {
    if (isDone) return levels.length ? 100 : 0
    return target > 0 ? Math.min(100, Math.round((cur / target) * 100)) : 0
  }
  const stateOf = (level: number): LevelState => (level <= reached ? 'reached' : level === reached + 1 ? 'current' : 'upcoming')
  const statusOf = ({ level, threshold }: LadderLevel) =>
    ({
      reached: () => say('claimedStatus'),
      current: () => say('inProgress', { cur, threshold }),
      upcoming: () => say('lockedStatus', { threshold }),
    })[stateOf(level)]()

  return {
    key: config.config_id ?? config.id ?? index,
    name: config.config_name || config.name || say('fallbackName'),
    type: config.target_type_text || config.type || say('fallbackType'),
    icon: config.icon,
    reached,
    isDone,
    progress: words(),
    percent: percent(),
    levels: levels.map((level) => ({
      level: level.level,
      name: level.reward_name ?? '',
      state: stateOf(level.level),
      status: statusOf(level),
      reward: rewardText(level),
    })),
  }
}
