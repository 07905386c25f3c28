/**
 * Lightens the main package of the built mini program, which is loaded before anything is seen: a component that only a few
 * subpackages use moves into each of them. The host can load nothing from a foreign subpackage, and so the build puts all that
 * two of them share into the main one. Scripts stay there, as each must run once.
 */
import { cpSync, existsSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { dirname, join, normalize, relative } from 'node:path'

const BUILD = 'dist/build/mp-weixin'
/** More copies of one component would cost the subpackages more than they save. */
const MOST_COPIES = 10
const PARTS = ['.js', '.json', '.wxml', '.wxss']

interface Described {
  component?: boolean
  usingComponents?: Record<string, string>
}
const read = (file: string) => readFileSync(join(BUILD, file), 'utf8')
const describe = (file: string) => (existsSync(join(BUILD, `${file}.json`)) ? (JSON.parse(read(`${file}.json`)) as Described) : {})
const REQUIRED = /require\("(\.[^"]+)\.js"\)/g

const app = JSON.parse(read('app.json')) as Described & {
  pages: string[]
  subPackages: { root: string; pages: (string | { path: string })[] }[]
}
const files = readdirSync(BUILD, { recursive: true, encoding: 'utf8' })
  .filter((file) => file.endsWith('.js'))
  .map((file) => file.slice(0, -'.js'.length))

/** What a page or component shows, and what its script loads; all as paths from the build's folder, without an ending. */
const locate = (from: string, path: string) => (path.startsWith('/') ? path.slice(1) : normalize(join(dirname(from), path)))
const shown = new Map(files.map((file) => [file, Object.values(describe(file).usingComponents ?? {}).map((path) => locate(file, path))]))
const loaded = new Map(files.map((file) => [file, [...read(`${file}.js`).matchAll(REQUIRED)].map(([, path]) => locate(file, path!))]))

function reach(starts: string[]): Set<string> {
  const seen = new Set(starts)
  for (const file of seen) for (const next of [...(shown.get(file) ?? []), ...(loaded.get(file) ?? [])]) seen.add(next)
  return seen
}
const main = reach(['app', ...app.pages])
const areas = app.subPackages.map(({ root, pages }) => ({
  root,
  reached: reach(pages.map((page) => join(root, typeof page === 'string' ? page : page.path))),
}))
const asScript = new Set([...loaded.values()].flat())
const moving = files.filter(
  (file) =>
    describe(file).component &&
    !main.has(file) &&
    !asScript.has(file) &&
    !areas.some(({ root }) => file.startsWith(`${root}/`)) &&
    areas.filter(({ reached }) => reached.has(file)).length <= MOST_COPIES,
)

for (const { root, reached } of areas) {
  const own = new Set(moving.filter((file) => reached.has(file)))
  const placeOf = (file: string) => (own.has(file) ? join(root, file) : file)
  const wayTo = (from: string, to: string) => {
    const way = relative(dirname(placeOf(from)), placeOf(to))
    return way.startsWith('.') ? way : `./${way}`
  }
  for (const file of own)
    for (const part of PARTS) if (existsSync(join(BUILD, file + part))) cpSync(join(BUILD, file + part), join(BUILD, placeOf(file) + part))

  for (const file of reached) {
    if (!own.has(file) && !file.startsWith(`${root}/`)) continue
    const about = describe(file)
    if (about.usingComponents) {
      about.usingComponents = Object.fromEntries(
        Object.entries(about.usingComponents).map(([tag, path]) => [tag, wayTo(file, locate(file, path))]),
      )
      writeFileSync(join(BUILD, `${placeOf(file)}.json`), JSON.stringify(about))
    }
    if (own.has(file))
      writeFileSync(
        join(BUILD, `${placeOf(file)}.js`),
        read(`${file}.js`).replace(REQUIRED, (_, path: string) => `require("${wayTo(file, locate(file, path))}.js")`),
      )
  }
}
for (const file of moving) for (const part of PARTS) rmSync(join(BUILD, file + part), { force: true })
