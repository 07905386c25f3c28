/** Short questionnaires of brands. Each member answers once; that is what proves the task behind it. */
import { REFUSED } from '@/api/codes'
import { TASK_REFUSED } from '@/api/codes/task'
import type { taskApi } from '@/api/modules/task'
import { recordAction } from '../../members/actions'
import { hadBefore } from '../../members/former-logins'
import { bookReward } from '../../eggs/reward-news'
import { answerOnce } from '../../eggs/requests'
import { answers, defineFamily, listPage, refuse, type Database, type RowOf } from '../../family'

/**
 * A survey's questions sit as one JSON text in its row, so this is the shape of the parsed text
 * and of what the detail route sends out. The type settles what an answer looks like: one place
 * for radio, an array of places for multiple, a string for text.
 */
interface Question {
  id: number
  type: 'radio' | 'multiple' | 'text'
  required: boolean
  title: string
  /** The same as the title, under the name that a form gives it. */
  text: string
  /**
   * Empty for text questions. Answers store places in this list, so changing its order changes
   * what answers already given mean.
   */
  options: string[]
  placeholder?: string
}
interface Survey extends RowOf<typeof TABLES, 'survey'> {
  /** Gold eggs for answering it; 0 where a task pays. */
  reward: number
}

/**
 * Measured by string length. A longer answer is refused, not cut.
 */
const LONGEST_ANSWER = 500

/**
 * Writes the title under both names, so they can't differ. A placeholder is no parameter: a
 * question that has one spreads this result and adds it, as survey 2 does.
 */
const question = (id: number, type: Question['type'], title: string, options: string[] = [], required = true): Question => ({
  id,
  type,
  required,
  title,
  text: title,
  options,
})
/**
 * Rows as the table takes them, hence the stringified questions. Question ids start at 1 in each
 * survey, and answers are matched by position, not by these ids.
 */
const SURVEYS = [
  {
    id: 1,
    title: '下一部老电影你来选',
    description: '拾光影院每周放一部老电影，想听听你的主意。',
    reward: 0,
    questions: JSON.stringify([
      question(1, 'radio', '你想看哪一类老电影？', ['喜剧', '爱情', '武侠', '动画']),
      question(2, 'multiple', '哪些晚上有空？', ['周四', '周五', '周六', '周日']),
      question(3, 'text', '有没有特别想看的一部？', [], false),
    ]),
  },
  {
    id: 2,
    title: '下次活动，你说了算',
    description: '三个小问题，帮我们想想周末一起做什么。',
    reward: 20,
    questions: JSON.stringify([
      question(1, 'radio', '周末你更想去哪里？', ['湖边和公园', '老街小店', '展览和电影', '就在家附近']),
      question(2, 'multiple', '什么样的活动你会来？', ['一起吃点什么', '动手做点什么', '边走边聊', '听人讲故事']),
      { ...question(3, 'text', '还想参加什么活动？', [], false), placeholder: '比如一起包汤圆' },
    ]),
  },
]

/**
 * An unknown id ends in the refusal, so callers go on with a real row.
 */
const surveyById = (db: Database, id: number) =>
  db.one<Survey>('SELECT * FROM survey WHERE id = :id', { id }) ?? refuse(REFUSED.notThere, '问卷不存在')
/** Eggs are had once, also by whoever closed an account and came back. Where a task pays, that knows its people itself. */
const isAnswered = (db: Database, { id, reward }: Pick<Survey, 'id' | 'reward'>, memberId: number | undefined): boolean =>
  !!memberId &&
  (db.has('SELECT 1 FROM survey_answer WHERE survey_id = :id AND member_id = :memberId', { id, memberId }) ||
    (reward > 0 && hadBefore(db, memberId, 'survey', id)))

