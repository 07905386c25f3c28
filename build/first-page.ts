/**
 * Nearly everybody begins on the home page, so it comes in one file with the app: the browser would otherwise ask for
 * some forty small ones, and only after the app has run. The framework has a file of its own, which the browser reads
 * beside the app's and keeps when only the app changes.
 */
import type { Plugin, Rollup } from 'vite'
import { SHARED } from './page-files'

const FRAMEWORK = '/@dcloudio/uni-h5/dist/uni-h5.es.js'
const STYLESHEETS = /\s*<link rel="stylesheet"[^>]*>/g
const FIRST = ['/src/main.ts', '/src/pages/home/index.vue']
/** Nearly all of these two files runs at once. Told so, a browser compiles them while they come, and not piece by piece as they run. */
const RUNS_AT_ONCE = '//# allFunctionsCalledOnLoad\n'

/** Whoever opens a shared link gets the files of that page while the app runs, not after it. They come behind the app's own. */
function filesOfShared(bundle: Rollup.OutputBundle): string {
  const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
  const first = chunks.filter(isFirst)
  const files = SHARED.map((page) => {
    const needed = new Set([chunks.find(({ facadeModuleId }) => facadeModuleId?.endsWith(`/src/${page}.vue`))!])
    for (const { imports } of needed)
      chunks.forEach((chunk) => imports.includes(chunk.fileName) && !first.includes(chunk) && needed.add(chunk))
    const styles = [...needed].flatMap(({ viteMetadata }) => [...viteMetadata!.importedCss])
    return [`/${page}`, [...needed].map(({ fileName }) => fileName).concat(styles)]
  })
  return `<script>
      for (const file of ${JSON.stringify(Object.fromEntries(files))}[location.pathname] || [])
        document.head.append(Object.assign(document.createElement('link'), {
          ...(file.endsWith('css') ? { rel: 'preload', as: 'style' } : { rel: 'modulepreload' }),
          ...{ fetchPriority: 'low', href: '/' + file },
        }))
    </script>`
}

const isFirst = ({ name }: Rollup.OutputChunk) => name === 'app' || name === 'framework'

export function firstPage(): Plugin {
  let chunks: [name: string, modules: Set<string>][] | undefined

  const manualChunks: Rollup.GetManualChunk = (id, { getModuleIds, getModuleInfo }) => {
    /** Modules and all that is loaded with them; what is loaded on demand is not. */
    const modulesOf = (...paths: string[]) => {
      const found = new Set([...getModuleIds()].filter((module) => paths.some((path) => module.endsWith(path))))
      for (const module of found) getModuleInfo(module)?.importedIds.forEach((imported) => found.add(imported))
      return found
    }
    // Within the file the app's own modules run first, then those of the page, which it opens at once.
    chunks ??= [
      ['framework', modulesOf(FRAMEWORK)],
      ['app', modulesOf(...FIRST)],
    ]
    return chunks.find(([, modules]) => modules.has(id))?.[0]
  }

  return {
    name: 'first-page',
    apply: () => process.env.UNI_PLATFORM === 'h5' && process.env.NODE_ENV === 'production',
    config: () => ({ build: { rollupOptions: { output: { manualChunks } } } }),
    // What stands above a stylesheet is shown before that has come: here the outline of the place that is being opened. The
    // styles of further pages still follow it.
    transform: (code, id) =>
      id.includes('vite/preload-helper') ? { code: code.replace('document.head.append', 'document.body.append'), map: null } : null,
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        for (const file of Object.values(bundle)) if (file.type === 'chunk' && isFirst(file)) file.code = RUNS_AT_ONCE + file.code
      },
    },
    transformIndexHtml: {
      order: 'post',
      handler(html, { bundle = {} }) {
        const styles = html.match(STYLESHEETS)?.join('') ?? ''
        return html
          .replace(STYLESHEETS, '')
          .replace('</head>', () => `  ${filesOfShared(bundle)}\n  </head>`)
          .replace('</body>', () => `${styles}\n  </body>`)
      },
    },
  }
}
