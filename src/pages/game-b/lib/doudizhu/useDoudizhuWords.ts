/** What the duck says during a round, which keys lie below the hand, and how the last card tells of it. */
import { computed } from 'vue'
import { turnKeys } from '@/components/game/cards/turn-keys'
import { bestComboOf } from '@/game-kit/rules/doudizhu/combos'
import { bidOptions, sameSide } from '@/game-kit/rules/doudizhu/round'
import { textsOf } from '@/utils/i18n'
import { listBeats } from './moves'
import { bidKeys } from './table'
import type { useDoudizhu } from './useDoudizhu'
import { sayCards, sayCombo } from './words'
import './texts'

const say = textsOf('doudizhuPage')

export function useDoudizhuWords({
  phase,
  run,
  par,
  chosen,
  hint,
  isMine,
  toBeat,
  result,
  progress,
  nextLevel,
}: ReturnType<typeof useDoudizhu>) {
  // True only on the member's own turn with a play to beat that no cards in the hand can top.
  // Whoever leads is not stuck.
  const isStuck = computed(() => isMine.value && !!toBeat.value && !listBeats(run.value.hands[0]!, toBeat.value).length)
  // The first case that fits wins: a round at rest or over, then a hint, the bidding, picked
  // cards, waiting for others, and last the member's own turn. A hint therefore hides what is said
  // of picked cards.
  const speech = computed(() => {
    const { phase: step, ply } = run.value
    if (phase.value !== 'playing') return say(phase.value === 'paused' ? 'statusPaused' : 'statusOver')
    if (hint.value) return hint.value.cards.length ? say('hintLabelFmt', { cards: sayCards(hint.value.cards) }) : say('hintNone')
    if (step === 'bid') return say(!isMine.value ? 'statusBidding' : bidOptions(run.value, 0).canGrab ? 'statusYourGrab' : 'statusYourBid')
    if (chosen.value.length) {
      const combo = bestComboOf(chosen.value)
      return combo ? say('hintSelectedFmt', { combo: sayCombo(combo.type) }) : say('hintSelectedBad')
    }
    if (!isMine.value) return say(sameSide(run.value, 0, run.value.turn) ? 'statusWaitPartner' : 'statusWaitAi')
    if (isStuck.value) return say('statusNeedPass')
    // At ply 0 nothing has been played yet, so the member is told to lead.
    return say(ply ? 'statusYourTurn' : 'statusYouLead')
  })
  const keys = computed(() => (run.value.phase === 'bid' ? bidKeys(run.value) : turnKeys(isMine.value, !toBeat.value, isStuck.value)))

  const ending = computed(() => {
    // These defaults hold as long as there is no result.
    const { result: how = 'lose', won = false } = result.value ?? {}
    const { playCount, winnerSeat } = run.value
    // Only endgames have a par. In a full game, winner seat 0 means the member went out first, and
    // another seat means the partner did. A full game won by seat 2 thus takes its text from
    // resultPartnerMsg.
    const wonWords = par.value ? 'Win' : winnerSeat ? 'Partner' : 'Full'
    const used = say('resultUsedFmt', { n: playCount[0] })
    // Par is mentioned only after a win; when empty, the filter below drops it together with its
    // dot.
    const least = won && par.value ? say('resultParFmt', { n: par.value }) : ''
    return {
      title: say(how === 'exit' ? 'resultExitTitle' : !won ? 'resultLoseTitle' : par.value ? 'resultWinTitle' : 'resultFullTitle'),
      message: [say(`result${won ? wonWords : how === 'exit' ? 'Exit' : 'Lose'}Msg`), [least, used].filter(Boolean).join(' · ')].join(' '),
      lost: !won,
      best: par.value ? (progress.value[run.value.levelId]?.score ?? null) : null,
      onward: nextLevel.value ? undefined : '',
    }
  })

  return { speech, keys, ending }
}
