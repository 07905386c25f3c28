/** The places that are tidied, what is kept in each, and the shapes that things come in. */
import type { TextKeys } from '@/utils/i18n'

/**
 * The id links the catalog of a scene, the categories that a band admits and the category of a
 * thing, so all three must spell it alike.
 */
export interface TidyCategory {
  id: string
  nameKey: TextKeys['tidyMasterPage']
  color: string
}
export interface TidyThing {
  id: string
  nameKey: TextKeys['tidyMasterPage']
  icon: string
}
export type TidySceneId = 'luggage' | 'drawer' | 'fridge'
export interface TidyScene {
  id: TidySceneId
  nameKey: TextKeys['tidyMasterPage']
  descKey: TextKeys['tidyMasterPage']
  /** What a band of rows for one category is called. */
  partitionKey: TextKeys['tidyMasterPage']
  boardKey: TextKeys['tidyMasterPage']
  cols: number
  rows: number
  accent: string
  accentSoft: string
  /**
   * The order counts: bands take neighbours from this list by index, so moving an entry changes
   * what a seed deals.
   */
  categories: TidyCategory[]
  /**
   * Things by category id. They are drawn by index too, so adding or moving one changes which
   * things a seed brings.
   */
  catalog: Record<string, TidyThing[]>
}

type Category = readonly [category: TidyCategory, things: TidyThing[]]

/** Its id, the key of its name, and its icon. */
type Thing = `${string} ${TextKeys['tidyMasterPage']} ${string}`
/**
 * Turns short strings into a category with its things: "coat itemCoat briefcase" becomes the id
 * coat, the name key itemCoat and the icon briefcase.
 */
const category = (id: string, nameKey: TextKeys['tidyMasterPage'], color: string, ...things: Thing[]): Category => [
  { id, nameKey, color },
  things.map((thing) => {
    // The parts are split at spaces, so none may contain one; a fourth word would be dropped
    // without an error.
    const [name, key, icon] = thing.split(' ') as [string, TextKeys['tidyMasterPage'], string]
    return { id: name, nameKey: key, icon }
  }),
]

type Keys = Pick<TidyScene, 'nameKey' | 'descKey' | 'partitionKey' | 'boardKey'>

function scene(id: TidySceneId, rows: number, accent: string, accentSoft: string, keys: Keys, content: Category[]): TidyScene {
  // If an id came twice, the catalog would keep only the later things, while `categories` would
  // list both.
  const catalog = Object.fromEntries(content.map(([{ id: name }, things]) => [name, things]))
  // The width is the same for every scene; only the number of rows is passed in.
  return { id, ...keys, cols: 6, rows, accent, accentSoft, categories: content.map(([kind]) => kind), catalog }
}

/**
 * Each scene has four categories, and no level asks for more than three bands, so two bands of a
 * level never share a category.
 */
