/**
 * How many there are of each thing in a list that the server keeps. What the member taps counts at once, and no tap is lost: while a
 * call is on its way, the next ones wait, and then the newest number alone is sent.
 *   const { shown, change, sent } = useQuantities((row: Row) => row.id, async (row, quantity) => …)
 * `send` writes into the list what the server took, and answers whether it did. It tells of a refusal: then the list's own number
 * shows again.
 */
import { reactive } from 'vue'

export function useQuantities<Row extends { quantity: number }>(
  keyOf: (row: Row) => number | string,
  send: (row: Row, quantity: number) => Promise<boolean>,
) {
  const tapped = reactive(new Map<number | string, number>())
  const calls = new Map<number | string, Promise<boolean>>()

  async function sendNewest(row: Row): Promise<boolean> {
    const key = keyOf(row)
    let isTaken = true
    for (let last: number | undefined; last !== tapped.get(key);) isTaken = await send(row, (last = tapped.get(key)!))
    tapped.delete(key)
    calls.delete(key)
    return isTaken
  }

  return {
    /** The rows of the list with the numbers that were tapped. */
    shown: (rows: Row[]): Row[] => rows.map((row) => ({ ...row, quantity: tapped.get(keyOf(row)) ?? row.quantity })),
    change(row: Row, quantity: number): Promise<boolean> {
      const key = keyOf(row)
      tapped.set(key, quantity)
      if (!calls.has(key)) calls.set(key, sendNewest(row))
      return calls.get(key)!
    },
    /** For what must not overtake them, such as an order: whether the server has them all as they were shown. */
    sent: async () => (await Promise.all(calls.values())).every(Boolean),
  }
}
