/** Where one reads in a conversation: at its end one stays there, further up nothing moves, whatever comes above or below. */
import { getCurrentInstance, nextTick, ref } from 'vue'

interface Box {
  top: number
}

/** Call it in the setup of the page, whose template holds `.talks` and the messages with their anchors. */
export function useChatScroll(newest: () => number | undefined) {
  const page = getCurrentInstance()?.proxy
  const anchor = ref('')
  const top = ref(0)
  const isAtEnd = ref(true)
  let place = 0

  async function toNewest(): Promise<void> {
    isAtEnd.value = true
    anchor.value = ''
    await nextTick()
    const id = newest()
    if (id !== undefined) anchor.value = `msg-${id}`
  }

  function scrolled(event: unknown): void {
    const { scrollTop } = (event as { detail: { scrollTop: number } }).detail
    if (scrollTop < place) isAtEnd.value = false
    place = scrollTop
  }

  /** How far down in the conversation a message stands. */
  const depthOf = (id: number) =>
    new Promise<number>((resolve) => {
      const query = uni.createSelectorQuery().in(page)
      for (const selector of ['.talks', `#msg-${id}`]) query.select(selector).boundingClientRect()
      query.exec(([all, one]: (Box | null)[]) => resolve(all && one ? one.top - all.top : 0))
    })

  /** Runs what puts messages on top. Those that are there stay where they are on the screen, as far from the newest one as before. */
  async function growAbove(grow: () => Promise<unknown>): Promise<void> {
    const last = newest()
    if (last === undefined) return void (await grow())
    const before = await depthOf(last)
    await grow()
    await nextTick()
    const by = (await depthOf(last)) - before
    // The platform takes a place only when it is another one than before.
    if (by > 0) top.value = place + by === top.value ? place + by + 1 : place + by
  }

  return { anchor, top, isAtEnd, toNewest, scrolled, growAbove }
}
