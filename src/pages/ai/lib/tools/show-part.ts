import { nextTick } from 'vue'

/** Brings a part of the page into view once it is drawn, such as `#result`. */
export const showPart = (selector: string): void => void nextTick(() => void uni.pageScrollTo({ selector, duration: 200, fail: () => {} }))
