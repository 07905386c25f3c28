/** A game of duck werewolf: the ducks speak one by one, then the member speaks and votes, until a side has won. */
import { computed, ref } from 'vue'
import { useAction } from '@/composables/useAction'
import { useFleeting } from '@/composables/useFleeting'
import { useGameClock } from '@/composables/useGameClock'
import { useGameRound } from '@/composables/useGameRound'
import { useLeaveQuestion } from '@/composables/useLeaveQuestion'
import { usePageTimers } from '@/composables/usePageTimers'
import { loadIpIcons } from '@/game-kit/icons'
import { playEndCue, playTapCue } from '@/game-kit/sound'
import { textsOf, type TextKey } from '@/utils/i18n'
import {
  WEREWOLF_MAX_ROUNDS,
  WEREWOLF_SEATS,
  werewolfCreateGame,
  werewolfNextRound,
  werewolfResolveVote,
  werewolfSpeak,
  werewolfSummary,
} from './rules'
import { actorOf, PLAYER } from './table'
import './texts'

/** From one duck's words to the next. */
const SPEECH_MS = 780
/** The member reads who they are. */
const ROLE_MS = 3500

export function useDuckWerewolf() {
  // The callback runs on leaving, not here, so it may use figures and the state declared further
  // down.
  const round = useGameRound('duck_werewolf', { onLeave: () => figures('cancelled'), patience: 7000 })
  const { phase } = round
  const clock = useGameClock({ restsWhenHidden: true })
  const { every } = usePageTimers()
  const levelId = ref('normal')
  // A game exists before the first start, so what reads the state needs no check for a missing
  // one.
  const state = ref(werewolfCreateGame())
  /** The server's number of the game. */
  let sessionNo = ''
  /** How much of what was said this round can be read. */
  const heard = ref(0)
  // Turns true one interval after the last duck has begun, so its words stay a while before the
  // member may answer.
  const isHeard = ref(false)
  const target = ref('')
  const notice = useFleeting<{ key: TextKey }>(1800)

  // Stops the running speech timer; does nothing until there is one.
  let rest = () => {}
  function listen() {
    // Stops the old timer first, so two never run side by side and speeches do not come at double
    // speed.
    rest()
    rest = every(SPEECH_MS, hearNext)
  }
  // One step of the speeches. Five statements appear at 0, 780, 1560, 2340 and 3120 ms, and at
  // 3900 ms the round counts as heard and the timer stops.
  function hearNext() {
    if (heard.value < state.value.round_statements.length) return heard.value++
    isHeard.value = true
    rest()
  }
  function beginRound() {
    ;[heard.value, isHeard.value, target.value] = [0, false, '']
    // The timer starts before the first duck is heard by hand, so that step can already stop it if
    // nobody has spoken.
    listen()
    hearNext()
  }

  // Reads the state as it is now, so it must be called before a new game replaces it. The
  // difficulty comes from the game and not from levelId, which may already hold the choice for the
  // next one. The measured time counts, and the estimate from the summary steps in when that is 0.
  function figures(exit_reason: string) {
    const { score, event_count, result, rounds, player_role, winner, end_reason, ...more } = werewolfSummary(state.value)
    return {
      score,
      event_count,
      result,
      rounds,
      player_role,
      winner,
      end_reason,
      duration_seconds: clock.elapsed.value || more.duration_seconds,
      difficulty: state.value.difficulty,
      correct_reads: more.player_correct_reads,
      survival_rounds: more.player_survival_rounds,
      exit_reason,
      idempotency_key: `duck_werewolf:${sessionNo || 'local'}`,
      wager: 0,
      player_settlement: false,
      cash_settlement: false,
    }
  }

  const { busy, run: play } = useAction(async () => {
    // The figures are taken at this moment, while the old game is still in place; sending them
    // does not hold up the new one.
    void round.settle('restart', figures('restart'))
    rest()
    // Read once before the wait, so a change of level in the meantime cannot make the server and
    // the game differ.
    const difficulty = levelId.value
    const options = { difficulty, actor_count: WEREWOLF_SEATS, max_rounds: WEREWOLF_MAX_ROUNDS, wager: 0, player_settlement: false }
    const session = await round.start({ mode: 'solo', ...options })
    // Without a session the old state stays and no clock or speech starts.
    if (!session) return
    sessionNo = session.session_no ?? ''
    // The remainder keeps the seed within 32 bits, so the rules take it without wrapping.
    state.value = werewolfCreateGame({ seed: Date.now() % 2147483647, difficulty })
    notice.show({ key: `duckWerewolfPage.${actorOf(state.value, PLAYER)!.role === 'good' ? 'youAreGood' : 'youAreImpostor'}` }, ROLE_MS)
    // The face of whoever is voted out, and that of the wolf.
    void loadIpIcons(['dizzy', 'wolf'])
    clock.start()
    beginRound()
    playTapCue()
  })

  // This is the phase of the page, playing or paused. The phase inside the state is the rules' own
  // and says whose turn it is.
  const isOn = () => phase.value === 'playing'

  function speak(optionId: string) {
    // The rules create all speeches at once and wait for the member from the start of the round,
    // so holding them back until the ducks were heard is up to this check.
    if (!isOn() || !isHeard.value) return
    werewolfSpeak(state.value, optionId)
    // Takes in the member's own statement, which has just been added, without waiting for a tick.
    heard.value = state.value.round_statements.length
    notice.clear()
    playTapCue()
  }

  const isVoting = computed(() => state.value.phase === 'vote')
  const isPlayerIn = computed(() => actorOf(state.value, PLAYER)!.alive)

  function pick(id: string) {
    // The rules would throw on such a target at the vote, so it is turned away here.
    const isChoice = id !== PLAYER && state.value.alive_ids.includes(id)
    if (!isOn() || !isVoting.value || !isPlayerIn.value || !isChoice) return
    target.value = id
    notice.clear()
    playTapCue()
  }

  function vote() {
    if (!isOn() || !isVoting.value) return
    // Asked before the rules are called, as they throw on an empty target while the member is
    // alive.
    if (isPlayerIn.value && !target.value) return notice.show({ key: 'duckWerewolfPage.pickFirst' })
    werewolfResolveVote(state.value, target.value)
    ;[heard.value, isHeard.value] = [state.value.round_statements.length, true]
    // A member who is out may vote before all ducks were heard. The rest is then shown at once,
    // and the timer must not go on.
    rest()
    notice.clear()
    playTapCue()
    if (!state.value.over) return
    clock.stop()
    // Taken once, after the clock has stopped, so the sound and the settlement rest on the same
    // result.
    const sent = figures('completed')
    playEndCue(sent.result === 'win')
    void round.settle(sent.result, sent)
  }

  function goOn() {
    // The rules leave "speech" standing just between a counted vote and the next round, so this
    // cannot skip a vote.
    if (!isOn() || state.value.phase !== 'speech') return
    werewolfNextRound(state.value)
    beginRound()
    playTapCue()
  }

  // What was heard is kept, so the speeches go on from the same duck.
  function pause() {
    if (!isOn()) return
    phase.value = 'paused'
    clock.pause()
    rest()
  }
  function resume() {
    if (phase.value !== 'paused') return
    phase.value = 'playing'
    clock.resume()
    // When all were heard there is nothing to wait for. Otherwise the next duck follows after a
    // whole interval, however much of the last one had passed.
    if (!isHeard.value) listen()
  }

  // Names listed later replace equal ones from the two spreads, so their place in this list
  // matters.
  return {
    ...round,
    ...useLeaveQuestion({ phase, pause, resume }, textsOf('duckWerewolfPage')),
    busy,
    levelId,
    state,
    heard,
    isHeard,
    isVoting,
    isPlayerIn,
    target,
    result: computed(() => ({ score: state.value.score })),
    notice: notice.shown,
    play,
    speak,
    pick,
    vote,
    goOn,
    pause,
    resume,
    changeLevel: round.backToSetup,
  }
}
