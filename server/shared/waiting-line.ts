import { refuse } from '../refusal'

/**
 * For slow work that anybody can ask for: so much of it is done at once, the rest waits, and whoever finds a long line is sent
 * away. Else Node's few helpers would have no time left for files and answers.
 */
export function waitingLine(places: number, longest: number) {
  const waiting: (() => void)[] = []
  let taken = 0
  return async function inLine<Result>(work: () => Promise<Result>): Promise<Result> {
    if (waiting.length >= longest) refuse(80006, '现在人太多，过一会儿再试')
    if (taken < places) taken++
    else await new Promise<void>((begin) => waiting.push(begin))
    try {
      return await work()
    } finally {
      const next = waiting.shift()
      if (next) next()
      else taken--
    }
  }
}
