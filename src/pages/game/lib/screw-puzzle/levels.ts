/** The boards of the screw puzzle, its difficulties and the colours of its screws. All places are in percent of the board. */
import { type TextKey, type TextKeys } from '@/utils/i18n'

/**
 * SCREW_COLORS is a record over this union, so a new colour without an entry there does not
 * compile. The boards write colours in plain strings that are cast, so a misspelt one passes the
 * compiler and ends up grey in screwColorOf.
 */
export type ScrewColor = 'coral' | 'teal' | 'blue' | 'amber' | 'violet'
export type Exit = 'up' | 'down' | 'left' | 'right'

/**
 * A rectangle whose x and y are its upper left corner: a plate at 8 with width 58 reaches to 66.
 * Plates may overlap, and z tells which one covers the other.
 */
export interface ScrewPlate {
  /**
   * Counted within its level, so p1 occurs on every board and means nothing without the level.
   */
  id: string
  /** The key of its name. */
  name: TextKeys['screwPuzzlePage']
  x: number
  y: number
  width: number
  height: number
  /** The higher, the further up it lies. */
  z: number
  /** Where its arrow points, and where it flies. */
  exit: Exit
}
/**
 * Here x and y are the middle of the screw, measured on the board and not from the corner of its
 * plate. Moving a plate therefore means moving its screws too.
 */
export interface Screw {
  id: string
  /**
   * The id of a plate on the same board.
   */
  plateId: string
  x: number
  y: number
  color: ScrewColor
}
export interface ScrewLevel {
  id: string
  /** The key of its name. */
  name: TextKeys['screwPuzzlePage']
  /** Each screw and each plate once. */
  reference_actions: number
  plates: ScrewPlate[]
  screws: Screw[]
  /**
   * In each board below these name every colour that its screws have, once each.
   */
  slot_colors: ScrewColor[]
}

/**
 * The allowances and the scoring numbers of one difficulty. The boards are kept apart from it, in
 * SCREW_LEVELS.
 */
export interface ScrewDifficulty {
  id: string
  /**
   * A full key with its group, such as gameKit.easy, whereas the names of plates and levels are
   * keys within screwPuzzlePage.
   */
  label: TextKey
  icon: string
  hints: number
  undos: number
  targetSeconds: number
  baseScore: number
  /** For each operation beyond the reference. */
  actionPenalty: number
}

/**
 * The id serves as the text key too, so a new difficulty needs a word in gameKit. The penalty of
 * 20 is the same for all.
 */
const difficulty = (
  id: TextKeys['gameKit'],
  icon: string,
  hints: number,
  undos: number,
  targetSeconds: number,
  baseScore: number,
): ScrewDifficulty => ({
  id,
  label: `gameKit.${id}`,
  icon,
  hints,
  undos,
  targetSeconds,
  baseScore,
  actionPenalty: 20,
})

/**
 * The first row is what an unknown id gets, so the order matters. The ids must match the keys of
 * SCREW_LEVELS, which the types do not check, as those are plain strings.
 */
export const SCREW_DIFFICULTIES = [
  difficulty('easy', 'smile', 5, 8, 60, 600),
  difficulty('medium', 'fire', 4, 6, 100, 900),
  difficulty('hard', 'crown', 3, 5, 140, 1200),
  difficulty('expert', 'skull', 2, 4, 200, 1600),
]
/**
 * Always gives a row: an id that is not in the list is answered with the first, easy.
 */
export const screwDifficultyOf = (id: string): ScrewDifficulty => SCREW_DIFFICULTIES.find((row) => row.id === id) ?? SCREW_DIFFICULTIES[0]!

