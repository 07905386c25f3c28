import type { GameSettlement } from '@/api/modules/game'
import { countIn } from '@/utils/fields'

/** The gold eggs that a settled round brought, by either of their names. */
export const settledEggs = (answer?: Partial<GameSettlement> | null): number => countIn(answer, 'reward_points', 'reward_integral')
