/** Finding things by a word: as it is written here, or as readers of English see it. All searches for our own texts ask here. */
import type { Database } from '../family'
import { finderOf } from '@/utils/chinese'
import { englishCity } from '@/utils/i18n/cities'
import { inEnglish } from '../translation'

/** Also beside the Chinese name of a shop. What has none of them reads the same in both languages. */
const ENGLISH_SIGNS = /[a-z\d]/i

/** Each search reads all that there is, and most of it stays the same. */
const MOST_KEPT = 5000
const englishTexts = new Map<string, string>()
function englishOf(text: string): string {
  const english = englishTexts.get(text)
  if (english !== undefined) return english
  if (englishTexts.size >= MOST_KEPT) englishTexts.clear()
  englishTexts.set(text, englishCity(inEnglish(text)))
  return englishTexts.get(text)!
}

export function hasWord(word: string, ...texts: string[]): boolean {
  const holds = finderOf(word)
  return texts.some((text) => holds(text) || (ENGLISH_SIGNS.test(word) && holds(englishOf(text))))
}

/** The ids of the rows in which it stands, as a list for `json_each`. Tables and columns are named by our own code. */
export const idsWith = (db: Database, word: string, table: string, columns: string[]): string =>
  JSON.stringify(
    db
      .all<{ id: number } & Record<string, string>>(`SELECT id, ${columns.join()} FROM ${table}`)
      .filter((row) => hasWord(word, ...columns.map((column) => row[column]!)))
      .map(({ id }) => id),
  )

/** In SQL, for what people wrote themselves: whether it holds `:keyword`, as `finderOf` tells it. */
export const holds = (text: string): string =>
  `IIF(:keyword GLOB '*[一-鿿]*', instr(lower(replace(${text}, ' ', '')), lower(replace(:keyword, ' ', ''))), instr(lower(${text}), lower(:keyword))) > 0`

/** In SQL, for ids among those of a list `:found`. */
export const FOUND = 'IN (SELECT value FROM json_each(:found))'
