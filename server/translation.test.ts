/*
 * Checks that the server's own words have an English form, while names and what members wrote stay
 * as they are. It goes about this in three ways: fixed pairs for `inEnglish`, real answers of a
 * running server, and the source code itself, parsed with the TypeScript compiler. The walk over
 * the answers needs the parsed sources too, because they tell a text of the server from one that
 * somebody wrote. The check of the sources also reaches messages that no request here brings up.
 */
import { readFileSync, readdirSync } from 'node:fs'
import { join } from 'node:path'
import ts from 'typescript'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { loadFamilies } from './load-families'
import { topicRows } from './samples/topics'
import { openServer, type TestServer } from './testing'
import { inEnglish } from './translation'

/**
 * Without the g flag, since `test` would then remember its position and skip matches in the next
 * text.
 */
const HAN = /\p{Script=Han}/u

/**
 * The folder is relative, so the tests must run from the root of the project. Test files are left
 * out, or their sample sentences would count as words of the server. The last argument sets parent
 * nodes, which `getText` needs further down.
 */
const sourcesOf = (isWanted: (file: string) => boolean) =>
  readdirSync('server', { recursive: true, encoding: 'utf8' })
    .filter((file) => /(?<!\.test)\.ts$/.test(file) && isWanted(file))
    .map((file) => ts.createSourceFile(file, readFileSync(join('server', file), 'utf8'), ts.ScriptTarget.Latest, true))

