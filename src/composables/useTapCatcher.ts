/**
 * The ground of a dialog stays a moment longer than the dialog. Who taps twice would otherwise hit what lay beneath it:
 *   const catchesTaps = useTapCatcher(() => props.visible, close)
 * Whoever goes back calls `close` instead, and stays on the page.
 */
import { computed, inject, onBeforeUnmount, provide, ref, watch, type ComputedRef, type Ref } from 'vue'
import { sheets } from '@/utils/sheets'
import { holdRows } from './useJustChanged'

const SECOND_TAP_MS = 350

const COVERS = 'covers'
/** For the page: whether a dialog lies over it. The phone draws maps and films above everything, so they make way meanwhile. */
export function useCovers(): ComputedRef<boolean> {
  const covers = ref(0)
  provide(COVERS, covers)
  return computed(() => covers.value > 0)
}
/** For what lies over it. */
export function cover(isOpen: () => boolean): void {
  const covers = inject<Ref<number>>(COVERS, ref(0))
  let covered = 0
  const tell = (open: boolean) => {
    covers.value += Number(open) - covered
    covered = Number(open)
  }
  watch(isOpen, tell, { immediate: true })
  onBeforeUnmount(() => tell(false))
}

const IN_FRONT = 'inFront'
/** For the page: what lies open in it, or opens there unseen, isn't closed by going back from the pages above. */
export const tellInFront = (isInFront: Ref<boolean>) => provide(IN_FRONT, isInFront)

function closeByKey(isOpen: () => boolean, close: () => unknown): void {
  const isInFront = inject<Ref<boolean>>(IN_FRONT, ref(true))
  watch(
    () => isOpen() && isInFront.value,
    (isOnTop) => void (isOnTop ? sheets.add(close) : sheets.delete(close)),
    { immediate: true, flush: 'sync' },
  )
  onBeforeUnmount(() => sheets.delete(close))
}

export function useTapCatcher(isOpen: () => boolean, close?: () => unknown): ComputedRef<boolean> {
  if (close) closeByKey(isOpen, close)
  holdRows(isOpen)
  // #ifdef APP-PLUS
  cover(isOpen)
  // #endif
  const hasJustClosed = ref(false)
  let closings = 0
  watch(isOpen, (open) => {
    const closing = ++closings
    hasJustClosed.value = !open
    if (!open) setTimeout(() => void (closing === closings && (hasJustClosed.value = false)), SECOND_TAP_MS)
  })
  return computed(() => isOpen() || hasJustClosed.value)
}
