/** The bar that names the sections of a long page: a tap goes there, and it follows as one scrolls. */
import type { onPageScroll } from '@dcloudio/uni-app'
import { nextTick, ref } from 'vue'
import { usePageTimers } from './usePageTimers'

/** In px: how high the bar is, and how near to it a section counts as reached. */
const BAR = 52
const NEAR = 8
const SETTLING_MS = 180
const AT_ONCE_MS = 40

interface Box {
  top: number
}

/**
 * Sections are elements whose id is "section-" and their name:
 *   useSections(() => names, onPageScroll)
 * A mini program tells of scrolling only a page whose own file asks for it, and so the page hands over that hook.
 */
export function useSections(names: () => string[], onScroll: typeof onPageScroll) {
  const current = ref('')
  let anchors: { name: string; top: number }[] = []
  const { later } = usePageTimers()
  let cancel = () => {}

  function schedule(delay: number): void {
    cancel()
    cancel = later(delay, read)
  }

  function read(): void {
    const sections = names()
    if (!sections.length) return
    const query = uni.createSelectorQuery()
    sections.forEach((name) => query.select(`#section-${name}`).boundingClientRect())
    query.selectViewport().scrollOffset(() => {})
    query.exec((found: (Box | null)[]) => {
      const { scrollTop = 0, scrollHeight = Infinity } = (found.at(-1) ?? {}) as { scrollTop?: number; scrollHeight?: number }
      const { windowHeight, windowTop = 0, windowBottom = 0 } = uni.getWindowInfo()
      // The last section may be too short to come up to the bar: it is reached where the page ends.
      const end = Math.max(NEAR + 1, scrollHeight - windowHeight - windowTop - windowBottom)
      anchors = sections.flatMap((name, index) => (found[index] ? [{ name, top: Math.min(scrollTop + found[index].top - BAR, end) }] : []))
      follow(scrollTop)
    })
  }

  function follow(scrollTop: number): void {
    if (!anchors.length) return schedule(AT_ONCE_MS)
    current.value = (anchors.filter(({ top }) => top <= scrollTop + NEAR).at(-1) ?? anchors[0]!).name
  }
  onScroll(({ scrollTop }) => {
    follow(scrollTop)
    // What loads by itself, such as ways to a place, has moved the sections below it.
    if (anchors.length) schedule(SETTLING_MS)
  })

  /** Below the bar, which would cover what a plain scroll brings to the top. */
  function scrollTo(selector: string, duration = 300): void {
    const query = uni.createSelectorQuery()
    query.select(selector).boundingClientRect()
    query.selectViewport().scrollOffset(() => {})
    query.exec(([box, view]: [Box | null, { scrollTop?: number } | null]) => {
      if (box) void uni.pageScrollTo({ scrollTop: (view?.scrollTop ?? 0) + box.top - BAR + 1, duration, fail: () => {} })
    })
  }
  const goTo = (name: string) => scrollTo(`#section-${name}`)

  /** After what the page shows has changed. */
  const measure = () => void nextTick(() => schedule(SETTLING_MS))

  return { current, goTo, scrollTo, measure }
}
