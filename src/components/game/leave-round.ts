import { letBackGo } from '@/composables/useHeldBack'
import type { RoundModel } from './types'

/** Takes the way out, unless the game keeps the member. */
export async function leaveRound({ leave }: RoundModel, way: () => void): Promise<void> {
  if ((await leave?.()) === false) return
  await letBackGo()
  way()
}
