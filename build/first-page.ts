/**
 * Nearly everybody begins on the home page. What it needs beside the app itself goes into one file, which the browser
 * fetches together with the app: otherwise it would ask for some forty small ones, and only after the app has run.
 */
import type { Plugin, Rollup } from 'vite'

const ENTRIES = { app: '/src/main.ts', home: '/src/pages/home/index.vue' }

/** A module and all that is loaded with it; what is loaded on demand is not. */
function modulesOf(entry: string, getModuleInfo: Rollup.GetModuleInfo): Set<string> {
  const found = new Set([entry])
  for (const id of found)
    getModuleInfo(id)?.importedIds.forEach((imported) => found.add(imported))
  return found
}

export function firstPage(): Plugin {
  let chunks: [name: string, modules: Set<string>][] | undefined

  const manualChunks: Rollup.GetManualChunk = (id, { getModuleIds, getModuleInfo }) => {
    // The app comes first: its modules must run in their own order, before any page.
    chunks ??= Object.entries(ENTRIES).map(([name, path]) => [name, modulesOf([...getModuleIds()].find((module) => module.endsWith(path))!, getModuleInfo)])
    return chunks.find(([, modules]) => modules.has(id))?.[0]
  }

  return {
    name: 'first-page',
    apply: () => process.env.UNI_PLATFORM === 'h5' && process.env.NODE_ENV === 'production',
    config: () => ({ build: { rollupOptions: { output: { manualChunks } } } }),
    transformIndexHtml: {
      order: 'post',
      handler(_, { bundle = {} }) {
        const home = Object.values(bundle).find((file): file is Rollup.OutputChunk => file.type === 'chunk' && file.name === 'home')
        return home && [
          { tag: 'link', attrs: { rel: 'modulepreload', crossorigin: true, href: `/${home.fileName}` } },
          ...[...home.viteMetadata?.importedCss ?? []].map((style) => ({ tag: 'link', attrs: { rel: 'preload', as: 'style', crossorigin: true, href: `/${style}` } })),
        ]
      },
    },
  }
}