/** `label` is the key of the colour's word. Each colour has a drive of its own, for eyes that see few colours. */
export const SCREW_COLORS: Record<ScrewColor, { color: string; dark: string; label: TextKeys['screwPuzzlePage']; drive: string }> = {
  coral: { color: '#ee5d50', dark: '#b93a30', label: 'coral', drive: 'M12 5v14M5 12h14' },
  teal: { color: '#16a394', dark: '#0b7468', label: 'teal', drive: 'M5 12h14' },
  blue: { color: '#3f83f0', dark: '#245cb8', label: 'blue', drive: 'M12 5l6 3.5v7L12 19l-6-3.5v-7z' },
  amber: { color: '#f7ab1b', dark: '#bd7a00', label: 'amber', drive: 'M7 7h10v10H7z' },
  violet: { color: '#9461e8', dark: '#6a3cb8', label: 'violet', drive: 'M12 5l6.5 11.5h-13z' },
}
const UNKNOWN_COLOR = { color: '#8899A6', dark: '#5f6e7a', label: '', drive: '' }
/**
 * Spreading a missing entry adds nothing, so an unknown colour keeps the grey values with an empty
 * label and drive. A known one replaces all four.
 */
export const screwColorOf = (color: string) => ({ ...UNKNOWN_COLOR, ...SCREW_COLORS[color as ScrewColor] })

/**
 * One plate as the boards below write it, without an id. Its screws stand in one string, parted by
 * a comma and one space, with single spaces inside each.
 */
type PlateRow = [
  name: TextKeys['screwPuzzlePage'],
  place: [x: number, y: number, width: number, height: number],
  z: number,
  exit: Exit,
  screws: string,
]

/** `screws` counts on from plate to plate: "coral 18 19" is a red one at (18, 19). */
function level(id: string, name: TextKeys['screwPuzzlePage'], screwId: string, slots: string, rows: PlateRow[]): ScrewLevel {
  // Plates are numbered by their row, so putting a row in between renames those after it.
  const plates = rows.map(([plate, [x, y, width, height], z, exit], i) => ({ id: `p${i + 1}`, name: plate, x, y, width, height, z, exit }))
  // In easy-01 the first row gives p1, coral, 18, 19 and becomes screw e1s1. The index of the
  // second map runs over the flattened list, so the first screw of p2 is e1s4 and ids stay unique
  // on the board. The plate's number has to be attached before flattening, as the row is unknown
  // afterwards.
  const screws = rows
    .flatMap(([, , , , screwText], i) => screwText.split(', ').map((screw) => [`p${i + 1}`, ...screw.split(' ')] as const))
    .map(([plateId, color, x, y], i) => ({ id: `${screwId}${i + 1}`, plateId, x: Number(x), y: Number(y), color: color as ScrewColor }))
  // Derived, so it follows when a screw or plate is added: easy-01 has 6 screws and 2 plates,
  // which makes 8.
  return { id, name, reference_actions: screws.length + plates.length, plates, screws, slot_colors: slots.split(' ') as ScrewColor[] }
}

/**
 * Each board lists its plates from the top layer down, so p1 is the highest. The overlaps are part
 * of the puzzle: in easy-01 the upper guard spans 8 to 66 across and 9 to 50 down, so the teal
 * screw at (50, 47) of the lower bracket lies beneath it. When a place or a z changes, check again
 * which screws are covered.
 */
