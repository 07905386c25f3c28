/** What the server asks, and the brand's product that a link can carry, as the page reads them. */
import type { QuizQuestion } from '@/api/modules/game'
import { countIn, filledIn, numberIn, presentIn, recordOf, rowsOf, textIn, type PlainRecord } from '@/utils/fields'
import { computeLevelPrice } from '@/subjects/eggs/level-price'

export const QUIZ = { questions: 10, seconds: 15, points: 100, perSecond: 2, fullMarks: 5 }
export const CATEGORIES = ['brand', 'life', 'product'] as const
export type Category = (typeof CATEGORIES)[number]

export interface Question {
  id: number
  type: string
  question: string
  options: string[]
  /** The place of the right one. */
  correct: number
  explanation: string
}

/** Those that can be asked: with a text, two answers at least, and one of them right. */
export const readQuestions = (list: QuizQuestion[]): Question[] =>
  rowsOf<unknown>(list as unknown)
    .map((row) => row as PlainRecord)
    .map((row) => ({
      id: numberIn(row, 'id'),
      type: textIn(row, 'type') || 'single',
      question: textIn(row, 'question'),
      options: Array.isArray(row.options) ? row.options.map(String) : [],
      correct: Number(presentIn(row, 'correct_index', 'correct') ?? -1),
      explanation: textIn(row, 'explanation'),
    }))
    .filter(({ question, options, correct }) => question && options.length > 1 && correct >= 0)

export interface QuizProduct {
  id: number
  name: string
  image: string
  eggs: number
  cash: number
}

/** What this member pays, where the server has said it. Else eggs, or without any the price in money. */
function priceOf(record: PlainRecord): Pick<QuizProduct, 'eggs' | 'cash'> {
  if (presentIn(record, 'price_points_payable', 'price_cash_payable', 'level_points', 'level_cash') !== undefined) {
    const { points: eggs, cash } = computeLevelPrice(record)
    return { eggs, cash }
  }
  const eggs = countIn(record, 'integral_price', 'points')
  return { eggs, cash: eggs ? 0 : countIn(record, 'price', 'cash_price') }
}

export function readProduct(answer: unknown): QuizProduct | undefined {
  const record = recordOf((filledIn(answer as PlainRecord, 'data') ?? answer) as PlainRecord)
  const [first] = Array.isArray(record.images) ? record.images : []
  return record.id
    ? {
        id: Number(record.id),
        name: textIn(record, 'title', 'name'),
        image: textIn(record, 'main_image', 'image') || String(first ?? ''),
        ...priceOf(record),
      }
    : undefined
}
