import { existsSync, readdirSync } from 'node:fs'
import { resolve } from 'node:path'
import { build } from 'esbuild'
import type { Entries } from '../src/utils/entries'

const AREAS = resolve('src/pages')

export const ENTRIES = /\/src\/pages\/[^/]+\/lib\/entries\.ts$/

/** Runs the `lib/entries.ts` of all areas, and writes as one module what they name. */
export async function entriesOfAreas(): Promise<string> {
  const files = readdirSync(AREAS)
    .map((area) => resolve(AREAS, area, 'lib/entries.ts'))
    .filter((file) => existsSync(file))
  const { outputFiles } = await build({
    stdin: {
      contents: `export const areas = []\n${files.map((file, index) => `import area${index} from ${JSON.stringify(file)}\nareas.push(area${index})`).join('\n')}`,
      resolveDir: resolve('.'),
    },
    alias: { '@': resolve('src') },
    bundle: true,
    format: 'esm',
    write: false,
    logLevel: 'silent',
  })
  const { areas } = (await import(`data:text/javascript;base64,${Buffer.from(outputFiles[0]!.contents).toString('base64')}`)) as {
    areas: Entries[]
  }
  const place = (entry: object) => ('tile' in entry ? (entry.tile as number) : 1e6 + (entry as { row: number }).row)
  const menu = areas.flatMap((area) => area.menu ?? []).sort((one, other) => place(one) - place(other))
  const push = areas
    .flatMap((area) => Object.entries(area.push ?? {}))
    .flatMap(([page, kinds]) => kinds!.split(' ').map((kind) => [kind, page]))
  return `import type { MenuWay } from '@/utils/entries'
export const menuWays: MenuWay[] = ${JSON.stringify(menu)}
export const pushWays: Record<string, string> = ${JSON.stringify(Object.fromEntries(push))}
`
}
