/** A round of the number merge: what swipes do to it, and what is heard, said and sent. */
import { useClockGame } from '@/composables/useClockGame'
import type { Way } from '@/composables/useSwipe'
import { playCoinCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { t } from '@/utils/i18n'
import { mergePresetOf } from './levels'
import { applyMergeMove, computeMergeResult, createMergeState, findMergeHint } from './rules'
import { layTiles, slideTiles } from './tiles'

function deal(levelId: string) {
  const state = createMergeState(levelId)
  return { ...state, tiles: layTiles(state.board) }
}

export function useNumberMerge() {
  const game = useClockGame('number_merge', {
    levelOf: mergePresetOf,
    deal,
    opening: ({ size, target, timeLimit }) => ({ board_size: size, target, time_limit: timeLimit }),
    findHint: findMergeHint,
    noHint: 'numberMergePage.noWay',
    figures: ({ target }, { maxTile, moves, score }) => ({ target, max_tile: maxTile, moves, event_count: moves, score }),
    resultOf: (state, played) => computeMergeResult({ state, ...played }),
    hintMs: 2800,
    noticeMs: 1700,
  })
  const { phase, state, aids, turn, end, say } = game

  function swipe(way: Way) {
    if (phase.value !== 'playing') return
    game.dropHint()
    const move = applyMergeMove(state.value, way)
    const values = { way: t(`numberMergePage.${way}`), n: move.mergedTiles, gain: move.scoreGain }
    if (!move.moved) {
      playErrorCue()
      return say({ key: 'numberMergePage.refused', values })
    }
    turn({ ...move.state, tiles: slideTiles(state.value.tiles, move) })
    if (move.won || move.lost) return end(move.won ? 'win' : 'blocked')
    if (move.scoreGain) playCoinCue()
    else playTapCue()
    say({ key: `numberMergePage.${move.scoreGain ? 'merged' : 'moved'}`, values })
  }

  function undo() {
    if (game.undo()) say({ key: 'gameKit.undone', values: { n: aids.undos } })
  }

  return { ...game, swipe, undo }
}
