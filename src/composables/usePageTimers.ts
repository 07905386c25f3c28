/** Delayed steps and polls that belong to a page: steps end with it, polls rest while it is covered. */
import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { getCurrentInstance, onBeforeUnmount } from 'vue'
import { waitToAsk } from '@/utils/dialog'

interface Poll {
  task: () => unknown
  every: number
  timer?: ReturnType<typeof setTimeout>
  isRunning: boolean
}

/** By then a way that leads somewhere has been taken. */
const STILL_HERE_MS = 1000

export function usePageTimers() {
  const steps = new Set<ReturnType<typeof setTimeout>>()
  const polls = new Set<Poll>()
  /** Told once the page is out of sight. */
  const leavings = new Set<() => void>()
  let isShown = true
  let isGone = false
  /** Among the open ones. */
  let page = getCurrentPages().at(-1)
  /** A phone that lies aside hides the page, too. */
  const isHere = () => !isGone && (isShown || page === getCurrentPages().at(-1))

  /** Runs once, `delay` ms later, unless the page has gone by then. Gives a function that calls it off. */
  function later(delay: number, step: () => unknown): () => void {
    if (isGone) return () => {}
    const timer = setTimeout(() => {
      steps.delete(timer)
      step()
    }, delay)
    steps.add(timer)
    return () => {
      clearTimeout(timer)
      steps.delete(timer)
    }
  }

  /**
   * Goes on to another page once the member has read what was said. It ends only if the page is still there long after that,
   * so a button that waits for it stays busy: a second tap must not do it all again.
   * Whoever has gone on to another page meanwhile stays there, unless they `must` come along, as to pay.
   */
  function leave(way: () => unknown, delay = 1000, { must = false } = {}): Promise<void> {
    if (isHere()) waitToAsk(new Promise<void>((resolve) => leavings.add(resolve)))
    return new Promise((resolve) => {
      later(delay, () => {
        if (must || isHere()) way()
        later(STILL_HERE_MS, () => {
          tellLeft()
          resolve()
        })
      })
    })
  }

  function tellLeft() {
    leavings.forEach((tell) => tell())
    leavings.clear()
  }

  function schedule(poll: Poll) {
    clearTimeout(poll.timer)
    if (isShown && polls.has(poll) && !poll.isRunning) poll.timer = setTimeout(run, poll.every, poll)
  }

  async function run(poll: Poll) {
    poll.isRunning = true
    try {
      await poll.task()
    } catch {
      /* the next round asks again */
    }
    poll.isRunning = false
    schedule(poll)
  }

  /** Runs again and again, `interval` ms after the last run ended, while the page is seen. Gives a function that stops it. */
  function every(interval: number, task: () => unknown): () => void {
    const poll: Poll = { task, every: interval, isRunning: false }
    if (!isGone) polls.add(poll)
    schedule(poll)
    return () => {
      clearTimeout(poll.timer)
      polls.delete(poll)
    }
  }

  function stop() {
    isGone = true
    steps.forEach(clearTimeout)
    steps.clear()
    polls.forEach((poll) => clearTimeout(poll.timer))
    polls.clear()
    tellLeft()
  }

  onHide(() => {
    isShown = false
    polls.forEach((poll) => clearTimeout(poll.timer))
    tellLeft()
  })
  onShow(() => {
    page = getCurrentPages().at(-1)
    if (isShown) return
    isShown = true
    polls.forEach((poll) => !poll.isRunning && run(poll))
  })
  onUnload(stop)
  if (getCurrentInstance()) onBeforeUnmount(stop)

  return {
    later,
    leave,
    every,
    /**
     * True once the page has been left for good. It ends a loop that waits for something, and a way that only an answer opens:
     * what the member reads by then must not be replaced.
     */
    isGone: () => isGone,
    /** False also while another page lies above it. Where a tap leads is sometimes known only late: whoever has gone on meanwhile stays there. */
    isHere,
  }
}
