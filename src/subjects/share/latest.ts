/** One canvas can hold one drawing: who asks while it is drawn gets the drawing that follows, made from the newest data. */
export function drawLatest<T>(draw: () => Promise<T>): () => Promise<T> {
  let running: Promise<T> | undefined
  let isOutdated = false

  async function run(): Promise<T> {
    let result: T
    do {
      isOutdated = false
      result = await draw()
    } while (isOutdated)
    return result
  }
  return () => {
    isOutdated = true
    running ??= run().finally(() => {
      running = undefined
    })
    return running
  }
}
