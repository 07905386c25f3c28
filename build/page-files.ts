import { resolve } from 'node:path'
import type { Plugin } from 'vite'

const LIST = 'virtual:page-files'
const LIST_AT = resolve('src/page-files.js')
/** Nearly everybody begins here, so it doesn't wait for the list. */
const HOME = 'pages/home/index.vue'
const PAGE = /^const [\w$]+Loader = \(\)=>import\('\.\/([^']+)'\)/gm

/**
 * Which files belong to each page stands in a file of its own, which comes when the first page is opened, or soon after the
 * start. It grows with every page, and in the app's own file everybody would wait for it before the first words.
 */
export function pageFiles(): Plugin {
  let pages: string[] = []
  return {
    name: 'page-files',
    apply: (_, { command }) => process.env.UNI_PLATFORM === 'h5' && command === 'build',
    enforce: 'pre',
    resolveId: (id) => (id === LIST ? LIST_AT : null),
    load: (id) =>
      id === LIST_AT ? `export const files = {${pages.map((page) => `'${page}': () => import('@/${page}')`).join(',\n')}}` : null,
    transform(code, id) {
      if (!id.split('?')[0]!.endsWith('/pages-json-js')) return null
      pages = [...code.matchAll(PAGE)].map(([, page]) => page!).filter((page) => page !== HOME)
      if (!pages.length) this.error('The framework has changed: see whether build/page-files.ts still fits.')
      return {
        code: `const fileOf = (page) => import('${LIST}').then(({ files }) => files[page]())
          addEventListener('load', () => setTimeout(() => import('${LIST}').catch(() => {}), 2000))
          ${code.replace(PAGE, (line, page) => (page === HOME ? line : line.replace(/import\(.*\)/, `fileOf('${page}')`)))}`,
        map: null,
      }
    },
  }
}
