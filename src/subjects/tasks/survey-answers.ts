/** What counts as an answer to a question of a survey, and what a tap on an option makes of it. */
import type { SurveyQuestion } from '@/api/modules/task'
import { isNo } from '@/utils/fields'

/** Places in the list of options, or what was typed. */
export type SurveyAnswer = number | number[] | string

export const emptyAnswer = ({ type }: SurveyQuestion): SurveyAnswer => (type === 'multiple' ? [] : '')

/** Under which answers wait for whoever comes back; once the questions are other ones, nobody finds them. */
export const answersName = (id: string | number, questions: SurveyQuestion[]) => `survey_${id}_${JSON.stringify(questions).length}`

/** A form that does not say so asks for each answer. */
export const isOptional = ({ required }: SurveyQuestion) => isNo(required)

/** Blanks count: whoever typed them has said so much. */
export function isAnswered(question: SurveyQuestion, answer: SurveyAnswer | undefined): boolean {
  if (isOptional(question)) return true
  return question.type === 'multiple' ? Array.isArray(answer) && answer.length > 0 : answer !== undefined && answer !== ''
}

export const isOptionChosen = (answer: SurveyAnswer | undefined, option: number) =>
  Array.isArray(answer) ? answer.includes(option) : answer === option

export function withOption(question: SurveyQuestion, answer: SurveyAnswer | undefined, option: number): SurveyAnswer {
  if (Array.isArray(answer))
    return answer.includes(option) ? answer.filter((other) => other !== option) : [...answer, option].sort((a, b) => a - b)
  // A question that may stay open can be left open again.
  return answer === option && isOptional(question) ? '' : option
}
