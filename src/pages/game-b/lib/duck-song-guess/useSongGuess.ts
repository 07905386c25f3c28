/** A round of guessing: the melody that is played, what answers and the clock do, and what the server is told. */
import { computed, ref, shallowRef, watch } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import { usePageTimers } from '@/composables/usePageTimers'
import { isGameSoundOn, playEndCue } from '@/game-kit/sound'
import { type TextKey } from '@/utils/i18n'
import { midiToHz, openVoices } from '../beat/voices'
import { keepBestSongs, readBestSongScore } from './best'
import { SONG_GUESS_DIFFICULTIES } from './melodies'
import { answerSongQuestion, createSongGuess, hasWonSongs, noteAt, SONG_GUESS, type SongGuess } from './rules'

const TICK_MS = 50
/** So long the right answer is seen. */
const FEEDBACK_MS = 720
/** After a hitch the melody goes on where it was. */
const LONGEST_GAP = 0.25

const nothingAtStake = { wager: 0, player_settlement: false }

export function useSongGuess() {
  const clock = useClockRound('duck_song_guess', {
    patience: 7000,
    // The right answer to the last question is still seen.
    onTimeUp: () => void (feedback.value || end()),
    onLeave: () => figures('cancelled'),
    conclude: () => void (round.answered < SONG_GUESS.questions || end()),
  })
  const { phase, secondsLeft } = clock
  const { later, every } = usePageTimers()
  const voice = openVoices(1)
  let callOffNext = () => {}

  const levelId = ref<string>('standard')
  const level = computed(() => SONG_GUESS_DIFFICULTIES.find(({ id }) => id === levelId.value)!)
  let round: SongGuess = createSongGuess(level.value, 1)
  const question = shallowRef(round.questions[0]!)
  const feedback = shallowRef<{ picked: string; isRight: boolean }>()
  const live = ref({ score: 0, combo: 0, no: 1 })
  const result = shallowRef<ReturnType<typeof figures>>()
  const best = ref(readBestSongScore())
  const notice = useFleeting<{ key: TextKey; values: Record<string, string | number> }>(1500)

  // ── the melody ──
  /** The note that sounds, or -1. */
  const note = ref(-1)
  /** The phone can't make tones: the bars must be read. */
  const isMute = ref(false)
  const isSilent = ref(!isGameSoundOn())
  let [played, last] = [0, 0]

  function ring(pitch: number, seconds: number, late = 0) {
    if (!isGameSoundOn()) return
    const ms = 1000 * Math.max(0.08, Math.min(0.65, seconds))
    isMute.value = !voice.ring([{ hz: midiToHz(pitch), ms, volume: 0.16, after: Math.max(0, TICK_MS - 1000 * late) }])
  }

  /** Each note is heard one tick after its time, so that none comes early or late against the others. */
  function sound() {
    const { notes } = question.value
    const { index, since } = noteAt(notes, played)
    if (index >= 0 && index !== note.value) ring(notes[index]!.pitch, notes[index]!.dur, since)
    note.value = index
  }

  function replay() {
    if (phase.value !== 'playing' || feedback.value) return
    voice.hush()
    ;[played, last, note.value] = [0, Date.now(), -1]
    sound()
  }

  let ticked = 0
  every(TICK_MS, () => {
    const passed = ticked && (Date.now() - ticked) / 1000
    ticked = phase.value === 'playing' ? Date.now() : 0
    // After a hitch the clock, too, goes on where it was.
    if (ticked && passed > LONGEST_GAP) clock.addTime(passed - LONGEST_GAP)
    isSilent.value = !isGameSoundOn()
    if (phase.value !== 'playing' || feedback.value || note.value < 0) return
    const now = Date.now()
    played += Math.min(LONGEST_GAP, (now - last) / 1000)
    last = now
    sound()
  })
  watch(phase, (now, before) => {
    if (now !== 'playing') voice.hush()
    else if (before === 'paused') {
      last = Date.now()
      const { notes } = question.value
      if (notes[note.value]) ring(notes[note.value]!.pitch, notes[note.value]!.dur)
    }
  })

  // ── the round ──
  const count = (no = live.value.no) => void (live.value = { score: round.score, combo: round.combo, no })

  function ask() {
    const next = round.questions[round.answered]
    if (!next || !secondsLeft.value) return end()
    question.value = next
    feedback.value = undefined
    count(round.answered + 1)
    // While the round rests, the melody waits for the member.
    ;[played, last, note.value] = [0, Date.now(), -1]
    if (phase.value === 'playing') sound()
    else note.value = 0
  }

  function figures(exit_reason: string) {
    const { score, answered, correct, maxCombo, difficulty } = round
    return {
      score,
      // A second that has begun counts.
      duration_seconds: Math.min(SONG_GUESS.seconds, SONG_GUESS.seconds - secondsLeft.value + 1),
      event_count: correct,
      result: hasWonSongs(round) ? 'win' : 'lose',
      difficulty_id: difficulty.id,
      answered_count: answered,
      correct_count: correct,
      wrong_count: answered - correct,
      max_combo: maxCombo,
      exit_reason,
      ...nothingAtStake,
      cash_settlement: false,
    }
  }

  function end() {
    const summary = (result.value = figures(round.answered < SONG_GUESS.questions ? 'timeout' : 'completed'))
    best.value = keepBestSongs(round)
    notice.clear()
    // Nobody hears it who has left the page for a moment.
    if (phase.value === 'playing') playEndCue(summary.result === 'win')
    void clock.settle(summary.result, summary)
  }

  const { busy, run: play } = useAction(async () => {
    callOffNext()
    if (phase.value === 'playing' || phase.value === 'paused') void clock.settle('restart', figures('restart'))
    const difficulty = level.value
    const options = {
      mode: 'solo',
      time_limit: SONG_GUESS.seconds,
      question_count: SONG_GUESS.questions,
      difficulty: difficulty.id,
      ...nothingAtStake,
    }
    const next = createSongGuess(difficulty, Date.now() % 2147483647)
    if (!(await clock.start(options, SONG_GUESS.seconds, () => ({ exit_reason: 'cancelled' })))) return
    round = next
    ticked = 0
    result.value = undefined
    notice.clear()
    ask()
  })

  function answer(picked: string) {
    if (phase.value !== 'playing' || feedback.value) return
    const points = answerSongQuestion(round, picked)
    feedback.value = { picked, isRight: points > 0 }
    note.value = -1
    voice.hush()
    ring(points ? 79 : 50, points ? 0.18 : 0.24)
    count()
    notice.clear()
    if (points)
      notice.show({ key: `duckSongGuessPage.${round.combo > 1 ? 'toastCombo' : 'toastRight'}`, values: { n: points, combo: round.combo } })
    callOffNext = later(FEEDBACK_MS, ask)
  }

  return {
    ...clock,
    levelId,
    level,
    question,
    feedback,
    note,
    /** The key of what is said when nothing can be heard. */
    silence: computed(() => (isSilent.value ? 'soundOff' : isMute.value ? 'noSound' : '')),
    live,
    result,
    best,
    notice: notice.shown,
    busy,
    play,
    replay,
    answer,
    changeLevel() {
      clock.backToSetup()
      feedback.value = undefined
    },
  }
}
