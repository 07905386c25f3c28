/**
 * Makes rich text from the server harmless. The web build hands every attribute on to the browser, event handlers too,
 * so only known tags and attributes pass, and the result is a tree, never markup.
 */
import { resolveImageUrl, siteRoot } from '@/utils/server-address'
import { inkOnCard, readHex, rgbOf, type Rgb } from './colors'

export interface RichElement {
  type: 'node'
  name: string
  attrs: Record<string, string>
  children: RichNode[]
}
export interface RichWords {
  type: 'text'
  text: string
}
export type RichNode = RichElement | RichWords

const TAGS = new Set(
  'a abbr b blockquote br code dd del div dl dt em h1 h2 h3 h4 h5 h6 hr i img ins li ol p pre q s small span strong sub sup table tbody td tfoot th thead tr u ul'.split(
    ' ',
  ),
)
const ALONE = new Set(['br', 'hr', 'img'])
/** Goes with all that stands in it; of other unknown tags the content stays. */
const DROPPED = 'script|style|iframe|object|embed|svg|math|template|noscript|title|textarea|select'
const ATTRIBUTES: Record<string, string[]> = {
  a: ['href'],
  img: ['src', 'alt', 'width', 'height'],
  td: ['colspan', 'rowspan'],
  th: ['colspan', 'rowspan'],
}
const STYLES =
  /^(color|background-color|font-size|font-weight|font-style|text-align|text-decoration|line-height|text-indent|margin(-\w+)?|padding(-\w+)?|width|height|max-width|border-radius)$/
const ENTITIES: Record<string, string> = {
  amp: '&',
  lt: '<',
  gt: '>',
  quot: '"',
  apos: "'",
  nbsp: '\u00A0',
  ldquo: '“',
  rdquo: '”',
  hellip: '…',
  middot: '·',
  mdash: '—',
  yen: '¥',
  copy: '©',
}

