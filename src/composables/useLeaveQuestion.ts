/**
 * Asks before a round is given up, whether by the bar, by a button or by the phone's own key; the round rests meanwhile:
 *   return Object.assign(game, useLeaveQuestion(game, textsOf('duckTugPage')))
 * Rounds of `useClockRound` and `useCanvasRound` do so already. What a game does itself on the way out is its `leave`, which comes after.
 * The words are the page's `quitTitle`, `quitContent`, `quitConfirm` and `quitCancel`; `textsOf('gameKit')` has usual ones. With the
 * seconds that were played, nobody is asked in the first minute, when little is lost, except in a mini program and on Android.
 * Nor is whoever `isOut`: they have played to the end, and the round does so without them.
 * A key that puts another board in place of this one asks as well, whoever has moved: `game.replace(moves.value, game.play)`.
 */
import { ref, type Ref } from 'vue'
import { confirmDialog } from '@/utils/dialog'
import { t } from '@/utils/i18n'
// #ifndef MP
import { androidActivity } from '@/utils/android'
// #endif
import type { GamePhase } from './useGameRound'

interface Round {
  phase: Readonly<Ref<GamePhase>>
  pause: () => void
  resume: () => void
}

const LITTLE_LOST = 60

type Question = 'quitTitle' | 'quitContent' | 'quitConfirm' | 'quitCancel'

export function useLeaveQuestion(game: Round, say: (key: Question) => string, elapsed?: Ref<number>, isOut = () => false) {
  const isOpen = () => game.phase.value === 'playing' || game.phase.value === 'paused'

  const asking = ref(false)

  async function mayLeave(): Promise<boolean> {
    if (!isOpen() || isOut()) return true
    // #ifndef MP
    // There, and on Android, a swipe from the edge comes here as well, and is easily a slip of the finger.
    if (elapsed && elapsed.value < LITTLE_LOST && !androidActivity()) return true
    // #endif
    return ask({ title: say('quitTitle'), note: say('quitContent'), yes: say('quitConfirm'), no: say('quitCancel') })
  }

  async function ask(question: Parameters<typeof confirmDialog>[0]): Promise<boolean> {
    asking.value = true
    const wasPlaying = game.phase.value === 'playing'
    game.pause()
    // The last move was under way: there is nothing left to give up, and the member sees how it went.
    if (!isOpen()) {
      asking.value = false
      return false
    }
    const isSure = await confirmDialog(question)
    if (!isSure && wasPlaying) game.resume()
    asking.value = isSure
    return isSure
  }

  /** Whoever has `moved` on this board is asked whether it may go. */
  async function replace(moved: unknown, next: () => unknown): Promise<void> {
    if (isOpen() && moved) {
      const isSure = await ask({ title: t('gameKit.replaceTitle'), yes: t('gameKit.replaceConfirm'), no: t('gameKit.quitCancel') })
      asking.value = false
      // Meanwhile the round may have ended by itself.
      if (!isSure || !isOpen()) return
      game.resume()
    }
    void next()
  }

  return { mayLeave, replace, asking }
}
