import { existsSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { Page } from '@uni-helper/vite-plugin-uni-pages'
import type { TextBlock, TextPair } from '../src/utils/i18n/packs'
import { definitionOf, isBoard } from './page-definition'
import { findRoutes, gatherTexts, sharedTexts } from './packs'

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

/** Areas that a mini program must have at the start; each other folder of pages is a subpackage. */
export const findMainAreas = (): Set<string> =>
  new Set(
    findRoutes()
      .filter((route) => definitionOf(route).atStart)
      .map((route) => `src/${route.split('/').slice(1, 3).join('/')}`),
  )

/** The texts of all areas, for titles that stand among them. */
let areaTexts: Promise<TextBlock> | undefined
function readAreaTexts(): Promise<TextBlock> {
  const files = readdirSync('src/pages', { recursive: true, encoding: 'utf8' }).filter((file) => /\/texts[\w-]*\.ts$/.test(file))
  return gatherTexts([...sharedTexts(), ...files.map((file) => `src/pages/${file}`)])
}

/** What stands in the title bar until the page itself has opened, which then says it in the member's language. */
async function firstTitle(title: PageDefinition['title']): Promise<string> {
  if (typeof title !== 'string') return title[0]
  const find = (texts: TextBlock) => title.split('.').reduce<unknown>((found, part) => (found as TextBlock | undefined)?.[part], texts)
  // A page that came while the app is served brings new texts.
  const found = find(await (areaTexts ??= readAreaTexts())) ?? find(await (areaTexts = readAreaTexts()))
  return (found as TextPair | undefined)?.[0] ?? ''
}

/** The framework's words for what a page says of itself. Its plugin would compile and run each page for it, at every start. */
export function readPagesQuickly(): void {
  Object.assign(Page.prototype, {
    async readPageMetaFromFile(this: Page) {
      const { title, pull, ownHead, fixed } = definitionOf(this.uri)
      // The plugin then keeps what the page said before.
      if (!title[0]) throw new Error(`${this.uri} is just being written`)
      const style = {
        navigationBarTitleText: await firstTitle(title),
        ...(pull && { enablePullDownRefresh: true }),
        ...(ownHead && { navigationStyle: 'custom' }),
        ...(fixed && { disableScroll: true }),
        // Else an iPhone drags the whole game along with a finger that slips beside the board.
        ...(isBoard(this.uri) && { 'mp-weixin': { disableScroll: true } }),
      }
      return { type: 'page', style }
    },
  })
}
