/** Sudoku: boards with exactly one solution, and what a digit does to them. Grids are never changed, only replaced. */
import { hashText, seededRandom, shuffleList, type Random } from '@/game-kit/rules/random'
import { sudokuDifficultyOf, sudokuSizeOf, type SudokuDifficulty, type SudokuSize } from './levels'

/** Rows of digits; 0 is an empty cell. */
export type SudokuGrid = number[][]
/**
 * Row and column count from 0.
 */
export interface SudokuCell {
  row: number
  col: number
}

/**
 * One deal and its progress. Only the board moves on during play; puzzle and solution stay as the
 * reference for what may be changed and what is right.
 */
export interface SudokuPuzzle {
  spec: SudokuSize
  difficulty: SudokuDifficulty
  solution: SudokuGrid
  /** The digits that are given. */
  puzzle: SudokuGrid
  /** What the player fills. */
  board: SudokuGrid
  /**
   * True where the puzzle holds a digit; taken from the puzzle, so it does not follow the board.
   */
  fixed: boolean[][]
  /**
   * May lie above the number the difficulty asks for, if no attempt could dig that far.
   */
  clueCount: number
  /**
   * A text seed is kept as its hash. Dealing again with this number, size and difficulty gives the
   * same puzzle.
   */
  seed: number
}

/**
 * The first cell is '0-0'. Conflicts and the hinted cell are both told in this form, so they can
 * be compared as text.
 */
export const cellKey = ({ row, col }: SudokuCell): string => `${row}-${col}`
/**
 * Copies each row as well: a copy of the outer array alone would still share its rows with the old
 * grid.
 */
const copyOf = (grid: SudokuGrid): SudokuGrid => grid.map((row) => [...row])
/**
 * Row by row from the top left. On a 4x4 board position 6 is row 1, column 2.
 */
const cellsOf = (size: number): SudokuCell[] =>
  Array.from({ length: size * size }, (_, at) => ({ row: Math.floor(at / size), col: at % size }))
export const countFilled = (grid: SudokuGrid): number => grid.flat().filter(Boolean).length
/** Cells that are empty or wrong. */
export const countToGo = ({ board, solution }: SudokuPuzzle): number =>
  board.flat().filter((digit, at) => digit !== solution.flat()[at]).length

/**
 * Numbers the boxes from the top left, with size / boxCols of them side by side. On 6x6, row 3 and
 * column 4 give 1 × 2 + 1 = 3.
 */
const boxOf = ({ size, boxRows, boxCols }: SudokuSize, row: number, col: number) =>
  Math.floor(row / boxRows) * (size / boxCols) + Math.floor(col / boxCols)
/** Cells of the same row, column or box. */
export const seeEachOther = (spec: SudokuSize, one: SudokuCell, other: SudokuCell): boolean =>
  one.row === other.row || one.col === other.col || boxOf(spec, one.row, one.col) === boxOf(spec, other.row, other.col)

/**
 * The same seed gives the same sequence, which makes a deal repeatable.
 */
export const sudokuRandom = (seed: number | string): Random => seededRandom(typeof seed === 'number' ? seed : hashText(seed), 1)

/** Whole groups change places, and so does what lies in each: rows stay in their boxes. */
export function shuffleSudokuGroups(indexes: number[], groupSize: number, random: Random): number[] {
  // Cuts 0 to 8 with group size 3 into [0,1,2], [3,4,5] and [6,7,8]. The length must be a multiple
  // of the group size.
  const groups = Array.from({ length: indexes.length / groupSize }, (_, group) => indexes.slice(group * groupSize, (group + 1) * groupSize))
  return shuffleList(groups, random).flatMap((group) => shuffleList(group, random))
}

/**
 * Starts from one regular pattern that obeys the rules and shuffles its rows, columns and digits.
 * None of these changes can put a digit twice into a row, column or box, so nothing has to be
 * searched or checked.
 */
export function generateSudokuSolution(sizeId = '9x9', seed: number | string = Date.now()): SudokuGrid {
  const { size, boxRows, boxCols } = sudokuSizeOf(sizeId)
  const random = sudokuRandom(seed)
  const indexes = [...Array(size).keys()]
  const rows = shuffleSudokuGroups(indexes, boxRows, random)
  const cols = shuffleSudokuGroups(indexes, boxCols, random)
  const digits = shuffleList(indexes, random)
  // Each row of a box is shifted by boxCols, and each band of boxes by one more. On 4x4 the
  // unshuffled rows start at 0, 2, 1 and 3, so no column or box repeats a value. The shuffled
  // digits then stand in for 0 to size - 1, plus 1 because 0 means empty.
  return rows.map((row) => cols.map((col) => digits[(row * boxCols + Math.floor(row / boxRows) + col) % size]! + 1))
}

