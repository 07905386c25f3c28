/**
 * `npm run bench`: how soon the production web app stands on a slow phone that opens it for the first time, beside an
 * empty app of the same framework in the same run, and how big what is sent and packed is. One table tells what is over.
 */
import { resolve } from 'node:path'
import files from '@fastify/static'
import Fastify from 'fastify'
import { needChromium, needSignKey, run } from '../../build/machine.mjs'
import { buildWeb } from '../../build/made.mjs'
import { startServer } from '../walk/server'
import { measureStart, type Start } from './phone'

const RUNS = 5
const EMPTY = 'tests/bench/empty-app'

needSignKey()
needChromium()
for (const { ok, output } of [await buildWeb(), await run('uni', ['build'], { cwd: EMPTY })]) {
  if (ok) continue
  console.error(output)
  process.exit(1)
}

const server = await startServer()
const emptyApp = Fastify()
await emptyApp.register(files, { root: resolve(EMPTY, 'dist/build/h5'), preCompressed: true })
const pages = {
  empty: await emptyApp.listen({ host: '127.0.0.1', port: 0 }),
  home: `${server.origin}/pages/home/index`,
  product: `${server.origin}/pages/exchange/detail?id=1`,
}
const starts: Record<string, Start[]> = { empty: [], home: [], product: [] }
// In turns, so that whatever else the machine does slows all.
for (let round = 0; round < RUNS; round++) {
  for (const [name, url] of Object.entries(pages)) starts[name]!.push(await measureStart(url))
}
await emptyApp.close()
await server.stop()

const { output } = await run('tsx', ['build/check-mini-program.ts'])
/** Nothing while there is no mini program (npm run build:mp). */
const mainPackage = Number(/([\d.]+) MB +main/.exec(output)?.[1])

const middle = (page: keyof typeof pages, figure: keyof Start) =>
  starts[page]!.map((start) => start[figure] ?? NaN).sort((a, b) => a - b)[RUNS >> 1]!
const emptyWords = middle('empty', 'firstWords')
const rows: [what: string, found: number, most: number | undefined, unit: string][] = [
  ['Empty app: first words', emptyWords, undefined, 'ms'],
  ['Home: first paint', middle('home', 'firstPaint'), 300, 'ms'],
  ['Home: first words', middle('home', 'firstWords'), 1.8 * emptyWords, 'ms'],
  ['Home: sent in all', middle('home', 'bytes') / 1024, 450, 'KB'],
  ['Product: first words', middle('product', 'firstWords'), 2.5 * emptyWords, 'ms'],
  ['Product: its picture', middle('product', 'picture'), undefined, 'ms'],
  ['Product: sent in all', middle('product', 'bytes') / 1024, 485, 'KB'],
  ['Mini program: main package', mainPackage * 1024, 1848, 'KB'],
]
for (const [what, found, most, unit] of rows) {
  const limit = most === undefined ? '' : `at most ${Math.round(most)}${found > most ? '  OVER' : ''}`
  console.log(`${what.padEnd(28)}${`${Math.round(found)} ${unit}`.padStart(9)}   ${limit}`)
}
