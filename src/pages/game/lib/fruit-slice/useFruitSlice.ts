/** A minute at the fruit stall: what a tap cuts, and what is heard, seen and settled. */
import { useCanvasRound, type StagePoint } from '@/composables/useCanvasRound'
import { canvasField } from '@/game-kit/canvas/field'
import { FRUITS } from '@/game-kit/canvas/fruits'
import { playCoinCue, playTapCue } from '@/game-kit/sound'
import { type TextKeys } from '@/utils/i18n'
import { drawSlice, FIELD } from './draw'
import { middleOf, openSlice, SECONDS, stepSlice, tapSlice, type SliceRound } from './rules'

/** From here on a row is spoken of. */
const LONG_ROW = 3

export function useFruitSlice() {
  const field = canvasField(FIELD.width, FIELD.height, { isBefore: () => game.isBefore.value, panel: 380 })

  const game = useCanvasRound('fruit_ninja', {
    levels: [{ id: 'minute' }],
    every: 1 / 60,
    deal: () => openSlice(Math.random),
    look: ({ score, combo, lives, secondsLeft }: SliceRound) => ({ score, combo, lives, left: Math.ceil(secondsLeft) }),
    figures: ({ score, sliced, bestCombo, bombs, lives, secondsLeft }: SliceRound) => ({
      score,
      sliced,
      bestCombo,
      bombs,
      lives,
      duration_seconds: SECONDS - Math.ceil(secondsLeft),
      event_count: sliced,
    }),
    step(round: SliceRound, seconds) {
      stepSlice(round, seconds)
      if (round.isOver) game.end('finished', !!round.sliced)
    },
    draw: (stage, round: SliceRound) => drawSlice(stage, field, round, game.isBefore.value),
    fingers: 3,
    touch: { start: cut },
  })

  function cut(at: StagePoint) {
    const { effects, state, size } = game
    const done = tapSlice(state, field.at(at))
    if (!done) return
    const { thing, points } = done
    const { x, y } = field.spot(size, middleOf(thing))
    const say = (key: TextKeys['fruitSlicePage'], icon: string, ms: number) =>
      game.notify({ key: `fruitSlicePage.${key}`, icon, ms, values: { n: state.combo } })
    if (thing.kind === undefined) {
      effects.sparks(x, y, { colour: '#FF9D33', count: 18, speed: 190, size: 6 })
      effects.shake()
      say('bombToast', 'fire-filled', 900)
      game.show()
      if (state.isOver) game.end('finished', false)
      else playTapCue()
      return
    }
    effects.sparks(x, y, { colour: FRUITS[thing.kind]!.juice, count: 12, speed: 130, size: 5 })
    effects.words(x, y - 16, `+${points}`)
    if (state.combo >= LONG_ROW) say('comboPopup', 'star-filled', 900)
    playCoinCue()
  }

  return game
}
