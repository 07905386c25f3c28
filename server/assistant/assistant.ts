/**
 * Answers what members ask about Pembrik by simple rules: what a topic's own words name, what the help page asks, and what is
 * true of them at this moment. It never guesses: where it is not sure, it offers the questions that may be meant.
 */
import type { AiWays } from '@/api/modules/ai-tools'
import { HELP } from '@/subjects/messages/help'
import { allFamilies } from '../family'
import { PEOPLE, type Asker, type Topic } from '../messages/assistant-topic'
import { partsOf } from '../shared/question-parts'

export const allTopics = (): Topic[] =>
  allFamilies()
    .flatMap(({ topics = [] }) => topics)
    .sort((one, other) => one.place - other.place)

const SAME: [RegExp, string][] = [
  [/如何|怎样|咋/g, '怎么'],
  [/参与/g, '参加'],
  [/积分/g, '金蛋'],
  [/’/g, "'"],
  [/[\s?？!！。.~～]+$/g, ''],
]
const usual = (question: string) => SAME.reduce((words, [other, one]) => words.replace(other, one), question.trim().toLowerCase())

/** Asked about things that are known, but not answered by what is known of them. */
const UNTOLD = /运费|邮费|快递费|谁出|发票|开票|invoice|shipping (?:cost|fee)|postage|who pays/

const isNamed = ({ named, unless }: Topic, question: string) => !!named?.test(question) && !unless?.test(question)

type Question = Omit<Topic, 'place'>

/** What the help page asks, too, where no topic answers it already. */
function alsoAnswered(topics: Topic[]): Question[] {
  const isAnswered = ({ asked: questionWords }: Question) =>
    topics.some((topic) => questionWords.some((question) => isNamed(topic, usual(question))))
  return HELP.flatMap(({ questions }) => questions.map(({ q, a }): Question => ({ asked: q, answer: a }))).filter(
    (question) => !isAnswered(question),
  )
}

let knownTopics: { topics: Topic[]; questions: Question[] } | undefined
/** Put together at the first question, when all families are there. */
function whatIsKnown() {
  if (knownTopics) return knownTopics
  const topics = allTopics()
  knownTopics = { topics, questions: [...topics, ...alsoAnswered(topics)] }
  return knownTopics
}

/** The share of their parts that two questions have in common. */
function likeness(one: Set<string>, other: Set<string>): number {
  const shared = [...one].filter((part) => other.has(part)).length
  return shared / (one.size + other.size - shared || 1)
}

/** Nearly the same words. */
const SAME_QUESTION = 0.6
const MOST_OFFERED = 3

/** The one topic that is meant, or those that may be. */
function understood(question: string): { topic?: Question; near: Question[] } {
  const { topics, questions } = whatIsKnown()
  const text = usual(question)
  const same = questions.find(({ asked: questionWords }) => questionWords.some((words) => usual(words) === text))
  if (same) return { topic: same, near: [] }
  const namedTopics = topics.filter((topic) => isNamed(topic, text))
  if (namedTopics.length === 1 && !UNTOLD.test(text)) return { topic: namedTopics[0], near: [] }
  if (!namedTopics.length) {
    const parts = partsOf(text)
    const likest = questions
      .map((topic) => ({ topic, like: Math.max(...topic.asked.map((words) => likeness(parts, partsOf(usual(words))))) }))
      .sort((one, other) => other.like - one.like)
      .find(({ like }) => like >= SAME_QUESTION)
    if (likest) return { topic: likest.topic, near: [] }
  }
  const near = new Set([...namedTopics, ...topics.filter(({ about }) => about?.test(text))])
  return { near: [...near].slice(0, MOST_OFFERED) }
}

/** Empty for what it does not know. */
export function replyTo(question: string, asker: Asker, language: 0 | 1): string {
  const { answer } = understood(question).topic ?? {}
  return answer ? (typeof answer === 'function' ? answer(asker) : answer)[language] : ''
}

/** Where an answer leads: to the page where it is done; without one, to what may be meant and to our people. */
export function waysFrom(question: string, language: 0 | 1): AiWays {
  const { topic, near } = understood(question)
  const page = topic ? topic.page : PEOPLE
  return {
    ...(page && { page: { url: page.url, name: page.name[language] } }),
    ...(near.length && { choices: near.map(({ asked: questionWords }) => questionWords[language]) }),
  }
}
