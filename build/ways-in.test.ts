import { readFileSync, readdirSync } from 'node:fs'
import { expect, it } from 'vitest'
import { findRoutes } from './packs'

/** Examples and what isn't open yet. */
const NOT_OPEN = /^marketing\/tower\/|^merchant\/(?:points-|queue-)/

/** Opened by the host, by a printed code, by a shared or an old link, or by nobody who can name them yet. */
const FROM_OUTSIDE = [
  /^launch\/|^dev\/|^scan\/|^venue\/confirm$|^service\/wework-bind$|^brand\/webview\//,
  // Old addresses, which lead on.
  /^daren\/center$|^user\/edit-profile$|^citywalk\/trip-list$|^game\/(?:duck-farm|duck-merge|parkour|precision-shot|sudoku)\//,
  /^marketing\/(?:activities$|grid-lottery)|^venue\/brand\/wifi-join$/,
  NOT_OPEN,
  // Examples, to which no menu leads.
  /^marketing\/event-signin\/|^venue\/brand-map\/treasure-hunt$|^social\/chat\/dialog\/|^merchant\/products$/,
  /^ai\/(?:analyze|marketing|personalization|user-profile)\/|^user\/customer-service\/feedback$/,
  // Second views of what other pages show.
  /^task\/(?:activity-feed|categories|exchange|hot|popular|progress|ranking|result|review|task-list)$|^merchant\/task-center$/,
  /^community\/(?:reward|comments\/index|tip\/index)$|^exchange\/(?:ranking|coupon\/center)$|^user-extra\/member\/level$/,
]

/** The pages that a file names, whole or with a part of the name to be filled in: then with each word that stands in the file. */
function* namedIn(code: string): Generator<string> {
  for (const [route] of code.matchAll(/\bpages(?:-h5)?\/[\w/-]+/g)) yield route
  for (const [, before, after] of code.matchAll(/\b(pages\/[\w/-]*)\$\{[^}]*\}([\w/-]*)/g))
    for (const [, word] of code.matchAll(/['"]([\w/-]+)['"]/g)) yield `${before}${word}${after}`
}

it('each page that is open can be reached from another one, and no other', () => {
  const ways = new Set<string>()
  for (const file of ['src', 'server'].flatMap((top) =>
    readdirSync(top, { recursive: true, encoding: 'utf8' }).map((name) => `${top}/${name}`),
  )) {
    if (!/\.(?:vue|ts)$/.test(file) || /\.test\.ts$|\/samples\.ts$|^src\/generated/.test(file)) continue
    for (const route of namedIn(readFileSync(file, 'utf8'))) if (file !== `src/${route}.vue`) ways.add(route)
  }
  const early = [...ways].filter((route) => NOT_OPEN.test(route.replace(/^pages\//, '')))
  expect(early, 'these are not open yet, but something leads there').toEqual([])
  const lost = findRoutes().filter((route) => !ways.has(route.slice(1)))
  const unreachable = lost.filter((route) => !FROM_OUTSIDE.some((pattern) => pattern.test(route.replace(/^\/pages(?:-h5)?\//, ''))))
  expect(unreachable, 'link to them from another page, from the lib/entries.ts of their area, or name a game in its game.ts').toEqual([])
})
