import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { Page } from '@uni-helper/vite-plugin-uni-pages'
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

/**
 * What a page says of itself in `definePage` is a plain object. The plugin would compile and run each page's script for
 * it, at every start: eight seconds for 800 pages.
 */
export function readPagesQuickly(): void {
  Object.assign(Page.prototype, {
    async readPageMetaFromFile(this: Page) {
      const [, given = '{}'] = /^definePage\((\{[^]*?\})\)$/m.exec(await readFile(this.path.absolutePath, 'utf8')) ?? []
      return { type: 'page', ...(new Function(`return ${given}`)() as object) }
    },
  })
}
