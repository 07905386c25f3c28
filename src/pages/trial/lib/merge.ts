import type { Trial } from '@/subjects/trials/trials'

/** Takes the first of each list, then the second of each, and so on, so that no category hides the others. */
export function takeTurns(lists: Trial[][]): Trial[] {
  const longest = Math.max(0, ...lists.map(({ length }) => length))
  const turns = Array.from({ length: longest }, (_, turn) => lists.flatMap((list) => list[turn] ?? []))
  return [...new Map(turns.flat().map((trial) => [trial.key, trial])).values()]
}
