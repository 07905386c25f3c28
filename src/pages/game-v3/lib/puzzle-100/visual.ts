/** Questions to look at: pictures that differ, shine, are mirrored, take turns or are joined by lines. */
import type { MascotIcon } from '@/game-kit/icons/names'
import {
  PUZZLE_100_BASE_ICONS,
  PUZZLE_100_ODD_ICONS,
  PUZZLE_100_OPTION_ICONS,
  PUZZLE_100_VISUAL_TITLES,
  type Puzzle100Difficulty,
} from './levels'
import { puzzle100CellOptions, puzzle100NumberOptions } from './options'
import { puzzle100Hash, puzzle100Int, puzzle100PickDistinct, puzzle100Shuffle } from './seeds'
import { wordsOf, type BoardCell, type Puzzle100Level, type PuzzleBoard, type PuzzleOption } from './state'

/**
 * What a builder below gives back. The values fill the gaps in the words, and cellOptions marks
 * grids whose cells are themselves the answers.
 */
interface Question {
  board: PuzzleBoard
  options: PuzzleOption[]
  answerId: string
  values?: Record<string, number>
  cellOptions?: boolean
}
interface Given {
  seed: number
  levelNumber: number
  difficultyId: string
}

const [BRIGHT, DARK, GREEN] = ['#F6C453', '#59707A', '#56D4B4']
/**
 * Wraps round the end of the list, so any whole index from 0 up finds an icon.
 */
const at = (icons: MascotIcon[], index: number) => icons[index % icons.length]!
const sideOf = (difficultyId: string) => (['hard', 'expert'].includes(difficultyId) ? 4 : 3)

/**
 * Builds a square grid and numbers its cells from 1, row by row: in three columns, index 5 is
 * cell-6 at the end of the second row.
 */
function grid(columns: number, cellAt: (index: number) => Omit<BoardCell, 'id'>) {
  const cells = Array.from({ length: columns ** 2 }, (_, i): BoardCell => ({ id: `cell-${i + 1}`, ...cellAt(i) }))
  return { board: { type: 'visual-grid', columns, cells } as const, cells }
}

/**
 * The place in this list also picks the title from PUZZLE_100_VISUAL_TITLES, so both must keep the
 * same order and length.
 */
