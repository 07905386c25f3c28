/** Rounds of memory cards: a level, the clock, and what is heard and sent. */
import { computed, ref } from 'vue'
import { useAction } from '@/composables/useAction'
import { useGameClock } from '@/composables/useGameClock'
import { useGameRound } from '@/composables/useGameRound'
import { useLeaveQuestion } from '@/composables/useLeaveQuestion'
import { usePageTimers } from '@/composables/usePageTimers'
import { loadIpIcons } from '@/game-kit/icons'
import { CARD_BACK_ICON, CARD_RANK_ICONS, CARD_SUIT_ICONS } from '@/game-kit/rules/cards'
import { playCoinCue, playErrorCue, playTapCue, playWinCue } from '@/game-kit/sound'
import { textsOf } from '@/utils/i18n'
import { flipLevelAfter, flipLevelOf } from './levels'
import { bonusOf, closePair, dealCards, hideCards, isWon, takeHint, turnCard, type FlipGame } from './rules'

/** For so long a pair is seen, then it stays or turns back. */
const SEEN_MS = { equal: 500, different: 1000 }
const HINT_MS = 1500

export function useFlipping() {
  const { phase, start, settle, reward, sendAgain } = useGameRound('card_flip', { conclude: () => isOpen() && close() })
  const clock = useGameClock({ restsWhenHidden: true })
  const { later } = usePageTimers()
  const levelId = ref('easy')
  const level = computed(() => flipLevelOf(levelId.value))
  /** A round that is left for another level stays open, and goes on with that one. */
  const isBefore = ref(true)
  const game = ref<FlipGame>(dealCards(0, Math.random))
  const deals = ref(0)

  /** What is still to come in this deal must not touch the next one. */
  let pending: (() => void)[] = []
  function dropPending() {
    pending.forEach((callOff) => callOff())
    pending = []
  }

  const { busy, run: play } = useAction(async (id: string = levelId.value) => {
    await loadIpIcons([CARD_BACK_ICON, ...Object.values(CARD_SUIT_ICONS), ...Object.values(CARD_RANK_ICONS)])
    if (!(await start())) return
    dropPending()
    levelId.value = id
    game.value = dealCards(flipLevelOf(id).pairs, Math.random)
    deals.value++
    isBefore.value = false
    clock.start()
  })

  function choose() {
    clock.stop()
    dropPending()
    game.value = dealCards(0, Math.random)
    isBefore.value = true
  }

  const isOpen = () => phase.value === 'playing' && !isBefore.value

  function tap(index: number) {
    const turned = isOpen() && turnCard(game.value, index)
    if (!turned) return
    playTapCue()
    if (turned === 'turned') return
    pending.push(later(SEEN_MS[turned], () => close() || (turned === 'equal' && playCoinCue())))
  }

  /** Answers whether that was the last pair. */
  function close(): boolean {
    closePair(game.value)
    const hasWon = isWon(game.value)
    if (hasWon) win()
    return hasWon
  }

  function hint() {
    const shown = isOpen() && takeHint(game.value)
    if (!shown) return playErrorCue()
    playTapCue()
    pending.push(later(HINT_MS, () => hideCards(game.value, shown)))
  }

  function win() {
    clock.stop()
    const { elapsed } = clock
    game.value.score += bonusOf(game.value, elapsed.value)
    playWinCue()
    void settle('win', { score: game.value.score, duration_seconds: elapsed.value, event_count: game.value.flips })
  }

  return {
    /** A level that is being chosen gives up nothing. */
    ...useLeaveQuestion({ ...clock, phase: computed(() => (isBefore.value ? 'setup' : phase.value)) }, textsOf('gameKit'), clock.elapsed),
    phase,
    busy,
    levelId,
    level,
    isBefore,
    game,
    result: game,
    deals,
    elapsed: clock.elapsed,
    reward,
    play: () => play(),
    next: () => play(flipLevelAfter(levelId.value).id),
    choose,
    tap,
    hint,
    sendAgain,
  }
}
