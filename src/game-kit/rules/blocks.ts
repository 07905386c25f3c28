/** Pieces of a few square cells that sink into a grid: their shapes, how they turn, and where they find room. */

/** A cell of a piece, counted from its upper left corner. */
export type Offset = [row: number, column: number]

export interface PieceShape {
  key: 'stick' | 'beam' | 'corner' | 'crate' | 'leftHook' | 'rightHook' | 'leftStairs' | 'rightStairs' | 'hill' | 'boot'
  cells: Offset[]
}

/** Drawn as it falls: a cross is a cell. */
const shape = (key: PieceShape['key'], ...drawn: string[]): PieceShape => ({
  key,
  cells: drawn.flatMap((line, row) => [...line].flatMap((mark, column): Offset[] => (mark === 'x' ? [[row, column]] : []))),
})

export const PIECE_SHAPES: PieceShape[] = [
  shape('stick', 'xxx'),
  shape('beam', 'xxxx'),
  shape('corner', 'x.', 'xx'),
  shape('crate', 'xx', 'xx'),
  shape('leftHook', 'x..', 'xxx'),
  shape('rightHook', '..x', 'xxx'),
  shape('leftStairs', 'xx.', '.xx'),
  shape('rightStairs', '.xx', 'xx.'),
  shape('hill', '.x.', 'xxx'),
  shape('boot', 'xx.', 'xxx'),
]

export const widthOf = (cells: Offset[]): number => 1 + Math.max(...cells.map(([, column]) => column))

/** A quarter turn, clockwise for 1. The upper left corner of the piece stays where it is, and each cell its place in the list. */
function turned(cells: Offset[], direction: number): Offset[] {
  const all = cells.map(([row, column]): Offset => (direction > 0 ? [column, -row] : [-column, row]))
  const [top, left] = [0, 1].map((axis) => Math.min(...all.map((cell) => cell[axis]!))) as Offset
  return all.map(([row, column]): Offset => [row - top, column - left])
}

/** The same, but with the cells row by row: a piece that looks as before is the same list. */
export const rotateShapeCells = (cells: Offset[], direction: number): Offset[] =>
  turned(cells, direction).sort((one, other) => one[0] - other[0] || one[1] - other[1])

/** The four ways in which a piece can lie; a cell that is special is found in the same place of each list. */
export function turnsOf(cells: Offset[]): Offset[][] {
  const turns = [cells]
  while (turns.length < 4) turns.push(turned(turns.at(-1)!, 1))
  return turns
}

/** Beside a wall or a rock a piece that turns moves aside by up to two columns: these are tried in this order. */
export const ASIDE = [0, -1, 1, -2, 2]

/** The board is told row by row from the top; what is in a cell that is free counts as false. */
export const canPlacePiece = (board: readonly (readonly unknown[])[], cells: Offset[], x: number, y: number): boolean =>
  cells.every(([row, column]) => {
    const line = board[y + row]
    return !!line && x + column >= 0 && x + column < line.length && !line[x + column]
  })
