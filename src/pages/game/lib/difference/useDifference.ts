/**
 * Rounds of looking for differences in two pictures. Only a win is settled: a round that was lost, begun again or left for another
 * picture stays open on the server, and the next one goes on with it.
 */
import { computed, ref, shallowRef } from 'vue'
import { type TextKey, type TextKeys } from '@/utils/i18n'
import { useAction } from '@/composables/useAction'
import { useClockRound } from '@/composables/useClockRound'
import { useFleeting } from '@/composables/useFleeting'
import type { Point } from '@/composables/usePointer'
import { loadIpIcons } from '@/game-kit/icons'
import { playCoinCue, playEndCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { DIFFERENCE_LEVELS } from './levels'
import { hintDifference, isAllFound, layDifferences, tapDifference, timeBonus, type DifferenceRound } from './rules'

/**
 * Keeps one round and the clock beside it. Taps and hints both build a new round and hand it to
 * turn, which decides whether play goes on, is won or is lost.
 */
export function useDifference() {
  // Rounds start with a limit of Infinity, so there is nothing to do when time is up.
  const clock = useClockRound('spot_diff', { onTimeUp: () => {} })
  const { phase, elapsed } = clock
  /** The last picture that is open, and those that were solved, for as long as the page is there. */
  const opened = ref(3)
  const solved = ref<number[]>([])
  const selected = ref(1)
  // Stands in until the first start, so that the page has a round to read.
  const round = shallowRef(layDifferences(DIFFERENCE_LEVELS[0]!, Math.random))
  const hasWon = computed(() => isAllFound(round.value))
  const notice = useFleeting<{ key: TextKey }>(1600)
  const miss = useFleeting<Point>(500)
  const say = (key: TextKeys['differencePage']) => notice.show({ key: `differencePage.${key}` })

  function choose(id: number) {
    if (id > opened.value) return say('locked')
    selected.value = id
    playTapCue()
  }

  // Ids count from 1, the list from 0. The icons are loaded before the clock starts, so waiting
  // for them costs the player no time.
  const { busy, run: begin } = useAction(async (id: number) => {
    const next = layDifferences(DIFFERENCE_LEVELS[id - 1]!, Math.random)
    await loadIpIcons([...next.upper, ...next.lower])
    // When the start fails, the old round and the selected picture stay as they were.
    if (!(await clock.start({}, Infinity))) return
    selected.value = id
    round.value = next
    notice.clear()
    miss.clear()
    playTapCue()
  })

  /** Ends a round that is not settled. */
  function stop(then: 'setup' | 'over') {
    clock.pause()
    phase.value = then
    notice.clear()
  }

  function turn(next: DifferenceRound) {
    round.value = next
    // Comes before the look at the lives, and reads the round that was set one line above.
    if (hasWon.value) return win()
    if (next.lives) return
    stop('over')
    playEndCue(false)
  }

  function win() {
    // Read once, so that the bonus and the reported duration agree. A win after 120 seconds adds 3
    // * (300 - 120) = 540.
    const seconds = elapsed.value
    round.value = { ...round.value, score: round.value.score + timeBonus(seconds) }
    const { id } = round.value.level
    // Winning picture 3 opens 4, while winning picture 1 leaves 3 as the last open one.
    opened.value = Math.max(opened.value, id + 1)
    solved.value = [...solved.value, id]
    notice.clear()
    void clock.settle('win', { score: round.value.score, duration_seconds: seconds, event_count: round.value.found.length })
    playEndCue(true)
  }

  function tap(point: Point) {
    if (phase.value !== 'playing') return
    const last = round.value
    const next = tapDifference(last, point)
    // tapDifference hands back the very same object for a place already found, so a copy made
    // there would break this test.
    if (next === last) return say('foundAlready')
    const isMiss = next.lives < last.lives
    if (isMiss) miss.show(point)
    say(isMiss ? 'missed' : 'found')
    if (isMiss) playErrorCue()
    else playCoinCue()
    turn(next)
  }

  function hint() {
    if (phase.value !== 'playing') return
    if (!round.value.hints) return notice.show({ key: 'gameKit.noHints' })
    say('hinted')
    playCoinCue()
    // A hint counts as a find, so the last one can win the round.
    turn(hintDifference(round.value))
  }

  // The clock comes first, so that the keys below replace its own.
  return {
    ...clock,
    // It only counts up.
    secondsLeft: undefined,
    limit: undefined,
    opened,
    solved,
    selected,
    round,
    result: round,
    hasWon,
    notice: notice.shown,
    miss: miss.shown,
    reward: computed(() => (hasWon.value ? clock.reward.value : { reward: null })),
    busy,
    choose,
    play: () => begin(selected.value),
    // After the last picture this begins the last one again.
    next: () => begin(Math.min(selected.value + 1, DIFFERENCE_LEVELS.length)),
    changeLevel: () => stop('setup'),
    tap,
    hint,
  }
}
