/**
 * The server's own words for members who read English. Handlers write Chinese; where an answer leaves, the words in it
 * are looked up in the tables of the folder `english`, one for each subject. An entry with values names them: {name}
 * stays as it is, {city} gets its English name, {day} reads "Jan 31, 2027", {=status} is a word of ours and turned too,
 * {count:day|days} chooses by the number, {n%} is what is saved where {n} tenths are paid. {n} and what chooses by its number are
 * always figures, or else a title that ends in "10 公里" would be taken for a distance, and what somebody wrote about 3 days would
 * come half in English.
 */
import { readdirSync } from 'node:fs'
import { percentOffOf } from '@/subjects/sales/percent-off'
import { englishCity } from '@/utils/i18n/cities'
import { isDay } from './time'

interface Pattern {
  /** What stands around its values, figures included: found one after the other, and never again from further left. */
  pieces: RegExp[]
  /** Of the values between them. */
  names: string[]
  english: string
  /** Which of its values are words of ours. */
  ownWords: string[]
  /** Those around its values: an entry that says more comes first. */
  letters: number
  /** The text begins with it; empty where a value stands first. */
  first: string
}

/** What a closed account is called is the only name of ours. */
export const CLOSED_NAME = '已注销用户'
const HAN = /\p{Script=Han}/u
/** More than a word or two that begin like one. */
const SENTENCE = /^[A-Z][\w']* \S+ \S/
/** Names of places: a sentence that somebody wrote has more in it. */
const PLACE = /^(?:start|end)$/
const MARKS = /[，。！？]/
/** Nothing that we say has more parts, nor more sentences in one another. */
const [MOST_PARTS, DEEPEST] = [20, 4]
const words = new Map<string, string>()
const patterns: Pattern[] = []

function patternOf(chinese: string, english: string): Pattern {
  // Figures belong to what stands around the values.
  const counted = new Set(['n', ...[...english.matchAll(/\{(\w+)[%:]/g)].map(([, name]) => name!)])
  const marked = chinese.replace(/\{(\w+)\}/g, (value, name: string) => (counted.has(name) ? `<${name}>` : value))
  const texts = marked.split(/\{=?\w+\}/)
  const values = [...marked.matchAll(/\{(=?)(\w+)\}/g)]
  const sources = texts.map((text) => text.replace(/[.*+?^$()|[\]\\]/g, '\\$&').replace(/<\w+>/g, '(?$&[\\d.,]+)'))
  return {
    pieces: sources.map((source, index) => new RegExp(`${index ? '' : '^'}${source}${index < values.length ? '' : '$'}`, 'g')),
    names: values.map(([, , name]) => name!),
    english,
    ownWords: values.filter(([, mark]) => mark).map(([, , name]) => name!),
    letters: texts.join('').replace(/<\w+>/g, '').length,
    first: /^[^{]?/.exec(chinese)![0],
  }
}

function valuesIn(text: string, { pieces, names }: Pattern): Record<string, string> | undefined {
  const values: Record<string, string> = {}
  let at = 0
  for (const [index, piece] of pieces.entries()) {
    // A value has a letter at least.
    piece.lastIndex = at + Math.sign(index)
    const found = piece.exec(text)
    if (!found) return undefined
    const name = names[index - 1]
    if (name) values[name] = text.slice(at, found.index)
    if (name && PLACE.test(name) && MARKS.test(values[name]!)) return undefined
    Object.assign(values, found.groups)
    at = found.index + found[0].length
  }
  return values
}

const folder = new URL('english/', import.meta.url)
for (const file of readdirSync(folder)) {
  const { default: table } = (await import(new URL(file, folder).href)) as { default: Record<string, string> }
  for (const [chinese, english] of Object.entries(table)) {
    if (chinese.includes('{')) patterns.push(patternOf(chinese, english))
    else words.set(chinese, english)
  }
}
patterns.sort((one, other) => other.letters - one.letters)
/** By the letter that a text begins with; under none those that may begin with any. */
const likely = new Map(
  [...new Set(['', ...patterns.map(({ first }) => first)])].map((letter) => [
    letter,
    patterns.filter(({ first }) => !first || first === letter),
  ]),
)

const englishDay = (day: string) => (isDay(day) ? new Date(day).toLocaleDateString('en-US', { dateStyle: 'medium', timeZone: 'UTC' }) : day)

const fill = ({ english, ownWords }: Pattern, values: Record<string, string>, depth: number) =>
  english.replace(/\{(\w+)(%)?(?::([^|}]*)\|([^}]*))?\}/g, (_, name: string, isSaved?: string, one?: string, many?: string) => {
    const value = values[name]!.trim()
    if (isSaved) return `${percentOffOf(value)}%`
    if (name === 'city') return englishCity(value)
    if (name === 'day') return englishDay(value)
    if (value === CLOSED_NAME) return 'a closed account'
    return many === undefined ? (ownWords.includes(name) ? turned(value, depth + 1) : value) : Number(value) === 1 ? one! : many
  })

function turned(text: string, depth: number): string {
  if (depth > DEEPEST || !HAN.test(text)) return text
  const word = words.get(text)
  if (word !== undefined) return word
  for (const pattern of likely.get(text[0]!) ?? likely.get('')!) {
    const values = valuesIn(text, pattern)
    // "{=reason}。" fits whatever anybody wrote: it counts only where the reason is one of ours.
    if (values && (pattern.letters > 1 || pattern.ownWords.every((name) => turned(values[name]!, depth + 1) !== values[name])))
      return fill(pattern, values, depth)
  }
  // Some sentences are put together from several.
  const parts = text.split('，')
  if (parts.length === 1 || parts.length > MOST_PARTS) return text
  let sentence = ''
  for (const [index, part] of parts.entries()) {
    const turnedPart = turned(part, depth + 1)
    if (turnedPart === part && HAN.test(part)) return text
    sentence += (index ? (SENTENCE.test(turnedPart) ? '. ' : ', ') : '') + turnedPart
  }
  return sentence
}

/** The text itself when it is none of ours: a name, or what a member wrote. */
export const inEnglish = (text: string): string => turned(text, 0)
