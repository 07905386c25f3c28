import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { findRoutes } from './packs'

const PAGE_LIST = 'src/pages.json'

/** The list of pages keeps an area whose last page is gone, and then nothing can be built: takes such areas out of it. */
export function forgetEmptyAreas(): void {
  if (!existsSync(PAGE_LIST))
    return
  const routes = findRoutes()
  const list = readFileSync(PAGE_LIST, 'utf8')
  const cleaned = list.replace(/("subPackages": \[)([^]*?)(\n {2}\])/, (_, head: string, areas: string, end: string) =>
    head + (areas.match(/\n {4}\{[^]*?\n {4}\}/g) ?? []).filter((area) => {
      const root = /"root": "([^"]+)"/.exec(area)?.[1]
      return routes.some((route) => route.startsWith(`/${root}/`))
    }).join(',') + end)
  if (cleaned !== list)
    writeFileSync(PAGE_LIST, cleaned)
}
