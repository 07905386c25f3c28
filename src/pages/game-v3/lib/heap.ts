/** A queue that gives out the smallest first, for searches that follow the most promising way. */
export function smallestFirst<T>(compare: (one: T, other: T) => number) {
  // A binary heap: the children of place `i` sit at `2i + 1` and `2i + 2`, and none comes before
  // its parent.
  const items: T[] = []
  const isBefore = (one: number, other: number) => compare(items[one]!, items[other]!) < 0
  const swap = (one: number, other: number) => void ([items[one], items[other]] = [items[other]!, items[one]!])

  function push(item: T) {
    let place = items.push(item) - 1
    // Climbs until the parent is no larger; place 0 has no parent and ends the loop.
    for (let parent; place && isBefore(place, (parent = (place - 1) >> 1)); place = parent) swap(place, parent)
  }

  function pop(): T | undefined {
    const first = items[0]
    const last = items.pop()
    // Covers both an empty queue, which gives undefined, and one that held a single item.
    if (!items.length) return first
    items[0] = last!
    for (let place = 0; ;) {
      let least = place
      for (const child of [2 * place + 1, 2 * place + 2]) if (child < items.length && isBefore(child, least)) least = child
      if (least === place) return first
      swap(place, least)
      place = least
    }
  }
  return { push, pop }
}
