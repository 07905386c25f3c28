/** Ways through the pages. */

/** To the page below, or home when the page was opened alone. */
export function goBack(): void {
  const goHome = () => uni.switchTab({ url: '/pages/home/index', fail: () => {} })
  if (getCurrentPages().length > 1) uni.navigateBack({ fail: goHome })
  else goHome()
}
