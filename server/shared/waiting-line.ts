import { REFUSED } from '@/api/codes'
import { refuse } from '../refusal'

/**
 * For slow work that anybody can ask for: so much of it is done at once, and the rest waits. Else Node's few helpers would have no
 * time left for files and answers. Those who ask take turns, and whoever has `most` waiting is sent away: nobody else waits for that.
 */
export function waitingLine(places: number, most: number, status?: number) {
  const waiting = new Map<string, (() => void)[]>()
  let taken = 0
  return async function inLine<Result>(asker: string, work: () => Promise<Result>): Promise<Result> {
    // Some connections have thousands of the newer networks, which begin alike.
    const who = asker.split(':').slice(0, 3).join(':')
    const ownTurns = waiting.get(who) ?? []
    if (ownTurns.length >= most) refuse(REFUSED.busy, '现在人太多，过一会儿再试', status)
    if (taken < places) taken++
    else await new Promise<void>((begin) => waiting.set(who, [...ownTurns, begin]))
    try {
      return await work()
    } finally {
      const [next] = waiting
      if (next) {
        const [name, [begin, ...rest]] = next
        waiting.delete(name)
        if (rest.length) waiting.set(name, rest)
        begin!()
      } else taken--
    }
  }
}
