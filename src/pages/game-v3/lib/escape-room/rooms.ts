/** The rooms of the escape room, what lies in them, and what can be made of it. */
import { type TextKey } from '@/utils/i18n'
import type { EscapeRoomItem, EscapeRoomRecipe, EscapeRoomTemplate, TargetType, TemplateTarget } from './state'

/** The names in the tables below are those of the texts. */
const wordOf = (name: string) => `escapeRoomPage.${name}` as TextKey

const ICONS = {
  wire: 'plug',
  battery: 'battery',
  power_cell: 'power_cell',
  handle: 'joystick',
  cog: 'cog',
  fitted_handle: 'cog_handle',
  magnet: 'magnet',
  code_card: 'pass',
  lens: 'magnifier',
  bulb: 'bulb',
  lantern: 'flashlight',
  fuse: 'lightning',
} as const
export type ItemId = keyof typeof ICONS

export const ESCAPE_ROOM_ITEMS = Object.fromEntries(
  Object.entries(ICONS).map(([id, icon]) => [id, { id, label: wordOf(`items.${id}`), icon }]),
) as Record<ItemId, EscapeRoomItem>

const recipe = (id: string, resultItemId: ItemId, ...itemIds: [ItemId, ItemId]): EscapeRoomRecipe => ({
  id,
  itemIds,
  resultItemId,
  description: wordOf(`made.${resultItemId}`),
})
export const ESCAPE_ROOM_RECIPES: readonly EscapeRoomRecipe[] = [
  recipe('build-power-cell', 'power_cell', 'wire', 'battery'),
  recipe('build-gear-handle', 'fitted_handle', 'handle', 'cog'),
  recipe('build-lantern', 'lantern', 'lens', 'bulb'),
]

type Box = [x: number, y: number, width: number, height: number]
interface Use extends Pick<TemplateTarget, 'consumeRequiredItem' | 'requiresStateIds' | 'requiresTargetIds' | 'stateId'> {
  itemId?: ItemId
  requiredItemId?: ItemId
  /** Something is said of it that names no item. */
  says?: true
}
type Thing = [id: string, type: TargetType, icon: string, box: Box, use: Use]

function room<Id extends string>(id: Id, look: Pick<EscapeRoomTemplate, 'theme' | 'icon' | 'recipeIds'>, things: Thing[]) {
  const targets = things.map(([thing, type, icon, [x, y, width, height], { says, ...use }]): TemplateTarget => ({
    id: thing,
    label: wordOf(`${id}.${thing}`),
    type,
    icon,
    x,
    y,
    width,
    height,
    ...use,
    ...(says && { [type === 'clue' ? 'revealText' : 'successText']: wordOf(`${id}.${thing}Says`) }),
  }))
  return { id, name: wordOf(`${id}.name`), subtitle: wordOf(`${id}.subtitle`), note: wordOf(`${id}.note`), ...look, targets }
}

export const ESCAPE_ROOM_TEMPLATES = [
  room('power', { theme: 'teal', icon: 'lightning', recipeIds: ['build-power-cell'] }, [
    ['maintenance_note', 'clue', 'scroll', [8, 11, 23, 24], { stateId: 'note_read', says: true }],
    ['battery', 'pickup', 'battery', [71, 12, 21, 22], { itemId: 'battery' }],
    ['wire', 'pickup', 'toolbox', [8, 63, 24, 24], { itemId: 'wire' }],
    [
      'power_panel',
      'mechanism',
      'knobs',
      [39, 34, 24, 34],
      { requiredItemId: 'power_cell', consumeRequiredItem: true, stateId: 'power_on', says: true },
    ],
    ['exit_door', 'door', 'door', [73, 58, 20, 34], { requiresStateIds: ['power_on'] }],
  ]),
  room('gear', { theme: 'amber', icon: 'hammer', recipeIds: ['build-gear-handle'] }, [
    ['blueprint', 'clue', 'scroll', [7, 14, 24, 25], { stateId: 'blueprint_read', says: true }],
    ['handle', 'pickup', 'joystick', [70, 10, 22, 23], { itemId: 'handle' }],
    ['cog', 'pickup', 'cabinet', [8, 66, 22, 23], { itemId: 'cog' }],
    [
      'gear_slot',
      'mechanism',
      'screw',
      [40, 35, 24, 34],
      { requiredItemId: 'fitted_handle', consumeRequiredItem: true, stateId: 'gear_unlocked', says: true },
    ],
    ['exit_door', 'door', 'door', [73, 59, 20, 33], { requiresStateIds: ['gear_unlocked'] }],
  ]),
  room('code', { theme: 'violet', icon: 'receipt', recipeIds: [] }, [
    ['poster', 'clue', 'frame', [7, 12, 24, 25], { stateId: 'poster_read', says: true }],
    ['toolbox', 'pickup', 'toolbox', [70, 10, 22, 23], { itemId: 'magnet' }],
    [
      'locker',
      'pickup',
      'cabinet',
      [8, 65, 23, 25],
      { itemId: 'code_card', requiredItemId: 'magnet', consumeRequiredItem: true, requiresTargetIds: ['poster'], says: true },
    ],
    [
      'keypad',
      'mechanism',
      'numbers',
      [40, 35, 24, 34],
      { requiredItemId: 'code_card', requiresTargetIds: ['poster'], stateId: 'code_unlocked', says: true },
    ],
    ['exit_door', 'door', 'door', [73, 59, 20, 33], { requiresStateIds: ['code_unlocked'] }],
  ]),
  room('lamp', { theme: 'blue', icon: 'lantern', recipeIds: ['build-lantern'] }, [
    ['drawer', 'pickup', 'magnifier', [7, 13, 22, 23], { itemId: 'lens' }],
    ['spare_bulb', 'pickup', 'bulb', [70, 11, 22, 23], { itemId: 'bulb' }],
    ['floor_safe', 'pickup', 'box', [8, 66, 23, 24], { itemId: 'fuse', requiresStateIds: ['light_on'], says: true }],
    ['crack', 'mechanism', 'hole', [39, 14, 23, 29], { requiredItemId: 'lantern', stateId: 'light_on', says: true }],
    [
      'main_panel',
      'mechanism',
      'knobs',
      [69, 61, 23, 30],
      { requiredItemId: 'fuse', consumeRequiredItem: true, requiresStateIds: ['light_on'], stateId: 'power_on', says: true },
    ],
    ['exit_door', 'door', 'door', [39, 62, 22, 31], { requiresStateIds: ['power_on'] }],
  ]),
] satisfies EscapeRoomTemplate[]
export type RoomId = (typeof ESCAPE_ROOM_TEMPLATES)[number]['id']
