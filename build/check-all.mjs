/**
 * `npm test`: installs what the checks need, the browser included, and runs them all. A step that fails does not
 * stop the others; the command ends with an error when any of them failed.
 */
import { needChromium, needNode, needPackages, needSignKey, run } from './machine.mjs'

needNode()
needPackages()
needChromium()
needSignKey()

const { buildWeb, makeAssets } = await import('./made.mjs')
const failed = []

/** One check. What it printed is shown in full when it failed, else only its last lines, when they say something. */
async function check(name, work, lastLines = 0) {
  const { ok, output, seconds } = await work
  const lines = output.trimEnd().split('\n')
  console.log(`\n${ok ? '✓' : '✗'} ${name} (${seconds} s)`)
  if (!ok) failed.push(name)
  if (!ok || lastLines) console.log((ok ? lines.slice(-lastLines) : lines.slice(-400)).join('\n'))
  return ok
}

console.log('Checking everything; this takes some minutes …')
if (!(await check('Icons, pictures and texts', makeAssets()))) process.exit(1)
await Promise.all([
  check('Lint', run('eslint', ['.', '--cache', '--cache-location', 'node_modules/.cache/eslint'])),
  check('Types', run('npm', ['run', 'types'])),
  check(
    'Unit tests',
    run('vitest', ['run', '--reporter=default', '--reporter=./tests/results.ts', '--dangerouslyIgnoreUnhandledErrors']),
    4,
  ),
])
// Each build writes the list of pages, so one follows the other.
const built = await check('Web build', buildWeb())
/** Where the others would find their server, and hear its news. The walks answer in its place. */
const env = { VITE_API_BASE_URL: 'https://pembrik.invalid/api/v1', VITE_WEBSOCKET_URL: 'wss://pembrik.invalid/api/v1/ws' }
async function buildOthers() {
  const mini = await run('uni', ['build', '-p', 'mp-weixin'], { env })
  return { mini, app: await run('uni', ['build', '-p', 'app'], { env }) }
}
const [{ mini, app }] = await Promise.all([buildOthers(), built && check('Walk through every page', run('tsx', ['tests/walk.ts']), 3)])
/** Servers and the hands on all phones share one process. What cuts that off says nothing of the roads, which begin again once. */
async function walkRoads(app) {
  const walk = () => run('tsx', ['tests/roads.ts', `--in=${app}`])
  const first = await walk()
  if (!first.isCutOff) return first
  console.log(`\nThe roads of members begin again: ${first.output.trimEnd().split('\n').at(-1)}`)
  return walk()
}
// Each of the walks keeps every core busy, so one follows the other.
if (built) await check('Roads of members', walkRoads('web'), 1)
if (
  (await check('WeChat build', mini)) &&
  (await check('Shared components', run('tsx', ['build/spread-components.ts']))) &&
  (await check('Package sizes', run('tsx', ['build/check-mini-program.ts']), 11))
) {
  await check('Pages of the mini program', run('tsx', ['tests/mini-program.ts']), 1)
  await check('Roads in the mini program', walkRoads('mp'), 1)
}
if (await check('Build for phones', app)) {
  await check('Pages of the native app', run('tsx', ['tests/native-app.ts']), 1)
  await check('Roads in the native app', walkRoads('app'), 1)
}

if (failed.length) {
  console.error(`\nFailed: ${failed.join(', ')}`)
  process.exit(1)
}
console.log('\nAll checks passed.')
