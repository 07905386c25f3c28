import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { findRoutes } from './packs'

export const PAGE_LIST = 'src/pages.json'

/** The page that opens first. */
export const ENTRY_PAGE = 'pages/launch/index'

/**
 * The list of pages keeps what was: an area whose last page is gone, and then nothing can be built, and the page that
 * used to open first. Takes such areas out of it, and lets it be written anew when it begins with another page.
 */
export function mendPageList(): void {
  if (!existsSync(PAGE_LIST)) return
  const list = readFileSync(PAGE_LIST, 'utf8')
  if (/"path": "([^"]+)"/.exec(list)?.[1] !== ENTRY_PAGE) return rmSync(PAGE_LIST)
  const routes = findRoutes()
  const cleaned = list.replace(
    /("subPackages": \[)([^]*?)(\n {2}\])/,
    (_, head: string, areas: string, end: string) =>
      head +
      (areas.match(/\n {4}\{[^]*?\n {4}\}/g) ?? [])
        .filter((area) => {
          const root = /"root": "([^"]+)"/.exec(area)?.[1]
          return routes.some((route) => route.startsWith(`/${root}/`))
        })
        .join(',') +
      end,
  )
  if (cleaned !== list) writeFileSync(PAGE_LIST, cleaned)
}
