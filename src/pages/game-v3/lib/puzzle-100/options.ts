/** The answers that a question offers. */
import { PUZZLE_100_OPTION_ICONS } from './levels'
import { puzzle100Shuffle } from './seeds'
import type { BoardCell, PuzzleOption } from './state'

/** Four numbers, the right one among them. Where too few candidates differ, its neighbours join them. */
export function puzzle100NumberOptions(answer: number, seed: number, candidates: number[]): { options: PuzzleOption[]; answerId: string } {
  const list = [answer]
  const add = (value: number) => {
    if (list.length < 4 && Number.isFinite(value) && !list.includes(value)) list.push(value)
  }
  candidates.map(Number).forEach(add)
  for (let n = 1; list.length < 4; n++) {
    add(answer + n)
    if (answer >= n) add(answer - n)
  }
  const options = puzzle100Shuffle(list, seed).map((value, i) => ({
    id: `option-${i + 1}`,
    label: `${value}`,
    icon: PUZZLE_100_OPTION_ICONS[(seed + i) % PUZZLE_100_OPTION_ICONS.length]!,
    value,
  }))
  return { options, answerId: options.find(({ value }) => value === answer)!.id }
}

export const puzzle100CellOptions = (cells: BoardCell[]): PuzzleOption[] =>
  cells.map(({ id, icon }, i) => ({ id, icon, label: { key: 'puzzle100Page.cell', values: { n: i + 1 } } }))
