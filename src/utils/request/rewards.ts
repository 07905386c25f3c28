/** Beside its data, an answer may bring news of rewards that paid themselves. */
import { tellChange } from './changes'
import type { ApiEnvelope } from './errors'

export const REWARDS_CAME = 'rewards:came'

export function noteRewards({ rewards }: ApiEnvelope): void {
  if (!rewards?.length) return
  // Balances and lists of tasks are out of date.
  tellChange()
  uni.$emit(REWARDS_CAME, rewards)
}
