/** What there is to open: every page, with the sample addresses that its area keeps in lib/samples.ts. */
import { existsSync, readFileSync, readdirSync } from 'node:fs'
import { join, relative, resolve } from 'node:path'
import { pathToFileURL } from 'node:url'
import { definitionOf } from '../../build/page-definition'

/**
 * One way to open a page. Most need a query only; `user` is the phone number of the member who may see it, where the
 * sample member may not, and `to` the page to which this one leads on by itself. All may lead to the login page. What calls on
 * others than our server is `forPhones`: their walks only pretend to.
 *
 *   export const samples: Samples = { 'pages/task/detail': ['id=1', 'id=999'], 'pages/merchant/order-management': [{ user: '13800000005' }] }
 */
export type Samples = Record<string, (string | { query?: string; user?: string; to?: string; forPhones?: boolean })[]>

export interface Stop {
  route: string
  address: string
  user?: string
  to?: string
  forPhones?: boolean
  /** Of the ways to open its page. */
  isFirst: boolean
  /** All others lead visitors to the login, which the route guard's own tests prove. */
  forVisitors?: boolean
}

const filesOf = (folder: string) =>
  existsSync(folder) ? readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((file) => join(folder, file)) : []

/** `places` narrow it down to areas, parts of them or pages, for example src/pages/task. */
export async function findStops(places: string[] = []): Promise<Stop[]> {
  const files = [...filesOf('src/pages'), ...filesOf('src/pages-h5')]
  const samples: Samples = {}
  for (const file of files.filter((name) => name.endsWith('lib/samples.ts')))
    Object.assign(samples, ((await import(pathToFileURL(resolve(file)).href)) as { samples: Samples }).samples)

  const routes = files
    .filter((file) => file.endsWith('.vue') && !/\/(?:lib|components)\//.test(file))
    .map((file) => relative('src', file).replace(/\.vue$/, ''))
  const unknown = Object.keys(samples).find((route) => !routes.includes(route))
  if (unknown) throw new Error(`A lib/samples.ts names the page '${unknown}', which does not exist: correct its route.`)

  const wanted = places.map((place) => relative('src', place).replace(/\.vue$/, ''))
  return routes
    .filter((route) => !wanted.length || wanted.some((place) => !place || route === place || route.startsWith(`${place}/`)))
    .sort()
    .flatMap((route) =>
      (samples[route] ?? ['']).map((sample, index) => {
        const { query = '', user, to, forPhones } = typeof sample === 'string' ? { query: sample } : sample
        return {
          route,
          address: `/${route}${query && `?${query}`}`,
          user,
          to,
          forPhones,
          isFirst: !index,
          forVisitors: definitionOf(route).forVisitors,
        }
      }),
    )
}

/** The first parts of all text keys: a word on a page that begins with one of them is a key without a text. */
export function textNamespaces(): string[] {
  const found = new Set(['navPages'])
  for (const file of filesOf('src').filter((name) => /(?<!\.test)\.(?:vue|ts)$/.test(name))) {
    for (const [, namespace] of readFileSync(file, 'utf8').matchAll(/\bt\(\s*['"`]([a-z]\w*)\./g)) found.add(namespace!)
  }
  return [...found]
}
