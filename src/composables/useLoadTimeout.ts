/**
 * Keeps a page from showing "loading" forever: `onTimeout` turns that state off. Patience begins anew with each answer of the
 * server, so a page may ask for one thing after the other on a slow line.
 */
import { getCurrentInstance, onUnmounted, ref, watch, type Ref } from 'vue'
import { waiting } from '@/utils/request/answers'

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
    waiting.delete(wait)
  }

  function wait(): void {
    clearTimeout(timer)
    timer = setTimeout(() => {
      stop()
      timedOut.value = true
      tell()
    }, timeout)
  }

  function arm(): void {
    if (timer) return
    wait()
    waiting.add(wait)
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
