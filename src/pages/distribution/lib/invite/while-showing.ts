/** Covers the page with a few words while something is made. They are gone before the next ones come. */
export async function whileShowing<Result>(title: string, work: () => Promise<Result>): Promise<Result> {
  void uni.showLoading({ title, mask: true })
  try {
    return await work()
  } finally {
    uni.hideLoading()
  }
}
