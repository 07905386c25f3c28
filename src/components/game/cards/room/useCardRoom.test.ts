import { flushPromises } from '@vue/test-utils'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import type { PaodekuaiTable } from '@/api/modules/game-room'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import type { CardRoomGame } from './types'
import { useCardRoom } from './useCardRoom'

const API = '/game/room'
/** Each card goes with each, and higher letters beat lower ones. */
const GAME: CardRoomGame<PaodekuaiTable, { hand: string[]; top?: string; counts: number[] }> = {
  code: 'paodekuai',
  name: () => '字母牌',
  seats: 3,
  seatName: (seat) => ['你', '下家', '上家'][seat]!,
  read: ({ my_hand }, { top, counts }) => ({ hand: my_hand, top: top?.cards[0], counts }),
  look: () => ({ hand: [], rivals: [1, 2].map((id) => ({ id, name: '' })), beat: { words: '' } }),
  judge: ({ top = '' }, cards) => ({ name: cards.join(''), isHigher: cards[0]! > top }),
  isStuck: ({ hand, top = '' }) => hand.every((card) => card <= top),
  isPartner: (_, seat) => seat === 1,
  outcomeAt: ({ winner_seat: winner = -1, my_seat_index: mySeat }) => (winner < 0 ? undefined : winner === mySeat ? 'win' : 'lose'),
  tell: () => '字母出完了',
}
const table = {
  phase: 'playing',
  my_hand: ['e', 'd', 'c', 'b', 'a'],
  my_seat: 's2',
  my_seat_index: 1,
  seats: [4, 5, 6].map((count, seat) => ({ seat, token: `s${seat + 1}`, count })),
  turn: 's2',
  turn_seat: 1,
  previous_play: null,
  table_owner: -1,
  history: [],
  completed: false,
  winner_seat: -1,
}
const moves = () => platform.requests.filter(({ path }) => path === `${API}/move`).map(({ data }) => data)

beforeEach(() => {
  vi.useFakeTimers()
  saveSession('a.b.c', { id: 7 })
  platform.api({ [`POST ${API}/leave`]: null, [`GET ${API}`]: {} })
})

async function sit(first: object = {}, game = GAME) {
  platform.api({ [`POST ${API}/join`]: { room_id: 5, last_seq: 1, table: { ...table, ...first } } })
  const { model } = await openModel(() => useCardRoom(game, { isOnline: ref(true), alone: () => {} }))
  model.join('618204')
  await flushPromises()
  const noticeKey = () => model.notice.value?.key.split('.')[1]
  return { model, noticeKey }
}

it('sends the places of the chosen cards in the hand that it last saw, and says why it can not', async () => {
  const { model, noticeKey } = await sit()
  // Seen from the member's seat, the next to play is the first.
  expect(model.round.value?.counts).toEqual([5, 6, 4])
  model.press('pass')
  expect(noticeKey()).toBe('mustLead')
  model.press('play')
  expect(noticeKey()).toBe('chooseFirst')
  model.chosen.value = ['e', 'b', 'a']
  const next = { ...table, my_hand: ['d', 'c'], turn: 's3', turn_seat: 2, previous_play: { seat: 1, cards: ['e'], type: '' } }
  platform.api({ [`POST ${API}/move`]: { room_id: 5, last_seq: 2, board_state: next } })
  model.press('play')
  await flushPromises()
  expect(moves()).toEqual([{ room_id: 5, row: 1, col: 25, last_seq: 1 }])
  expect([model.chosen.value, noticeKey()]).toEqual([[], undefined])
  model.press('pass')
  expect(noticeKey()).toBe('notYourTurn')
  // The hand that was dealt first doesn't come back.
  platform.api({ [`GET ${API}`]: { room_id: 5, last_seq: 3, deadline_remaining: 9 } })
  await vi.advanceTimersByTimeAsync(1000)
  expect(model.round.value?.hand).toEqual(['d', 'c'])
})

it('tells a member whose turn the clock has played, and who gave up', async () => {
  const { model, noticeKey } = await sit({ previous_play: { seat: 0, cards: ['z'], type: '' }, table_owner: 0 })
  expect(model.view.value.keys[0]).toMatchObject({ id: 'pass', gold: true })
  model.chosen.value = ['a']
  // What these rules advise against is the server's to refuse.
  platform.api({ [`POST ${API}/move`]: fail(50001, '这几张现在不能出') })
  model.press('play')
  await flushPromises()
  expect([moves().length, model.chosen.value, platform.calls('showToast').at(-1)?.title]).toEqual([1, ['a'], '这几张现在不能出'])
  const after = { ...table, turn: 's3', turn_seat: 2, history: [{ seat: 1, cards: [], type: '' }] }
  platform.api({ [`GET ${API}`]: { room_id: 5, last_seq: 2, board_state: after } })
  await vi.advanceTimersByTimeAsync(1000)
  expect([noticeKey(), model.chosen.value]).toEqual(['passedForYou', ['a']])

  // The partner has won, and so has the member.
  platform.api({ [`GET ${API}`]: { room_id: 5, last_seq: 3, status: 2, result: 'resign', winner: 's3', resigned: 's1' } })
  await vi.advanceTimersByTimeAsync(1000)
  expect(model.view.value.ending).toMatchObject({ lost: false, message: expect.stringContaining('对手离开') })
})

