/** A round of the jumping game: its keys, what is heard and said of each step, and what the server is told. */
import { useHeldKeys } from '@/components/game/useHeldKeys'
import { useCanvasRound } from '@/composables/useCanvasRound'
import type { Way } from '@/composables/useSwipe'
import { canvasField } from '@/game-kit/canvas/field'
import { playCoinCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { type TextKeys } from '@/utils/i18n'
import { thumbRoom } from '../thumb-room'
import { createJumpRound, type JumpEvent, type JumpRound, type StarSand } from './course'
import { drawJump } from './draw'
import { JUMP_DIFFICULTIES, JUMP_WORLD } from './levels'
import { buildJumpResult, findJumpGuide } from './result'
import { canJump, isGateOpen, stepJumpRound } from './rules'

interface Run {
  round: JumpRound
  /** Pressed since the last step. */
  jump: boolean
  /** What the guide shows, and until when. */
  marked?: StarSand | 'goal'
  markedUntil: number
}

const MARK_SECONDS = 2.6
const { viewWidth, viewHeight, groundY } = JUMP_WORLD

const figuresOf = ({ round }: Run) => ({
  ...buildJumpResult(round),
  // A run that is given up counts as it stands.
  ...(round.status === 'playing' && { score: round.score }),
  reason: round.reason as string,
  difficulty: round.config.id,
  level: round.level,
  level_count: round.config.levelLengths.length,
  jumps: round.jumps,
  duration_seconds: Math.max(1, Math.round(round.elapsed)),
  event_count: round.jumps,
})

/** How far the whole round has come, in percent. */
function wayOf({ level, player, goal, config }: JumpRound) {
  return Math.round((100 * (level - 1 + Math.min(1, player.x / goal.x))) / config.levelLengths.length)
}

export function usePixelJump() {
  const keys = useHeldKeys<Way | 'jump'>({
    keyboard: { ArrowLeft: 'left', KeyA: 'left', ArrowRight: 'right', KeyD: 'right', ArrowUp: 'jump', KeyW: 'jump', Space: 'jump' },
    onPress: (key) => key === 'jump' && askToJump(),
  })
  const field = canvasField(viewWidth, viewHeight, { side: 0, bottom: thumbRoom(108), isBefore: () => game.isBefore.value })

  const game = useCanvasRound('pixel_jump', {
    levels: JUMP_DIFFICULTIES,
    every: 1 / 60,
    deal: ({ id }, seed): Run => ({ round: createJumpRound(id, seed), jump: false, markedUntil: 0 }),
    opening: ({ id, levelLengths, timeLimit, lives }) => ({
      difficulty: id,
      level_count: levelLengths.length,
      time_limit: timeLimit,
      lives,
    }),
    look: ({ round }: Run) => ({
      level: round.level,
      levelCount: round.config.levelLengths.length,
      lives: round.lives,
      score: round.score,
      left: Math.ceil(round.timeLeft),
      collected: round.collectedThisLevel,
      required: round.requiredCollectibles,
      isOpen: isGateOpen(round),
      way: wayOf(round),
      canJump: canJump(round),
    }),
    figures: figuresOf,
    onLeave: ({ duration_seconds, event_count, ...figures }, how) => ({
      ...figures,
      ...(how === 'restart' ? { reason: how } : { reason: 'exit', duration_seconds, event_count }),
    }),
    step,
    draw: (stage, run: Run, ahead) =>
      drawJump(stage, field, run.round, ahead, run.markedUntil > run.round.elapsed ? run.marked : undefined),
    fingers: 2,
    touch: { start: askToJump, letGo: keys.letGo },
  })

  /** It counts for one step: who asks in the air asks in vain. */
  function askToJump() {
    if (game.phase.value === 'playing') game.state.jump = true
  }

  function step(run: Run, seconds: number) {
    const { round, jump } = run
    run.jump = false
    const events = stepJumpRound(round, { left: keys.isHeld('left'), right: keys.isHeld('right'), jump }, seconds)
    events.forEach(tell)
    const happened = (...types: JumpEvent['type'][]) => events.some(({ type }) => types.includes(type))
    if (happened('player_hit')) playErrorCue()
    else if (happened('collect', 'enemy_defeated', 'level_clear')) playCoinCue()
    else if (happened('jump', 'bounce')) playTapCue()
    if (round.status !== 'playing') game.end(round.status === 'won' ? 'win' : round.reason)
  }

  function tell(event: JumpEvent) {
    const { round } = game.state
    const say = (key: TextKeys['pixelJumpPage'], icon: string, ms: number, values = {}) =>
      game.notify({ key: `pixelJumpPage.${key}`, icon, ms, values })
    const spot = ({ x, y }: { x: number; y: number }) => field.spot(game.size, { x: x - round.cameraX, y })
    switch (event.type) {
      case 'collect': {
        const { at, points, collected, required } = event
        const { x, y } = spot(at)
        game.effects.sparks(x, y, { colour: at.kind === 'core' ? '#B983F0' : '#FFB52E', count: 8 })
        game.effects.words(x, y - 14, `+${points}`, { size: 19 })
        const icon = at.kind === 'core' ? 'heart-filled' : 'star-filled'
        return collected < required ? say('collect', icon, 1100, { collected, required }) : say('enough', icon, 1100)
      }
      case 'enemy_defeated': {
        const { x, y } = spot({ x: event.at.x + event.at.width / 2, y: groundY - 14 })
        game.effects.sparks(x, y, { colour: '#A98BE0' })
        game.effects.words(x, y - 20, `+${event.points}`, { size: 19 })
        return event.combo > 1 ? say('combo', 'star-filled', 1200, { combo: event.combo }) : say('stomp', 'star-filled', 1200)
      }
      case 'bounce':
        return say('bounce', 'lightning-filled', 950)
      case 'checkpoint':
        return say('checkpoint', 'flag-filled', 1250)
      case 'goal_locked':
        return say('locked', 'locked-filled', 1600, { n: event.missing })
      case 'player_hit':
        game.effects.shake()
        game.show()
        return say(event.lives ? 'hit' : 'dead', 'heart-filled', 1650, { n: event.lives })
      case 'level_start':
        game.show()
        return say('level', 'flag-filled', 1500, { level: event.level, total: event.total })
    }
  }

  /** Shows the next star sand, or the gate when it is open. */
  function guide() {
    const { round } = game.state
    const marked = game.phase.value === 'playing' && findJumpGuide(round)
    if (!marked) return
    Object.assign(game.state, { marked, markedUntil: round.elapsed + MARK_SECONDS })
    const n = round.requiredCollectibles - round.collectedThisLevel
    game.notify({ key: `pixelJumpPage.${marked === 'goal' ? 'toGate' : 'toStar'}`, values: { n }, icon: 'info-filled', ms: 1900 })
    playTapCue()
  }

  return Object.assign(game, { keys, guide })
}
