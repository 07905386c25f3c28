/** A round of mahjong against three computer players: what taps, keys and the clock do to it, and how it is settled. */
import { computed, ref, shallowRef } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useComputerSeats } from '@/composables/useComputerSeats'
import { useFleeting } from '@/composables/useFleeting'
import { useLeaveQuestion } from '@/composables/useLeaveQuestion'
import { playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { textsOf, type TextKey, type TextKeys } from '@/utils/i18n'
import { chooseDiscard } from './computer'
import { LEVELS, levelOf } from './levels'
import {
  answerClaim,
  canWinByDraw,
  createRound,
  discardOwn,
  drawOwn,
  endRound,
  playComputer,
  winByDraw,
  type MahjongResult,
  type MahjongRound,
} from './rules'
import { figuresOf } from './score'
import type { Tile } from './tiles'
import { readReady } from './wins'

/**
 * Each change of the round passes through go, whether it comes from a tap or from a computer
 * player; only the clock goes straight to finish.
 */
export function useMahjongSolo() {
  const game = useClockRound('mahjong_solo', {
    onTimeUp: () => finish('timeout'),
    // Wrapped in a function because figures is a const set further down, and reading it here
    // already would throw.
    onLeave: () => figures(),
    leftAs: 'exit',
    patience: 7000,
  })
  const { phase, elapsed } = game
  const levelId = ref(LEVELS[0]!.id)
  const level = computed(() => levelOf(levelId.value))
  // A shallow ref will do, since each step builds a new round. One is dealt before play so that
  // there is a table to show; phase keeps it from being played.
  const round = shallowRef(createRound(levelId.value))
  /** The tile that the hint advises to throw. */
  const hint = ref<Tile>()
  const notice = useFleeting<{ key: TextKey }>(1800)

  const figures = () => figuresOf(round.value, level.value, elapsed.value)

  const { busy, run: play } = useAction(async () => {
    // The figures are read now, while the old round is still in place. The settling itself is not
    // waited for.
    if (phase.value !== 'over') void game.settle('exit', figures())
    // Taken before the wait, so the round is dealt with the level and limit that were asked for.
    const { id, limit } = level.value
    const options = { mode: 'solo', difficulty: id, player_count: 1, ai_players: 3, wager: 0, player_settlement: false, time_limit: limit }
    // What was played stays on the table until the next round is granted.
    if (await game.start(options, limit)) go(createRound(id))
  })

  /** The next state of the round, if there is one. Where the member is to draw, they do so at once. */
  function go(next?: MahjongRound) {
    // The rules answer a step that can't be done with undefined, and the round then stays as it
    // is.
    if (!next) return
    // After seat 3 throws, the turn is 0 and the member draws here. In all other states drawOwn
    // refuses and next itself is kept, an open claim included. With an empty wall this ends the
    // round as a draw.
    round.value = drawOwn(next) ?? next
    hint.value = undefined
    notice.clear()
    if (round.value.result) finish(round.value.result)
    else if (!round.value.turn) playTapCue()
  }

  function finish(result: MahjongResult) {
    // Changes nothing if a step has already set a result; it matters for the timeout, which no
    // step sets.
    round.value = endRound(round.value, result)
    if (result !== 'draw' && result !== 'timeout') playEndCue(result !== 'lose')
    void game.settle(result, figures())
  }

  useComputerSeats({
    // An open claim has turn 0, so the computer players wait until the member has answered it.
    due: () => (phase.value === 'playing' && round.value.turn > 0 ? round.value : undefined),
    wait: () => level.value.think,
    step: (due) => go(playComputer(due)),
  })

  // The turn needs no check: computer players draw and throw in one step, so the discard phase
  // only ever belongs to the member.
  const isMine = computed(() => phase.value === 'playing' && round.value.phase === 'discard')
  const isClaim = computed(() => phase.value === 'playing' && round.value.phase === 'claim')
  // A claim is opened only when the tile completes the hand, so it needs no second look.
  const canWin = computed(() => isClaim.value || (isMine.value && canWinByDraw(round.value)))

  function refuse(key: TextKeys['mahjongSoloPage']) {
    notice.show({ key: `mahjongSoloPage.${key}` })
    playErrorCue()
  }

  function discard(tile: Tile) {
    // A tile that is not in the hand gives no next round and is passed over silently.
    if (isMine.value) go(discardOwn(round.value, tile))
    else refuse(isClaim.value ? 'claimFirst' : 'notYourTurn')
  }

  function win() {
    if (canWin.value) go(isClaim.value ? answerClaim(round.value, true) : winByDraw(round.value))
    else refuse(isMine.value ? 'statusDiscard' : 'notYourTurn')
  }

  function showHint() {
    if (!isMine.value) return refuse('notYourTurn')
    notice.clear()
    // With a winning hand no tile is advised, as throwing one would break it up. At 0 mistakes
    // Math.random is never called.
    if (!canWin.value) hint.value = chooseDiscard(round.value.hands[0]!, 0, Math.random)
    playTapCue()
  }

  return {
    ...game,
    ...useLeaveQuestion(game, textsOf('gameKit'), elapsed),
    busy,
    levelId,
    level,
    round,
    hint,
    notice: notice.shown,
    result: computed(() => (round.value.result ? { score: figures().score } : undefined)),
    isMine,
    isClaim,
    canWin,
    /** What the hand waits for, and the discard that gets it there. */
    ready: computed(() => (phase.value === 'playing' ? readReady(round.value.hands[0]!) : { waits: [] })),
    play,
    discard,
    win,
    // The turn goes to the seat after the thrower: if seat 1 threw, seat 2 plays on; if seat 3
    // did, the member draws at once.
    pass: () => go(answerClaim(round.value, false)),
    showHint,
    changeLevel: game.backToSetup,
  }
}