/** Where the server speaks: not in its dictionaries, nor as the people of the sample world. */
const SOURCES = sourcesOf((file) => !/^(?:english|samples)\//.test(file))
/**
 * Kept apart from `SOURCES`: a literal in here marks a text as belonging to the sample world,
 * which may stay Chinese.
 */
const SAMPLES = sourcesOf((file) => file.startsWith('samples/'))

// Some pairs are the same on both sides: free text must pass untouched, even if it holds a piece
// that is translated elsewhere. "10 公里" alone becomes "10 km", but the name of a ride that ends in
// it stays.
it.each([
  ['「粗陶小杯」库存不足', 'Not enough 粗陶小杯 in stock'],
  ['签到成功，连续 7 天的奖励也到了', 'Checked in: with a reward for 7 days in a row'],
  ['还要等 1 秒', '1 more second'],
  ['已付款，用券减了 5 元，储值付了 30 元', 'Paid, 5 yuan off with a coupon, 30 yuan paid with stored value'],
  ['已计入挑战，得到徽章「运河骑手」，门店券放进了你的券包', 'Counted, you won the badge 运河骑手, a coupon is in your wallet'],
  ['签到奖励：连续 7 天', 'Check-in reward: 7 days in a row'],
  ['绕湖骑行 10 公里', '绕湖骑行 10 公里'],
  ['10 公里', '10 km'],
  ['杭州 2 天 · 两人', 'Hangzhou, 2 days · Two of us'],
  ['排了 3 天 真好吃', '排了 3 天 真好吃'],
  ['8.5折', '15% off'],
  ['会员权益到 2027-01-31，慢慢用。', 'Enjoy it until Jan 31, 2027.'],
  ['有没有人知道拱宸桥附近哪里能坐着喝茶？', '有没有人知道拱宸桥附近哪里能坐着喝茶？'],
  ['新到了一批旧地图。老店长讲讲从前的河。', '新到了一批旧地图。老店长讲讲从前的河。'],
  ['参加活动：运河灯会，一起放一盏灯', 'Event: Lantern evening by the canal'],
  ['「喝茶立减」在一盏茶社（拱宸桥店）用掉了。', '"Money off tea" was used at 一盏茶社（拱宸桥店）.'],
  ['发给已注销用户的红包', 'Red packet for a closed account'],
])('says %s as %s', (chinese, english) => expect(inEnglish(chinese)).toBe(english))

it('says what each topic is about', () => {
  const descriptions = topicRows().map(({ description }) => inEnglish(String(description)))
  // Compared with an empty list rather than counted, so that a failure shows the texts themselves.
  expect(descriptions.filter((text) => HAN.test(text))).toEqual([])
})

describe('an answer', () => {
  let server: TestServer
  beforeAll(async () => {
    server = await openServer()
  })
  afterAll(() => server.close())

  const ask = async (path: string, language: string) => {
    // The language is added after signing. That works because the signature covers method, path,
    // time, nonce and body, but no other header.
    const request = server.signed('GET', `/api/v1${path}`, undefined, server.logIn().token)
    return (await server.app.inject({ ...request, headers: { ...request.headers, 'accept-language': language } })).json()
  }

  it('comes in the language that was asked for, refused or not', async () => {
    expect((await ask('/orders/999999', 'en-US')).message).toBe("This order doesn't exist")
    // English is acceptable here as well, but with a lower weight, so the answer must be Chinese.
    expect((await ask('/orders/999999', 'zh-CN,en;q=0.8')).message).toBe('订单不存在')
    expect((await ask('/user/levels', 'en-US')).data.list[0]).toMatchObject({ name: 'Newcomer' })
    expect((await ask('/user/levels', 'zh-CN')).data.list[0]).toMatchObject({ name: '新手' })
  })

  it('keeps names and what members wrote', async () => {
    const [chinese, english] = [await ask('/community/all-topics', 'zh-CN'), await ask('/community/all-topics', 'en-US')]
    const written = ({ data }: typeof chinese) =>
      data.list.map(({ nickname, content, location }: Record<string, string>) => [nickname, content, location])
    expect(written(english)).toEqual(written(chinese))
  })

  it('holds no Chinese of ours in English', async () => {
    // Taken before the requests below, so it knows the rows as they stand at this point.
    const isOurs = ownWords(server)
    // A set, because the same text often turns up in several rows and for both ids.
    const found = new Set<string>()
    // `field` is the nearest key and `owner` the one around it. Lists hand both on unchanged, so a
    // string in `{ data: { list: [...] } }` is met as "data.list", and the `unit` of a record in
    // that list as "list.unit".
    const look = (value: unknown, address: string, field = '', owner = ''): void => {
      if (Array.isArray(value)) value.forEach((entry) => look(entry, address, field, owner))
      else if (value && typeof value === 'object')
        for (const [name, inner] of Object.entries(value)) look(inner, address, name, field || owner)
      else if (typeof value === 'string' && HAN.test(value) && !COMPARED.test(`${owner}.${field}`) && isOurs(value))
        found.add(`${address} ${field}: ${value}`)
    }
    for (const [, { routes = {} }] of await loadFamilies())
      for (const address of Object.keys(routes).filter((each) => each.startsWith('GET ')))
        for (const id of [1, 7]) {
          // The one id goes under each name that a route might ask for, into the path and to the
          // login. What a route doesn't know it can ignore, and a refusal is looked through like
          // any other JSON answer.
          const query = ['id', 'brand_id', 'merchant_id', 'store_id', 'product_id', 'task_id'].map((name) => `${name}=${id}`).join('&')
          const request = server.signed(
            'GET',
            `/api/v1${address.slice(4).replace(/:\w+/g, `${id}`)}?${query}`,
            undefined,
            server.logIn(id).token,
          )
          // A family may also answer with a picture or a page.
          const { headers, body } = await server.app.inject({ ...request, headers: { ...request.headers, 'accept-language': 'en' } })
          if (/json/.test(`${headers['content-type']}`)) look(JSON.parse(body), address)
        }
    expect([...found], 'name the field in `spoken` of its family, and its words in server/english').toEqual([])
  })
})

/** What the app compares or sends back. It has words of its own for these. */
const COMPARED = /\.(?:unit|scope_key|spec_key|shape_type)$|^(?:data\.list|shape_types\.type|spec_groups\.key|provinces\.name)$/

/** Rows that name a member or a shop hold what these wrote. In others stand words of ours, and names of the sample world. */
const SOMEBODYS = /\b(?:member|author|brand|store|merchant)_id\b/

/**
 * Finds plain strings and templates without values. Templates with values are no single text, so
 * `ownWords` turns them into patterns.
 */
function literalsIn(node: ts.Node): string[] {
  const found = ts.isStringLiteralLike(node) ? [node.text] : []
  ts.forEachChild(node, (child) => void found.push(...literalsIn(child)))
  return found
}

/** Tells texts that stand in the server's code from names and from what anybody wrote, which stand in its tables. */
function ownWords({ db }: TestServer): (text: string) => boolean {
  // Decides about tables that name no member or shop: a text in their rows counts as written by
  // somebody only if it is also a literal of the samples.
  const samples = new Set(SAMPLES.flatMap(literalsIn))
  // Goes through all rows of all tables. Strings are also split at the quotation marks, which
  // brings out the single texts inside stored JSON.
  const written = new Set(
    db.all<{ name: string; sql: string }>("SELECT name, sql FROM sqlite_master WHERE type = 'table'").flatMap(({ name, sql }) =>
      db
        .all<object>(`SELECT * FROM ${name}`)
        .flatMap((row) => Object.values(row))
        // Some fields hold lists and records.
        .flatMap((value) => (typeof value === 'string' ? [value, ...value.split('"')] : []))
        .filter((text) => SOMEBODYS.test(sql) || samples.has(text)),
    ),
  )
  const words = new Set(SOURCES.flatMap(literalsIn))
  const forms: RegExp[] = []
  const visit = (node: ts.Node): void => {
    // A template becomes a pattern for whole texts: one with "还要等 ", a value and " 秒" matches "还要等
    // 60 秒".
    if (ts.isTemplateExpression(node)) {
      const parts = [node.head.text, ...node.templateSpans.map(({ literal }) => literal.text)]
      // Counts the Chinese letters outside the values. With one or two, a value may only be a
      // figure, as a looser pattern would take names for words of ours. With none there is no
      // pattern at all.
      const letters = parts.join('').match(/\p{Script=Han}/gu)?.length ?? 0
      // Names end like that too: "河边书店".
      const value = letters > 2 ? '.+' : '[\\d.,]+'
      if (letters) forms.push(new RegExp(`^${parts.map((part) => part.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')).join(value)}$`, 's'))
    }
    // Goes on below a template too, since its values can hold further templates.
    ts.forEachChild(node, visit)
  }
  SOURCES.forEach(visit)
  // What is written in the tables wins: a text that stands both there and in the code counts as
  // somebody's and is not reported.
  return (text) => !written.has(text) && (words.has(text) || forms.some((form) => form.test(text)))
}

/** Where words for members stand in the source. */
const SPOKEN_ARGUMENT: Record<string, number> = { refuse: 1, Refusal: 1, verdict: 1, grow: 3, ungrow: 2, takeBack: 2, tellGiver: 2 }
/**
 * These names count in any record, whereas those in `TOLD` count within the calls listed there.
 */
const SPOKEN_FIELDS = /^(?:message|\w+_text|after_sale_rule|reason)$/
/** In these calls' records. */
const TOLD: Record<string, RegExp> = {
  tellShop: /^(?:title|content)$/,
  notify: /^(?:title|content)$/,
  tell: /^(?:title|content)$/,
  book: /^title$/,
}

/** Each text of an expression, with a figure in place of its values. */
function textsIn(node: ts.Node): string[] {
  if (ts.isStringLiteralLike(node)) return [node.text]
  // The 7 stands in for each value, so that the result looks like a finished sentence: "还要等 ", a
  // value and " 秒" give "还要等 7 秒".
  if (ts.isTemplateExpression(node)) return [node.head.text + node.templateSpans.map(({ literal }) => `7${literal.text}`).join('')]
  // Both outcomes need English, but the condition itself is never said.
  if (ts.isConditionalExpression(node)) return [node.whenTrue, node.whenFalse].flatMap(textsIn)
  // Takes both sides of any operator, such as `+` or `??`. Joined pieces are thus looked up one by
  // one, not as a whole.
  if (ts.isBinaryExpression(node)) return [node.left, node.right].flatMap(textsIn)
  // Names and calls give nothing, so a text that reaches a message through a variable isn't found
  // here.
  return ts.isParenthesizedExpression(node) ? textsIn(node.expression) : []
}

function spokenIn(source: ts.SourceFile): string[] {
  const found: string[] = []
  const visit = (node: ts.Node, fields?: RegExp) => {
    let inside = fields
    if (ts.isCallExpression(node) || ts.isNewExpression(node)) {
      // The full text before the brackets: `refuse(...)` is found, but a call written as
      // `x.refuse(...)` would not be.
      const name = node.expression.getText()
      // For a name that isn't listed, the index Infinity finds no argument. `new` without brackets
      // has no argument list, hence the question mark.
      const spoken = node.arguments?.[SPOKEN_ARGUMENT[name] ?? Infinity]
      if (spoken) found.push(...textsIn(spoken))
      // Replaced at every call, also by undefined: a `title` in a call nested inside `book` isn't
      // taken for a title of the booking.
      inside = TOLD[name]
    }
    if (ts.isPropertyAssignment(node) && (SPOKEN_FIELDS.test(node.name.getText()) || inside?.test(node.name.getText())))
      found.push(...textsIn(node.initializer))
    // Hands the fields on to whatever lies deeper, so records inside lists or conditions of the
    // call are covered as well.
    ts.forEachChild(node, (child) => visit(child, inside))
  }
  visit(source)
  return found
}

it('has English for all that the server says', () => {
  // Any Chinese left after translation counts as missing. The file name goes along to show where
  // the text is said.
  const missing = SOURCES.flatMap((source) =>
    spokenIn(source)
      .filter((text) => HAN.test(inEnglish(text)))
      .map((text) => `${text} (${source.fileName})`),
  )
  expect(missing, 'add them to a table in server/english').toEqual([])
})
