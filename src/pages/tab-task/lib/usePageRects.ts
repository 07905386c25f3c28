import { getCurrentInstance } from 'vue'

export interface Rect {
  left: number
  top: number
  width: number
  height: number
  bottom: number
}

/** Measures elements that stand in the page's own template. Call it in the setup of the page. */
export function usePageRects() {
  const page = getCurrentInstance()?.proxy

  return (...selectors: string[]) =>
    new Promise<(Rect | undefined)[]>((resolve) => {
      const query = uni.createSelectorQuery().in(page)
      selectors.forEach((selector) => query.select(selector).boundingClientRect())
      query.exec((found: (Rect | null)[]) => resolve(found.map((rect) => rect ?? undefined)))
    })
}
