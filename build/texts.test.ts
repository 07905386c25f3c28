/** Every key that the app uses has a text, and every text has both languages. */
import { readFileSync, readdirSync } from 'node:fs'
import { dirname, join } from 'node:path'
import ts from 'typescript'
import { beforeAll, expect, it } from 'vitest'
import type { TextBlock, TextPair } from '../src/utils/i18n/packs'
import { findRoutes, gatherTexts } from './packs'
import { definitionOf } from './page-definition'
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
  for (const route of findRoutes()) {
    const { title } = definitionOf(route)
    if (typeof title !== 'string') keep(`src${route}.vue`, { navPages: { [route.slice(1).replace(/\//g, '__')]: title } })
  }
})

/** Units such as 枚 may vanish in English. */
const MAY_VANISH = 2
/** 8.5 折 in one language is 15% off in the other: the page gives both figures. In English only the board shows a riddle's numbers. */
const OTHER_FIGURES = [
  'couponCenterPage.percentAmount',
  'venueBrandPage.shareOff',
  'exchangePage.discount',
  'punchCardUsePage.discountValue',
  'staffVerifyPage.couponRate',
  'brandMemberPage.discountLabel',
  'chatPage.percentOff',
  'puzzle100Page.growing.prompt',
  'puzzle100Page.turns.prompt',
]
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
      problems.push(`${key} fills ${placeholders(zh) || 'nothing'} in Chinese, but ${placeholders(en) || 'nothing'} in English (${file})`)
  }
  expect(problems).toEqual([])
})

/**
 * Finds `t('key')`, keys in data ('taskPage.title', wherever it stands), and the beginnings of keys that are put
 * together: t(`taskPage.status_${status}`).
 */
