import { readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { expect, it } from 'vitest'
import { findRoutes } from './packs'
import { definitionOf } from './page-definition'

/** Whether the page, or a model of its area that it uses, reads anew when it is pulled down. */
function readsAnew(file: string): boolean {
  const code = readFileSync(file, 'utf8')
  const models = code.matchAll(/^import \{[^}]*\buse[A-Z][^}]*\} from '(\.[^']+)'/gm)
  return /\b(?:onPullDown|useListPage)[<(]/.test(code) || [...models].some(([, path]) => readsAnew(join(dirname(file), `${path}.ts`)))
}

it('pages let themselves be pulled down where something is read anew then, and only there', () => {
  const wrong = findRoutes().filter((route) => readsAnew(`src${route}.vue`) !== !!definitionOf(route).pull)
  expect(wrong, '`pull: true` in definePage goes with useListPage or onPullDown').toEqual([])
})
