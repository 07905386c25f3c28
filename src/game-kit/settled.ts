import type { GameSettlement } from '@/api/modules/game'
import { countIn, presentIn } from '@/utils/fields'

const NAMES = ['reward_points', 'reward_integral', 'reward'] as const
/** The gold eggs that a settled round brought, by any of their names. */
export const settledEggs = (answer?: Partial<GameSettlement> | null): number => countIn(answer, ...NAMES)
/** Some servers settle a round and name none. */
export const namesEggs = (answer?: Partial<GameSettlement> | null): boolean => presentIn(answer, ...NAMES) !== undefined
