/** "Who may know whom" in ARCHITECTURE.md, by the file that an import leads to, however it is written. Types may come from further up. */
import { dirname, relative, resolve } from 'node:path'

const ROOT = resolve(import.meta.dirname, '..')

/** What a folder may not use. */
const CLOSED = [
  [/^src\/utils\//, /^src\/(?:subjects|game-kit)/],
  [/^src\/subjects\//, /^src\/game-kit/],
  [/^src\/game-kit\//, /^src\/subjects/],
  [/^src\/(?:utils|subjects|game-kit)\//, /^src\/(?:api\/(?!codes\b)|stores|composables|components|start|pages)/],
  [/^src\/api\//, /^src\/(?:stores|composables|components|start|pages)/],
  [/^src\/stores\//, /^src\/(?:composables|components|start|pages)/],
  [/^src\/composables\//, /^src\/(?:components|start|pages)/],
  [/^src\//, /^(?:server|build)\//],
  [/^server\//, /^src\/(?:api\/modules|stores|composables|components|start|pages)/],
  [/^server\/[^/]+\//, /^server\/[^/]+\/routes\//],
]

/**
 * The floors of the server, lowest first. A subject knows those on the floors below, and those before it on its own. What joins
 * things may look up: routes, the assistant's topics, tests and samples.
 */
const FLOORS = [
  ['shared', 'pictures', 'places'],
  ['members', 'messages', 'friends', 'brands', 'eggs', 'staff'],
  ['rankings', 'year', 'play', 'stories', 'products', 'coupons', 'memberships', 'campus', 'creators', 'tasks'],
  ['orders', 'distribution', 'sales-people', 'devices', 'sales', 'community', 'trials'],
  ['dining', 'venues', 'in-store', 'merchants'],
  ['walks', 'trips', 'sport'],
  ['chats', 'assistant', 'pages'],
]
const SUBJECTS = FLOORS.flat()
/** No subjects: what the sample world and the games are made of, and their words in English. */
const MADE_OF = /^(?:samples|games|english|static)$/

/** Why a subject of the server may not use another. */
function climb(from, to) {
  const [subject, other] = [from, to].map((file) => /^server\/([^/]+)\//.exec(file)?.[1])
  if (!subject || !other || MADE_OF.test(subject) || MADE_OF.test(other) || /\/(?:routes\/|topics\.ts$)/.test(from)) return undefined
  const stranger = [subject, other].find((name) => !SUBJECTS.includes(name))
  if (stranger) return `Give server/${stranger} its place in FLOORS of build/layers.js.`
  return SUBJECTS.indexOf(other) > SUBJECTS.indexOf(subject)
    ? `server/${other} lies above server/${subject}: move what both need down, or what needs both up. FLOORS in build/layers.js names the order.`
    : undefined
}

const areaOf = (file) => /^src\/pages(?:-h5)?\/[^/]+/.exec(file)?.[0]

/** Why `from` may not import `to`, or nothing. */
function complaint(from, to, isType) {
  const area = areaOf(to)
  if (area && from.startsWith('src/') && areaOf(from) !== area) return 'An area may only use its own files and those outside src/pages.'
  if (!isType && CLOSED.some(([folder, above]) => folder.test(from) && above.test(to))) return 'See "Who may know whom" in ARCHITECTURE.md.'
  return isType ? undefined : climb(from, to)
}

/** The server names what it shares with the app in one way, wherever the file lies. */
const oneWay = (from, to, name) =>
  from.startsWith('server/') && to.startsWith('src/') && name.startsWith('.') ? `Write '@/${to.slice(4)}'.` : undefined

const isOfTypes = ({ importKind, exportKind, specifiers = [] }) =>
  importKind === 'type' ||
  exportKind === 'type' ||
  (specifiers.length > 0 && specifiers.every((name) => name.importKind === 'type' || name.exportKind === 'type'))

const imports = {
  meta: { type: 'problem', schema: [] },
  create({ filename, report }) {
    const from = relative(ROOT, filename)
    const look = (node) => {
      const name = node.source?.value
      if (!/^(?:@\/|\.)/.test(name ?? '')) return
      const to = relative(ROOT, name.startsWith('@/') ? resolve(ROOT, 'src', name.slice(2)) : resolve(dirname(filename), name))
      const message = oneWay(from, to, name) ?? complaint(from, to, isOfTypes(node))
      if (message) report({ node, message })
    }
    return { ImportDeclaration: look, ExportNamedDeclaration: look, ExportAllDeclaration: look }
  },
}

export default { rules: { imports } }
