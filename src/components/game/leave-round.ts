import { letBackGo } from '@/composables/useHeldBack'
import type { RoundModel } from './types'

/** Takes the way out, unless the game keeps the member. */
export async function leaveRound({ mayLeave, leave }: Pick<RoundModel, 'mayLeave' | 'leave'>, way: () => void): Promise<void> {
  if ((await mayLeave?.()) === false || (await leave?.()) === false) return
  await letBackGo()
  way()
}