export const TIDY_SCENES: Record<TidySceneId, TidyScene> = {
  luggage: scene(
    'luggage',
    6,
    '#E4796B',
    'rgba(228, 121, 107, 0.16)',
    { nameKey: 'sceneLuggage', descKey: 'sceneLuggageDesc', partitionKey: 'partitionTray', boardKey: 'boardLuggage' },
    [
      category('clothing', 'catClothing', '#E4796B', 'coat itemCoat briefcase', 'towel itemTowel scroll', 'socks itemSocks basket'),
      category(
        'beach',
        'catBeach',
        '#4FB3D0',
        'swimsuit itemSwimsuit beach',
        'sunglasses itemSunglasses eye',
        'sunhat itemSunhat full_moon',
      ),
      category(
        'gear',
        'catGear',
        '#8B7CF6',
        'camera itemCamera magnifier',
        'charger itemCharger lightning',
        'headphones itemHeadphones horn',
      ),
      category('care', 'catCare', '#E0A63C', 'lotion itemLotion crystal_ball', 'toothbrush itemToothbrush broom', 'mirror itemMirror coin'),
    ],
  ),
  drawer: scene(
    'drawer',
    7,
    '#8B7CF6',
    'rgba(139, 124, 246, 0.16)',
    { nameKey: 'sceneDrawer', descKey: 'sceneDrawerDesc', partitionKey: 'partitionSlot', boardKey: 'boardDrawer' },
    [
      category('stationery', 'catStationery', '#4B8BF5', 'pen itemPen scroll', 'notebook itemNotebook book', 'clip itemClip link'),
      category(
        'jewelry',
        'catJewelry',
        '#E36BA8',
        'earring itemEarring gem',
        'bracelet itemBracelet hearts_ring',
        'brooch itemBrooch glow_star',
      ),
      category('tool', 'catTool', '#7FB04A', 'scissors itemScissors swords', 'tape itemTape refresh', 'key itemKey shield'),
      category('medicine', 'catMedicine', '#23B0A0', 'pill itemPill egg', 'bandage itemBandage receipt', 'drops itemDrops crystal_ball'),
    ],
  ),
  fridge: scene(
    'fridge',
    7,
    '#4FB3D0',
    'rgba(79, 179, 208, 0.16)',
    { nameKey: 'sceneFridge', descKey: 'sceneFridgeDesc', partitionKey: 'partitionShelf', boardKey: 'boardFridge' },
    [
      category('veg', 'catVeg', '#58B368', 'tomato itemTomato orange', 'cucumber itemCucumber cactus', 'greens itemGreens clover'),
      category('dairy', 'catDairy', '#E0A63C', 'milk itemMilk cloud', 'yogurt itemYogurt moon_crescent', 'cheese itemCheese rock'),
      category(
        'frozen',
        'catFrozen',
        '#4A9BE0',
        'iceberry itemIceberry watermelon',
        'dumpling itemDumpling crystal_ball',
        'popsicle itemPopsicle rocket',
      ),
      category('drink', 'catDrink', '#C97BF0', 'juice itemJuice basket', 'soda itemSoda gem', 'tea itemTea lantern'),
    ],
  ),
}
/**
 * Names like these come out in the order in which they are written above. The levels are built by
 * going through this list.
 */
export const TIDY_SCENE_ORDER = Object.keys(TIDY_SCENES) as TidySceneId[]

/** The cells of a shape, counted from its anchor. */
export type Cells = readonly (readonly [row: number, col: number])[]
export interface TidyShape {
  id: string
  cells: Cells
}

/** Each row of a drawing is a row of cells: "x" is a part of the shape. */
function shape(id: string, drawing: string): [string, TidyShape] {
  // "xxx/.x" gives 0:0, 0:1, 0:2 and 1:1. The anchor is the upper left corner of the drawing and
  // need not be a part of the shape: ".xx/xx" has no cell at 0:0. Offsets are never negative, so a
  // thing reaches only down and right from its anchor.
  const cells = drawing.split('/').flatMap((line, row) => [...line].flatMap((sign, col) => (sign === 'x' ? [[row, col] as const] : [])))
  return [id, { id, cells }]
}

/**
 * The shape pools of the levels refer to these ids. An id that is not found here gives a thing
 * without cells, which `checkTidyPlacement` refuses everywhere. Placement adds the offsets as they
 * stand and turns nothing, so a lying and a standing pair are two entries.
 */
export const TIDY_SHAPES: Record<string, TidyShape> = Object.fromEntries([
  shape('dot', 'x'),
  shape('duo_h', 'xx'),
  shape('duo_v', 'x/x'),
  shape('trio_i', 'xxx'),
  shape('trio_angle', 'x/xx'),
  shape('square', 'xx/xx'),
  shape('quad_i', 'xxxx'),
  shape('quad_l', 'x/x/xx'),
  shape('quad_t', 'xxx/.x'),
  shape('quad_s', '.xx/xx'),
  shape('hex_slab', 'xxx/xxx'),
  shape('penta_t', 'xxx/.x/.x'),
  shape('penta_l', 'x/x/xxx'),
  shape('oct_slab', 'xxxx/xxxx'),
])
