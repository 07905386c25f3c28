/** Builds the levels: the same difficulty, seed and number give the same rooms, with all in the same places. */
import { hashText, seededRandom, shuffleList, type Random } from '@/game-kit/rules/random'
import { ESCAPE_ROOM_FIXED_LEVELS, ESCAPE_ROOM_OPENING_ROOMS, escapeRoomDifficultyOf } from './levels'
import { ESCAPE_ROOM_RECIPES, ESCAPE_ROOM_TEMPLATES } from './rooms'
import type { EscapeRoom, EscapeRoomLevel, EscapeRoomTemplate } from './state'

/** No thing comes nearer to the edge of the stage, in percent. */
const EDGE = 5

/** A place near `value`, to a tenth of a percent. */
function jitter(value: number, most: number, spread: number, random: Random): number {
  const moved = value + (2 * random() - 1) * spread
  return Math.round(10 * Math.min(most, Math.max(EDGE, moved))) / 10
}

function furnish(position: number, templateId: string, levelId: string, random?: Random): EscapeRoom {
  const template: EscapeRoomTemplate = ESCAPE_ROOM_TEMPLATES.find(({ id }) => id === templateId) ?? ESCAPE_ROOM_TEMPLATES[0]!
  const { targets, ...look } = template
  const id = `${levelId}-room-${position + 1}-${template.id}`
  return {
    ...look,
    id,
    templateId: template.id,
    targets: targets.map((target, order) => ({
      ...target,
      id: `${id}-${target.id}`,
      sourceId: target.id,
      x: random ? jitter(target.x, 100 - EDGE - target.width, 2.4, random) : target.x,
      y: random ? jitter(target.y, 100 - EDGE - target.height, 2, random) : target.y,
      order,
      resolved: false,
      discovered: false,
      requiresStateIds: target.requiresStateIds ?? [],
      requiresTargetIds: (target.requiresTargetIds ?? []).map((other) => `${id}-${other}`),
    })),
    cleared: false,
    targetCount: targets.length,
  }
}

function drawRooms(roomCount: number, random: Random): string[] {
  const first = shuffleList(ESCAPE_ROOM_OPENING_ROOMS, random)[0]!
  const others = ESCAPE_ROOM_TEMPLATES.map(({ id }) => id).filter((id) => id !== first)
  return [first, ...shuffleList(others, random)].slice(0, roomCount)
}

export function escapeRoomBuildLevel(difficultyId = 'easy', seed = 'escape-room', index = 0): EscapeRoomLevel {
  const difficulty = escapeRoomDifficultyOf(difficultyId)
  const levelIndex = Math.max(0, Math.floor(index) || 0)
  const fixed = ESCAPE_ROOM_FIXED_LEVELS[difficulty.id]![levelIndex]
  const levelKind = fixed ? 'fixed' : 'generated'
  const id = `escape-${difficulty.id}-${levelKind}-${levelIndex}-${hashText(seed).toString(36)}`
  const random = fixed ? undefined : seededRandom(hashText(`${id}:procedural`), 1)
  const rooms = (fixed ?? drawRooms(difficulty.roomCount, random!)).map((room, position) => furnish(position, room, id, random))
  return {
    difficultyId: difficulty.id,
    seed,
    levelIndex,
    id,
    levelKind,
    rooms,
    recipes: ESCAPE_ROOM_RECIPES.filter((recipe) => rooms.some(({ recipeIds }) => recipeIds.includes(recipe.id))),
    currentRoomIndex: 0,
    inventory: [],
    activeStateIds: [],
    actionCount: 0,
    combineCount: 0,
    roomsCleared: 0,
    phase: 'playing',
    history: [],
  }
}
