import { sayPlay } from '@/components/game/cards/guandan/words'
import { textsOf } from '@/utils/i18n'
import { openPuzzle, type GuandanPuzzle } from './puzzles'
import './texts'

const say = textsOf('guandanPage')

export function sayGoal(puzzle: GuandanPuzzle): string {
  const { top } = openPuzzle(puzzle).trick
  const key = ({ beat: 'goalBeat', finish: 'goalFinish', block: 'goalBlock' } as const)[puzzle.goal]
  return say(key, { n: puzzle.target, play: top && sayPlay(top.play) })
}
