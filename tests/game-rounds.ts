/** What the models of games need in their tests: a member, a server that opens and settles rounds, and a clock that stands. */
import { afterEach, beforeEach, vi } from 'vitest'
import { saveSession } from '@/utils/auth'
import type { GameCanvas, GameLoop } from '@/composables/useGameCanvas'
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

/** A pen that draws nothing, whatever it is asked for. */
const pen: unknown = new Proxy(() => pen, { get: (_, name) => (name === Symbol.toPrimitive ? () => 0 : pen), set: () => true })

/** Gives a moving game a canvas that nobody sees. The answer plays so many seconds of it, as long as it runs. */
export async function seat(game: { attach: (canvas: GameCanvas) => void }): Promise<(seconds: number) => void> {
  let loop: GameLoop | undefined
  const canvas = {
    ctx: pen,
    W: 375,
    H: 768,
    ready: () => Promise.resolve(canvas),
    run: (next: GameLoop) => void (loop = next),
    stop: () => void (loop = undefined),
  }
  game.attach(canvas as unknown as GameCanvas)
  await Promise.resolve()
  return (seconds) => {
    const each = loop?.every ?? 1
    for (let steps = Math.round(seconds / each); steps > 0; steps--) {
      loop?.step?.(each)
      loop?.draw(0, each)
    }
  }
}
