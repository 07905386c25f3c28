/**
 * Writes what the app carries as compressed text: the shared words (src/texts) in both languages, the list of its
 * pages, the regions of China, its coast and a duck. `npm run assets` does it once; while the app is built or served, the plugin does it at each change.
 */
import { existsSync, mkdirSync, readFileSync, readdirSync, writeFileSync } from 'node:fs'
import { join, relative, resolve } from 'node:path'
import { build } from 'esbuild'
import { gunzipSync, gzipSync, strFromU8, strToU8 } from 'fflate'
import type { Plugin } from 'vite'
import { titleNameOf } from '../src/utils/i18n/native-texts'
import { packOf, type TextBlock } from '../src/utils/i18n/packs'
import { ENTRIES, entriesOfAreas } from './area-entries'
import { coastOfTheWorld } from './coast'
import { GAMES, gamesByFolder } from './games'
import { definitionIn, definitionOf } from './page-definition'
import { regionTree } from './regions'

const TEXTS = resolve('src/texts')
const PAGES = ['src/pages', 'src/pages-h5']
/** Of the shared texts, of an area or of a page. */
const TEXT_FILES = /texts(?:\/\w[\w-]*|[^/]*)\.ts$/
const definesTexts = (file: string) => TEXT_FILES.test(file) && readFileSync(file, 'utf8').includes('defineTexts(')

const filesOf = (folder: string) => readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((file) => join(folder, file))

/** The same content always gives the same text: gzip would add the time. */
const packed = (data: unknown) => Buffer.from(gzipSync(strToU8(JSON.stringify(data)), { mtime: 0, level: 9 })).toString('base64')

/** Runs files that call `defineTexts`, and returns all that they define. */
export async function gatherTexts(files: string[]): Promise<TextBlock> {
  const collector = resolve('build/gather-texts.ts')
  const imports = files.map((file) => `import ${JSON.stringify(resolve(file))}`)
  const { outputFiles } = await build({
    stdin: { contents: `${imports.join('\n')}\nexport { texts } from ${JSON.stringify(collector)}`, resolveDir: resolve('.') },
    alias: { '@/utils/i18n': collector, '@': resolve('src') },
    bundle: true,
    format: 'esm',
    write: false,
    logLevel: 'silent',
  })
  const module = (await import(`data:text/javascript;base64,${Buffer.from(outputFiles[0]!.contents).toString('base64')}`)) as {
    texts: TextBlock
  }
  return module.texts
}

export const sharedTexts = () =>
  filesOf(TEXTS)
    .filter((file) => file.endsWith('.ts'))
    .sort()

