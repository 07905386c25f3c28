import { resolve } from 'node:path'
import type { Plugin } from 'vite'

const LIST = 'virtual:page-files/'
const FOLDER = resolve('src/page-files')
/** Where shared links lead. */
export const SHARED = ['exchange/detail', 'task/detail', 'community/detail', 'square/store-detail'].map((page) => `pages/${page}`)
/** Nearly everybody begins here, so these don't wait for a list. */
const FIRST = ['pages/launch/index', 'pages/home/index', ...SHARED]
const PAGE = /^const [\w$]+Loader = \(\)=>import\('\.\/([^']+)\.vue'\)\.then\(com => setupPage\(.*$/gm
const ROUTE = /\{\n {2}path:'\/([^']+)',\n {2}\.\.\.pageOf\([\w$]+Loader\),\n {2}meta: (.*)\n\}/g

const CHANGED = 'The framework has changed: see whether build/page-files.ts still fits.'
const isForWeb: Plugin['apply'] = (_, { command }) => process.env.UNI_PLATFORM === 'h5' && command === 'build'
const isRoutes = (id: string) => id.split('?')[0]!.endsWith('/pages-json-js')
/** The tabs are one: their lists come together. */
const areaOf = (page: string) =>
  page
    .split('/', 2)
    .join('-')
    .replace(/^pages-tab-.*/, 'pages-tabs')

/**
 * Which files belong to each page stands in a file for each area, which comes when its first page is opened, for the tabs
 * soon after the start. Together they grow with every page, and in the app's own file everybody would wait for them.
 */
function pageLists(): Plugin {
  let pages: string[] = []
  return {
    name: 'page-files',
    apply: isForWeb,
    enforce: 'pre',
    resolveId: (id) => (id.startsWith(LIST) ? resolve(FOLDER, `of-${id.slice(LIST.length)}.js`) : null),
    load(id) {
      if (!id.startsWith(FOLDER)) return null
      const own = pages.filter((page) => id.endsWith(`/of-${areaOf(page)}.js`))
      return `export const files = {${own.map((page) => `'${page}': () => import('@/${page}.vue')`).join(',\n')}}`
    },
    transform(code, id) {
      if (!isRoutes(id)) return null
      pages = [...code.matchAll(PAGE)].map(([, page]) => page!).filter((page) => !FIRST.includes(page))
      if (!pages.length) this.error(CHANGED)
      const lists = [...new Set(pages.map(areaOf))].map((area) => `'${area}': () => import('${LIST}${area}')`)
      return {
        code: `const filesOf = {${lists.join()}}
          const areaOf = ${areaOf}
          const fileOf = (page) => filesOf[areaOf(page)]().then(({ files }) => files[page]()).then((com) => setupPage(com.default))
          const fetchTabs = () => filesOf['pages-tabs']().catch(() => {})
          addEventListener('load', () => setTimeout(fetchTabs, 2000))
          ${code.replace(PAGE, (line, page) => (FIRST.includes(page) ? line : ''))}`,
        map: null,
      }
    },
  }
}

/** What the framework writes about each page, in as few words as its own settings take: it is read before the first words as well. */
const shortRoutes = (): Plugin => ({
  name: 'short-routes',
  apply: isForWeb,
  transform(code, id) {
    if (!isRoutes(id)) return null
    const routes = code.replace(ROUTE, (route, page: string, settings: string) => {
      if (FIRST.includes(page)) return route
      const { navigationBar, isNVue = false, ...meta } = JSON.parse(settings)
      const { titleText, type = 'default', ...bar } = navigationBar
      const more = [
        { ...meta, ...(isNVue && { isNVue }) },
        { ...bar, ...(type !== 'default' && { type }) },
      ].map((part) => JSON.stringify(part))
      while (more.at(-1) === '{}') more.pop()
      return `routeOf(${[`'${page}'`, JSON.stringify(titleText), ...more].join()})`
    })
    if (routes === code) this.error(CHANGED)
    return {
      code: `const routeOf = (page, titleText, meta, bar) => ({
          path: '/' + page, ...pageOf(() => fileOf(page)), meta: { isNVue: false, ...meta, navigationBar: { titleText, type: 'default', ...bar } }
        })
        ${routes}`,
      map: null,
    }
  },
})

export const pageFiles = () => [pageLists(), shortRoutes()]
