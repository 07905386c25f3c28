/** A dice race against the computer: whose turn it is, how the tokens fly, what is said of it, and what is sent. */
import { computed, ref, shallowRef, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import { usePageTimers } from '@/composables/usePageTimers'
import { playEndCue, playTapCue } from '@/game-kit/sound'
import { type TextKey, t } from '@/utils/i18n'
import {
  flyingChessApplyRoll,
  flyingChessComputerRoll,
  flyingChessCreate,
  flyingChessFindHint,
  flyingChessRollDie,
  flyingChessTimeUp,
} from './rules'
import { sayDetail } from './say'
import { FLYING_CHESS_DIFFICULTIES, FLYING_CHESS_TRACK_LENGTH, flyingChessLevelOf } from './track'

const HINT_MS = 2600
/** A token flies from cell to cell, and rests a moment where something happens to it. */
const STEP_MS = 90
const EVENT_MS = 380

export function useFlyingChess() {
  const round = useClockRound('flying_chess', { onTimeUp: timeUp, onLeave: () => figures(), onBegin: reset, leftAs: 'restart' })
  const { phase } = round
  const { later } = usePageTimers()
  const levelId = ref('easy')
  const level = computed(() => flyingChessLevelOf(levelId.value))
  const playerCount = ref(4)
  const race = shallowRef(flyingChessCreate({ difficulty: 'easy' }))
  const hints = ref(0)
  const isLate = ref(false)
  /** Where the tokens are shown while one of them flies. */
  const flight = shallowRef<number[]>()
  let stopFlight = () => {}
  const hint = useFleeting<ReturnType<typeof flyingChessFindHint>>(HINT_MS)
  const notice = useFleeting<{ key: TextKey; values?: Record<string, string> }>(1400)

  const current = computed(() => race.value.players[race.value.currentPlayerIndex]!)
  const me = computed(() => race.value.players[0]!)
  const isWon = computed(() => race.value.winnerId === me.value.id)

  function reset() {
    race.value = flyingChessCreate({ playerCount: playerCount.value, difficulty: levelId.value })
    hints.value = level.value.hints
    isLate.value = false
    land()
    hint.clear()
    notice.clear()
  }
  watch([levelId, playerCount], reset)
  /** For whoever comes with a choice in the address. */
  function choose(id: string | undefined, players: string | undefined) {
    if (FLYING_CHESS_DIFFICULTIES.some((one) => one.id === id)) levelId.value = id!
    if (['2', '3', '4'].includes(players ?? '')) playerCount.value = Number(players)
  }

  function figures() {
    const { log, status } = race.value
    return {
      // Whoever leaves while the last token still flies has won or lost, not given up.
      ...(status === 'finished' && { result: isWon.value ? 'win' : 'lose' }),
      score: me.value.score,
      duration_seconds: round.elapsed.value,
      event_count: log.length,
      moves: log.flatMap((entry) =>
        entry.type === 'move'
          ? {
              player_id: entry.playerId,
              from: entry.from,
              roll: entry.roll,
              to: entry.to,
              event: entry.effect?.type ?? '',
              score_gain: entry.scoreGain,
            }
          : [],
      ),
      player_count: playerCount.value,
      difficulty: levelId.value,
      rank: me.value.rank || playerCount.value,
      track_length: FLYING_CHESS_TRACK_LENGTH,
    }
  }

  const { busy, run: play } = useAction(async () => {
    if (phase.value === 'playing' || phase.value === 'paused') void round.settle('restart', figures())
    const { id, time } = level.value
    const options = { difficulty: id, player_count: playerCount.value, time_limit: time, track_length: FLYING_CHESS_TRACK_LENGTH }
    const isGranted = await round.start(options, time)
    // A finished race stays under its card until the next one is granted.
    if (isGranted) playTapCue()
    else if (phase.value === 'setup') reset()
  })

  // ── turns ──
  const isMine = computed(() => phase.value === 'playing' && !busy.value && current.value.isHuman && !flight.value)
  let callOff = () => {}
  // Once a token has arrived, the race is over or the next one throws. While the round rests, nobody does.
  watch([phase, race, flight], () => {
    callOff()
    if (phase.value !== 'playing' || flight.value) return
    if (race.value.status === 'finished') return end()
    if (!current.value.isHuman) callOff = later(level.value.delay, () => go(flyingChessComputerRoll(current.value, levelId.value)))
  })

  function roll() {
    if (isMine.value) go(flyingChessRollDie())
    else if (phase.value === 'playing') notice.show({ key: 'flyingChessPage.wait' })
  }

  function go(value: number) {
    const { players, currentPlayerIndex: seat } = race.value
    const { state, move } = flyingChessApplyRoll(race.value, value)
    if (!move) return
    const places = players.map(({ position }) => position)
    const stops = Array.from({ length: move.landing - move.from }, (_, i) =>
      places.map((at, one) => (one === seat ? move.from + i + 1 : at)),
    )
    const isPassed = state.log.slice(race.value.log.length).some(({ type, playerId }) => type === 'skip' && playerId === me.value.id)
    flight.value = places
    race.value = state
    hint.clear()
    notice.clear()
    if (isPassed) notice.show({ key: 'flyingChessPage.passed' })
    playTapCue()
    fly(stops, move.effect ? EVENT_MS : STEP_MS)
  }

  function fly([next, ...rest]: number[][], pause: number) {
    if (next) flight.value = next
    stopFlight = later(rest.length ? STEP_MS : pause, () => (rest.length ? fly(rest, pause) : arrive()))
  }
  /** What happens on the cell is said for a moment, unless the member reads something about themselves. */
  function arrive() {
    land()
    const move = race.value.lastMove
    if (move?.type !== 'move' || !move.effect || phase.value !== 'playing' || notice.shown.value) return
    const values = { event: t(move.effect.label), detail: sayDetail(move.eventDetail!) }
    notice.show({ key: `flyingChessPage.${move.blocked ? 'blocked' : 'landed'}`, values })
  }
  function land() {
    stopFlight()
    flight.value = undefined
  }

  /** Marks the next cell ahead on which something happens. Who taps twice pays once. */
  function showHint() {
    if (phase.value !== 'playing' || hint.shown.value) return
    if (!hints.value) return notice.show({ key: 'flyingChessPage.noHints' })
    if (!isMine.value) return notice.show({ key: 'flyingChessPage.wait' })
    const found = flyingChessFindHint(race.value)
    if (!found) return notice.show({ key: 'flyingChessPage.noEvent' })
    hints.value--
    notice.clear()
    hint.show(found)
    playTapCue()
  }

  // ── the end ──
  function timeUp() {
    isLate.value = race.value.status === 'playing'
    land()
    race.value = flyingChessTimeUp(race.value)
    end()
  }

  function end() {
    hint.clear()
    notice.clear()
    void round.settle(isWon.value ? 'win' : 'lose', figures())
    playEndCue(isWon.value)
  }

  function changeLevel() {
    round.backToSetup()
    reset()
  }

  return {
    ...round,
    busy,
    levelId,
    level,
    playerCount,
    race,
    hints,
    isLate,
    isWon,
    current,
    me,
    /** Where each token is to be seen. */
    places: computed(() => flight.value ?? race.value.players.map(({ position }) => position)),
    isFlying: computed(() => !!flight.value),
    isMine,
    isThinking: computed(() => phase.value === 'playing' && !current.value.isHuman && !flight.value),
    /** The eggs that a victory would bring now, and at the end those that the round brings. */
    ifWon: computed(() =>
      phase.value === 'over' ? round.reward.value.reward : round.previewReward(me.value.score + (isWon.value ? 0 : 320), 'win'),
    ),
    result: computed(() => ({ score: me.value.score })),
    hint: hint.shown,
    notice: notice.shown,
    choose,
    play,
    roll,
    showHint,
    changeLevel,
  }
}
