/**
 * Sends several phones through all visits at once. Each is a browser of its own, since tabs of one browser wait for each
 * other, and stays open for the next visit of its kind, since opening one costs more than looking at a page.
 */
import { availableParallelism } from 'node:os'

export interface Phone<V> {
  /** What is wrong there; nothing, when all is well. */
  visit: (visit: V) => Promise<string[]>
  /** The last page left it in a state that would spoil the next visit. */
  isSpent?: boolean
  close: () => Promise<unknown>
}

interface Walk<V> {
  /** Visits with the same answer can share a phone. */
  phoneOf: (visit: V) => string
  open: (visit: V, isSecondTry: boolean) => Promise<Phone<V>>
  phones?: number
}

/** Returns what went wrong twice. What happened once may be chance: it is tried again at the end, when it is calm, on a new phone. */
export async function walk<V>(visits: V[], { phoneOf, open, phones = availableParallelism() }: Walk<V>): Promise<Map<V, string[]>> {
  async function round(todo: V[], count: number, isSecondTry = false): Promise<Map<V, string[]>> {
    const broken = new Map<V, string[]>()
    const queue = todo.map((visit) => ({ visit, kind: phoneOf(visit) })).sort((a, b) => a.kind.localeCompare(b.kind))
    await Promise.all(
      Array.from({ length: Math.min(count, queue.length) }, async () => {
        let phone: Phone<V> | undefined
        let last = ''
        for (let next = queue.shift(); next; next = queue.shift()) {
          if (phone && (isSecondTry || next.kind !== last || phone.isSpent)) {
            await phone.close()
            phone = undefined
          }
          last = next.kind
          let faults: string[]
          try {
            phone ??= await open(next.visit, isSecondTry)
            faults = await phone.visit(next.visit)
          } catch (error) {
            faults = [`could not be opened: ${error instanceof Error ? error.message.split('\n')[0] : error}`]
            await phone?.close()
            phone = undefined
          }
          if (faults.length) broken.set(next.visit, faults)
        }
        await phone?.close()
      }),
    )
    return broken
  }
  const suspected = await round(visits, phones)
  return round([...suspected.keys()], Math.ceil(phones / 2), true)
}

/** One mistake in a shared part shows on every page, so each fault is told once, with the places that have it. */
export function tellFaults<V>(broken: Map<V, string[]>, placeOf: (visit: V) => string): void {
  const placesByFault = new Map<string, string[]>()
  for (const [visit, faults] of broken) {
    for (const fault of faults) placesByFault.set(fault, [...(placesByFault.get(fault) ?? []), placeOf(visit)])
  }
  for (const [fault, places] of [...placesByFault].sort(([, a], [, b]) => b.length - a.length)) {
    console.log(
      [
        fault,
        ...places
          .sort()
          .slice(0, 12)
          .map((place) => `  ${place}`),
        ...(places.length > 12 ? [`  and ${places.length - 12} more`] : []),
      ].join('\n'),
    )
  }
}