it('keeps cards that were picked while the answer to a pass was on its way', async () => {
  const { model } = await sit({ previous_play: { seat: 0, cards: ['z'], type: '' }, table_owner: 0 })
  model.chosen.value = ['a']
  let answer: (state: object) => void = () => {}
  platform.api({ [`POST ${API}/move`]: () => new Promise((resolve) => (answer = resolve)) })
  model.press('pass')
  await flushPromises()
  model.chosen.value = ['d', 'a']
  answer({ room_id: 5, last_seq: 2, board_state: { ...table, turn: 's3', turn_seat: 2 } })
  await flushPromises()
  expect(model.chosen.value).toEqual(['d'])
})

it('lets whoever has laid their last card go without giving up: the partner plays on', async () => {
  const { model } = await sit({ my_hand: [], turn: 's3', turn_seat: 2 })
  await model.resign()
  await flushPromises()
  expect(model.phase.value).toBe('idle')
  expect(platform.requests.filter(({ method }) => method === 'POST').map(({ path }) => path)).toEqual([`${API}/join`, `${API}/leave`])
})

it('speaks of no partner where each plays for themselves', async () => {
  const { model } = await sit({}, { ...GAME, isPartner: undefined })
  platform.api({ [`GET ${API}`]: { room_id: 5, last_seq: 3, status: 2, result: 'resign', winner: 's3', resigned: 's1' } })
  await vi.advanceTimersByTimeAsync(1000)
  expect(model.view.value.ending).toMatchObject({ lost: true, message: expect.stringContaining('有人离开') })
})

it('blames no clock for a move whose answer got lost, and judges no cards before their turn', async () => {
  const { model, noticeKey } = await sit()
  model.chosen.value = ['e']
  const next = { ...table, my_hand: ['d', 'c'], turn: 's3', turn_seat: 2, history: [{ seat: 1, cards: ['e'], type: '' }] }
  platform.api({ [`POST ${API}/move`]: fail(500, '服务器开小差了'), [`GET ${API}`]: { room_id: 5, last_seq: 2, board_state: next } })
  model.press('play')
  await flushPromises()
  expect([model.round.value?.hand, noticeKey()]).toEqual([['d', 'c'], undefined])
  model.chosen.value = ['c']
  expect(model.view.value.said).toContain('等轮到你')
})

it('tells of the clock when a move never reached the server', async () => {
  const { model, noticeKey } = await sit()
  model.chosen.value = ['e']
  platform.api({ [`POST ${API}/move`]: fail(500, '服务器开小差了') })
  model.press('play')
  await flushPromises()
  const next = { ...table, my_hand: ['e', 'd', 'c', 'b'], turn: 's3', turn_seat: 2, history: [{ seat: 1, cards: ['a'], type: '' }] }
  platform.api({ [`GET ${API}`]: { room_id: 5, last_seq: 2, board_state: next } })
  await vi.advanceTimersByTimeAsync(1000)
  expect(noticeKey()).toBe('playedForYou')
})

/** A server that tells no more than it must: no counts, no names, no room beside the table, and nothing that is empty. */
describe('with a server of few words', () => {
  const few = { phase: 'playing', my_hand: ['e', 'd'], my_seat: 's2', seats: [0, 1, 2].map((seat) => ({ seat, token: `s${seat + 1}` })) }
  async function join(first?: object) {
    platform.api({ [`POST ${API}/join`]: { room_id: '5', my_player: 's2', seat_index: 1, ...(first && { table: first }) } })
    const { model } = await openModel(() => useCardRoom(GAME, { isOnline: ref(true), alone: () => {} }))
    model.join('618204')
    await flushPromises()
    const tell = async (answer: object) => {
      platform.api({ [`GET ${API}`]: answer })
      await vi.advanceTimersByTimeAsync(2000)
    }
    return { model, tell }
  }

  it('waits until cards are dealt, knows whose turn it is by a name, and sends a move', async () => {
    const { model, tell } = await join()
    expect([model.phase.value, model.room.value.room_code, model.view.value.said]).toEqual(['waiting', '618204', '人齐了就发牌'])
    await tell({ board_state: { ...few, turn: 's3' } })
    expect([model.phase.value, model.isMyTurn.value]).toEqual(['playing', false])
    expect(model.view.value.rivals).toMatchObject([
      { name: '下家', left: undefined },
      { name: '上家', left: undefined },
    ])
    await tell({ board_state: { ...few, turn: 's2', previous_play: { cards: ['c'] }, table_owner: 0 } })
    model.chosen.value = ['d']
    platform.api({ [`POST ${API}/move`]: { table: { ...few, my_hand: ['e'], turn: 's3' } } })
    model.press('play')
    await flushPromises()
    expect([moves().at(-1), model.isMyTurn.value]).toEqual([{ room_id: 5, row: 1, col: 2 }, false])
  })

  it.each([
    ['its own result', { my_settlement: { result: 'win' } }, 'win', '字母出完了，本局你获胜'],
    ['the winner on the table', { board_state: { ...few, winner_seat: 0 } }, 'lose', '本局你落败'],
    ['nobody', {}, 'draw', '本局未分胜负'],
    ['that a partner has won', { result: 'leave', winner: 's3' }, 'win', '对手离开或认输'],
    ['that a rival has', { result: 'resign', winner: 's1' }, 'lose', '本局已按认输收口'],
  ])('shows a game that was over before the phone asked again, which names %s', async (_, answer, mine, message) => {
    const { model, tell } = await join()
    await tell({ board_state: few, ...answer, status: 2 })
    expect(model.outcome.value?.mine).toBe(mine)
    expect(model.view.value.ending.message).toContain(message)
  })
})
