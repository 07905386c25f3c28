/** A round of pinball: which finger or key holds what, and what is heard and flashes up on the table. */
import { useHeldKeys } from '@/components/game/useHeldKeys'
import { useCanvasRound, type StagePoint } from '@/composables/useCanvasRound'
import { canvasField } from '@/game-kit/canvas/field'
import { playCoinCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { type TextKeys } from '@/utils/i18n'
import { drawPinball } from './draw'
import { advancePinball, createPinballRound, summarizePinball, type PinballEvent, type PinballRound, type Side } from './rules'
import { PINBALL_LEVELS, TABLE } from './table'

type Key = Side | 'spring'
const KEYBOARD: Record<string, Key> = {
  ArrowLeft: 'left',
  KeyA: 'left',
  ArrowRight: 'right',
  KeyD: 'right',
  Space: 'spring',
  ArrowDown: 'spring',
}
/** Seconds between two hits that are heard. */
const HIT_GAP = 0.12
/** Smaller gains are seen, but not spoken of. */
const LARGE_GAIN = 80

/** A finger above holds nothing; one in the lower right corner holds the paddle and the spring. */
export function keysAt({ x, y }: { x: number; y: number }): Key[] {
  if (y <= 0.46 * TABLE.height) return []
  const side = x < TABLE.width / 2 ? 'left' : 'right'
  return x > 0.76 * TABLE.width && y > 0.67 * TABLE.height ? [side, 'spring'] : [side]
}

export function usePinball() {
  // Wrapped in a function because `game` is declared only below; reading it at this point would
  // throw.
  const table = canvasField(TABLE.width, TABLE.height, { isBefore: () => game.isBefore.value })
  const keys = useHeldKeys({ keyboard: KEYBOARD })
  let lastHit = 0

  const game = useCanvasRound('pinball', {
    levels: PINBALL_LEVELS,
    every: 1 / 60,
    // `lastHit` is a time on the round's own clock, so it goes back to 0 here. A value of 60 kept
    // from the round before would make `now - lastHit` negative in a round that has just begun,
    // and plain hits would stay silent.
    deal({ id }, seed) {
      lastHit = 0
      return createPinballRound(id, seed)
    },
    opening: ({ id, timeLimit, targetScore, lives }) => ({ difficulty: id, time_limit: timeLimit, target_score: targetScore, lives }),
    // The time left is rounded up, so 0.2 seconds still show as 1, and 0 appears only when the
    // time is spent.
    look: ({ score, lives, timeLeft, combo, balls, launches }) => ({
      score,
      lives,
      combo,
      launches,
      left: Math.ceil(timeLeft),
      isWaiting: balls.some(({ isLocked }) => isLocked),
    }),
    figures: summarizePinball,
    onLeave: ({ score, duration_seconds }, how) => ({ score, duration_seconds, result: how }),
    step,
    draw: (stage, round) => drawPinball(stage, table, round),
    fingers: 3,
    touch: { start: hold, move: hold, end: (_, finger) => keys.hold(finger, []), letGo: () => keys.letGo() },
  })

  // Start and move both come here, so the keys follow a finger that slides. `table.at` comes first
  // because `keysAt` measures in units of the table.
  function hold(at: StagePoint, finger: number) {
    keys.hold(finger, keysAt(table.at(at)))
  }

  // The order matters: the keys are copied into the input before the table moves on, and the round
  // ends last, so the events of the final step are still told and heard.
  function step(round: PinballRound, seconds: number) {
    for (const key of ['left', 'right', 'spring'] as const) round.input[key] = keys.isHeld(key)
    const events = advancePinball(round, seconds)
    events.forEach(tell)
    hear(events, round.elapsed)
    if (round.status !== 'playing') game.end(round.status === 'won' ? 'win' : round.reason)
  }

  function tell(event: PinballEvent) {
    const say = (key: TextKeys['pinballPage'], n = 0, icon = 'star-filled', ms = 1200) =>
      game.notify({ key: `pinballPage.${key}`, values: { n }, icon, ms })
    if (event.type === 'launch') say('launched', Math.round(event.power), 'lightning-filled')
    if (event.type === 'multiball') say(event.spawned ? 'multiball' : 'overload', 0, 'fire-filled', 1600)
    // With no lives left `livesLeft` is 0, which picks `noBalls`.
    if (event.type === 'drain') say(event.livesLeft ? 'drained' : 'noBalls', event.livesLeft, 'warning-filled', 1500)
    if (event.type !== 'score') return
    const { points, colour } = event
    const { x, y, scale } = table.spot(game.size, event)
    // 80 points give 8 sparks, larger words and a notice; 79 give 5 sparks and no notice.
    game.effects.sparks(x, y, { colour, count: points >= LARGE_GAIN ? 8 : 5, speed: 80, size: 3 })
    game.effects.words(x, y - 20 * scale, `+${points}`, { size: points >= LARGE_GAIN ? 24 : 18 })
    if (points >= LARGE_GAIN) say('hitCore', points, 'star-filled', 900)
  }

  /** The one sound that says most. */
  function hear(events: PinballEvent[], now: number) {
    const has = (type: PinballEvent['type']) => events.some((event) => event.type === type)
    if (has('drain')) return playErrorCue()
    if (has('launch')) return playTapCue()
    // A multiball ignores the gap, but a score has to wait: after a cue at 1.00, a hit at 1.10 is
    // silent and one at 1.15 is heard.
    if (!has('multiball') && (!has('score') || now - lastHit < HIT_GAP)) return
    // Silent hits do not move this, or a steady rain of them would never be heard again.
    lastHit = now
    playCoinCue()
  }

  return game
}
