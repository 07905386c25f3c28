/** Answers hold what the app reads. A column that it doesn't know came with a whole row, and may tell what nobody was to learn. */
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, it, vi } from 'vitest'
import { PLAIN_MEMBER, TEA_HOUSE_OWNER } from './samples/members'
import { loadFamilies } from './load-families'
import { openServer } from './testing'

/**
 * Takes each run of word characters in the sources below src, so a column counts as known even if
 * only a comment or a string there mentions it. Tests are left out: a name that only they use
 * doesn't reach the app.
 */
const wordsOfApp = () =>
  new Set(
    readdirSync('src', { recursive: true, encoding: 'utf8' })
      .filter((file) => /(?<!\.test)\.(?:ts|vue)$/.test(file))
      .flatMap((file) => readFileSync(join('src', file), 'utf8').match(/\w+/g) ?? []),
  )

/**
 * Goes down through objects and lists alike, but drops the indexes of a list: [{ a: { b: 1 } }]
 * gives a and b, not 0.
 */
const fieldsIn = (value: unknown): string[] =>
  value && typeof value === 'object'
    ? Object.entries(value).flatMap(([name, inner]) => [...(Array.isArray(value) ? [] : [name]), ...fieldsIn(inner)])
    : []

/** Whatever an address asks for is there under this number. */
const QUERY = ['id', 'brand_id', 'merchant_id', 'store_id', 'product_id', 'task_id', 'content_id', 'feed_id', 'order_id', 'announcement_id']
  .map((name) => `${name}=7`)
  .join('&')

it('sends no column that the app does not know', async () => {
  const server = await openServer()
  const columns = server.db.all<{ name: string }>(
    "SELECT DISTINCT c.name FROM sqlite_master t JOIN pragma_table_info(t.name) c WHERE t.type = 'table'",
  )
  const words = wordsOfApp()
  const raw = new Set(columns.map(({ name }) => name).filter((name) => !words.has(name)))
  // Without this, a query or a word scan that came back wrong could leave the set empty, and the
  // test would pass with nothing to look for.
  expect(raw).toContain('from_id')

  const found = new Set<string>()
  for (const [, { routes = {} }] of await loadFamilies())
    for (const address of Object.keys(routes).filter((each) => each.startsWith('GET ')))
      for (const [id, caller] of [
        [1, server.visitor],
        [1, server.logIn(PLAIN_MEMBER)],
        [7, server.logIn(TEA_HOUSE_OWNER)],
      ] as const) {
        const path = address.slice(4).replace(/:\w+/g, String(id))
        // A refused request becomes undefined, which has no fields, so only real answers are
        // judged.
        const answer: unknown = await caller.get(`${path}?${QUERY.replaceAll('=7', `=${id}`)}`).catch(() => undefined)
        // The set reports an address and name once, though several callers may meet them.
        for (const name of fieldsIn(answer)) if (raw.has(name)) found.add(`${address} ${name}`)
      }
  await server.close()
  expect([...found], 'no file of the app names these columns: let the handler leave them out').toEqual([])
})

/** By these callers choose one of several; what is looked up by them is looked up in a table of ours. */
const CHOICES = 'type range period span sort sort_by order by filter status tab kind category task_type view scope level city page'.split(
  ' ',
)

it('takes words that every object knows for words like any other', async () => {
  const server = await openServer()
  const { token } = server.logIn(TEA_HOUSE_OWNER)
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const broken: string[] = []
  for (const [, { routes = {} }] of await loadFamilies())
    for (const address of Object.keys(routes).filter((each) => each.startsWith('GET ')))
      for (const name of CHOICES) {
        // Every plain object inherits "constructor", so looking it up in a table without an
        // own-key check yields a function instead of undefined.
        const url = `/api/v1${address.slice(4).replace(/:\w+/g, '7')}?${name}=constructor`
        const { statusCode } = await server.app.inject(server.signed('GET', url, undefined, token))
        // A refusal such as 400 or 404 is a fine answer to a made-up word; only a crash counts.
        if (statusCode === 500) broken.push(`${address} ${name}`)
      }
  await server.close()
  expect(broken).toEqual([])
})
