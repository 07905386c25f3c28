/** A minute with the blade: what a finger cuts, and what is heard, seen and settled. */
import { newestFinger } from '@/composables/newest-finger'
import { useCanvasRound, type StagePoint } from '@/composables/useCanvasRound'
import { FRUITS } from '@/game-kit/canvas/fruits'
import { playCoinCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { type TextKeys } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { drawSlicing } from './draw'
import { liftBlade, MOST_MISSED, openSlicing, SECONDS, stepSlicing, swipeTo, type SliceEvent, type Slicing } from './rules'
import { offerTestHook } from './test-hook'

/** So many mistakes of the program within so many ms end a round; after a single one it goes on. */
const [MOST_ERRORS, ERRORS_MS] = [3, 2000]

export function useFruitNinja() {
  const game = useCanvasRound('fruit_ninja', {
    levels: [{ id: 'minute' }],
    every: 1 / 60,
    deal: (): Slicing => openSlicing({ W: 375, H: 520 }, Math.random),
    look: ({ score, combo, lives, secondsLeft }: Slicing) => ({ score, combo, lives, left: Math.ceil(secondsLeft) }),
    figures: ({ score, sliced, bestCombo, missed, lives, secondsLeft }: Slicing) => ({
      score,
      sliced,
      bestCombo,
      missed,
      lives,
      duration_seconds: SECONDS - Math.ceil(secondsLeft),
      event_count: sliced,
    }),
    step: (round: Slicing, seconds) =>
      safely(() => {
        hook?.step()
        round.size = game.size
        tell(stepSlicing(round, seconds))
      }),
    draw: (stage, round: Slicing) => safely(() => drawSlicing(stage, round, game.isBefore.value)),
    fingers: 2,
    touch: newestFinger({
      start(at) {
        lift()
        swipe(at)
      },
      move: swipe,
      end() {
        lift()
        playTapCue()
      },
      letGo: lift,
    }),
  })

  const hook = offerTestHook(game)
  let errors: number[] = []

  function safely(work: () => void) {
    try {
      work()
    } catch (error) {
      logger.error('[A9][fruit-ninja] runtime error:', error)
      const now = Date.now()
      errors = [...errors.filter((time) => now - time <= ERRORS_MS), now]
      game.notify({ key: 'fruitNinjaPage.recovering', icon: 'warning-filled', ms: ERRORS_MS })
      if (errors.length >= MOST_ERRORS) end(false)
    }
  }

  function end(won: boolean) {
    hook?.end()
    errors = []
    game.end(won ? 'win' : 'lose')
  }

  function swipe(at: StagePoint) {
    tell(swipeTo(game.state, at))
  }
  function lift() {
    liftBlade(game.state)
  }

  function tell(events: SliceEvent[]) {
    const { effects, state } = game
    const say = (key: TextKeys['fruitNinjaPage'], icon: string, n = 0) =>
      game.notify({ key: `fruitNinjaPage.${key}`, icon, values: { n }, ms: 1000 })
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
        if (state.status === 'playing') say('missed', 'warning-filled', MOST_MISSED - state.missed)
      }
    }
    if (state.status !== 'playing') return end(state.status === 'won')
    if (events.some(({ type }) => type === 'bomb')) {
      playErrorCue()
      game.show()
    } else if (events.some(({ type }) => type === 'cut')) playCoinCue()
  }

  return game
}
