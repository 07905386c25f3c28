const FRAME = 16

interface Frames {
  requestAnimationFrame?: (callback: (time: number) => void) => unknown
  cancelAnimationFrame?: (id: never) => void
}

/** Some hosts have no animation frames; drawings and libraries expect them. */
export function ensureAnimationFrame(): void {
  if (typeof requestAnimationFrame === 'function') return
  const frames = {
    requestAnimationFrame: (callback: (time: number) => void) => setTimeout(() => callback(Date.now()), FRAME),
    cancelAnimationFrame: (id: ReturnType<typeof setTimeout>) => clearTimeout(id),
  }
  const targets: (() => Frames | undefined)[] = [
    () => globalThis as Frames,
    () => (typeof window === 'undefined' ? undefined : (window as Frames)),
    () => (typeof wx === 'undefined' ? undefined : (wx as unknown as Frames)),
  ]
  for (const target of targets) {
    try {
      Object.assign(target() ?? {}, frames)
    } catch {
      /* a sealed object; the others may do */
    }
  }
}
