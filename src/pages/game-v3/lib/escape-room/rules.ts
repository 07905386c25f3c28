/** What can be done in the escape room. An action leaves its level as it was, and answers with a new one or why it was refused. */
import { type TextKey, type TextKeys } from '@/utils/i18n'
import { escapeRoomDifficultyOf } from './levels'
import { ESCAPE_ROOM_ITEMS, type ItemId } from './rooms'
import {
  escapeRoomCurrentRoom,
  type EscapeRoom,
  type EscapeRoomLevel,
  type EscapeRoomTarget,
  type Words,
  type EscapeRoomRecipe,
} from './state'

/** Each has a text of its name. */
export type Refusal = 'missing_target' | 'missing_state' | 'missing_progress' | 'wrong_item' | 'missing_item' | 'item_unavailable'

export interface EscapeRoomEvent {
  /** A refused action is "ignored" when there is nothing to say of it, else "blocked". */
  type: 'ignored' | 'blocked' | 'pickup' | 'clue' | 'mechanism' | 'room_clear' | 'win' | 'combine' | 'undo'
  reason?: Refusal | 'already_resolved' | 'not_playing' | 'select_two_items' | 'no_recipe' | 'no_history'
  text?: Words
  /** Of the thing that came into the hand. */
  icon?: string
}
export interface Outcome {
  state: EscapeRoomLevel
  event: EscapeRoomEvent
}

export type EscapeRoomAction = { label: Words } & (
  { type: 'interact'; targetId: string; itemId: string } | { type: 'combine'; itemIds: [string, string] }
)

const words = (name: TextKeys['escapeRoomPage'], values?: Words['values']): Words => ({ key: `escapeRoomPage.${name}`, values })
const plain = (key: TextKey): Words => ({ key })

const holds = ({ inventory }: EscapeRoomLevel, itemId: string) => inventory.some(({ id }) => id === itemId)

/** Why this can't be done now, or nothing. */
export function escapeRoomCheckUse(
  level: EscapeRoomLevel,
  { targets }: EscapeRoom,
  target: EscapeRoomTarget | undefined,
  itemId = '',
): EscapeRoomEvent['reason'] {
  if (!target) return 'missing_target'
  if (target.resolved) return 'already_resolved'
  if (!target.requiresStateIds.every((id) => level.activeStateIds.includes(id))) return 'missing_state'
  if (!target.requiresTargetIds.every((id) => targets.some((one) => one.id === id && one.resolved))) return 'missing_progress'
  const needed = target.requiredItemId
  if (!needed) return undefined
  if (itemId !== needed) return itemId ? 'wrong_item' : 'missing_item'
  return holds(level, needed) ? undefined : 'item_unavailable'
}

function use(level: EscapeRoomLevel, targetId: string, itemId: string): Outcome {
  const room = escapeRoomCurrentRoom(level)
  if (!room || level.phase !== 'playing') return { state: level, event: { type: 'ignored', reason: 'not_playing' } }
  const target = room.targets.find(({ id }) => id === targetId)
  const reason = escapeRoomCheckUse(level, room, target, itemId)
  if (!target || reason) return { state: level, event: { type: reason === 'already_resolved' ? 'ignored' : 'blocked', reason } }

  const { type, stateId } = target
  const done = { ...target, resolved: true, discovered: type === 'clue' }
  const isOpen = type === 'door'
  const nextRoom = { ...room, targets: room.targets.map((one) => (one === target ? done : one)), cleared: isOpen }
  const state: EscapeRoomLevel = {
    ...level,
    actionCount: level.actionCount + 1,
    rooms: level.rooms.map((one) => (one === room ? nextRoom : one)),
    activeStateIds: stateId && !level.activeStateIds.includes(stateId) ? [...level.activeStateIds, stateId] : level.activeStateIds,
    inventory: target.consumeRequiredItem ? level.inventory.filter(({ id }) => id !== target.requiredItemId) : level.inventory,
  }
  if (isOpen) {
    state.roomsCleared = Math.max(level.roomsCleared, level.currentRoomIndex + 1)
    if (level.currentRoomIndex === level.rooms.length - 1) {
      state.phase = 'won'
      return { state, event: { type: 'win', text: words('escaped') } }
    }
    state.currentRoomIndex++
    return { state, event: { type: 'room_clear', text: words('nextRoom') } }
  }
  if (type === 'pickup') {
    const item = ESCAPE_ROOM_ITEMS[target.itemId as ItemId]
    state.inventory = [...state.inventory, item]
    const text = target.successText ? plain(target.successText) : words('got', { item: item.label })
    return { state, event: { type, text, icon: item.icon } }
  }
  const targetText = type === 'clue' ? target.revealText : target.successText
  return {
    state,
    event: { type, text: targetText ? plain(targetText) : words(type === 'clue' ? 'clueFound' : 'started', { target: target.label }) },
  }
}

