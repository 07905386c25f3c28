/**
 * The warehouses. "#" is a wall, "." a mark, "$" a box, "*" a box on a mark, "@" the keeper, "+" the keeper on a mark; portals
 * lead from 1 to 2 and from 3 to 4.
 */
import { type TextKeys, type TextKey } from '@/utils/i18n'
import type { Cell, Portal } from './state'

export interface FixedMap {
  id: string
  /** The key of its name. */
  name: TextKey
  /**
   * One string per row, one sign per cell.
   */
  map: string[]
  /** The shortest way to the end: up, right, down, left; a capital letter pushes. */
  solution: string
}

/** What generated levels are made from: a warehouse at its end, with a box on each mark. */
export interface SokobanTemplate {
  rows: number
  cols: number
  walls: Cell[]
  targets: Cell[]
  /**
   * Where the keeper stands once all is done. The generator walks backwards from here, and where
   * it stops the level begins.
   */
  player: Cell
  /**
   * Exactly one pair. The generator keeps both the keeper and the boxes off its two cells.
   */
  portals: [Portal]
}

/**
 * Turns a drawn map into lists of cells, counted from row 0 and column 0 at the top left. A sign
 * with two meanings lands in two lists: "*" is a box and a mark, "+" the keeper and a mark. The
 * longest line sets the width, so at least one line is needed. A map without a keeper puts it at
 * row 0, column 0.
 */
export function readMap(map: readonly string[]) {
  // Takes signs as a set of single characters and gives their cells row by row, from left to
  // right. The sign stays with the cell because the portals need its digit.
  const found = (signs: string) =>
    map.flatMap((line, row) => Array.from(line).flatMap((sign, col) => (signs.includes(sign) ? [{ row, col, sign }] : [])))
  const cells = (signs: string): Cell[] => found(signs).map(({ row, col }) => ({ row, col }))
  // Portal cells by pair number. A pair is kept only with exactly two cells, so a lone digit
  // disappears from the result without an error.
  const pairs = new Map<number, Cell[]>()
  for (const { row, col, sign } of found('1234')) {
    // Signs 1 and 2 give pair 0, signs 3 and 4 give pair 1: for 4 it is 3 / 2, rounded down to 1.
    const pair = Math.floor((Number(sign) - 1) / 2)
    // The cells of a pair stand in reading order, whichever digit comes first on the map.
    pairs.set(pair, [...(pairs.get(pair) ?? []), { row, col }])
  }
  return {
    rows: map.length,
    cols: Math.max(...map.map((line) => line.length)),
    walls: cells('#'),
    targets: cells('.*+'),
    boxes: cells('$*'),
    player: cells('@+')[0] ?? { row: 0, col: 0 },
    portals: [...pairs.values()].filter((cells): cells is Portal => cells.length === 2),
  }
}

/**
 * The id doubles as a text key of sokobanPage, so a new level needs a name there. The map comes
 * last so that its rows can be written as separate arguments.
 */
const level = (id: TextKeys['sokobanPage'], solution: string, ...map: string[]): FixedMap => ({
  id,
  name: `sokobanPage.${id}`,
  map,
  solution,
})

/**
 * The lists are keyed by difficulty id, and the place in a list is the level's index, so
 * reordering changes which level a saved index opens. The solution is not worked out again: its
 * length becomes the reference moves and its capitals the reference pushes. RRurDDrdLLL in easy-01
 * gives 11 moves and 7 pushes. Whoever changes a map must change its solution too, in letters that
 * begin a direction's id, since any other letter fails when the level is built.
 */
