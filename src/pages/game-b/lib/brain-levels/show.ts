/** What the board shows of a level: its question in pieces, and each thing as it stands now. */
import type { BrainAnswer, BrainLevel, BrainLevelState, BrainWay } from './judge'
import type { BrainElement } from './vocabulary'

export interface Segment {
  text: string
  /** Of a marked word, which can be tapped. */
  id?: string
}

/** Cuts a question at its marks. `words` are the ids of the marked words, the same in each language. */
export function brainPromptSegments(text: string, words: string[]): Segment[] {
  // Every second piece stood between marks.
  const pieces = text.split(/\[\[(.+?)\]\]/)
  return pieces
    .map((piece, index): Segment => (index % 2 ? { text: piece, id: words[(index - 1) / 2] ?? piece } : { text: piece }))
    .filter((segment) => segment.text)
}

export interface ShownThing extends BrainElement {
  /** How far it was dragged, in px. */
  dragged?: { dx: number; dy: number }
  /** It stays where it was dropped. */
  lies?: boolean
  /** It was tapped, and counts. */
  isDone?: boolean
  /** It is on its way out of the scene. */
  flies?: BrainWay
}

interface Hand {
  drag?: { id: string; dx: number; dy: number }
  slide?: { id: string; value: number }
  places: Record<string, unknown>
}

export function showThing(item: BrainElement, { answer }: BrainLevel, state: BrainLevelState, { drag, slide, places }: Hand): ShownThing {
  const { id } = item
  const isJudged = (id === answer.targetId || id === answer.sliderId) && state.value !== null
  const tapped = answer.kind === 'tap_sequence' ? answer.ids!.slice(0, state.seqIndex) : state.done
  return {
    ...item,
    on: state.switches[id] ?? item.on,
    value: slide?.id === id ? slide.value : isJudged ? state.value! : item.value,
    dragged: drag?.id === id ? drag : undefined,
    lies: id in places,
    isDone: tapped.includes(id),
    flies: state.win ? leaving(item, answer) : undefined,
  }
}

/** What a swipe has sent away, and the loose things that a shake brings down. */
const leaving = ({ id, anim }: BrainElement, answer: BrainAnswer): BrainWay | undefined =>
  answer.kind === 'shake' && anim ? 'down' : id === answer.id ? answer.dir : undefined
