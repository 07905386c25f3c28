/** Which file of the project imports which, read from their text: quick enough for each check. */
import { existsSync, readFileSync, readdirSync } from 'node:fs'
import { dirname, join } from 'node:path'

const IMPORT = /^(?:import|export)\s(?:([^'"]*?)\sfrom\s+)?'((?:@\/|\.)[^']+)'/gm

/** `type { A }` and `{ type A, type B }`: nothing of it is left when the app runs. */
const isOfTypes = (names = '') => /^type\b/.test(names) || /^\{(?:\s*type\s[^,}]+,?)+\s*\}$/.test(names)

/** Each file with those that it imports. */
export function importGraph({ withTypes = true } = {}) {
  const files = ['src', 'server']
    .flatMap((folder) => readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((file) => join(folder, file)))
    .filter((file) => /\.(?:ts|vue)$/.test(file) && existsSync(file))
  const known = new Set(files)
  const fileOf = (path) => [path, `${path}.ts`, join(path, 'index.ts')].find((file) => known.has(file))
  return new Map(
    files.map((file) => {
      const names = [...readFileSync(file, 'utf8').matchAll(IMPORT)]
        .filter(([, what]) => withTypes || !isOfTypes(what))
        .map(([, , name]) => name)
      const paths = names.map((name) => (name.startsWith('@/') ? join('src', name.slice(2)) : join(dirname(file), name)))
      return [file, paths.map(fileOf).filter(Boolean)]
    }),
  )
}

/** Files that import each other in a circle, each circle once, by the file where it closes. */
export function findCircles(graph) {
  const circles = []
  const done = new Set()
  function follow(file, way) {
    if (way.includes(file)) return void circles.push([...way.slice(way.indexOf(file)), file].join(' → '))
    if (done.has(file)) return
    for (const next of graph.get(file)) follow(next, [...way, file])
    done.add(file)
  }
  for (const file of graph.keys()) follow(file, [])
  return circles
}

/** These files and all that use them, directly or not. */
export function usersOf(files, graph) {
  const users = new Set(files)
  for (let before = -1; before !== users.size;) {
    before = users.size
    for (const [file, used] of graph) if (used.some((name) => users.has(name))) users.add(file)
  }
  return users
}
