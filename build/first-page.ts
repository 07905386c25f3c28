/**
 * Nearly everybody begins on the home page, so it comes in one file with the app: the browser would otherwise ask for
 * some forty small ones, and only after the app has run. The framework has a file of its own, which the browser reads
 * beside the app's and keeps when only the app changes.
 */
import { readdirSync } from 'node:fs'
import type { Plugin, Rollup } from 'vite'
import { SHARED } from './page-files'

const FRAMEWORK = '/@dcloudio/uni-h5/dist/uni-h5.es.js'
/** In a file of its own, so that a browser compiles both at the same time. */
const ROUTER = '/vue-router/dist/vue-router.mjs'
const STYLESHEETS = /\s*<link rel="stylesheet"[^>]*>/g
const SCRIPT = /\s*<script type="module".*?<\/script>/
const APP = /<link rel="modulepreload"(?=[^>]*\/app\.)/
const FIRST = ['/src/main.ts', '/src/pages/home/index.vue']
/** Follow the first words of the home page. */
const SECOND = ['/src/pages/home/lib/HomeContent.vue', ...readdirSync('src/start/later').map((file) => `/src/start/later/${file}`)]
/**
 * Nearly all of these files runs at once: the app's, the framework's, those of pages to which links lead. Told so, a browser
 * compiles them while they come, and not piece by piece as they run.
 */
const RUNS_AT_ONCE = '//# allFunctionsCalledOnLoad\n'

/** Whoever opens the app or a shared link gets the files of that page while the app runs, not after it. They come behind the app's own. */
function filesOfOpened(bundle: Rollup.OutputBundle): string {
  const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
  const first = chunks.filter(isFirst)
  const filesFor = (module: string) => {
    const needed = new Set([chunks.find(({ moduleIds }) => moduleIds.some((id) => id.endsWith(module)))!])
    for (const { imports } of needed)
      chunks.forEach((chunk) => imports.includes(chunk.fileName) && !first.includes(chunk) && needed.add(chunk))
    const styles = [...needed].flatMap(({ viteMetadata }) => [...viteMetadata!.importedCss])
    return [...needed].map(({ fileName }) => fileName).concat(styles)
  }
  const shared = SHARED.map((page) => [`/${page}`, filesFor(`/src/${page}.vue`)])
  return `<script>
      for (const file of ${JSON.stringify(Object.fromEntries([['/', filesFor('/src/pages/launch/index.vue')], ...shared]))}[location.pathname] || [])
        document.head.append(Object.assign(document.createElement('link'), {
          ...(file.endsWith('css') ? { rel: 'preload', as: 'style' } : { rel: 'modulepreload' }),
          ...{ fetchPriority: 'low', href: '/' + file },
        }))
    </script>`
}

/**
 * The first page is laid out with its icons: asked for only then, they would come later, and the browser would look through
 * all its own fonts for them. They come behind the app's own files, before it runs.
 */
function iconsSoon(bundle: Rollup.OutputBundle): string {
  const styles = Object.values(bundle).map((file) => (file.type === 'asset' && file.fileName.endsWith('.css') ? String(file.source) : ''))
  const [, icons] = /font-family:["']?app-icons["']?;[^}]*?src:url\(([^)]+)\)/.exec(styles.join('')) ?? []
  if (!icons) throw new Error('The styles name the icon font in another way now.')
  const font = `{ rel: 'preload', as: 'font', crossOrigin: '', href: '/assets/${icons}' }`
  return `onload="this.after(Object.assign(document.createElement('link'), ${font}))"`
}

const isFirst = ({ name }: Rollup.OutputChunk) => ['vue', 'framework', 'app'].includes(name)
const isShared = ({ name, facadeModuleId }: Rollup.OutputChunk) =>
  /^(parts|shared(-\w+)?)$/.test(name) || SHARED.some((page) => facadeModuleId?.endsWith(`/src/${page}.vue`))

export function firstPage(): Plugin {
  let chunks: [name: string, modules: Set<string>][] | undefined

  const manualChunks: Rollup.GetManualChunk = (id, { getModuleIds, getModuleInfo }) => {
    /** Modules and all that is loaded with them; what is loaded on demand is not. */
    const modulesOf = (...paths: string[]) => {
      const found = new Set([...getModuleIds()].filter((module) => paths.some((path) => module.endsWith(path))))
      for (const module of found) getModuleInfo(module)?.importedIds.forEach((imported) => found.add(imported))
      return found
    }
    const findChunks = (): NonNullable<typeof chunks> => {
      const second = modulesOf(...SECOND)
      const pages = SHARED.map((page) => `/src/${page}.vue`)
      const opened = pages.map((page) => modulesOf(page))
      const shared = modulesOf(...pages)
      const isOther = (id: string) => getModuleInfo(id)!.dynamicImporters.length > 0 && !pages.some((page) => id.endsWith(page))
      const elsewhere = modulesOf(...[...getModuleIds()].filter(isOther))
      return [
        ['vue', modulesOf(ROUTER)],
        ['framework', modulesOf(FRAMEWORK)],
        // Within the file the app's own modules run first, then those of the page, which it opens at once.
        ['app', modulesOf(...FIRST)],
        ['parts', new Set([...second].filter((module) => shared.has(module)))],
        ['home', second],
        // What a page to which links lead has in common with others would come in some thirty small files.
        ['shared', new Set([...shared].filter((module) => opened.filter((modules) => modules.has(module)).length > 1))],
        ...SHARED.map((page, at): [string, Set<string>] => [
          `shared-${page.split('/')[1]}`,
          new Set([...opened[at]!].filter((module) => elsewhere.has(module))),
        ]),
      ]
    }
    chunks ??= findChunks()
    return chunks.find(([, modules]) => modules.has(id))?.[0]
  }

  return {
    name: 'first-page',
    apply: () => process.env.UNI_PLATFORM === 'h5' && process.env.NODE_ENV === 'production',
    config: () => ({ build: { rollupOptions: { output: { manualChunks } } } }),
    // What stands above a stylesheet is shown before that has come: here the outline of the place that is being opened. The
    // styles of further pages still follow it. Those that did not come, as the member was offline, are asked for once more.
    transform(code, id) {
      if (!id.includes('vite/preload-helper')) return null
      const changed = code
        .replace('document.head.append', 'document.body.append')
        .replace(/\(\) => rej\((new Error\(`Unable to preload CSS.*?`\))\)/, '() => { delete seen[dep]; link.remove(); rej($1) }')
      if (!changed.includes('body.append') || !changed.includes('delete seen')) this.error('Vite fetches styles in another way now.')
      return { code: changed, map: null }
    },
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        for (const file of Object.values(bundle))
          if (file.type === 'chunk' && (isFirst(file) || isShared(file))) file.code = RUNS_AT_ONCE + file.code
      },
    },
    transformIndexHtml: {
      order: 'post',
      handler(html, { bundle = {} }) {
        const orLost = (elements = '') => elements.replace(/<(script|link) /g, '<$1 onerror="showLost()" ')
        const styles = orLost(html.match(STYLESHEETS)?.join(''))
        // A browser may show an empty screen at each script: the outline stands above them all.
        const scripts = `${orLost(html.match(SCRIPT)?.[0])}\n    ${filesOfOpened(bundle)}`
        return html
          .replace(STYLESHEETS, '')
          .replace(SCRIPT, '')
          .replace(APP, (link) => `${link} ${iconsSoon(bundle)}`)
          .replace('</body>', () => `${scripts}${styles}\n  </body>`)
      },
    },
  }
}
