/*
 * Drives the quiz through the server's own routes and checks what a batch asks and what the bonus
 * round pays. Both tests share one server. A play is a quiz round followed by a bonus round,
 * because the bonus is judged by the stored answer of a quiz settled before it.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import type { QuizQuestion } from '@/api/modules/game'
import { TEA_HOUSE_ADMIN } from '../samples/members'
import { openServer, type TestServer } from '../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

type Member = ReturnType<TestServer['logIn']>
const ask = async (query = ''): Promise<QuizQuestion[]> => (await server.visitor.get(`/game/quiz/questions?limit=10${query}`)).list

async function play(member: Member, wrong = 0) {
  // The first answers, as many as wrong says, move one option on: index 3 becomes 0, which is
  // still an option but a false one.
  const answers = (await ask()).map(({ id, correct_index }, i) => ({
    question_id: id,
    answer_index: i < wrong ? (correct_index + 1) % 4 : correct_index,
  }))
  const { session_id } = await member.post('/game/play/start', { game_type: 'quiz' })
  server.pass(60_000)
  await member.post('/game/play/finish', { session_id, score: 1100, answers })
  const bonus = await member.post('/game/play/start', { game_type: 'quiz_full_bonus' })
  return (await member.post('/game/play/finish', { session_id: bonus.session_id, score: 500 })).reward_points
}

it('asks ten questions of a category, the same for the same batch, and those of the brand in any case', async () => {
  const [one, again, other] = [await ask('&quiz_batch=7'), await ask('&quiz_batch=7'), await ask('&quiz_batch=8')]
  expect(one).toEqual(again)
  expect(one).not.toEqual(other)
  expect(new Set(one.map(({ id }) => id)).size).toBe(10)
  const about = (await ask('&quiz_batch=8&brand_id=4')).filter((question) => JSON.stringify(question).includes('小河粗陶'))
  expect(about.length).toBeGreaterThanOrEqual(3)
  expect(await ask('&category=life')).toHaveLength(10)
})

it('pays the bonus only for ten answers that it finds right itself, once a day', async () => {
  const member = server.logIn(TEA_HOUSE_ADMIN)
  // One false answer leaves nine right and pays nothing. The third play finds the bonus already
  // paid today.
  expect([await play(member, 1), await play(member), await play(member)]).toEqual([0, 5, 0])
  expect(server.db.has("SELECT 1 FROM ledger WHERE member_id = 5 AND title = '答题全对奖励' AND amount = 5")).toBe(true)
  // Quiz and bonus are both looked up from the start of the day, so a day later both count anew.
  server.pass(86_400_000)
  expect(await play(member)).toBe(5)
})
