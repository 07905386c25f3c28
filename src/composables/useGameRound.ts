/**
 * A round of a game, from the start button to the eggs that it earned:
 *   const { phase, starting, start, settle, reward, sendAgain } = useGameRound('link_game')
 *   if (await start({ difficulty })) deal()                  refused: the member has been told why, and nothing changes
 *   settle('win', { score, moves })                          the phase is 'over' now; only the first call counts
 *   <GameResultModal :visible="phase === 'over'" v-bind="reward" @send-again="sendAgain" @restart="…" />
 */
import { onHide, onUnload } from '@dcloudio/uni-app'
import { computed, getCurrentInstance, onBeforeUnmount, ref } from 'vue'
import type { GamePlaySession, GameSettlement } from '@/api/modules/game'
import { namesEggs, settledEggs } from '@/game-kit/settled'
import { isGameSoundOn, openGameAudio, restGameAudio } from '@/game-kit/sound'
import { numberIn } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { refusalOr } from '@/utils/request/errors'
import { within } from '@/utils/within'
import { useAction } from './useAction'
import { handleGameStartError, useGameSession } from './useGameSession'
import { isFinal, sendRound, sendUnsentRounds } from './useUnsentRounds'

export type GamePhase = 'setup' | 'playing' | 'paused' | 'over'
/** Eggs are a member's only when the server has said so. Some settle a round and name no sum. */
export type RewardState = 'sending' | 'credited' | 'settled' | 'failed'
type Figures = Record<string, unknown>

/** Rounds that were broken off: they earn nothing and show no result. */
const BROKEN_OFF = ['cancelled', 'restart', 'exit']
/** A new round waits so long for the last one to be settled. */
const SETTLING_MS = 7000
/** What is heard as a game is left may ring out. Notes that are cut off would sound in the next game. */
const RING_OUT_MS = 1000

export interface RoundOptions {
  /** Gives the figures of a round that is left unfinished, for games that settle it as cancelled. */
  onLeave?: () => Figures
  /** Ends a round that is decided while its last move is still seen: whoever leaves by then has played it to the end. */
  conclude?: () => void
  /** Lays out a round that was granted: whoever watches the phase never sees it begin with what the last one left. */
  onBegin?: () => void
  /** Replaces that word. */
  leftAs?: string
  /** So many milliseconds a start may take, and a settlement before another try is offered; without it as many as any request. */
  patience?: number
  /** Nobody waits for the server before the first move. A round that it refuses is played all the same, and earns nothing. */
  playsAnyway?: boolean
  /** Such a round was refused while it is played. */
  onRefused?: () => void
  /** A round that begins without a tap found no connection. No dialog tells of it: the page says so itself, and tries again. From the last card, somebody tapped. */
  onOffline?: () => void
}

