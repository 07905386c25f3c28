/** The quiz: which questions a batch asks, and what ten right answers bring. The server itself looks whether they were right. */
import type { QuizQuestion } from '@/api/modules/game'
import { hashText, seededRandom, shuffleList } from '@/game-kit/rules/random'
import type { Database, Input } from '../family'
import { QUIZ, type QuizItem } from '../samples/quiz'
import { startOfDay } from '../time'
import { defineRound } from './special-rounds'

const QUESTIONS = 10
const FULL_MARKS = 5

/** The answers of a question always stand in the same order. */
function questionOf({ id, question, options, explanation }: QuizItem): QuizQuestion {
  const shown = shuffleList(options, seededRandom(id, 1))
  return { id, type: 'single', question, options: shown, correct_index: shown.indexOf(options[0]!), explanation }
}

/** Friends who open the same batch are asked the same. What is about the brand whose link it was comes among the first. */
export function questionsOf(category: string, batch: string, brand: string, limit: number): QuizQuestion[] {
  const all = shuffleList(
    QUIZ.filter((item) => item.category === category),
    seededRandom(hashText(batch), 1),
  )
  const isAboutIt = (item: QuizItem) => !!brand && JSON.stringify(item).includes(brand)
  const chosen = [...all.filter(isAboutIt), ...all.filter((item) => !isAboutIt(item))].slice(0, limit)
  return shuffleList(chosen, seededRandom(hashText(`${batch}:order`), 1)).map(questionOf)
}

function isAllRight(input: Input): boolean {
  const answers = input.list('answers', []) as { question_id?: unknown; answer_index?: unknown }[]
  const right = QUIZ.map(questionOf).filter(({ id, correct_index }) =>
    answers.some((answer) => Number(answer?.question_id) === id && answer.answer_index === correct_index),
  )
  return answers.length === QUESTIONS && right.length === QUESTIONS
}

/** What is known of it by the end of a round, for the bonus that is asked for next. */
defineRound('quiz', { settled: ({ input }) => ({ all_correct: isAllRight(input) }) })

const deservesBonus = (db: Database, memberId: number, now: number) =>
  db.has(
    `SELECT 1 FROM game_round WHERE member_id = :memberId AND game = 'quiz' AND finished_at >= :today AND mark = '' AND json_extract(answer, '$.all_correct')`,
    { memberId, today: startOfDay(now) },
  ) &&
  !db.has("SELECT 1 FROM game_round WHERE member_id = :memberId AND game = 'quiz_full_bonus' AND finished_at >= :today AND reward > 0", {
    memberId,
    today: startOfDay(now),
  })

defineRound('quiz_full_bonus', {
  settled: ({ db, memberId, now }) => ({ eggs: deservesBonus(db, memberId, now) ? FULL_MARKS : 0 }),
})