const USED = /\bt\(\s*(['"`])(?<asked>[^'"`\s]+)\1|(['"`])(?<named>(?:common|nav|settings|[a-z]\w*Page)\.\w[^'"`\s]*)\3/g

/** Finds who asks for the words of one page: `const say = textsOf('orderListPage')`, or a function that puts `orderListPage.${key}` together. */
const ASKS = /(?:const|function) (\w+)\b.*(?:\btextsOf\('([\w.]+)'\)|`([\w.]+)\.\$\{key\}`)/g

/** Stands where a key goes on with something that only the page knows. */
const OPEN = '${'

/** The texts that an expression may come to, with the beginning of those that are put together: `a ? 'open' : 'closed'`. */
function wordsOf(node: ts.Node): string[] {
  if (ts.isParenthesizedExpression(node)) return wordsOf(node.expression)
  if (ts.isStringLiteralLike(node)) return [node.text]
  if (ts.isTemplateExpression(node)) return [node.head.text + OPEN]
  if (ts.isConditionalExpression(node)) return [...wordsOf(node.whenTrue), ...wordsOf(node.whenFalse)]
  if (!ts.isBinaryExpression(node)) return []
  const { left, operatorToken, right } = node
  if (operatorToken.kind === ts.SyntaxKind.PlusToken) return wordsOf(left).map((word) => word + OPEN)
  return ['||', '??'].includes(operatorToken.getText()) ? [...wordsOf(left), ...wordsOf(right)] : []
}

/** Far more than any call takes. */
const CALL = 500

/** What the call at the start of a piece of code is given first. */
function firstArgument(code: string): ts.Node | undefined {
  let node: ts.Node | undefined = ts.createSourceFile('call.ts', code, ts.ScriptTarget.Latest, true).statements[0]
  while (node && !(ts.isCallExpression(node) && ts.isIdentifier(node.expression))) node = ts.forEachChild(node, (child) => child)
  return node?.arguments[0]
}

/** The keys in the calls `say(…)` of a file, in its script and in its template. */
function saidIn(code: string): string[] {
  const pages = new Map<string, string[]>()
  for (const [, name, page, other] of code.matchAll(ASKS)) pages.set(name!, [...(pages.get(name!) ?? []), page ?? other!])
  return [...pages].flatMap(([name, blocks]) =>
    [...code.matchAll(new RegExp(`(?<![\\w.'])${name}\\(`, 'g'))].flatMap(({ index }) => {
      const argument = firstArgument(code.slice(index, index + CALL))
      // One name may stand for two pages in a file, in a function for each.
      return (argument ? wordsOf(argument) : []).map((word) => {
        const keys = blocks.map((block) => `${block}.${word}`)
        return keys.find(isDefined) ?? keys[0]!
      })
    }),
  )
}

function isDefined(key: string): boolean {
  const [start = ''] = key.split(OPEN)
  return texts.has(key) || [...texts.keys()].some((known) => known.startsWith(start === key ? `${key}.` : start))
}

/** Of a key that is put together only the beginning is looked at: the rest is held by its type. */
it('has a text for every key, or for its beginning', () => {
  const missing = sources.flatMap(({ file, code }) => {
    const asked = [...code.matchAll(USED)].map(({ groups, index, 0: whole }) => {
      const key = groups!.asked ?? groups!.named!
      return /^\s*\+/.test(code.slice(index + whole.length)) ? key + OPEN : key
    })
    return [...asked, ...saidIn(code)].filter((key) => !isDefined(key)).map((key) => `${key} (${file})`)
  })
  expect(missing, 'write them in a texts….ts of the area').toEqual([])
})

it('has a title for every page', () => {
  const nameless = findRoutes().filter((route) => !definitionOf(route).title[0])
  expect(nameless, 'name them: definePage({ title: [chinese, english] })').toEqual([])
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
  const keysOf = new Map<string, string[]>()
  function keysIn(file: string): string[] {
    let keys = keysOf.get(file)
    if (!keys) {
      const code = codeOf.get(file)!
      const named = [...code.matchAll(/(['"`])([a-z]\w+(?:\.\w+)+)\1/gi)].map(([, , key]) => key!)
      keysOf.set(file, (keys = [...named, ...saidIn(code)].filter((key) => texts.has(key))))
    }
    return keys
  }
  const missing = findRoutes().flatMap((route) => {
    const page = `src${route}.vue`
    const areas = textsFor(page).map((pattern) => pattern.slice(1).split('*')[0]!)
    const loaded = new Set([page])
    for (const file of loaded) importsOf(file).forEach((next) => loaded.add(next))
    const isLoaded = (file: string) => file.startsWith('src/texts/') || loaded.has(file) || areas.some((area) => file.startsWith(area))
    return [...loaded].flatMap((file) =>
      keysIn(file)
        // A page brings the titles along that it names itself.
        .filter((key) => !isLoaded(texts.get(key)!.file) && !(file === page && key.startsWith('navPages.')))
        .map((key) => `${page}: ${key} (${file})`),
    )
  })
  expect(missing, 'these texts stand in another folder: the view imports its texts.ts').toEqual([])
})

/** Hosts of mini programs take four Chinese signs or eight letters; instead of longer words they show "取消" and "确定", whatever was asked. */
const fitsButton = (word: string) => word.replace(/[^\0-\xFF]/g, '--').length <= 8

it('has words for the buttons of dialogs that every host shows', () => {
  const tooLong = sources.flatMap(({ file, code }) => {
    const pages = [...code.matchAll(ASKS)].map(([, , page, other]) => `${page ?? other}.`)
    const expressions = [...code.matchAll(/\b(?:yes|no|ok|(?:confirm|cancel)Text): ((?:[^,{}()\n]|\((?:[^()]|\([^()]*\))*\))+)/g)].map(
      ([, words]) => words!,
    )
    const keys = expressions.flatMap((words) =>
      [...words.matchAll(/'([\w.]+)'/g)].flatMap(([, key]) => ['', ...pages].map((page) => page + key)),
    )
    return keys
      .filter((key) => texts.get(key)?.pair.some((word) => !fitsButton(word)))
      .map((key) => `${key}: ${texts.get(key)!.pair.join(' | ')} (${file})`)
  })
  expect(tooLong).toEqual([])
})
