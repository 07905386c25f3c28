/** The merging pool pays for the largest egg, not by score. */
import { leastScoreFor, MERGE_MILESTONES, mergeReward } from '@/game-kit/rules/egg-merge'
import { defineRound } from './special-rounds'

defineRound('duck_merge', {
  settled: ({ input }) => {
    const highest = input.integer('highest_tier', 0, 0)
    const tier = Math.max(0, ...MERGE_MILESTONES.map((milestone) => milestone.tier).filter((reached) => reached <= highest))
    // Nobody makes such an egg with fewer points.
    return { eggs: input.number('score', 0) < leastScoreFor(tier) ? 0 : mergeReward(tier) }
  },
})
