/**
 * `npm run check`: lint, types, tests and walk for what changed since the last commit.
 * `npm run check -- src/pages/task`: the same for one folder, cheap enough to run beside other work.
 * The walk of pages uses the development server (`npm run dev`).
 */
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import { importGraph, usersOf } from './import-graph.mjs'
import { DEV_API, DEV_APP, ROOT, run, stop } from './machine.mjs'

process.chdir(ROOT)
const asked = process.argv[2]?.replace(/\/$/, '')
let failed = false

function tell(name, ok, output = '') {
  failed ||= !ok
  console.log(`${ok ? '✓' : '✗'} ${name}${output.trim() && `\n${output.trim()}`}`)
}

async function lint(files) {
  const { ok, output } = await run('eslint', ['--no-warn-ignored', ...files])
  tell('Lint', ok, output)
}

async function tests(files) {
  const { ok, output } = await run('vitest', ['run', '--reporter=dot', ...files])
  const [, count] = /^ +Tests .*?(\d+) passed/m.exec(output) ?? []
  tell(ok ? `Tests (${count})` : 'Tests', ok, ok ? '' : output)
}

const answers = (address, isRight = () => true) => fetch(address).then(isRight, () => false)

/** Another checkout's server answers too, but its files lie elsewhere. The API has a first page only where the app was built. */
async function isServed() {
  const isOurs = async (answer) => (await answer.text()).includes(`"${join(ROOT, 'src/App.vue')}"`)
  if (!(await answers(`${DEV_APP}/src/App.vue`, isOurs))) return false
  // The API starts again after each saved file, and is away for some seconds.
  for (const end = Date.now() + 15_000; Date.now() < end; await sleep(500)) if (await answers(DEV_API)) return true
  return false
}

async function walk(pages) {
  if (!(await isServed()))
    return tell('Walk: there is no development server of this folder, so no page was opened. Start it with npm run dev.', false)
  const { ok, output } = await run('tsx', ['tests/walk.ts', ...pages, '--dev'])
  tell('Walk', ok, output)
}

/** Reads these places and whatever they use, but reports their own mistakes only. */
async function types(places) {
  mkdirSync('dist/check', { recursive: true })
  const config = join(ROOT, `dist/check/${asked?.replaceAll('/', '-') ?? 'changes'}.json`)
  writeFileSync(
    config,
    JSON.stringify({
      extends: join(ROOT, 'tsconfig.json'),
      compilerOptions: { paths: { '@/*': [join(ROOT, 'src/*')], '@tests/*': [join(ROOT, 'tests/*')] } },
      include: [...places.map((place) => join(ROOT, place)), join(ROOT, 'src/**/*.d.ts'), join(ROOT, 'build/**/*.d.ts')],
      exclude: [],
    }),
  )
  await run('tsx', ['build/write-text-keys.ts'])
  const { output } = await run('vue-tsc', ['--noEmit', '-p', config])
  const mistakes = output.split('\n').filter((line) => ['error', ...places].some((place) => line.startsWith(place)))
  tell('Types', !mistakes.length, mistakes.join('\n'))
}

/** What changed since the last commit, new files too. Those that are gone are left out. */
async function changedFiles() {
  const lists = await Promise.all([
    run('git', ['diff', '--name-only', '--relative', 'HEAD']),
    run('git', ['ls-files', '--others', '--exclude-standard']),
  ])
  const unread = lists.find(({ ok }) => !ok)
  if (unread) stop(`What changed cannot be read: ${unread.output.trim()}\nName a folder, for example: npm run check -- src/pages/task`)
  return lists.flatMap(({ output }) => output.split('\n')).filter((file) => file && existsSync(file))
}