/**
 * Each step clears the lowest set bit, so it takes as many steps as there are bits: 1010 becomes
 * 1000, then 0, which counts 2.
 */
function bitsIn(set: number): number {
  let count = 0
  for (let rest = set; rest; rest &= rest - 1) count++
  return count
}

/** Up to the limit; with 2 it tells whether there is exactly one. */
export function countSudokuSolutions(givenGrid: SudokuGrid, sizeId = '9x9', limit = 2): number {
  const spec = sudokuSizeOf(sizeId)
  const { size } = spec
  // One bit for each digit: 15, or 1111, on a 4x4 board.
  const all = 2 ** size - 1
  // The search writes into the grid, so it works on its own copy.
  const grid = copyOf(givenGrid)
  // Bit 0 stands for the digit 1.
  const [rows, cols, boxes] = [0, 1, 2].map(() => Array<number>(size).fill(0)) as [number[], number[], number[]]
  // The digits that the row, column or box already holds; what is missing from this set may still
  // be placed.
  const taken = (row: number, col: number) => rows[row]! | cols[col]! | boxes[boxOf(spec, row, col)]!
  // Puts a digit in when it is absent and takes it out when it is present, so the same call places
  // and removes it. It must only place digits that taken() does not show.
  function flip(row: number, col: number, bit: number) {
    rows[row]! ^= bit
    cols[col]! ^= bit
    boxes[boxOf(spec, row, col)]! ^= bit
  }
  for (const { row, col } of cellsOf(size)) {
    const digit = grid[row]![col]!
    if (digit < 1 || digit > size) continue
    const bit = 1 << (digit - 1)
    // Two given digits already clash, so no filling can be right.
    if (taken(row, col) & bit) return 0
    flip(row, col, bit)
  }

  let found = 0
  // Fills the empty cell with the fewest candidates first, which keeps the tree of guesses small,
  // and calls itself for the rest.
  function search() {
    let [fewest, atRow, atCol, open] = [size + 1, -1, -1, 0]
    // A cell with one candidate ends the scan, since it leaves nothing to guess.
    for (let row = 0; row < size && fewest > 1; row++)
      for (let col = 0; col < size && fewest > 1; col++) {
        if (grid[row]![col]) continue
        const candidates = all & ~taken(row, col)
        // An empty cell that takes no digit makes this branch a dead end.
        if (!candidates) return
        const count = bitsIn(candidates)
        if (count < fewest) [fewest, atRow, atCol, open] = [count, row, col, candidates]
      }
    // No empty cell was met, so the grid is full and counts as one solution.
    if (atRow < 0) return void found++
    // Reaching the limit stops the loops of the outer calls too.
    for (let digit = 1; digit <= size && found < limit; digit++) {
      const bit = 1 << (digit - 1)
      if (!(open & bit)) continue
      grid[atRow]![atCol] = digit
      flip(atRow, atCol, bit)
      search()
      // Undoes the digit in sets and grid alike, so that the next candidate and the callers find
      // them as they were.
      flip(atRow, atCol, bit)
      grid[atRow]![atCol] = 0
    }
  }
  search()
  return found
}

/** Each cell whose digit stands in its row, column or box once more. */
export function findSudokuConflicts(grid: SudokuGrid, sizeId = '9x9'): Set<string> {
  const spec = sudokuSizeOf(sizeId)
  // Cells by unit and digit: a 3 in the top left corner is listed under 'row0:3', 'col0:3' and
  // 'box0:3'.
  const units = new Map<string, SudokuCell[]>()
  for (const cell of cellsOf(spec.size)) {
    const { row, col } = cell
    const digit = grid[row]?.[col]
    if (!digit) continue
    for (const unit of [`row${row}`, `col${col}`, `box${boxOf(spec, row, col)}`]) {
      const key = `${unit}:${digit}`
      units.set(key, [...(units.get(key) ?? []), cell])
    }
  }
  // A list with more than one cell is a clash. The set names a cell once even if it clashes in
  // several units.
  return new Set([...units.values()].flatMap((cells) => (cells.length > 1 ? cells.map(cellKey) : [])))
}

/**
 * Goes by the rules and not by the stored solution. For a dealt puzzle both come to the same,
 * since its givens allow one solution only.
 */
export function isSudokuComplete(grid: SudokuGrid, sizeId: string): boolean {
  const { size } = sudokuSizeOf(sizeId)
  const isFull = cellsOf(size).every(({ row, col }) => grid[row]![col]! >= 1 && grid[row]![col]! <= size)
  return isFull && !findSudokuConflicts(grid, sizeId).size
}

