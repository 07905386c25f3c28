/** Notices, links and samples lead to pages that the app has. */
import { readFileSync, readdirSync } from 'node:fs'
import { join } from 'node:path'
import { expect, it } from 'vitest'
import { findRoutes } from '../build/packs'

/** Whole addresses, and those that `page` makes for the assistant. What a table completes is left to the tests beside it. */
const ADDRESS = /(?<![\w.])(?<whole>\/?pages(?:-h5)?\/[\w-][\w/-]*)(?![\w/-]|\$\{)|\bpage\(\s*'(?<part>[^'?]+)/g

it('knows the page of every address', () => {
  const pages = new Set(findRoutes())
  const named = readdirSync('server', { recursive: true, encoding: 'utf8' })
    .filter((file) => /(?<!\.test)\.ts$/.test(file))
    .flatMap((file) =>
      [...readFileSync(join('server', file), 'utf8').matchAll(ADDRESS)].map(({ groups }) => ({
        file,
        address: groups!.part ? `/pages/${groups!.part}` : groups!.whole!.replace(/^\/?/, '/'),
      })),
    )
  expect(named.length).toBeGreaterThan(100)
  expect(named.filter(({ address }) => !pages.has(address))).toEqual([])
})
