/** Reads from a browser's trace how much a page itself had to do for each frame and for each tap. */

export interface TraceEvent {
  name: string
  ph: string
  pid: number
  tid: number
  /** When it began, in microseconds. */
  ts: number
  dur?: number
  /** How long the processor really worked on it: whatever else the machine does is left out. */
  tdur?: number
  args?: { data?: { type?: string } }
}

/** Scripts, clean-up, styles and layout. Painting is left out: without a graphics chip it is done in the processor too. */
const OWN_WORK = new Set([
  'EvaluateScript',
  'EventDispatch',
  'FireAnimationFrame',
  'FunctionCall',
  'Layout',
  'MajorGC',
  'MinorGC',
  'RunMicrotasks',
  'TimerFire',
  'UpdateLayoutTree',
])
/** The callbacks of one frame come right after each other. */
const SAME_FRAME = 4000

/** In ms: the work for each frame, and the work between each click and the frame that shows its answer. */
export function readWork(events: TraceEvent[]): { frames: number[]; taps: number[] } {
  const page = events.find(({ name }) => name === 'FireAnimationFrame')
  const own = events
    .filter(({ name, ph, pid, tid }) => ph === 'X' && pid === page?.pid && tid === page.tid && OWN_WORK.has(name))
    .sort((a, b) => a.ts - b.ts)

  const frames: number[] = []
  const taps: number[] = []
  /** Taps wait for the frame after the next call for one, as that call is part of the answer. */
  let open: { tap: number; calls: number }[] = []
  let [counted, lastCall] = [0, -Infinity]
  for (const { name, ts, dur = 0, tdur = dur, args } of own) {
    // What lies within something already counted is no work of its own.
    if (ts < counted) continue
    counted = ts + dur
    if (name === 'FireAnimationFrame') {
      if (ts - lastCall > SAME_FRAME) {
        frames.push(0)
        for (const waiting of open) waiting.calls += 1
        open = open.filter(({ calls }) => calls < 2)
      }
      lastCall = ts
    }
    if (name === 'EventDispatch' && args?.data?.type === 'click') open.push({ tap: taps.push(0) - 1, calls: 0 })
    if (frames.length) frames[frames.length - 1]! += tdur / 1000
    for (const { tap } of open) taps[tap]! += tdur / 1000
  }
  return { frames, taps }
}