export function useGameRound(
  gameType: string,
  { onLeave, conclude, onBegin, leftAs = 'cancelled', patience, playsAnyway, onRefused, onOffline }: RoundOptions = {},
) {
  const session = useGameSession()
  const phase = ref<GamePhase>('setup')
  const expected = ref(0)
  const state = ref<RewardState>('sending')
  const settlement = ref<GameSettlement>()
  /** Why the server will never settle the last round. */
  const refusal = ref('')
  let settling: Promise<unknown> = Promise.resolve()
  /** The start of a round that is played already. */
  let opening: Promise<unknown> | undefined
  /** Counts what was sent: a late answer must not stand on the card of a later round. */
  let sent = 0
  let isGone = false
  /** Unknown where nobody counts them. */
  let touches: number | undefined

  /** A round is given up here only to begin the next: until that is granted, the board stays on screen. */
  const isStartingAgain = ref(false)

  const isOpen = () => phase.value === 'playing' || phase.value === 'paused'
  function begin() {
    if (touches) touches = 0
    state.value = 'sending'
    onBegin?.()
    phase.value = 'playing'
  }

  const { busy: starting, run: open } = useAction(async (options: Figures = {}, unplayed?: () => Figures) => {
    // Opening it takes a moment, which the first move should not lose.
    if (isGameSoundOn()) openGameAudio()
    await within(SETTLING_MS, (state.value === 'failed' && !refusal.value ? sendAgain() : settling).then(sendUnsentRounds))
    if (isGone) return undefined
    if (playsAnyway) {
      const sendNumber = ++sent
      opening = session.startSession(gameType, options).catch(() => {
        if (sendNumber === sent && isOpen()) onRefused?.()
      })
      begin()
      return {} as Partial<GamePlaySession>
    }
    try {
      const answer = await session.startSession(gameType, options, patience)
      if (!session.sessionId.value) throw new Error(t('gameRound.noSession'))
      if (isGone) {
        // What was paid for waits for the member to come back. Else only games that settle a round left unfinished settle this one.
        if (numberIn(answer, 'entry_cost', 'entryCost')) session.keepForLater()
        else if (onLeave) void send(() => session.finishSession({ ...options, result: leftAs, ...unplayed?.(), score: 0, event_count: 0 }))
        return undefined
      }
      sent++
      begin()
      return answer
    } catch (error) {
      const { isOffline, isTimeout } = error as { isOffline?: boolean; isTimeout?: boolean }
      if (onOffline && phase.value === 'setup' && (isOffline || isTimeout)) onOffline()
      else if (!isGone) handleGameStartError(error)
      return undefined
    }
  })

  /** `unplayed` gives the figures of a round that is granted only when the page has gone. */
  async function start(options?: Figures, unplayed?: () => Figures) {
    const answer = await open(options, unplayed)
    isStartingAgain.value = false
    return answer
  }

  /**
   * Answers what the server gave, or nothing when that got lost. `preview` is what the card shows until then.
   * Where the server has another word for the result, the figures name it.
   */
  function settle(
    result: string,
    figures: Figures & { score: number; result?: string },
    preview = session.previewReward(figures.score, figures.result ?? result, figures),
  ): Promise<GameSettlement | undefined> {
    if (!isOpen()) return Promise.resolve(undefined)
    isStartingAgain.value = BROKEN_OFF.includes(result)
    phase.value = isStartingAgain.value ? 'setup' : 'over'
    expected.value = touches === 0 ? 0 : preview
    const report = { result, ...figures, ...(touches !== undefined && { touch_count: touches }) }
    const finish = () => session.finishSession(report)
    return send(() => (opening ? opening.then(() => (session.sessionId.value ? finish() : { reward_points: 0 })) : finish()))
  }

  /** From a round that is over, or was given up, back to where difficulties are offered. */
  function backToSetup() {
    isStartingAgain.value = false
    if (phase.value === 'over') phase.value = 'setup'
  }

  /** Repeats the last settlement as it was; the server pays it once. */
  const sendAgain = () => send(() => sendRound(session.getLastSettlement()!))

  function send(request: () => Promise<GameSettlement>): Promise<GameSettlement | undefined> {
    const sendNumber = ++sent
    state.value = 'sending'
    settlement.value = undefined
    refusal.value = ''
    const answer = request().then(
      // Without a word the round is settled as well.
      (answer = {} as GameSettlement) => {
        if (sendNumber === sent) [settlement.value, state.value] = [answer, namesEggs(answer) ? 'credited' : 'settled']
        return answer
      },
      (error) => {
        logger.error('提交分数失败:', error)
        if (sendNumber !== sent) return undefined
        state.value = 'failed'
        if (isFinal(error)) refusal.value = refusalOr(error, t('gameRound.refused'))
        return undefined
      },
    )
    settling = answer
    if (patience) setTimeout(() => sendNumber === sent && state.value === 'sending' && (state.value = 'failed'), patience)
    return answer
  }

  function leave() {
    if (isGone) return
    isGone = true
    if (isOpen()) conclude?.()
    // Nobody waits for the answer. A mini program tells of the way back only here.
    if (onLeave && isOpen()) void settle(leftAs, { score: 0, ...onLeave() })
    setTimeout(restGameAudio, RING_OUT_MS)
  }
  onHide(restGameAudio)
  onUnload(leave)
  if (getCurrentInstance()) onBeforeUnmount(leave)
  // #ifdef H5
  // The browser closes a page for good, or loads it anew, without a word to the framework.
  const close = ({ persisted }: PageTransitionEvent) => void (!persisted && isOpen() && conclude?.())
  window.addEventListener('pagehide', close)
  if (getCurrentInstance()) onBeforeUnmount(() => window.removeEventListener('pagehide', close))
  // #endif

  return {
    phase,
    /** No round has begun: difficulty and start are offered. */
    isBefore: computed(() => phase.value === 'setup' && !isStartingAgain.value),
    starting,
    start,
    settle,
    /** Somebody touches the page: a round without any touch brings no eggs. `touched(0)` says that touches will be told. */
    touched: (count = 1) => void (touches = (touches ?? 0) + count),
    sendAgain,
    backToSetup,
    /** For the result card: the eggs that the server gave, or those to be expected while it has named none. */
    reward: computed(() => ({
      reward: namesEggs(settlement.value) ? settledEggs(settlement.value) : expected.value,
      rewardState: state.value,
      ...(refusal.value && { refusal: refusal.value }),
      ...(settlement.value?.reward_limit && { rewardLimit: settlement.value.reward_limit }),
      ...(settlement.value?.beat_percent && { beaten: settlement.value.beat_percent }),
    })),
    /** The server's whole answer, for games that show more of it. */
    settlement,
    previewReward: session.previewReward,
    /** A hint costs all eggs of the round. */
    hintsTakeAll: computed(() => !!session.rewardRule.value.hints_take_all),
  }
}
