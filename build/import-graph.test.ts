import { expect, it } from 'vitest'
import { findCircles, importGraph } from './import-graph.mjs'

/** One of them would run before what it needs is there. Types may go round: nothing of them is left by then. */
it('finds no files that import each other in a circle', () => {
  expect(
    findCircles(
      new Map([
        ['a', ['b']],
        ['b', ['c']],
        ['c', ['b']],
      ]),
    ),
  ).toEqual(['b → c → b'])
  expect(findCircles(importGraph({ withTypes: false })), 'let them meet in a third file, or in utils/lazy-modules').toEqual([])
})
