/** Brings the products to the top of the page, right below its head, also when there are too few to fill it. */
import { nextTick, ref } from 'vue'
import { callPlatform } from '@/utils/platform'

const USUAL_CARD_HEIGHT = 300
const GAP = 16
const HEAD_HEIGHT_RPX = 88
const LAYOUT_MS = 160
const ANCHOR = '#searchResultAnchor'

interface Box {
  top: number
  height: number
}

const measure = (selector: string) =>
  new Promise<Box | undefined>((resolve) => {
    uni
      .createSelectorQuery()
      .select(selector)
      .boundingClientRect((box) => resolve(box as Box | undefined))
      .exec()
  })

export function useResultsScroll(later: (delay: number, step: () => unknown) => unknown) {
  const reservedHeight = ref(0)

  async function scroll(): Promise<void> {
    try {
      const [anchor, content] = await Promise.all([measure(ANCHOR), measure('.content-scroll')])
      await callPlatform('pageScrollTo', { scrollTop: Math.max(0, Math.round(anchor!.top - content!.top)) })
    } catch {
      await callPlatform('pageScrollTo', { selector: ANCHOR }).catch(() => {})
    }
  }

  async function scrollToResults(): Promise<void> {
    const card = await measure('.browse-card')
    const rows = 2 * (Math.round(card?.height ?? 0) || USUAL_CARD_HEIGHT) + GAP
    // On a high screen two rows do not reach down to its foot.
    reservedHeight.value = Math.max(rows, uni.getWindowInfo().windowHeight - uni.upx2px(HEAD_HEIGHT_RPX))
    await nextTick()
    later(LAYOUT_MS, scroll)
  }

  return { reservedHeight, scrollToResults }
}
