/*
 * Builds the text of one TypeScript module from the entry files that exist: `defaultsOf` loads
 * them, menu ways are sorted, push kinds are turned round to point at their pages, and both go out
 * as JSON literals.
 */
import { existsSync, readdirSync } from 'node:fs'
import { resolve } from 'node:path'
import type { Entries, MenuWay } from '../src/utils/entries'
import { defaultsOf } from './defaults-of'

const AREAS = resolve('src/pages')

export const ENTRIES = /\/src\/pages\/[^/]+\/lib\/entries\.ts$/

/** Runs the `lib/entries.ts` of all areas, and writes as one module what they name. */
export async function entriesOfAreas(): Promise<string> {
  const files = readdirSync(AREAS)
    .map((area) => resolve(AREAS, area, 'lib/entries.ts'))
    .filter((file) => existsSync(file))
  const areas = await defaultsOf<Entries>(files)
  const placeOf = (way: MenuWay) => ('tile' in way ? way.tile : way.row)
  // Number(false) is 0, so ways without a row come first; within a group the smaller place leads.
  const menu = areas
    .flatMap((area) => area.menu ?? [])
    .sort((one, other) => Number('row' in one) - Number('row' in other) || placeOf(one) - placeOf(other))
  // `{ home: 'a b' }` gives ['a', 'home'] and ['b', 'home']; of a repeated kind, the last page
  // stays.
  const push = areas
    .flatMap((area) => Object.entries(area.push ?? {}))
    .flatMap(([page, kinds]) => kinds!.split(' ').map((kind) => [kind, page]))
  return `import type { MenuWay } from '@/utils/entries'
export const menuWays: MenuWay[] = ${JSON.stringify(menu)}
export const pushWays: Record<string, string> = ${JSON.stringify(Object.fromEntries(push))}
`
}
