/** Tells the server which cards of the feed a member really sees. */
import { getCurrentInstance, nextTick, watch, type Ref } from 'vue'
import { usePageTimers } from '@/composables/usePageTimers'
import { logCardImpressionAt } from '@/subjects/community/behavior-log'
import type { TopicItem } from '@/subjects/community/topic'

const FIRST_SCREEN = 6
const START_DELAY = 120
const HALF = 0.5

interface Sight {
  intersectionRatio: number
  dataset?: { key?: string }
}

/** The page puts each item into a view of its own with the class "topic-item" and the item's key as `data-key`. */
export function useImpressions(items: Ref<TopicItem[]>) {
  const page = getCurrentInstance()?.proxy
  const { later } = usePageTimers()
  let observer: UniApp.IntersectionObserver | undefined
  let cancelStart = () => {}

  const log = (item: TopicItem | undefined, via: string) =>
    item && logCardImpressionAt(item, items.value.indexOf(item), { via, pinned: item.pinned ? 1 : 0 })

  function observe(): void {
    if (!items.value.length) return
    observer = uni.createIntersectionObserver(page, { thresholds: [HALF], observeAll: true })
    observer.relativeToViewport({ top: -20, bottom: -20 }).observe('.topic-item', (result) => {
      const { intersectionRatio, dataset } = result as unknown as Sight
      if (intersectionRatio >= HALF)
        log(
          items.value.find(({ _key }) => _key === dataset?.key),
          'observer',
        )
    })
  }

  watch(
    () => items.value.map(({ _key }) => _key).join(),
    async () => {
      await nextTick()
      items.value.slice(0, FIRST_SCREEN).forEach((item) => log(item, 'firstscreen'))
      cancelStart()
      observer?.disconnect()
      observer = undefined
      if (typeof uni.createIntersectionObserver === 'function') cancelStart = later(START_DELAY, observe)
    },
  )
}