/** Who speaks the texts in these files: pages name them by their keys, and import nothing. */
function speakersOf(files, graph) {
  const names = files.flatMap((file) => {
    const text = readFileSync(file, 'utf8')
    return text.includes('defineTexts(') ? [...text.matchAll(/^ {2}(\w+): \{/gm)].map(([, name]) => name) : []
  })
  const key = new RegExp(`['"\`](?:${names.join('|')})['"\`.]`)
  return names.length ? [...graph.keys()].filter((file) => key.test(readFileSync(file, 'utf8'))) : []
}

/** What a folder is about. The games' own files belong to the play that all of them share. */
const subjectOf = (file) =>
  dirname(file)
    .replace(/\/routes$/, '')
    .replace('server/games', 'server/play')

/** Tests of other subjects know a figure because they ask for it: by an address that a changed file answers, or has a part in. */
function askersOf(changed, graph) {
  const answering = [...graph].filter(
    ([file, used]) =>
      file.includes('/routes/') && [file, ...used].some((part) => changed.includes(part) && subjectOf(part) === subjectOf(file)),
  )
  const addresses = answering.flatMap(([file]) =>
    [...readFileSync(file, 'utf8').matchAll(/^ +'[A-Z]+ (\/[^']+)': /gm)].map((found) => found[1]),
  )
  if (!addresses.length) return []
  const call = new RegExp(`['\`](?:${addresses.map((address) => address.replace(/:\w+/g, "[^/'\`?]+")).join('|')})['\`?]`)
  return [...graph.keys()].filter((file) => /^server.*\.test\.ts$/.test(file) && call.test(readFileSync(file, 'utf8')))
}

/** Those that look at all texts and pages, at the English and the fields of all answers, and at what all games pay. */
const testsOfAll = (places) => [
  'build/',
  ...(places.some((place) => place.startsWith('server')) ? ['server/translation.test.ts', 'server/answers.test.ts'] : []),
  ...(places.some((place) => place.startsWith('server/games')) ? ['server/members/game-limits.test.ts'] : []),
]

async function checkChanges() {
  const changed = await changedFiles()
  if (!changed.length) return console.log('Nothing changed since the last commit.')
  const graph = importGraph()
  // A server in a test has all families, without naming them: so the tests beside a changed one count too.
  const subjects = new Set(changed.filter((file) => file.startsWith('server/')).map(subjectOf))
  // Names that all files know may be used by any of them.
  const used = changed.some((file) => file.endsWith('.d.ts')) ? new Set([...graph.keys(), ...changed]) : usersOf(changed, graph)
  // A type is held by the type check alone: no test runs otherwise for it.
  const atRuntime = importGraph({ withTypes: false })
  const running = new Set([...usersOf(changed, atRuntime), ...askersOf(changed, atRuntime)])
  const touched = [...graph.keys()].filter((file) => file.endsWith('.test.ts') && (running.has(file) || subjects.has(subjectOf(file))))
  const scripts = changed.filter((file) => /\.(?:ts|js|mjs|vue)$/.test(file))
  const speakers = speakersOf(scripts, graph)
  const isPage = (file) => /^src\/pages.*\.vue$/.test(file) && !/\/(?:lib|components)\//.test(file)
  const pages = [
    ...usersOf(
      [...changed, ...speakers].filter((file) => file.startsWith('src/pages')),
      graph,
    ),
  ].filter(isPage)
  const typed = [...new Set([...used, ...speakers])].filter((file) => /\.(?:ts|vue)$/.test(file))
  console.log(`${changed.length} changed files concern ${typed.length} files, ${touched.length} tests and ${pages.length} pages …`)
  await Promise.all([
    pages.length && walk(pages),
    scripts.length && lint(scripts),
    typed.length && types(typed),
    tests([...testsOfAll(changed), ...touched]),
  ])
}

/** An area keeps tests in its `lib`, also of the pages in its other folders. */
function testsInArea(place) {
  const area = place.split('/').slice(0, 3).join('/')
  const isInside = (file) => `${file}/`.startsWith(`${place}/`)
  return [...importGraph({ withTypes: false })]
    .filter(([file, used]) => file.startsWith(`${area}/`) && file.endsWith('.test.ts') && used.some(isInside))
    .map(([file]) => file)
}

async function checkFolder() {
  const folder = [asked, `src/${asked}`, `src/pages/${asked}`].find((path) => existsSync(path))
  if (!folder) stop(`There is no folder '${asked}': name one as it stands in the project, for example src/pages/task.`)
  await Promise.all([
    /^src\/pages/.test(folder) && walk([folder]),
    lint([folder]),
    types([folder]),
    tests([...testsOfAll([folder]), folder, subjectOf(`${folder}/_`), ...testsInArea(folder)]),
  ])
}

await (asked ? checkFolder() : checkChanges())
process.exit(failed ? 1 : 0)