/** Choices are places in the list of options. */
function isAnswer({ type, required, options }: Question, answer: unknown): boolean {
  // With four options, 0 to 3 pass, while 4, 1.5 and the string "1" do not.
  const isOption = (choice: unknown) => Number.isInteger(choice) && Number(choice) >= 0 && Number(choice) < options.length
  // Comes before the check for blanks, so even an optional multiple question needs an array, if an
  // empty one. The set catches repeats: [1, 1] has length 2 but size 1.
  if (type === 'multiple')
    return Array.isArray(answer) && answer.every(isOption) && new Set(answer).size === answer.length && (!required || answer.length > 0)
  // Strict comparison matters here: 0 is the first option of a radio question and must not pass
  // for a blank. Spaces alone aren't blank either, and go on as text.
  if (answer === '' || answer === undefined || answer === null) return !required
  return type === 'radio' ? isOption(answer) : typeof answer === 'string' && answer.length <= LONGEST_ANSWER
}

/**
 * UNIQUE keeps a second answer by the same member out even if the check in the submit route were
 * passed.
 */
const TABLES = `
  CREATE TABLE survey (id INTEGER PRIMARY KEY, title TEXT NOT NULL, description TEXT NOT NULL, reward INTEGER NOT NULL DEFAULT 0, questions TEXT NOT NULL);
  CREATE TABLE survey_answer (id INTEGER PRIMARY KEY, survey_id INTEGER NOT NULL, member_id INTEGER NOT NULL, answers TEXT NOT NULL, created_at INTEGER NOT NULL, UNIQUE (survey_id, member_id));
`

export default defineFamily({
  tables: TABLES,
  personal: { survey_answer: 'delete' },
  once: { survey: 'SELECT survey_id AS id FROM survey_answer WHERE member_id = :memberId' },
  firstData: () => ({ survey: SURVEYS }),
  spoken: {
    '/surveys': 'title description',
    '/survey/': 'title description questions.title questions.text questions.options questions.placeholder',
  },
  routes: {
    // What the member has not answered yet comes first, and among that what brings eggs.
    'GET /surveys': answers<typeof taskApi.getSurveys>(({ db, input, visitorId }) =>
      listPage(
        db,
        `SELECT id, title, description, reward, EXISTS (SELECT 1 FROM survey_answer a WHERE a.survey_id = s.id AND a.member_id = :me) AS answered
        FROM survey s ORDER BY answered, reward DESC, id`,
        { me: visitorId ?? 0 },
        input.page(),
        ({ answered, ...survey }: Omit<Survey, 'questions'> & { answered: number }) => ({
          ...survey,
          is_submitted: !!answered || isAnswered(db, survey, visitorId),
        }),
      ),
    ),
    'GET /survey/:id': answers<typeof taskApi.getSurveyDetail>(({ db, input, visitorId }) => {
      // The questions are taken out to be parsed. What remains still has the id and reward that
      // isAnswered needs.
      const { questions, ...survey } = surveyById(db, input.id())
      return { ...survey, questions: JSON.parse(questions), is_submitted: isAnswered(db, survey, visitorId) }
    }),
    'POST /survey/:id/submit': answers<typeof taskApi.submitSurvey>((call) =>
      answerOnce(call, () => {
        const { db, input, memberId, now } = call
        const { id, title, reward, questions } = surveyById(db, input.id())
        const answers = input.list('answers')
        // Asked before the answers are looked at, so a repeat is told that it's a repeat, whether
        // or not its answers are good.
        if (isAnswered(db, { id, reward }, memberId)) refuse(TASK_REFUSED.joined, '这份问卷你已经答过了')
        const questionList = JSON.parse(questions) as Question[]
        // Answers match questions by position, so an optional one left open still needs its entry:
        // survey 1 takes [0, [0, 1], '']. The lengths are compared because every() would not
        // notice surplus answers.
        if (answers.length !== questionList.length || !questionList.every((question, i) => isAnswer(question, answers[i])))
          refuse(REFUSED.badRequest, '还有问题没有答好')
        // From here on isAnswered finds this row.
        db.insert('survey_answer', { survey_id: id, member_id: memberId, answers: JSON.stringify(answers), created_at: now })
        // Recorded with or without a reward.
        recordAction(db, memberId, 'survey', String(id), now)
        // A reward of 0 books nothing. The source names survey and member, such as survey:2:7, so
        // it differs for each pair.
        if (reward) bookReward(db, { memberId, amount: reward, kind: 'activity', title, source: `survey:${id}:${memberId}` }, now)
        return { message: '已提交，谢谢你', reward }
      }),
    ),
  },
})
