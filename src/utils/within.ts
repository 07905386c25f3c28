/** What a promise gives within the time, else undefined; a failure counts as nothing too. */
export function within<T>(time: number, promise: Promise<T>): Promise<T | undefined> {
  return new Promise((resolve) => {
    const timer = setTimeout(resolve, time, undefined)
    promise.then(resolve, () => resolve(undefined)).finally(() => clearTimeout(timer))
  })
}

/** For one of several things that a page asks for together: what takes too long has failed, so that the others are shown. */
export function inTime<T>(promise: Promise<T>, time = 6000): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('request:fail timeout')), time)
    promise.then(resolve, reject).finally(() => clearTimeout(timer))
  })
}
