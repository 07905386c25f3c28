/** What the models of games need in their tests: a member, a server that opens and settles rounds, and a clock that stands. */
import { afterEach, beforeEach, vi } from 'vitest'
import { saveSession } from '@/utils/auth'
import { platform } from './platform'

/** What the server was told of the rounds that are over. */
export const settled = () => platform.requests.filter(({ path }) => path === '/game/play/finish').map(({ data }) => data)

export function serveRounds(): void {
  beforeEach(() => {
    vi.useFakeTimers()
    saveSession('token', {})
    let id = 0
    platform.api({
      'POST /game/play/start': () => ({ session_id: ++id, reward_rule: {} }),
      'POST /game/play/finish': { reward_points: 1 },
    })
  })
  afterEach(() => void vi.useRealTimers())
}