export const SOKOBAN_FIXED_LEVELS: Readonly<Record<string, readonly FixedMap[]>> = {
  easy: [
    level('easy-01', 'RRurDDrdLLL', '#######', '##   ##', '#@$   #', '#  #  #', '#.    #', '#######'),
    level('easy-02', 'UUdlluRRUddrUU', '#######', '###..##', '##    #', '# $   #', '#  $  #', '# #@  #', '#######'),
    level('easy-03', 'DDLrrdLLLUUruL', '#######', '#.  @##', '##  $ #', '## $  #', '#.    #', '#     #', '#######'),
    level('easy-04', 'DDDldRRUUUluRR', '#######', '# @  .#', '# $ # #', '#   # #', '#  $# #', '#   . #', '#######'),
    level('easy-05', 'UrRluulDuurrrddDllL', '#######', '##    #', '#   1 #', '#2  # #', '#.$ $ #', '##@# .#', '#######'),
    level('easy-06', 'urDlddrruRurDllLdlUU', '#######', '#. #  #', '#@$1  #', '#   $ #', '#    .#', '#2#  ##', '#######'),
  ],
  medium: [
    level(
      'medium-01',
      'RurUdRdrUruullLddlddrUUUdrrUruL',
      '########',
      '# ...  #',
      '###$#  #',
      '##  $  #',
      '#@$    #',
      '#      #',
      '########',
    ),
    level(
      'medium-02',
      'rUULrruLulDLulDDDuurrDDrdLuuLulD',
      '########',
      '#      #',
      '#  $   #',
      '#   $  #',
      '##.# $ #',
      '##..@ ##',
      '########',
    ),
    level(
      'medium-03',
      'rDDLLLulDrddrrrUruLLLLddrrUruLLulD',
      '########',
      '##  @ ##',
      '#    $ #',
      '#.  $  #',
      '#..#$  #',
      '#     ##',
      '########',
    ),
    level(
      'medium-04',
      'LLrruulDrdLulDLulDDrdrrULuurrdLLLulD',
      '########',
      '# 1 #  #',
      '#    $ #',
      '#    $@#',
      '#2.. $##',
      '##.   ##',
      '########',
    ),
    level(
      'medium-05',
      'uRDrruLLLLulDDrddrrUdrUULLLrrrruLLLL',
      '########',
      '#    # #',
      '#.  $  #',
      '#. @$  #',
      '#. # $ #',
      '##    ##',
      '########',
    ),
    level(
      'medium-06',
      'RDldRRRRuluLulDDldRRRurDuruLLLulDDldRRRdRUluR',
      '########',
      '#   1###',
      '#@$  $ #',
      '# $#  .#',
      '#     .#',
      '# 2#  .#',
      '########',
    ),
  ],
  hard: [
    level(
      'hard-01',
      'lUURlddrUrULLdlUUUruLrdDDrdLdlUUUUddrrrUruLLLL',
      '########',
      '#.. #  #',
      '#.     #',
      '##  #  #',
      '#   $ ##',
      '#  $$ ##',
      '#   @###',
      '########',
    ),
    level(
      'hard-02',
      'lDDldRRluurrdDDldlUUUluRRurDDDrdLurruuLLulldRurDDD',
      '########',
      '## @ ###',
      '# $  $ #',
      '#  # # #',
      '#      #',
      '##$..  #',
      '##  .  #',
      '########',
    ),
    level(
      'hard-03',
      'lDulldRRurDDDDldRRlllUUURurDDDldRuuuuullldRRurDDDD',
      '########',
      '#   @ ##',
      '# $$  ##',
      '##     #',
      '#  #   #',
      '# $  ###',
      '##  ...#',
      '########',
    ),
    level(
      'hard-04',
      'RRRddlUruLullddRRRululDldRRuuurrrddLDDuuLDlluurDldRRurDlD',
      '########',
      '#1#    #',
      '#   ## #',
      '#@$    #',
      '# $$  2#',
      '###  . #',
      '####.. #',
      '########',
    ),
    level(
      'hard-05',
      'rUdrUUUruLLLdlluurDldddRRRdrUUUruLLLLulDDurrddRdrUUruLLLLulD',
      '########',
      '#  # ###',
      '#      #',
      '#.. #  #',
      '#.#    #',
      '# $ $$ #',
      '###@  ##',
      '########',
    ),
    level(
      'hard-06',
      'rUUUUrrrrdddllLdlUUUddrrrruuulllLdddrruLdlUUlUddrdrrrruuulllL',
      '########',
      '#..#1  #',
      '#.     #',
      '#  ### #',
      '#  $ # #',
      '##$$   #',
      '#@  # 2#',
      '########',
    ),
  ],
  expert: [
    level(
      'expert-01',
      'uuuullllddRRRurDldRuluullDldRuRRurDDlddllUURlluRRRDuurD',
      '########',
      '#     ##',
      '# $$   #',
      '# $  .##',
      '##$#...#',
      '##   @ #',
      '########',
    ),
    level(
      'expert-02',
      'rddLLrruullDlDRuurrddddllUURDrUruulDDDuuullDldRRllldRRR',
      '########',
      '### @  #',
      '## $#  #',
      '#   $. #',
      '#  $$.##',
      '### ..##',
      '########',
    ),
    level(
      'expert-03',
      'lDDRluurDrDLLLruulldDDurrrrrddlUruLLLLruulldDrrrrddlUruLLLrrddlUruL',
      '########',
      '#   @#1#',
      '# #$$  #',
      '#.. $  #',
      '#.# $  #',
      '#.2    #',
      '########',
    ),
    level(
      'expert-04',
      'uRRRRurDDlddllUUddlluuRuRRRdddlllUUluRRRurDDulllddrUluRRurDurD',
      '########',
      '# ##   #',
      '# $    #',
      '#@$ #..#',
      '# $$#..#',
      '#     ##',
      '########',
    ),
    level(
      'expert-05',
      'dLLdlluRuurrDLDuulDDlluRdrrurrdLLLruulDlDDuurrdLrrrddllULuurrdLulD',
      '########',
      '###   ##',
      '# $ $$@#',
      '# .  $ #',
      '##.. # #',
      '##.#   #',
      '########',
    ),
    level(
      'expert-06',
      'rULLdlUUdrrrruuullDDuurrddLdLLdlUrrrruuulDDrdLLLLdlUUdrrrruulDrdLLLdlU',
      '########',
      '# 1#   #',
      '#..#$$ #',
      '#..#   #',
      '#   $$ #',
      '#   @ 2#',
      '########',
    ),
  ],
}

/**
 * Drops the boxes that readMap finds, because the generator puts one on each mark itself.
 */
function template(...map: string[]): SokobanTemplate {
  const { rows, cols, walls, targets, player, portals } = readMap(map)
  // Takes the first pair unchecked, so a template's map must hold both a 1 and a 2.
  return { rows, cols, walls, targets, player, portals: [portals[0]!] }
}

/**
 * The number of marks decides how many boxes a generated level has. The generator wants at least
 * 60 percent of them off their marks, rounded up: 2 of 2, 2 of 3, 3 of 4. The keeper needs a bare
 * floor cell, since a box starts on each mark. Cells on the outer edge are not entered even if
 * they are drawn without a wall.
 */
export const SOKOBAN_TEMPLATES: Record<string, SokobanTemplate> = {
  easy: template('#######', '#1##  #', '#     #', '# @   #', '#     #', '#.. #2#', '#######'),
  medium: template('########', '#1..   #', '# .  # #', '#      #', '#   @  #', '# ##  2#', '########'),
  hard: template('########', '#1..   #', '##.    #', '## ##  #', '# #    #', '# #    #', '#   @2##', '########'),
  expert: template('########', '##1@   #', '# ##   #', '##.# # #', '# ..   #', '##.    #', '##    2#', '########'),
}
