/**
 * The clock of a round, in whole seconds. It reads the time instead of counting ticks, so a phone that slept shows the truth.
 *   const clock = useGameClock({ onEnd: lose, restsWhenHidden: true })
 *   clock.start(150)          down from 150; without a limit it only counts up
 */
import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { getCurrentInstance, onBeforeUnmount, ref } from 'vue'

/** 75 seconds are "01:15". */
export const clockText = (seconds: number): string =>
  [Math.floor(seconds / 60), Math.floor(seconds) % 60].map((part) => String(part).padStart(2, '0')).join(':')

interface Options {
  /** Runs once, when the time is up. */
  onEnd?: () => void
  /** The clock stands still while the page is not seen. */
  restsWhenHidden?: boolean
}

export function useGameClock({ onEnd, restsWhenHidden = false }: Options = {}) {
  const elapsed = ref(0)
  const secondsLeft = ref(0)
  let limit = Infinity
  /** Milliseconds before the clock last began to go, and the moment when it did. */
  let before = 0
  let since: number | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let isOn = false
  let isPaused = false
  let isHidden = false

  const played = () => before + (since === undefined ? 0 : Date.now() - since)

  function show() {
    const seconds = Math.min(played() / 1000, limit)
    elapsed.value = Math.floor(seconds)
    secondsLeft.value = limit === Infinity ? 0 : Math.ceil(limit - seconds)
  }

  function tick() {
    clearTimeout(timer)
    show()
    if (since === undefined) return
    if (played() >= limit * 1000) {
      stop()
      return onEnd?.()
    }
    timer = setTimeout(tick, 1000 - (played() % 1000))
  }

  /** Lets the clock go or stand, whichever is right now. */
  function turn() {
    const isGoing = isOn && !isPaused && !isHidden
    if (isGoing === (since !== undefined)) return
    before = played()
    since = isGoing ? Date.now() : undefined
    tick()
  }

  function start(seconds = Infinity) {
    stop()
    limit = seconds
    before = 0
    isPaused = false
    isOn = true
    show()
    turn()
  }

  function pause() {
    isPaused = true
    turn()
  }

  function resume() {
    isPaused = false
    turn()
  }

  /** The figures stay as they are. */
  function stop() {
    isOn = false
    turn()
  }

  /** More time, or less. */
  function add(seconds: number) {
    limit += seconds
    tick()
  }

  onHide(() => {
    isHidden = restsWhenHidden
    turn()
  })
  onShow(() => {
    isHidden = false
    turn()
    tick()
  })
  onUnload(stop)
  if (getCurrentInstance()) onBeforeUnmount(stop)

  return { elapsed, secondsLeft, start, pause, resume, stop, add }
}