const QUESTIONS: ((given: Given) => Question)[] = [
  ({ seed, levelNumber, difficultyId }) => {
    const columns = sideOf(difficultyId)
    // The place of the picture that differs. The salts, 2 here and 3 and 4 further down, keep
    // these draws apart.
    const odd = puzzle100Int(seed, 0, columns ** 2 - 1, 2)
    const { board, cells } = grid(columns, (i) => ({
      icon: i === odd ? at(PUZZLE_100_ODD_ICONS, seed + levelNumber) : at(PUZZLE_100_BASE_ICONS, seed),
      color: BRIGHT,
    }))
    return { board, options: puzzle100CellOptions(cells), answerId: cells[odd]!.id, cellOptions: true }
  },
  ({ seed, difficultyId }) => {
    const columns = sideOf(difficultyId)
    const size = columns ** 2
    // From 4 to 7 on nine cells, and from 4 to 14 on sixteen, so at least two bulbs stay dark.
    const k = puzzle100Int(seed, 4, size - 2, 3)
    const on = puzzle100PickDistinct(k, size, seed)
    const { board } = grid(columns, (i) => {
      const lit = on.includes(i)
      return { icon: 'bulb', color: lit ? BRIGHT : DARK, lit }
    })
    // As k is at most size - 2, the numbers k, k + 1, k - 1 and size all differ: 5 lit of 9 offers
    // 5, 6, 4 and 9.
    return { board, ...puzzle100NumberOptions(k, seed, [k + 1, k - 1, size, k + 2]), values: { k } }
  },
  ({ seed, difficultyId }) => {
    const columns = difficultyId === 'easy' ? 4 : 6
    const pattern = puzzle100Shuffle(PUZZLE_100_BASE_ICONS, seed).slice(0, columns)
    // In one row, reading backwards is what a mirror does.
    const backwards = [...pattern].reverse()
    // The mirrored row, the row itself, and each of them moved one place to the left. A B C D
    // gives D C B A, A B C D, B C D A and C B A D, so with different icons only the first is
    // right.
    const rows = [backwards, pattern, [...pattern.slice(1), pattern[0]!], [...backwards.slice(1), pattern.at(-1)!]]
    const options = puzzle100Shuffle(rows, seed + 17).map((previewIcons, i) => ({
      id: `option-${i + 1}`,
      label: { key: 'puzzle100Page.pattern' as const, values: { n: i + 1 } },
      previewIcons,
      previewColumns: columns,
    }))
    // Found by its contents after the shuffle, because the ids follow the shuffled order.
    const answer = options.find(({ previewIcons }) => previewIcons.join() === backwards.join())!
    return { board: { type: 'pattern', columns, items: pattern.map((icon) => ({ icon })) }, options, answerId: answer.id }
  },
  ({ seed }) => {
    const symbols = [at(PUZZLE_100_BASE_ICONS, seed), at(PUZZLE_100_ODD_ICONS, seed + 2), at(PUZZLE_100_OPTION_ICONS, seed + 4)]
    // Five places of a cycle of three: A B C A B. The sixth, at index 5, is C again, since 5 % 3 =
    // 2.
    const shown = [0, 1, 2, 3, 4].map((i) => ({ icon: at(symbols, i) }))
    // The Set keeps an icon from being offered twice should two of the lists give the same one.
    const options = puzzle100Shuffle([...new Set(symbols)], seed + 21).map((icon, i) => ({
      id: `option-${i + 1}`,
      label: { key: 'puzzle100Page.symbol' as const, values: { n: i + 1 } },
      icon,
    }))
    const answer = options.find(({ icon }) => icon === at(symbols, 5))!
    return { board: { type: 'sequence-icons', items: [...shown, { icon: 'question' }] }, options, answerId: answer.id }
  },
  ({ seed, difficultyId }) => {
    const columns = sideOf(difficultyId)
    const exit = puzzle100Int(seed, 0, columns ** 2 - 1, 4)
    // Steps along rows and columns. In three columns with the exit at 4, the cells 1, 3, 5 and 7
    // are one step away; with the exit in a corner only two are.
    const wayTo = (i: number) => Math.abs((i % columns) - (exit % columns)) + Math.abs(Math.floor(i / columns) - Math.floor(exit / columns))
    const { board, cells } = grid(columns, (i) => {
      // Comes first because the exit is 0 steps away and would otherwise become a rock.
      if (i === exit) return { icon: 'house', color: GREEN }
      return wayTo(i) === 1 ? { icon: 'link', color: BRIGHT } : { icon: 'rock', color: DARK }
    })
    return { board, options: puzzle100CellOptions(cells), answerId: cells[exit]!.id, cellOptions: true }
  },
]

export function puzzle100BuildVisual(
  levelNumber: number,
  { id: difficultyId }: Puzzle100Difficulty,
): Omit<Puzzle100Level, 'id' | 'levelNumber' | 'difficultyId'> {
  // Made from the level number alone, so a level shows the same question each time it is built.
  const seed = puzzle100Hash(`look-${levelNumber}`)
  // The kinds take turns by level number: level 7 gives 6 % 5 = 1, the lit bulbs.
  const variant = (levelNumber - 1) % QUESTIONS.length
  // The values are taken out here because they belong in the words and not in the level itself.
  const { values, cellOptions = false, ...question } = QUESTIONS[variant]!({ seed, levelNumber, difficultyId })
  return { kind: 'visual', ...wordsOf(PUZZLE_100_VISUAL_TITLES[variant]!, values), ...question, cellOptions }
}
