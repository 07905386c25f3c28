import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { dealRanks } from '@/game-kit/rules/practice/deals'
import { DOUDIZHU, GUANDAN } from '@/game-kit/rules/practice/games'
import { dealRound, playsIn } from '@/game-kit/rules/practice/round'
import { usePractice, type PracticeGame } from './usePractice'

const level = { id: 'easy', hands: dealRanks('5 9 9; 3 8 8; 4 10'), seconds: 100, hints: 1, base: 50, perSecond: 0.5, perHint: 10 } as const
const GAME: PracticeGame = {
  code: 'doudizhu',
  rules: DOUDIZHU,
  levels: [level],
  lost: 180,
  points: (round) => 14 * playsIn(round) - 12 * round.hands[0]!.length,
  sides: ['landlord', 'farmers'],
}
const open = async (game = GAME) => {
  const { model, page } = await openModel(() => usePractice(game))
  await model.play()
  const choose = (...ranks: number[]) => {
    model.chosen.value = model.table.value.hands[0]!.filter(({ rank }) => ranks.includes(rank)).map(({ id }) => id)
  }
  const noticeKey = () => model.notice.value?.key.split('.')[1]
  return { game: model, page, choose, noticeKey }
}

serveRounds()

it('says why a move is refused, waits for the others, and settles a win once', async () => {
  const { game, choose, noticeKey } = await open()
  game.pass()
  expect(noticeKey()).toBe('mustLead')
  choose(5, 9)
  game.layChosen()
  expect(noticeKey()).toBe('tellNoPlay')
  choose(9)
  game.layChosen()
  game.layChosen()
  expect(noticeKey()).toBe('notYourTurn')
  await vi.advanceTimersByTimeAsync(1300)
  game.showHint()
  game.layChosen()
  await flushPromises()
  // 50, half a point for each of 99 seconds, two plays and a hint.
  expect(game.result.value).toEqual({ score: 117, won: true })
  expect(settled()).toMatchObject([{ result: 'landlord', score: 117, event_count: 2, scenario_id: 'practice_easy' }])
  expect(settled()).toMatchObject([
    {
      plays: [
        { action: 'play', seat: 0, type: 'pair', card_ids: { length: 2 } },
        { action: 'pass', seat: 1, type: '', card_ids: [] },
        { action: 'pass', seat: 2 },
        { action: 'play', seat: 0 },
      ],
    },
  ])
})

it('counts a hint only if it found something, and once as long as its cards stay chosen', async () => {
  const { game, choose, noticeKey } = await open({ ...GAME, levels: [{ ...level, hints: 2 }] })
  game.table.value = { ...dealRound(dealRanks('5 9; 3 3; 14')), top: { seat: 1, play: { type: 'single', cards: [], key: 14 } } }
  game.showHint()
  expect([noticeKey(), game.hintsLeft.value]).toEqual(['noIdea', 2])
  game.table.value = dealRound(level.hands)
  game.showHint()
  game.showHint()
  expect([noticeKey(), game.hintsLeft.value]).toEqual(['hinted', 1])
  choose()
  game.showHint()
  game.showHint()
  expect([noticeKey(), game.hintsLeft.value]).toEqual(['noHints', 0])
})

it('ends a round that is left, begun again or out of time without a win', async () => {
  const { game, page, choose } = await open()
  choose(5)
  game.layChosen()
  await game.play()
  await vi.advanceTimersByTimeAsync(100_000)
  expect(game.result.value).toEqual({ score: 144, won: false })
  await game.play()
  page.unmount()
  await flushPromises()
  expect(settled()).toMatchObject([
    { result: 'restart', score: 0, event_count: 1 },
    { result: 'timeout', score: 144 },
    { result: 'exit', score: 144 },
  ])
})

it.each(['looks on', 'leaves', 'asks for another'])('plays on for a partner once the member is out and %s', async (how) => {
  const hands = dealRanks('5; 3 3; 6; 4 4')
  const { game, page, choose } = await open({ ...GAME, code: 'guandan', rules: GUANDAN, sides: undefined, levels: [{ ...level, hands }] })
  choose(5)
  game.layChosen()
  expect(game.phase.value).toBe('playing')
  if (how === 'leaves') page.unmount()
  else if (how === 'asks for another') {
    game.pause()
    await game.play()
  } else await vi.advanceTimersByTimeAsync(1000)
  await flushPromises()
  expect(game.table.value.out).toEqual([0, 2])
  expect(settled()).toMatchObject([{ result: '0' }])
  expect(platform.requests.find(({ path }) => path === '/game/play/start')?.data).toMatchObject({ participant_count: 4, ai_players: 3 })
})
