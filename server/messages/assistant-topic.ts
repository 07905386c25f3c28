/** What a family lets the assistant answer: each topic with the words that name it for sure, and the page where it is done. */
import type { TextPair } from '@/utils/i18n'
import type { Database } from '../database'

export interface Asker {
  db: Database
  memberId: number
}

export interface Topic {
  /** The commonest stand first among those that may be meant. */
  place: number
  /** The question, as it is offered. */
  asked: TextPair
  /** Says for sure that this is meant. */
  named?: RegExp
  /** These words turn it into another question. */
  unless?: RegExp
  /** Says only that it may be meant. */
  about?: RegExp
  /** Or what is true of the member at this moment. Rules are read from where they are kept. */
  answer: TextPair | ((asker: Asker) => TextPair)
  page?: { url: string; name: TextPair }
}

export const page = (url: string, chinese: string, english: string) => ({ url: `/pages/${url}`, name: [chinese, english] as TextPair })

export const PEOPLE = page('user/customer-service/index', '联系人工客服', 'Write to our people')