/** Empties cells in random order, as long as one solution is left. */
export function digSudokuHoles(solution: SudokuGrid, spec: SudokuSize, target: number, random: Random) {
  const puzzle = copyOf(solution)
  let clues = spec.size ** 2
  for (const { row, col } of shuffleList(cellsOf(spec.size), random)) {
    // If the cells run out before this, the puzzle keeps more clues than asked for.
    if (clues <= target) break
    puzzle[row]![col] = 0
    // A second solution means the digit is needed, so it goes back. One try for each cell is
    // enough: with fewer clues later on, it would be needed still.
    if (countSudokuSolutions(puzzle, spec.id) === 1) clues--
    else puzzle[row]![col] = solution[row]![col]!
  }
  return { puzzle, clues }
}

export function createSudokuPuzzle(sizeId = '9x9', difficultyId = 'normal', seed: number | string = Date.now()): SudokuPuzzle {
  const spec = sudokuSizeOf(sizeId)
  const difficulty = sudokuDifficultyOf(difficultyId)
  // The share is for a size the difficulty does not list: 64 cells would get 29 clues, 28.8
  // rounded up.
  const target = difficulty.clues[spec.size] ?? Math.ceil(spec.size ** 2 * 0.45)
  const random = sudokuRandom(seed)
  // Each attempt draws on from the same random sequence, so the attempts differ from each other
  // but repeat with the seed.
  const attempt = () => {
    const solution = generateSudokuSolution(spec.id, Math.floor(4294967295 * random()))
    return { solution, ...digSudokuHoles(solution, spec, target, random) }
  }
  let best = attempt()
  // Up to four more attempts, only while the best one is above the target; the one with the fewest
  // clues wins.
  for (let more = 4; more > 0 && best.clues > target; more--) {
    const next = attempt()
    if (next.clues < best.clues) best = next
  }
  const { solution, puzzle, clues } = best
  return {
    spec,
    difficulty,
    solution,
    puzzle,
    board: copyOf(puzzle),
    fixed: puzzle.map((row) => row.map(Boolean)),
    clueCount: clues,
    seed: typeof seed === 'number' ? seed : hashText(seed),
  }
}

/** What is given stays as it is. */
export function setSudokuCell(puzzle: SudokuGrid, board: SudokuGrid, row: number, col: number, value: number, sizeId = '9x9') {
  const { size } = sudokuSizeOf(sizeId)
  const before = board[row]?.[col]
  // Refuses a cell off the board, the digit that is there already, a given cell and a value
  // outside 0 to size. The caller then gets the very same board back.
  if (before === undefined || before === value || puzzle[row]![col] || value < 0 || value > size) return { changed: false, board }
  const next = copyOf(board)
  next[row]![col] = value
  return { changed: true, board: next }
}

/** The selected cell, if it is not right yet, or else the first one that is not. */
export function pickSudokuHintCell(
  puzzle: SudokuGrid,
  board: SudokuGrid,
  solution: SudokuGrid,
  selected: SudokuCell | undefined,
  sizeId = '9x9',
): (SudokuCell & { value: number }) | undefined {
  // Open means not given and not right, so a wrong digit counts as well as an empty cell.
  const isOpen = ({ row, col }: SudokuCell) => puzzle[row]?.[col] === 0 && board[row]![col] !== solution[row]![col]
  const cell = selected && isOpen(selected) ? selected : cellsOf(sudokuSizeOf(sizeId).size).find(isOpen)
  // Undefined when each cell to fill is right.
  return cell && { row: cell.row, col: cell.col, value: solution[cell.row]![cell.col]! }
}

/** Seconds, whatever the difficulty. */
export const sudokuTimeLimit = (sizeId: string): number => sudokuSizeOf(sizeId).time

/**
 * What a round's score depends on; elapsed is in seconds, like the time limit.
 */
export interface SudokuPlayed {
  elapsed: number
  hints: number
  mistakes: number
  completed: boolean
}

export function sudokuScore(sizeId: string, difficultyId: string, { elapsed, hints, mistakes, completed }: SudokuPlayed): number {
  if (!completed) return 0
  const { base, time } = sudokuSizeOf(sizeId)
  // Each two seconds left earn a point. On 9x9 at normal, 900 seconds give 1200 + 300 = 1500.
  const earned = base * sudokuDifficultyOf(difficultyId).times + Math.max(0, time - elapsed) / 2
  // With 2 hints and 3 mistakes those 1500 become 1500 - 120 - 60 = 1320. A finished board earns
  // 50 at the least.
  return Math.max(50, Math.round(earned - 60 * hints - 20 * mistakes))
}
