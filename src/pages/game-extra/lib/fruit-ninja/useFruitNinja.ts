/** A minute with the blade: what a finger cuts, and what is heard, seen and settled. */
import { useCanvasRound, type StagePoint } from '@/composables/useCanvasRound'
import { FRUITS } from '@/utils/canvas-fruits'
import { playCoinCue, playErrorCue, playTapCue } from '@/utils/game-sound'
import { drawSlicing } from './draw'
import { liftBlade, MOST_MISSED, openSlicing, SECONDS, stepSlicing, swipeTo, type SliceEvent, type Slicing } from './rules'

export function useFruitNinja() {
  const game = useCanvasRound('fruit_ninja', {
    levels: [{ id: 'minute' }],
    every: 1 / 60,
    deal: (): Slicing => openSlicing({ W: 375, H: 520 }, Math.random),
    look: ({ score, combo, lives, left }: Slicing) => ({ score, combo, lives, left: Math.ceil(left) }),
    figures: ({ score, sliced, bestCombo, missed, lives, left }: Slicing) => ({
      ...{ score, sliced, bestCombo, missed, lives },
      duration_seconds: SECONDS - Math.ceil(left),
      event_count: sliced,
    }),
    step(round: Slicing, seconds) {
      round.size = game.size
      tell(stepSlicing(round, seconds))
    },
    draw: (stage, round: Slicing) => drawSlicing(stage, round, game.isBefore.value),
    touch: {
      start: swipe,
      move: swipe,
      end() {
        liftBlade(game.state)
        playTapCue()
      },
      letGo: () => liftBlade(game.state),
    },
  })

  function swipe(at: StagePoint) {
    tell(swipeTo(game.state, at))
  }

  function tell(events: SliceEvent[]) {
    const { effects, state } = game
    const say = (key: string, icon: string, n = 0) => game.notify({ key: `fruitNinjaPage.${key}`, icon, values: { n }, ms: 1000 })
    for (const event of events) {
      const { x, y } = event.at
      if (event.type === 'cut') {
        effects.words(x, y - 18, `+${event.points}`, { size: event.points >= 40 ? 32 : 24 })
        effects.ring(x, y, FRUITS[event.kind]!.juice)
      } else if (event.type === 'bomb') {
        effects.sparks(x, y, { colour: '#FF9D33', count: 18, speed: 190, size: 6 })
        effects.shake()
        say('bombHit', 'fire-filled')
        // Not every phone can.
        uni.vibrateShort({ type: 'medium', fail: () => {} })
      } else {
        effects.words(x, game.size.H - 50, '×', { colour: '#E5484D', line: '#FFFFFF', size: 34 })
        say('missed', 'warning-filled', MOST_MISSED - state.missed)
      }
    }
    if (state.status !== 'playing') return game.end(state.status === 'won' ? 'win' : 'lose')
    if (events.some(({ type }) => type === 'bomb')) {
      playErrorCue()
      game.show()
    } else if (events.some(({ type }) => type === 'cut')) playCoinCue()
  }

  return game
}