export function findRoutes(): string[] {
  return PAGES.filter((folder) => existsSync(folder))
    .flatMap(filesOf)
    .filter((file) => file.endsWith('.vue') && !/\/(?:lib|components)\//.test(file))
    .map((file) => `/${relative('src', file).replace(/\.vue$/, '')}`)
    .sort()
}

/** A file that is written anew starts all that depends on it anew, so only changes are written. */
function write(file: string, content: string): void {
  const path = `src/generated/${file}`
  mkdirSync('src/generated', { recursive: true })
  if (!existsSync(path) || readFileSync(path, 'utf8') !== content) writeFileSync(path, content)
}

/** The keys in a block, `card.title` for those of a block within it. */
const keysIn = (block: TextBlock): string[] =>
  Object.entries(block).flatMap(([name, value]) =>
    Array.isArray(value) ? name : keysIn(value as TextBlock).map((key) => `${name}.${key}`),
  )

/** The keys of all texts, by the name of their block: `t` and `textsOf` take no others. */
export async function writeTextKeys(): Promise<void> {
  const blocks = Object.entries(await gatherTexts(filesOf('src').filter(definesTexts).sort())) as [string, TextBlock][]
  const titles = findRoutes().filter((route) => Array.isArray(definitionOf(route).title))
  const keys = [
    ...blocks.map(([name, block]) => [name, keysIn(block)] as const),
    ['navPages', titles.map((route) => titleNameOf(route.slice(1)))] as const,
  ]
  const lines = keys.map(([name, own]) => `  ${name}: ${own.map((key) => `'${key}'`).join(' | ')}`)
  write('text-keys.ts', `export interface TextKeys {\n${lines.join('\n')}\n}\n`)
}

async function writeTexts(): Promise<void> {
  const block = await gatherTexts(sharedTexts())
  write('texts-chinese.ts', `export const chineseTexts = '${packed(packOf(block, 0))}'\n`)
  write('texts-english.ts', `export const englishTexts = '${packed(packOf(block, 1))}'\n`)
}

/** The names that a page reads from its address, when all of them can be seen there: `const { id } = pageQuery(query)`. */
function namesReadBy(page: string): string[] | undefined {
  const reads = [...page.matchAll(/(?:\{([^{}]*)\} = )?\bpageQuery\(\w+\)(?:\.(\w+))?/g)]
  if (!reads.length || reads.some(([, several, one]) => !several && !one)) return undefined
  const names = reads.flatMap(([, several, one]) => one ?? several!.split(',').map((part) => /\w+/.exec(part)?.[0] ?? ''))
  return [...new Set(names.filter(Boolean))].sort()
}

/** Lets `pageUrl` check a query against the page that it is for. */
function queriesOf(pages: { route: string; code: string }[]): string {
  const lines = pages.flatMap(({ route, code }) => {
    const names = namesReadBy(code)
    return names ? `  '/${route}': ${names.map((name) => `'${name}'`).join(' | ')}` : []
  })
  return `export interface PageQueries {\n${lines.join('\n')}\n}\n`
}

/** What the app must know of its pages before they open. Their titles come with them. */
function writePages(): void {
  const pages = findRoutes().map((route) => {
    const code = readFileSync(`src${route}.vue`, 'utf8')
    return { route: route.slice(1), code, ...definitionIn(code) }
  })
  const those = (keep: (page: Partial<PageDefinition>) => unknown) => pages.filter(keep).map(({ route }) => route)
  const lists = {
    members: those((page) => !page.forVisitors),
    visitors: those((page) => page.forVisitors),
    outliving: those((page) => page.outlivesSession),
  }
  write('pages.ts', `export const packedPages = '${packed(lists)}'\n`)
  write('page-queries.ts', queriesOf(pages))
}

/** The one duck that the app brings along: it stands where the server, which has all others, cannot be reached. */
function writeSadDuck(): void {
  const svg = readFileSync('build/artwork/mascots/duck_sad.svg', 'base64')
  write('sad-duck.ts', `export const sadDuck = 'data:image/svg+xml;base64,${svg}'\n`)
}

const writeEntries = async (): Promise<void> => write('entries.ts', await entriesOfAreas())
const writeGames = async (): Promise<void> => write('games.ts', await gamesByFolder())

export async function writePacks(): Promise<void> {
  writePages()
  writeSadDuck()
  write('regions.ts', `export const packedRegions = '${packed(regionTree())}'\n`)
  write('coast.ts', `export const coast: [lat: number, lng: number][][] = ${JSON.stringify(coastOfTheWorld())}\n`)
  await writeTexts()
  await writeEntries()
  await writeGames()
  await writeTextKeys()
}

export function packs(): Plugin {
  /** Hundreds of pages may change at once, and all of them are read. */
  let pagesSoon: NodeJS.Timeout | undefined
  let keysSoon: NodeJS.Timeout | undefined
  return {
    name: 'packs',
    enforce: 'pre',
    configResolved: writePacks,
    // For the web it is opened here: files travel compressed anyway, and unpacking would hold up the first words.
    transform(code, id) {
      if (process.env.UNI_PLATFORM !== 'h5') return undefined
      if (id.endsWith('/src/utils/i18n/unpack.ts')) return 'export const unpack = JSON.parse'
      if (!id.includes('/src/generated/')) return undefined
      return code.replace(/'(H4sI[\w+/=]+)'/g, (_, text) => JSON.stringify(strFromU8(gunzipSync(Buffer.from(text, 'base64')))))
    },
    configureServer({ watcher, config }) {
      watcher.on('all', (_, file) => {
        if (file.startsWith(TEXTS))
          writeTexts().catch((error: Error) => config.logger.error(`The shared texts cannot be read: ${error.message}`))
        if (ENTRIES.test(file)) writeEntries().catch((error: Error) => config.logger.error(`The entries cannot be read: ${error.message}`))
        if (GAMES.test(file)) writeGames().catch((error: Error) => config.logger.error(`The games cannot be read: ${error.message}`))
        if (TEXT_FILES.test(file)) {
          clearTimeout(keysSoon)
          keysSoon = setTimeout(() => {
            writeTextKeys().catch((error: Error) => config.logger.error(`The keys of the texts cannot be read: ${error.message}`))
          }, 50)
        }
        if (!file.endsWith('.vue')) return
        clearTimeout(pagesSoon)
        pagesSoon = setTimeout(writePages, 50)
      })
    },
  }
}