const REFERENCES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#039;' }
/** Plain text as markup that reads the same. */
export const escapeHtml = (text: string) => text.replace(/[&<>"']/g, (character) => REFERENCES[character]!)

const decode = (text: string) =>
  text.replace(/&(?:#(\d+)|#x([\da-f]+)|(\w+));/gi, (all, decimal?: string, hex?: string, name?: string) => {
    if (name) return Object.prototype.hasOwnProperty.call(ENTITIES, name) ? ENTITIES[name]! : all
    const code = Number.parseInt(decimal ?? hex ?? '', decimal ? 10 : 16)
    return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : ''
  })

/** The whole address of a web page: "//host" is meant as secure, "/path" as a page of our own server. */
export function webAddressOf(link: string): string {
  const address = link.trim()
  return address.startsWith('//') ? `https:${address}` : address.startsWith('/') ? siteRoot + address : address
}

/** Addresses that a text may lead to: pages of the app, the web, a phone number, a mailbox. */
export const isSafeLink = (link: string) =>
  /^https?:\/\/[^/]/i.test(webAddressOf(link)) || /^(\/pages(-h5)?\/|tel:[\d+\-() ]+$|mailto:\S+@\S+$)/i.test(link.trim())

/** Texts are written on white paper: on a dark page their colours become light enough to read, greys and grounds go. */
function lighten(name: string, value: string): string | undefined {
  if (name === 'background-color') return undefined
  const channels = /^rgba?\((\d+)[\s,]+(\d+)[\s,]+(\d+)/.exec(value)?.slice(1).map(Number)
  const color = (channels as unknown as Rgb | undefined) ?? (/^#([\da-f]{3}|[\da-f]{6})$/i.test(value) ? readHex(value) : undefined)
  return color && Math.max(...color) - Math.min(...color) > 24 ? rgbOf(inkOnCard(color, true)) : undefined
}

function cleanStyle(style: string, isDark: boolean): string {
  return style
    .split(';')
    .map((rule) => rule.split(/:(.*)/s).map((part) => part.trim()))
    .filter(
      ([name = '', value = '']) => STYLES.test(name.toLowerCase()) && /^[\w#%.,()\s-]+$/.test(value) && !/url|expression/i.test(value),
    )
    .map(([name = '', value = '']) => [name, isDark && /color$/i.test(name) ? lighten(name.toLowerCase(), value) : value])
    .filter(([, value]) => value)
    .map(([name, value]) => `${name}:${value}`)
    .join(';')
}

/** A picture may be written into the text itself. */
const pictureIn = (address: string) => (/^(data:(?!image\/)|javascript:|blob:|file:)/i.test(address) ? '' : resolveImageUrl(address))

function attributesOf(tag: string, text: string, isDark: boolean): Record<string, string> {
  const keptAttributes: Record<string, string> = {}
  for (const [, rawName, quoted, single, bare] of text.matchAll(/([\w:-]+)(?:\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"'>]+)))?/g)) {
    const name = rawName!.toLowerCase()
    const value = decode(quoted ?? single ?? bare ?? '')
    if (name === 'style') keptAttributes.style = cleanStyle(value, isDark)
    else if (!ATTRIBUTES[tag]?.includes(name)) continue
    else if (name === 'src') keptAttributes.src = pictureIn(value.trim())
    else if (name !== 'href' || isSafeLink(value)) keptAttributes[name] = value
  }
  // A picture never pushes the page wider than the phone.
  if (tag === 'img') keptAttributes.style = `max-width:100%;height:auto;${keptAttributes.style ?? ''}`
  if (keptAttributes.href)
    keptAttributes.style = `${keptAttributes.style ? `${keptAttributes.style};` : ''}color:var(--brand-ink);text-decoration:underline`
  return keptAttributes
}

export function parseRichText(html: unknown, isDark = false): RichNode[] {
  const source = String(html ?? '')
    .replace(/<!--[\s\S]*?(?:-->|$)/g, '')
    .replace(new RegExp(`<(${DROPPED})\\b[\\s\\S]*?(?:</\\1\\s*>|$)`, 'gi'), '')
  const root: RichNode[] = []
  const open: RichElement[] = []
  const add = (node: RichNode) => (open.at(-1)?.children ?? root).push(node)

  for (const [, closing, rawName, attributes = '', text] of source.matchAll(
    /<(\/?)([a-z][\w-]*)((?:"[^"]*"|'[^']*'|[^'">])*)>|([^<]+|<)/gi,
  )) {
    if (text !== undefined) {
      add({ type: 'text', text: decode(text) })
      continue
    }
    const name = rawName!.toLowerCase()
    if (!TAGS.has(name)) continue
    if (closing) {
      const at = open.map((element) => element.name).lastIndexOf(name)
      if (at >= 0) open.length = at
      continue
    }
    const element: RichElement = { type: 'node', name, attrs: attributesOf(name, attributes, isDark), children: [] }
    add(element)
    if (!ALONE.has(name)) open.push(element)
  }
  return root
}

export interface LinkWords {
  text: string
  href?: string
}
/** A piece of a text, one of both. */
export interface TextPart {
  nodes?: RichNode[]
  words?: LinkWords[]
}
const BLOCKS = /^(blockquote|dd|div|dl|dt|h\d|hr|img|li|ol|p|pre|table|tbody|td|tfoot|th|thead|tr|ul)$/

const wordsOf = (nodes: RichNode[], href?: string): LinkWords[] =>
  nodes.flatMap((node) =>
    node.type === 'text'
      ? [{ text: node.text, href }]
      : node.name === 'br'
        ? [{ text: '\n' }]
        : wordsOf(node.children, node.attrs.href || href),
  )

/**
 * In a mini program nobody hears of a tap on a link of the platform's rich text. Lines that hold links are therefore given
 * as words, which the app shows itself, and all others as they are.
 */
export function splitAtLinks(nodes: RichNode[]): TextPart[] {
  const parts: TextPart[] = []
  let line: RichNode[] = []
  const endLine = () => {
    const words = wordsOf(line)
    if (line.length) parts.push(words.some(({ href }) => href) ? { words } : { nodes: line })
    line = []
  }
  for (const node of nodes) {
    if (node.type === 'text' || !BLOCKS.test(node.name)) {
      line.push(node)
      continue
    }
    endLine()
    parts.push(...(wordsOf([node]).some(({ href }) => href) ? splitAtLinks(node.children) : [{ nodes: [node] }]))
  }
  endLine()
  return parts
}
