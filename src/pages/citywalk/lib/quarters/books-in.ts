/** The route books of a list answer, each with the key that opens it. */
import { extractList } from '@/api/helpers'
import type { CitywalkGuide } from '@/api/modules/citywalk'
import { rowsOf, textIn } from '@/utils/fields'

export const booksIn = (answer: unknown): CitywalkGuide[] =>
  rowsOf(extractList<CitywalkGuide>(answer)).map((book) => ({ ...book, guide_key: textIn(book, 'guide_key', 'key', 'id') }))
