import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { restWhileReading } from '@/components/game/while-reading'
import { useQuiz } from './useQuiz'
import './texts'

serveRounds()
const question = (id: number, more = {}) => ({ id, question: `${id}?`, options: ['a', 'b', 'c'], correct_index: id % 3, ...more })
const list = Array.from({ length: 12 }, (_, i) => question(i + 1))
const FINISH = 'POST /game/play/finish'
const started = () => platform.requests.filter(({ path }) => path === '/game/play/start').map(({ data }) => data as { game_type: string })

async function openQuiz(answers = {}) {
  platform.api({
    'GET /game/quiz/questions': { list },
    'GET /game/game-ranking': { list: [], my_rank: 3 },
    'GET /user/profile': {},
    ...answers,
  })
  const { page, model: quiz } = await openModel(useQuiz)
  await quiz.play()
  return { page, quiz }
}
const open = async (answers = {}) => (await openQuiz(answers)).quiz
function answerAll(quiz: ReturnType<typeof useQuiz>) {
  for (const { correct } of quiz.questions.value) {
    quiz.pick(correct)
    quiz.goOn()
  }
}

it('asks for the bonus after ten right answers, once their settlement has arrived', async () => {
  let isLost = true
  const quiz = await open({
    [FINISH]: ({ data }: { data: { action?: string } }) =>
      data.action ? { reward_points: 5 } : isLost ? fail(500, '', 500) : { reward_points: 15, ranking: 8 },
  })
  expect(quiz.questions.value).toHaveLength(10)
  answerAll(quiz)
  await vi.advanceTimersByTimeAsync(0)
  expect(settled()).toMatchObject([{ score: 1300, correct_count: 10, max_combo: 10, full_correct_bonus: 5, event_count: 10 }])
  expect(started()).toHaveLength(1)

  isLost = false
  await quiz.sendAgain()
  await vi.advanceTimersByTimeAsync(0)
  expect(started()[1]).toMatchObject({ game_type: 'quiz_full_bonus', action: 'full_correct_bonus' })
  expect([quiz.reward.value.reward, quiz.bonus.value, quiz.rank.value]).toEqual([20, 5, 3])
})

it('asks for it also where the settlement says nothing', async () => {
  const quiz = await open({ [FINISH]: ({ data }: { data: { action?: string } }) => (data.action ? { reward_points: 5 } : null) })
  answerAll(quiz)
  await vi.advanceTimersByTimeAsync(0)
  expect([quiz.bonus.value, quiz.rank.value]).toEqual([5, 3])
})

it('asks for it also when the page was left before the settlement came', async () => {
  const { page, quiz } = await openQuiz()
  answerAll(quiz)
  page.unmount()
  await vi.advanceTimersByTimeAsync(0)
  expect(started()[1]).toMatchObject({ game_type: 'quiz_full_bonus' })
})

it.each([
  ['at once', 0],
  ['after a minute, and is no longer asked', 60_000],
])('settles ten answers also for whoever goes without looking at the result: %s', async (_, playedFor) => {
  const { page, quiz } = await openQuiz()
  for (const { correct } of quiz.questions.value) {
    quiz.goOn()
    quiz.pick(correct)
  }
  await vi.advanceTimersByTimeAsync(playedFor)
  expect([settled(), quiz.phase.value]).toEqual([[], 'playing'])
  expect(await quiz.mayLeave()).toBe(!playedFor)
  page.unmount()
  await vi.advanceTimersByTimeAsync(0)
  expect(settled()[0]).toMatchObject({ result: 'win', score: 1300, correct_count: 10 })
})

it('leaves a quiz open that was not answered to its end', async () => {
  const { page, quiz } = await openQuiz()
  quiz.pick(quiz.question.value!.correct)
  page.unmount()
  await vi.advanceTimersByTimeAsync(0)
  expect(settled()).toEqual([])
})

it('closes a question whose time has run out, and pays for the seconds that were left', async () => {
  const quiz = await open()
  const { correct } = quiz.question.value!
  await vi.advanceTimersByTimeAsync(5000)
  quiz.pick(correct)
  quiz.pick(correct)
  expect(quiz.live.value).toMatchObject({ score: 120, combo: 1 })
  await vi.advanceTimersByTimeAsync(60_000)
  quiz.goOn()
  await vi.advanceTimersByTimeAsync(15_000)
  expect(quiz.answer.value).toEqual({ question_id: 2, answer_index: -1, timed_out: true })
  expect(quiz.live.value).toMatchObject({ score: 120, combo: 0, maxCombo: 1 })
})

it('opens no round with fewer than ten questions that can be asked', async () => {
  const broken = [{ options: ['a'] }, { question: ' ' }, { correct_index: undefined }].map((more, i) => question(20 + i, more))
  const quiz = await open({ 'GET /game/quiz/questions': { list: [...list.slice(0, 9), ...broken] } })
  expect(quiz.error.value).toContain('9')
  expect([started(), quiz.isBefore.value]).toEqual([[], true])
  await quiz.play()
  // The batch that a friend's link named is asked for again.
  const batches = platform.requests
    .filter(({ path }) => path === '/game/quiz/questions')
    .map(({ data }) => (data as { quiz_batch: string }).quiz_batch)
  expect(batches).toEqual([batches[0], batches[0]])
})

it('waits with the first question for whoever has opened the rules meanwhile', async () => {
  platform.api({ 'GET /game/quiz/questions': { list } })
  const isReading = ref(true)
  const { model: quiz } = await openModel(() => {
    const game = useQuiz()
    restWhileReading(game, isReading)
    return game
  })
  await quiz.play()
  await vi.advanceTimersByTimeAsync(60_000)
  expect([quiz.answer.value, quiz.clock.secondsLeft.value]).toEqual([undefined, 15])
  isReading.value = false
  await vi.advanceTimersByTimeAsync(5000)
  expect(quiz.clock.secondsLeft.value).toBe(10)
})
