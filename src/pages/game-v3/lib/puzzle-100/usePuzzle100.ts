/** A round of the hundred levels: the choice of a level, what taps, hints and the clock do to it, and what is heard, said and sent. */
import { computed, ref, shallowRef } from 'vue'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import { playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { t, type TextKeys } from '@/utils/i18n'
import { clampLevel, puzzle100BuildLevel } from './create'
import { PUZZLE_100_GAME_TYPE, PUZZLE_100_LEVEL_COUNT, puzzle100Difficulty } from './levels'
import { isUnlocked, keepProgress, puzzle100RecordWin, readProgress } from './progress'
import {
  puzzle100ChooseOption,
  puzzle100FindHint,
  puzzle100NewRound,
  puzzle100PressCell,
  puzzle100Score,
  type Outcome,
  type Puzzle100Hint,
} from './rules'
import type { Words } from './state'

/**
 * Why a round ended by play. Leaving and restarting have words of their own and never become a
 * result.
 */
type Reason = 'solved' | 'mistakes' | 'moves' | 'timeout'

export function usePuzzle100() {
  // Both callbacks run later, when the values that end and figures read have been set up.
  const clock = useClockRound(PUZZLE_100_GAME_TYPE, { onTimeUp: () => end('timeout'), onLeave: () => figures('unload') })
  const { phase, secondsLeft } = clock
  const progress = shallowRef(readProgress())
  const selected = ref(progress.value.maxUnlocked)
  // Replaced as a whole by each move, never changed inside, so a shallow ref is enough to update
  // level and worth.
  const round = shallowRef(puzzle100NewRound(selected.value))
  const level = computed(() => puzzle100BuildLevel(round.value.levelNumber))
  const difficulty = computed(() => puzzle100Difficulty(level.value.difficultyId))
  const hintsLeft = ref(0)
  const result = shallowRef<ReturnType<typeof puzzle100Score> & { reason: Reason }>()
  const hint = useFleeting<Puzzle100Hint>(4200)
  const notice = useFleeting<Words>(2200)

  /** The band whose levels are shown; one that is still closed can be looked at. */
  const band = ref(puzzle100BuildLevel(selected.value).difficultyId)
  const levelId = computed({
    get: () => band.value,
    set(id) {
      band.value = id
      const { startLevel, endLevel } = puzzle100Difficulty(id)
      // Goes to the highest open level of the band: with 30 open, a band that ends at 25 gives 25.
      // A closed band leaves the choice alone.
      if (isUnlocked(progress.value, startLevel)) selected.value = Math.min(endLevel, progress.value.maxUnlocked)
    },
  })
  function pick(levelNumber: number) {
    if (busy.value) return
    if (!isUnlocked(progress.value, levelNumber)) return refuse('closed', { n: progress.value.maxUnlocked })
    selected.value = levelNumber
    notice.clear()
    playTapCue()
  }

  // Starts a round of the wanted level, or of the highest open one if that is closed. The new
  // round is set only once the clock has granted it, so a refusal leaves the old round and its
  // result in place.
  const { busy, run: start } = useAction(async (wantedLevel: number) => {
    // Must come first: the figures of the broken-off round are read from the refs that are
    // replaced below.
    giveUp('restart', 'restart')
    const number = isUnlocked(progress.value, wantedLevel) ? wantedLevel : progress.value.maxUnlocked
    const next = puzzle100BuildLevel(number)
    const { time, hints } = puzzle100Difficulty(next.difficultyId)
    const isGranted = await clock.start({ ...describe(next), time_limit: time }, time, () => ({ reason: 'unload' }))
    if (!isGranted) return
    round.value = puzzle100NewRound(number)
    show(number)
    hintsLeft.value = hints
    result.value = undefined
    hint.clear()
    say(next.mechanism ? 'beginLights' : 'begin')
    playTapCue()
  })
  // Sets the level and its band together, so the list shown contains the chosen level.
  function show(levelNumber: number) {
    selected.value = levelNumber
    band.value = puzzle100BuildLevel(levelNumber).difficultyId
  }

  const say = (name: TextKeys['puzzle100Page'], values?: Words['values']) => notice.show({ key: `puzzle100Page.${name}`, values })
  function refuse(name: TextKeys['puzzle100Page'], values?: Words['values']) {
    say(name, values)
    playErrorCue()
  }

  // The one way for a choice or a press to reach the round. An ignored move leaves even the hint
  // standing.
  function take({ round: next, event }: Outcome) {
    if (event.type === 'ignored') return
    // Stored before end is called, because the score and the figures are worked out from this ref.
    round.value = next
    hint.clear()
    if (event.type === 'win') return end('solved')
    if (event.type === 'fail') return end(level.value.mechanism ? 'moves' : 'mistakes')
    // Tells how many mistakes are left: 3 allowed and 1 made gives 2.
    if (event.type === 'wrong') return refuse('wrong', { n: difficulty.value.maxMistakes - next.wrongCount })
    say('toggled')
    playTapCue()
  }
  const canAct = () => phase.value === 'playing' && !busy.value

  function showHint() {
    // While a hint is to be seen, another tap costs nothing.
    if (!canAct() || hint.shown.value) return
    if (!hintsLeft.value) return say('noHints')
    const found = puzzle100FindHint(round.value)
    if (!found) return say('noHint')
    // Counted only when there is something to show, so a search without result is free.
    hintsLeft.value--
    notice.clear()
    hint.show(found)
    playTapCue()
  }

  // Worked out from what is left, so hintsLeft has to be set anew together with the round.
  const hintsUsed = () => difficulty.value.hints - hintsLeft.value
  const worth = computed(() => {
    const { levelNumber, wrongCount, mechanismMoves } = round.value
    // Nine presses where five are enough make 4 extra. Fewer presses than the minimum count as
    // none, and a question has no presses at all.
    const extraMoves = Math.max(0, mechanismMoves.length - (level.value.mechanism?.minimumMoves ?? 0))
    return puzzle100Score({ levelNumber, timeLeft: secondsLeft.value, hintsUsed: hintsUsed(), wrongCount, extraMoves })
  })

  const describe = ({ id, levelNumber, difficultyId, kind }: typeof level.value) => ({
    difficulty: difficultyId,
    level_index: levelNumber - 1,
    level_number: levelNumber,
    level_id: id,
    level_kind: kind,
    total_levels: PUZZLE_100_LEVEL_COUNT,
  })
  // Reads the round as it is at the call, so it has to run before the round or the hints are
  // replaced. A round that ends at once still lasts 1 second.
  function figures(reason: string) {
    const { wrongCount, mechanismMoves } = round.value
    return {
      ...describe(level.value),
      score: worth.value.score,
      reason,
      puzzle_title: t(level.value.title.key),
      hints_used: hintsUsed(),
      failure_count: wrongCount,
      mechanism_moves: mechanismMoves.length,
      event_count: level.value.mechanism ? mechanismMoves.length : wrongCount + 1,
      duration_seconds: Math.max(1, difficulty.value.time - secondsLeft.value),
    }
  }

  function end(reason: Reason) {
    const hasWon = reason === 'solved'
    const { levelNumber } = round.value
    // A copy of the worth at this moment, kept apart from the clock and the round, which go on to
    // change.
    result.value = { ...worth.value, reason }
    hint.clear()
    notice.clear()
    if (hasWon) {
      progress.value = puzzle100RecordWin(progress.value, levelNumber, worth.value.stars)
      // Moves the choice on to the level just opened, or keeps a higher one already chosen. After
      // level 100 it stays at 100.
      show(Math.max(selected.value, clampLevel(levelNumber + 1)))
      keepProgress(progress.value)
    }
    void clock.settle(hasWon ? 'win' : 'lose', figures(reason))
    playEndCue(hasWon)
  }

  // Sends nothing before a round or after its end, so a finished round is not settled a second
  // time.
  function giveUp(word: 'restart' | 'cancelled', reason: string) {
    if (phase.value === 'playing' || phase.value === 'paused') void clock.settle(word, figures(reason))
  }

  function resume() {
    hint.clear()
    // Asked before the clock goes on, since the phase is no longer paused afterwards.
    if (phase.value === 'paused') say('resumed')
    clock.resume()
  }

  // The clock is spread first, so that the resume below takes the place of the clock's own.
  return {
    ...clock,
    resume,
    busy,
    progress,
    selected,
    levelId,
    round,
    level,
    difficulty,
    hintsLeft,
    worth,
    result,
    hint: hint.shown,
    notice: notice.shown,
    pick,
    /** On the cards of a round it is the same level once more. */
    play: () => start(phase.value === 'setup' ? selected.value : round.value.levelNumber),
    // After a loss the next level may still be closed; start then falls back to the highest open
    // one.
    next: () => start(clampLevel(round.value.levelNumber + 1)),
    changeLevel: clock.backToSetup,
    leave: () => giveUp('cancelled', 'exit'),
    /** Many people tap twice: the answer that was just wrong is not counted again. */
    choose: (optionId: string) =>
      canAct() && optionId !== round.value.selectedOptionId && take(puzzle100ChooseOption(round.value, optionId)),
    // Unlike an answer, the same light pressed twice is a real move and counts both times.
    press: (index: number) => canAct() && take(puzzle100PressCell(round.value, index)),
    showHint,
  }
}
