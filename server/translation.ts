/**
 * The server's own words for members who read English. Handlers write Chinese; where an answer leaves, the words in it
 * are looked up in the tables of the folder `english`, one for each subject. An entry with values names them: {name}
 * stays as it is, {city} gets its English name, {=status} is a word of ours and turned too, {count:day|days} chooses by the number, {n%} is what is saved
 * where {n} tenths are paid. {n} is always a figure,
 * or else a title that ends in "10 公里" would be taken for a distance.
 */
import { readdirSync } from 'node:fs'
import { percentOffOf } from '@/subjects/sales/percent-off'
import { englishCity } from '@/utils/i18n/cities'

interface Pattern {
  form: RegExp
  english: string
  /** Which of its values are words of ours. */
  own: string[]
  /** Those around its values: an entry that says more comes first. */
  letters: number
}

/** What a closed account is called is the only name of ours. */
export const CLOSED_NAME = '已注销用户'
const HAN = /\p{Script=Han}/u
/** More than a word or two that begin like one. */
const SENTENCE = /^[A-Z][\w']* \S+ \S/
/** Figures, and names of places: a sentence that somebody wrote has more in it. */
const VALUES: Record<string, string> = { n: '[\\d.,]+', start: '[^，。！？]+?', end: '[^，。！？]+?' }
const words = new Map<string, string>()
const patterns: Pattern[] = []

function patternOf(chinese: string, english: string): Pattern {
  const [texts, names] = [chinese.split(/\{=?\w+\}/), [...chinese.matchAll(/\{(=?)(\w+)\}/g)]]
  const form = texts
    .map(
      (text, index) =>
        text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&') + (names[index] ? `(?<${names[index][2]}>${VALUES[names[index][2]!] ?? '.+?'})` : ''),
    )
    .join('')
  return {
    form: new RegExp(`^${form}$`, 's'),
    english,
    own: names.filter(([, mark]) => mark).map(([, , name]) => name!),
    letters: texts.join('').length,
  }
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

const fill = ({ english, own }: Pattern, values: Record<string, string>) =>
  english.replace(/\{(\w+)(%)?(?::([^|}]*)\|([^}]*))?\}/g, (_, name: string, isSaved?: string, one?: string, many?: string) => {
    const value = values[name]!.trim()
    if (isSaved) return `${percentOffOf(value)}%`
    if (name === 'city') return englishCity(value)
    if (value === CLOSED_NAME) return 'a closed account'
    return many === undefined ? (own.includes(name) ? inEnglish(value) : value) : Number(value) === 1 ? one! : many
  })

/** The text itself when it is none of ours: a name, or what a member wrote. */
export function inEnglish(text: string): string {
  if (!HAN.test(text)) return text
  const word = words.get(text)
  if (word !== undefined) return word
  for (const pattern of patterns) {
    const values = pattern.form.exec(text)?.groups
    // "{=reason}。" fits whatever anybody wrote: it counts only where the reason is one of ours.
    if (values && (pattern.letters > 1 || pattern.own.every((name) => inEnglish(values[name]!) !== values[name])))
      return fill(pattern, values)
  }
  // Some sentences are put together from several.
  const parts = text.split('，')
  const turned = parts.map((part) => (parts.length > 1 ? inEnglish(part) : part))
  if (turned.some((part, index) => part === parts[index] && HAN.test(part))) return text
  return turned.reduce((before, part) => before + (SENTENCE.test(part) ? '. ' : ', ') + part)
}