export function escapeRoomCheckCombine(
  level: EscapeRoomLevel,
  first: string,
  second: string,
): { recipe?: EscapeRoomRecipe; reason?: EscapeRoomEvent['reason'] } {
  if (level.phase !== 'playing') return { reason: 'not_playing' }
  if (!first || !second || first === second) return { reason: 'select_two_items' }
  if (!holds(level, first) || !holds(level, second)) return { reason: 'item_unavailable' }
  const recipe = level.recipes.find(({ itemIds }) => itemIds.includes(first) && itemIds.includes(second))
  return recipe ? { recipe } : { reason: 'no_recipe' }
}

function combine(level: EscapeRoomLevel, first: string, second: string): Outcome {
  const { recipe, reason } = escapeRoomCheckCombine(level, first, second)
  if (!recipe) return { state: level, event: { type: reason === 'no_recipe' ? 'blocked' : 'ignored', reason } }
  const item = ESCAPE_ROOM_ITEMS[recipe.resultItemId as ItemId]
  const state = {
    ...level,
    inventory: [...level.inventory.filter(({ id }) => id !== first && id !== second), item],
    combineCount: level.combineCount + 1,
    actionCount: level.actionCount + 1,
  }
  return { state, event: { type: 'combine', text: plain(recipe.description), icon: item.icon } }
}

/** Does what a list or a hint names, and keeps no way back. */
export const escapeRoomApplyAction = (level: EscapeRoomLevel, action: EscapeRoomAction): Outcome =>
  action.type === 'interact' ? use(level, action.targetId, action.itemId) : combine(level, ...action.itemIds)

/** Keeps the level as it was, so that the action can be taken back. */
const remember = (before: EscapeRoomLevel, { state, event }: Outcome): Outcome => ({
  event,
  state: state === before ? before : { ...state, history: [...before.history, JSON.stringify({ ...before, history: [] })] },
})
export const escapeRoomUseTarget = (level: EscapeRoomLevel, targetId: string, itemId = ''): Outcome =>
  remember(level, use(level, targetId, itemId))
export const escapeRoomCombine = (level: EscapeRoomLevel, first: string, second: string): Outcome =>
  remember(level, combine(level, first, second))

export function escapeRoomUndo(level: EscapeRoomLevel): Outcome {
  const last = level.history.at(-1)
  if (!last) return { state: level, event: { type: 'ignored', reason: 'no_history' } }
  const state = { ...(JSON.parse(last) as EscapeRoomLevel), history: level.history.slice(0, -1) }
  return { state, event: { type: 'undo', text: words('undone') } }
}

/** What can be tried now. Something that is held may still come too early. */
export function escapeRoomListActions(level: EscapeRoomLevel): EscapeRoomAction[] {
  const room = escapeRoomCurrentRoom(level)
  if (!room || level.phase !== 'playing') return []
  const { inventory } = level

  const uses = room.targets.flatMap((target): EscapeRoomAction[] => {
    const { id: targetId, requiredItemId: itemId = '', type, label } = target
    if (target.resolved) return []
    if (!itemId) {
      const verb = type === 'clue' ? 'look' : type === 'pickup' ? 'take' : 'operate'
      return escapeRoomCheckUse(level, room, target) ? [] : [{ type: 'interact', targetId, itemId, label: words(verb, { target: label }) }]
    }
    const item = inventory.find(({ id }) => id === itemId)
    return item ? [{ type: 'interact', targetId, itemId, label: words('use', { target: label, item: item.label }) }] : []
  })
  const pairs = inventory.flatMap((first, i) =>
    inventory.slice(i + 1).flatMap((second): EscapeRoomAction[] => {
      if (!escapeRoomCheckCombine(level, first.id, second.id).recipe) return []
      return [{ type: 'combine', itemIds: [first.id, second.id], label: words('combine', { first: first.label, second: second.label }) }]
    }),
  )
  return [...uses, ...pairs]
}

/** What lies under a point, in percent of the stage. */
export const escapeRoomTargetAt = (level: EscapeRoomLevel, x: number, y: number): EscapeRoomTarget | undefined =>
  escapeRoomCurrentRoom(level)?.targets.find(
    (target) => x >= target.x && x <= target.x + target.width && y >= target.y && y <= target.y + target.height,
  )

export function escapeRoomSummarize(level: EscapeRoomLevel, played: { timeLeft: number; hintsUsed: number; undosUsed: number }) {
  const { timeLeft, hintsUsed, undosUsed } = played
  const rules = escapeRoomDifficultyOf(level.difficultyId)
  const won = level.phase === 'won'
  const score = Math.max(
    0,
    rules.baseScore +
      level.roomsCleared * rules.roomBonus +
      timeLeft * rules.timeBonus +
      (won ? rules.winBonus : 0) -
      level.actionCount * rules.actionPenalty -
      hintsUsed * rules.hintPenalty -
      undosUsed * rules.undoPenalty,
  )
  const reached = rules.starScores.filter((least) => score >= least).length
  return { score, stars: won ? Math.max(1, reached) : 0, won }
}
