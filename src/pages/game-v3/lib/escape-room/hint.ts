/** Looks for the shortest way out, and names its first step. */
import { escapeRoomApplyAction, escapeRoomListActions, type EscapeRoomAction } from './rules'
import type { EscapeRoomLevel } from './state'

export type EscapeRoomHint = EscapeRoomAction & { remainingActions?: number }

/** Alike for two levels that stand alike, whatever way led there. */
const escapeRoomStateKey = ({ phase, currentRoomIndex, inventory, activeStateIds, rooms }: EscapeRoomLevel): string =>
  [
    phase,
    currentRoomIndex,
    inventory.map(({ id }) => id).sort(),
    [...activeStateIds].sort(),
    rooms.map(({ targets }) => targets.map(({ resolved }) => Number(resolved)).join('')),
  ].join('|')

export function escapeRoomFindHint(level: EscapeRoomLevel, { maxDepth = 36, maxStates = 6000 } = {}): EscapeRoomHint | undefined {
  const queue: { state: EscapeRoomLevel; path: EscapeRoomAction[] }[] = [{ state: level, path: [] }]
  const seen = new Set([escapeRoomStateKey(level)])
  for (let next = 0; next < queue.length && seen.size <= maxStates; next++) {
    const { state, path } = queue[next]!
    if (path.length >= maxDepth) continue
    for (const action of escapeRoomListActions(state)) {
      const { state: after } = escapeRoomApplyAction(state, action)
      const way = [...path, action]
      if (after.phase === 'won') return { ...way[0]!, remainingActions: way.length }
      const key = escapeRoomStateKey(after)
      if (seen.has(key)) continue
      seen.add(key)
      queue.push({ state: after, path: way })
    }
  }
  return escapeRoomListActions(level)[0]
}
