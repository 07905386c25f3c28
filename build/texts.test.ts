/** Every key that the app uses has a text, and every text has both languages. */
import { readFileSync, readdirSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { beforeAll, expect, it } from 'vitest'
import { titleKeyOf } from '../src/utils/i18n/title-keys'
import type { TextBlock, TextPair } from '../src/utils/i18n/packs'
import { findRoutes, gatherTexts } from './packs'
import { textsFor } from './page-frame'

const sources = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter((file) => /(?<!\.test|\.d)\.(?:ts|vue)$/.test(file) && !/^(?:generated|utils\/i18n)\//.test(file))
  .map((file) => ({ file: join('src', file), code: readFileSync(join('src', file), 'utf8') }))

const texts = new Map<string, { file: string; pair: TextPair }>()
const problems: string[] = []

function keep(file: string, block: TextBlock, path = ''): void {
  for (const [name, value] of Object.entries(block)) {
    const key = path + name
    if (!Array.isArray(value)) {
      keep(file, value as TextBlock, `${key}.`)
      continue
    }
    const other = texts.get(key)
    if (other && String(other.pair) !== String(value))
      problems.push(`${key} has two texts, in ${other.file} and ${file}: the one that loads last would win`)
    texts.set(key, { file, pair: value as unknown as TextPair })
  }
}

beforeAll(async () => {
  const files = sources.filter(({ file, code }) => file.endsWith('.ts') && code.includes('defineTexts('))
  const blocks = await Promise.all(files.map(({ file }) => gatherTexts([file])))
  files.forEach(({ file }, index) => keep(file, blocks[index]!))
})

/** Units such as 枚 may vanish in English. */
const MAY_VANISH = 2
/** 8.5 折 in one language is 15% off in the other: the page gives both figures. */
const OTHER_FIGURES = ['couponCenterPage.percentAmount', 'venueBrandPage.shareOff']
const placeholders = (text: string) => [...new Set(text.match(/\{\w+\}/g))].sort().join()

it('has both languages, with the same places to fill', () => {
  for (const [
    key,
    {
      file,
      pair: [zh, en],
    },
  ] of texts) {
    if ((zh === en && /\p{Script=Han}/u.test(en)) || (!en && zh.length > MAY_VANISH)) problems.push(`${key} has no English text (${file})`)
    else if (zh && en && !OTHER_FIGURES.includes(key) && placeholders(zh) !== placeholders(en))
      problems.push(`${key} fills other places in English than in Chinese (${file})`)
  }
  expect(problems).toEqual([])
})

/**
 * Finds `t('key')`, keys in data ('taskPage.title', wherever it stands), and the beginnings of keys that are put
 * together: t(`taskPage.status_${status}`).
 */
const USED = /\bt\(\s*(['"`])(?<asked>[^'"`\s]+)\1|(['"`])(?<named>(?:common|nav|settings|[a-z]\w*Page)\.\w[^'"`\s]*)\3/g

it('has a text for every key', () => {
  const keys = [...texts.keys()]
  const missing = sources.flatMap(({ file, code }) =>
    [...code.matchAll(USED)].flatMap(({ groups, index, 0: whole }) => {
      const key = groups!.asked ?? groups!.named!
      const isBeginning = key.includes('${') || /^\s*\+/.test(code.slice(index + whole.length))
      const isDefined = isBeginning
        ? keys.some((known) => known.startsWith(key.split('${')[0]!))
        : texts.has(key) || keys.some((known) => known.startsWith(`${key}.`))
      return isDefined ? [] : [`${key} (${file})`]
    }),
  )
  expect(missing).toEqual([])
})

it('has a title for every page, and a page for every title', () => {
  const routes = findRoutes().map((route) => route.slice(1))
  const titled = new Map(routes.map((route) => [titleKeyOf(route), route]))
  expect([...titled].filter(([key]) => !texts.has(key)).map(([key, route]) => `${route} needs a text for ${key}`)).toEqual([])
  expect([...texts.keys()].filter((key) => key.startsWith('navPages.') && !titled.has(key))).toEqual([])
})

/** What a page shows comes from itself and from all that it imports; texts may stand in any of these, or in its area. */
it('loads on each page the texts that it shows', () => {
  const codeOf = new Map(sources.map(({ file, code }) => [file, code.replace(/\/\*[^]*?\*\/|^\s*\/\/.*$/gm, '')]))
  const importsOf = (file: string) =>
    [...codeOf.get(file)!.matchAll(/^import '([^']+)'|from '([^']+)'/gm)].flatMap(([, alone, named]) => {
      const name = alone ?? named!
      const path = name.startsWith('@/') ? join('src', name.slice(2)) : name.startsWith('.') ? join(dirname(file), name) : ''
      return [path, `${path}.ts`, `${path}/index.ts`].find((found) => codeOf.has(found)) ?? []
    })
  const missing = findRoutes().flatMap((route) => {
    const page = `src${route}.vue`
    const areas = textsFor(page).map((pattern) => pattern.slice(1).split('*')[0]!)
    const loaded = new Set([page])
    for (const file of loaded) importsOf(file).forEach((next) => loaded.add(next))
    const isLoaded = (file: string) => file.startsWith('src/texts/') || loaded.has(file) || areas.some((area) => file.startsWith(area))
    return [...loaded].flatMap((file) =>
      [...codeOf.get(file)!.matchAll(/(['"`])([a-z]\w+(?:\.\w+)+)\1/gi)]
        .filter(([, , key]) => texts.has(key!) && !isLoaded(texts.get(key!)!.file))
        .map(([, , key]) => `${page}: ${key} (${file})`),
    )
  })
  expect(missing).toEqual([])
})
