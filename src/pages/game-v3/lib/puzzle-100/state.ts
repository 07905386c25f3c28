/** What a level and a round of it are made of: plain data that nobody changes. */
import { type TextKey, type KeyPart } from '@/utils/i18n'
import type { MascotIcon } from '@/game-kit/icons/names'

/** A key, and what its words name. */
export interface Words {
  key: TextKey
  values?: Record<string, string | number>
}

export interface BoardItem {
  icon: MascotIcon
  /** A number or "?" as it stands, or words. */
  text?: string | Words
}
export interface BoardCell {
  id: string
  icon: MascotIcon
  color: string
  lit?: boolean
}
export interface LightCell {
  id: string
  index: number
  /** The key of its name. */
  label: TextKey
  icon: MascotIcon
}

export type PuzzleBoard =
  | { type: 'sequence' | 'steps' | 'equation' | 'timeline' | 'sequence-icons'; items: BoardItem[] }
  | { type: 'pattern'; columns: number; items: BoardItem[] }
  | { type: 'visual-grid'; columns: number; cells: BoardCell[] }
  | { type: 'light-grid'; size: number; cells: LightCell[] }

export interface PuzzleOption {
  id: string
  label: string | Words
  icon?: MascotIcon
  value?: number
  previewIcons?: MascotIcon[]
  previewColumns?: number
}

/** Lights are bits: the one with index i is on when bit i is set. */
export interface LightMechanism {
  size: number
  initialState: number
  goalState: number
  solution: number[]
  minimumMoves: number
  maximumMoves: number
}

export interface Puzzle100Level {
  id: string
  levelNumber: number
  difficultyId: string
  kind: 'brain' | 'visual' | 'mechanism'
  title: Words
  prompt: Words
  board: PuzzleBoard
  mechanism?: LightMechanism
  options: PuzzleOption[]
  answerId: string
  tip: Words
  explanation: Words
  /** The cells of the board are what one chooses from. */
  cellOptions?: boolean
}

export interface Puzzle100Round {
  levelNumber: number
  kind: Puzzle100Level['kind']
  phase: 'playing' | 'won' | 'failed'
  selectedOptionId: string
  wrongCount: number
  mechanismState: number
  /** The lights that were pressed, in order. */
  mechanismMoves: number[]
}

/** The words of a question lie under its name. Lights have titles of their own. */
export const wordsOf = (question: KeyPart<'puzzle100Page', '', '.prompt'>, values?: Words['values']) => {
  const words = (part: 'title' | 'prompt' | 'tip' | 'explanation'): Words => ({
    key: `puzzle100Page.${question}.${part}` as TextKey,
    values,
  })
  return { title: words('title'), prompt: words('prompt'), tip: words('tip'), explanation: words('explanation') }
}
