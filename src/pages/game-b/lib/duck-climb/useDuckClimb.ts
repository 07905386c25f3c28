/** A climb: what is heard and flashes up as the duck pulls, falls and catches itself, and what the server is told. */
import { ref } from 'vue'
import { sideways } from '@/composables/sideways'
import { useCanvasRound } from '@/composables/useCanvasRound'
import { playCoinCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { textsOf } from '@/utils/i18n'
import { climbSpot, climbView, drawClimb, type Climb } from './draw'
import { DUCK_CLIMB_DIFFICULTIES, DUCK_CLIMB_TOWERS, duckClimbTowerFor } from './levels'
import { keepClimb, readClimbRecord } from './record'
import { duckClimbCreateState, duckClimbPress, duckClimbScore, duckClimbSummary, duckClimbTick, type ClimbEvent } from './rules'

export function useDuckClimb() {
  const say = textsOf('duckClimbPage')
  const record = ref(readClimbRecord())

  const game = useCanvasRound('duck_climb', {
    levels: DUCK_CLIMB_DIFFICULTIES,
    every: 1 / 30,
    deal: ({ id }, seed): Climb => ({ ...duckClimbCreateState(id, seed), glide: { at: 0, level: 0, x: 0 } }),
    opening: ({ id, time_limit }) => ({
      mode: 'solo',
      difficulty: id,
      time_limit,
      tower_count: DUCK_CLIMB_TOWERS.length,
      obstacle_types: ['gap', 'saw', 'rock'],
      wager: 0,
      player_settlement: false,
    }),
    look: (climb) => ({
      status: climb.status,
      height: climb.best_level,
      score: duckClimbScore(climb),
      left: climb.time_left,
      falls: climb.slips + climb.hits,
      tower: duckClimbTowerFor(climb.best_level),
    }),
    figures: (climb) => ({
      ...duckClimbSummary(climb),
      exit_reason: climb.over_reason,
      wager: 0,
      player_settlement: false,
      cash_settlement: false,
    }),
    onLeave: (figures, how) => ({ ...figures, exit_reason: how }),
    step(climb, seconds) {
      tell(climb, duckClimbTick(climb, seconds))
    },
    draw: (stage, climb, ahead) => drawClimb(stage, climb, ahead, { left: say('leftZone'), right: say('rightZone') }),
    fingers: 2,
    touch: sideways(press),
  })

  function press(way: -1 | 1) {
    const climb = game.state
    const before = climbView(climb)
    const events = duckClimbPress(climb, way < 0 ? 'left' : 'right')
    // Wherever it is now, it is seen to go there.
    climb.glide = { at: climb.elapsed, level: 0, x: 0 }
    const after = climbView(climb)
    climb.glide = { at: climb.elapsed, level: before.level - after.level, x: before.x - after.x }
    tell(climb, events)
  }

  function tell(climb: Climb, events: ClimbEvent[]) {
    const { effects, size } = game
    for (const event of events) {
      const side = 'side' in event ? event.side : 'column' in event ? event.column : climb.grip_side
      const { x, y } = climbSpot(size, climb, side, 'level' in event ? event.level : climb.level)
      if (event.type === 'grab') {
        effects.sparks(x, y, { count: 3, speed: 60, size: 3 })
        playTapCue()
      } else if (event.type === 'catch') {
        effects.sparks(x, y, { count: 8, speed: 110, colour: '#77D7FF' })
        effects.words(x, y - 40, say('caught'))
        playCoinCue()
      } else if (event.type === 'fall') {
        effects.shake()
        effects.sparks(x, y, { speed: 130, colour: '#FFC0C0' })
        if (event.reason === 'slip') effects.sparks(x, y, { count: 6, colour: duckClimbTowerFor(climb.level).accent })
        effects.add(0.6, (context, _, share) => {
          context.fillStyle = `rgba(242, 109, 91, ${0.3 * (1 - share)})`
          context.fillRect(0, 0, size.W, size.H)
        })
        playErrorCue()
      } else if (event.type === 'wobble') {
        effects.shake()
        game.notify({ key: 'duckClimbPage.wobble', ms: 1200 })
        playErrorCue()
      } else if (event.type === 'too_fast') game.notify({ key: 'duckClimbPage.tooFast', ms: 900 })
      else if (event.type === 'rock_smash') effects.sparks(x, y, { count: 12, speed: 140, colour: '#C98B6B' })
      else if (event.type === 'rock_warning') effects.sparks(x, y, { count: 5, speed: 40, colour: '#F05D5E' })
      else if (event.type === 'over') finish(climb)
    }
  }

  function finish(climb: Climb) {
    record.value = keepClimb(duckClimbSummary(climb))
    game.end(climb.over_reason === 'time_up' ? 'win' : 'lose')
  }

  return Object.assign(game, { record })
}
