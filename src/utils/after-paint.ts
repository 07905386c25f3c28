/** A page that is not seen is never painted; its work must not wait for that. Mini programs don't tell when they paint. */
const LONGEST_WAIT_MS = typeof requestAnimationFrame === 'function' ? 200 : 32

/** Runs once, when what the page shows now has reached the screen. */
export function afterPaint(step: () => void): void {
  let hasRun = false
  const run = () => {
    if (hasRun) return
    hasRun = true
    step()
  }
  // The first frame shows the page; the next one begins when it has been shown.
  if (typeof requestAnimationFrame === 'function') requestAnimationFrame(() => requestAnimationFrame(run))
  setTimeout(run, LONGEST_WAIT_MS)
}
