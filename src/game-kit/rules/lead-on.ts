/**
 * Hints that lead to the end, and never back: the steps of the last way that was found are kept, by what stands before each.
 *   const nextPour = leadOn(findWay, (bottles, { from, to }) => pourTopRun(bottles, from, to)!.bottles)
 *   nextPour(bottles)          nothing where no way was found
 */
export function leadOn<Position, Step, More extends unknown[]>(
  findWay: (position: Position, ...more: More) => Step[] | undefined,
  take: (position: Position, step: Step) => Position,
) {
  const steps = new Map<string, Step>()
  return (from: Position, ...more: More): Step | undefined => {
    const knownStep = steps.get(JSON.stringify(from))
    if (knownStep) return knownStep
    steps.clear()
    const way = findWay(from, ...more) ?? []
    let position = from
    for (const step of way) {
      steps.set(JSON.stringify(position), step)
      position = take(position, step)
    }
    return way[0]
  }
}
