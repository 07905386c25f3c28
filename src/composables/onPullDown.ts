import { onPullDownRefresh } from '@dcloudio/uni-app'

/** Reads a page anew when the member pulls it down; `definePage` allows the pull. Call it in the page's setup. */
export function onPullDown(read: () => unknown): void {
  onPullDownRefresh(async () => {
    try {
      await read()
    } finally {
      uni.stopPullDownRefresh()
    }
  })
}
