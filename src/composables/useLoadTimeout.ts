/** Keeps a page from showing "loading" forever: `onTimeout` turns that state off. */
import { getCurrentInstance, onUnmounted, ref, watch, type Ref } from 'vue'

export function useLoadTimeout({ timeout = 6000, onTimeout }: { timeout?: number; onTimeout?: () => void } = {}) {
  const timedOut = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined

  function tell(): void {
    try {
      onTimeout?.()
    } catch {
      /* the watchdog goes on */
    }
  }

  function stop(): void {
    clearTimeout(timer)
    timer = undefined
  }

  function arm(): void {
    timer ??= setTimeout(() => {
      timer = undefined
      timedOut.value = true
      tell()
    }, timeout)
  }

  function clear(): void {
    stop()
    timedOut.value = false
  }

  function retry(): void {
    clear()
    tell()
    arm()
  }

  if (getCurrentInstance()) onUnmounted(stop)
  return { arm, clear, retry, timedOut }
}

/** For a page that keeps its own state: after six seconds of "loading", or of being busy, whoever waits may try again; a late answer still counts. */
export function endLoading<State extends string | boolean>(state: Ref<State>, failed: NoInfer<State>): void {
  const { arm, clear } = useLoadTimeout({ onTimeout: () => (state.value = failed) })
  const look = () => {
    clear()
    if (state.value === 'loading' || state.value === true) arm()
  }
  watch(state, look, { immediate: true, flush: 'sync' })
}
