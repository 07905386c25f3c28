/** The merging pool pays for the largest egg, not by score. */
import { leastScoreFor, leastSecondsFor, MERGE_MILESTONES, mergeReward } from '@/game-kit/rules/egg-merge'
import { defineRound } from './special-rounds'

defineRound('duck_merge', {
  settled: ({ input, seconds }) => {
    const highest = input.integer('highest_tier', 0, 0)
    const tier = Math.max(0, ...MERGE_MILESTONES.map((milestone) => milestone.tier).filter((reached) => reached <= highest))
    // Nobody makes such an egg with fewer points, or sooner.
    const isPossible = input.number('score', 0) >= leastScoreFor(tier) && seconds >= leastSecondsFor(tier)
    return { eggs: isPossible ? mergeReward(tier) : 0 }
  },
})
