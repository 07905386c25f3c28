/** Counts down to a moment. It reads the clock each time, so that a phone that slept shows the true rest. */
import { onShow } from '@dcloudio/uni-app'
import { computed, onBeforeUnmount, ref, watch } from 'vue'
import { serverNow, twoDigits } from '@/utils/server-time'

/** The server names its times without the parts of a second: asked at once, it would often say that nothing has changed. */
const UNTIL_SURE_MS = 2000

/** `end` gives the moment in ms since 1970, or nothing; `onEnd` runs once when it is reached, and the server knows it, too. */
export function useCountdown(end: () => number | undefined, onEnd?: () => void) {
  const now = ref(serverNow())
  let timer: ReturnType<typeof setInterval> | undefined
  let ending: ReturnType<typeof setTimeout> | undefined

  const msLeft = computed(() => Math.max(0, (end() ?? 0) - now.value))
  const parts = computed(() => {
    const seconds = Math.ceil(msLeft.value / 1000)
    return {
      days: Math.floor(seconds / 86400),
      hours: twoDigits(Math.floor(seconds / 3600) % 24),
      minutes: twoDigits(Math.floor(seconds / 60) % 60),
      seconds: twoDigits(seconds % 60),
    }
  })

  function stop() {
    clearInterval(timer)
    clearTimeout(ending)
    timer = undefined
  }

  function tick() {
    now.value = serverNow()
    if (msLeft.value > 0) return
    stop()
    if (onEnd) ending = setTimeout(onEnd, UNTIL_SURE_MS)
  }

  function start() {
    stop()
    now.value = serverNow()
    if (msLeft.value > 0) timer = setInterval(tick, 1000)
  }

  watch(end, start, { immediate: true })
  onShow(() => (timer ? tick() : undefined))
  onBeforeUnmount(stop)

  return { msLeft, parts }
}