export const SCREW_LEVELS: Readonly<Record<string, readonly ScrewLevel[]>> = {
  easy: [
    level('easy-01', 'workbench', 'e1s', 'coral teal', [
      ['upperGuard', [8, 9, 58, 41], 2, 'left', 'coral 18 19, coral 55 19, coral 55 40'],
      ['lowerBracket', [38, 42, 54, 47], 1, 'right', 'teal 50 47, teal 79 59, teal 79 80'],
    ]),
    level('easy-02', 'twoBoards', 'e2s', 'coral blue amber', [
      ['leftGuard', [9, 8, 43, 39], 3, 'up', 'coral 17 17, coral 42 17, coral 42 38'],
      ['rightGuard', [48, 8, 43, 52], 2, 'right', 'blue 57 18, blue 81 18, blue 81 45'],
      ['baseBoard', [25, 42, 58, 49], 1, 'down', 'amber 35 51, amber 58 51, amber 74 79'],
    ]),
  ],
  medium: [
    level('medium-01', 'threeLayers', 'm1s', 'coral blue amber teal', [
      ['upperLeftGuard', [7, 7, 45, 38], 3, 'left', 'coral 15 16, coral 43 16, coral 43 36'],
      ['upperRightGuard', [49, 7, 44, 44], 2, 'right', 'blue 58 16, blue 84 16, blue 84 42'],
      ['frame', [22, 38, 64, 54], 1, 'down', 'amber 32 47, amber 57 47, amber 78 48, teal 36 78, teal 58 78, teal 76 78'],
    ]),
    level('medium-02', 'crissCross', 'm2s', 'violet coral blue amber', [
      ['tallGuard', [7, 7, 39, 56], 4, 'up', 'violet 15 16, violet 38 16, violet 38 53'],
      ['wideGuard', [28, 50, 64, 40], 3, 'right', 'coral 36 58, coral 82 58, coral 82 82'],
      ['middleBoard', [38, 23, 51, 55], 2, 'left', 'blue 47 31, blue 80 31, blue 80 68'],
      ['tray', [13, 70, 50, 24], 1, 'down', 'amber 22 80, amber 51 80, amber 51 88'],
    ]),
  ],
  hard: [
    level('hard-01', 'interlocked', 'h1s', 'amber blue coral teal', [
      ['topBar', [6, 6, 60, 36], 4, 'left', 'amber 15 15, amber 58 15, amber 58 35'],
      ['sideBar', [58, 16, 35, 64], 3, 'right', 'blue 67 25, blue 85 43, blue 85 72'],
      ['crossPlate', [20, 34, 60, 38], 2, 'down', 'coral 29 42, coral 70 43, coral 70 64'],
      ['footBracket', [11, 62, 55, 31], 1, 'left', 'teal 19 70, teal 56 71, teal 56 86'],
    ]),
    level('hard-02', 'underPressure', 'h2s', 'violet blue amber coral teal', [
      ['leftShelf', [5, 5, 43, 43], 5, 'up', 'violet 13 14, violet 41 14, violet 41 41'],
      ['rightShelf', [46, 5, 47, 48], 4, 'right', 'blue 55 14, blue 85 14, blue 85 46'],
      ['pressPlate', [9, 41, 82, 30], 3, 'left', 'amber 18 49, amber 50 49, amber 83 49'],
      ['stand', [19, 65, 62, 29], 2, 'down', 'coral 27 72, coral 72 72, coral 72 87'],
      ['groovedBoard', [29, 82, 54, 14], 1, 'right', 'teal 37 88, teal 58 88, teal 75 88'],
    ]),
  ],
  expert: [
    level('expert-01', 'machineCore', 'x1s', 'coral amber teal blue violet', [
      ['lid', [24, 4, 52, 29], 6, 'up', 'coral 32 12, coral 69 12, coral 69 29'],
      ['leftArm', [3, 20, 45, 44], 5, 'left', 'amber 11 27, amber 43 27, amber 43 59'],
      ['rightArm', [51, 20, 46, 44], 4, 'right', 'teal 59 27, teal 90 27, teal 90 59'],
      ['panel', [18, 42, 67, 36], 3, 'right', 'blue 27 49, blue 77 49, blue 77 73'],
      ['base', [9, 65, 69, 31], 2, 'left', 'violet 17 73, violet 70 73, violet 70 89'],
      ['channel', [27, 84, 61, 13], 1, 'down', 'coral 37 89, teal 59 89, amber 79 89'],
    ]),
    level('expert-02', 'lastStack', 'x2s', 'coral blue amber teal violet', [
      ['leftLock', [4, 5, 44, 40], 7, 'left', 'coral 12 13, coral 41 13, coral 41 39'],
      ['rightLock', [46, 5, 49, 40], 6, 'right', 'blue 55 13, blue 87 13, blue 87 39'],
      ['crossbar', [11, 39, 78, 32], 5, 'right', 'amber 20 47, amber 50 47, amber 81 47'],
      ['leftStand', [5, 62, 46, 33], 4, 'left', 'teal 13 70, teal 43 70, teal 43 88'],
      ['rightStand', [49, 62, 46, 33], 3, 'down', 'violet 57 70, violet 88 70, violet 88 88'],
      ['rail', [24, 86, 56, 11], 2, 'right', 'coral 32 90, blue 52 90, amber 72 90'],
    ]),
  ],
}
