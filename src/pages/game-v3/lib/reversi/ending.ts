/** How a game of reversi went, in one sentence. */
import { isGivenUp, levelName, resigned } from '@/components/game/board/ending'
import type { BoardGame } from '@/composables/useBoardGame'
import { countOf, type ReversiPosition } from '@/game-kit/rules/reversi'
import { t, type TextKeys } from '@/utils/i18n'

/**
 * The order of the checks matters: an online outcome comes before the local result, and lateness
 * before a draw, so a late draw still reads as time running out.
 */
export function reversiEnding({ online, ended, mode, levelId, position, mySide }: BoardGame<ReversiPosition>): string {
  const { cells } = position.value
  const counts = { black: countOf(cells, 1), white: countOf(cells, 2) }
  // The fields of more come last and can replace n, which otherwise is black's count. That also
  // serves a draw, where both counts are equal.
  const say = (key: TextKeys['reversiPage'], more = {}) => t(`reversiPage.${key}`, { ...counts, n: counts.black, ...more })

  if (online.outcome.value) {
    const { mine } = online.outcome.value
    const side = say(mySide.value === 1 ? 'black' : 'white')
    // Giving up is asked about first, because the next test takes any outcome that leaves the
    // board without a winner.
    if (isGivenUp(online)) return resigned(online, side)
    if (position.value.winner === undefined) return say('closed', { moves: position.value.moves.length })
    return say(({ draw: 'onlineDraw', win: 'onlineWon', lose: 'onlineLost' } as const)[mine], { side })
  }
  const { result, isLate } = ended.value ?? {}
  if (isLate) return say('late')
  if (result === 'draw') return say('draw')
  // Between friends a win belongs to black, player 1. For player 2 the n is replaced by white's
  // count, since the default would show black's.
  if (mode.value === 'friend') return say('friendWon', result === 'win' ? { player: 1 } : { player: 2, n: counts.white })
  return say(result === 'win' ? 'won' : 'lost', { level: levelName(levelId.value) })
}
