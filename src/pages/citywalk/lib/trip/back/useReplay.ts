/** Plays a trip: its clock, what is said at each moment, and what a walked one counts for. */
import { computed, ref, watch } from 'vue'
import { usePageTimers } from '@/composables/usePageTimers'
import { textsOf } from '@/utils/i18n'
import { clockAt, serverNow } from '@/utils/server-time'
import { readPlan } from '../package'
import { useTripRecord } from '../way/useTripRecord'
import { frameAt, progressAt, replayOf } from './replay'
import { reportWalk } from './report-walk'
import './texts-replay'

export const sayOfReplay = textsOf('tripReplay')
const say = sayOfReplay

const TICK_MS = 50
const SETTLED_MS = 120
const WALKED = 2

/**
 * One decimal below 10 km, none from there on: 1234 m is 1.2 km, 12345 m is 12 km.
 */
export const sayLength = (metres: number): string =>
  metres < 1000
    ? say('metres', { metres: String(Math.round(metres)) })
    : say('kilometres', { km: (metres / 1000).toFixed(metres < 10_000 ? 1 : 0) })

/**
 * Padded, so that month 3 becomes 03 and the parts keep a fixed width within the track id.
 */
function today(): string {
  const { year, month, day } = clockAt(serverNow())
  return [year, month, day].map((part) => String(part).padStart(2, '0')).join('')
}

export function useReplay() {
  const { planId, refusal, record, state, open } = useTripRecord(readPlan, {
    gone: () => say('gone'),
    refused: () => say('failed'),
    title: (trip) => (trip ? say('shareTitle', { title: trip.plan.title }) : say('plainTitle')),
  })
  const plan = computed(() => record.value?.plan)

  const replay = computed(() => replayOf(record.value?.days))
  const time = ref(0)
  const speed = ref(1)
  const isPlaying = ref(false)
  // Undefined without stops, because a frame needs at least one to stand at. Whatever reads it has
  // to allow for that.
  const frame = computed(() => (replay.value.stops.length ? frameAt(replay.value, time.value) : undefined))
  const isDone = computed(() => frame.value?.phase === 'done')

  const { every, later } = usePageTimers()
  // Both do nothing at first, so pausing is possible before a clock or a delayed start exists.
  let stopClock = () => {}
  let callOffStart = () => {}
  // Also calls off a start that is still waiting; otherwise a replay paused right after loading
  // would begin by itself.
  function pause() {
    callOffStart()
    stopClock()
    isPlaying.value = false
  }
  function play() {
    if (!frame.value) return
    // Stops the clock that may be running, as two at once would double the pace.
    pause()
    // After the end, playing means from the beginning; after a pause, time is kept and goes on.
    if (isDone.value) time.value = 0
    isPlaying.value = true
    stopClock = every(TICK_MS, () => {
      // Speed stretches the step, not the timer: at speed 2 each tick adds 100 ms of the replay. A
      // change of speed thus works from the next tick.
      time.value += TICK_MS * speed.value
      if (isDone.value) end()
    })
  }
  function restart() {
    time.value = 0
    play()
  }

  // Stays set while this composable lives, so watching the replay again doesn't count the walk
  // twice.
  let isReported = false
  function end() {
    pause()
    if (isReported) return
    // Set before the plan is looked at, so the first end settles the matter even where nothing is
    // reported.
    isReported = true
    const { metres } = replay.value
    // Whoever only looks at a plan has not walked it.
    if (metres && plan.value?.status === WALKED) void reportWalk(metres, `citywalk-${planId.value}-${today()}`)
  }
  // Read anew when the page comes back, the same trip goes on where it was.
  watch(
    () => JSON.stringify(replay.value.stops),
    () => {
      // Ends the old clock and any waiting start before time goes back to zero. The text of the
      // stops is compared, so an equal trip in a new object doesn't get here.
      pause()
      time.value = 0
      if (frame.value) callOffStart = later(SETTLED_MS, play)
    },
  )

  const no = computed(() => (frame.value?.index ?? 0) + 1)
  // The name may be an empty string, which has to fall back to the number as well.
  const nameOf = (index: number) => replay.value.stops[index]?.name || say('stop', { no: index + 1 })
  // The phases are themselves keys of the texts.
  const status = computed(() => say(frame.value?.phase ?? 'ready', { no: no.value }))
  const note = computed(() => {
    const { phase, walked = 0, arrived: n = 0, index = 0 } = frame.value ?? {}
    const { stops, legs, metres } = replay.value
    if (phase === 'done') return say('doneNote', { n: stops.length, far: sayLength(metres) })
    // While moving, the index is that of the stop ahead, so the leg under way is one before it:
    // towards stop 1 it is leg 0.
    if (phase === 'moving') return say('movingNote', { leg: sayLength(legs[index - 1]!), far: sayLength(walked) })
    return say('standNote', { n, all: stops.length, far: sayLength(walked) })
  })
  const progress = computed(() => (frame.value ? progressAt(replay.value, frame.value) : 0))
  // Done is asked before time, which isn't zero at the end either and would otherwise offer to go
  // on.
  const action = computed(() => (isPlaying.value ? 'pause' : isDone.value ? 'again' : time.value ? 'goOn' : 'play'))

  return {
    planId,
    refusal,
    state,
    open,
    plan,
    replay,
    frame,
    speed,
    isPlaying,
    play,
    pause,
    restart,
    no,
    nameOf,
    status,
    note,
    progress,
    action,
  }
}
