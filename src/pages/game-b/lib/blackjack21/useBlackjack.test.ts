import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { act, dealRound, type BlackjackRound } from '@/game-kit/rules/blackjack/round'
import { useBlackjack } from './useBlackjack'
import { useBlackjackWords } from './useBlackjackWords'

serveRounds()
beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  platform.api({ 'GET /game/tasks': { list: [{ points_cost: 5 }] } })
})
/** So each shoe is shuffled the same way. */
const shuffle = (chance: number) => void vi.spyOn(Math, 'random').mockReturnValue(chance)
/**
 * Bodies of the requests sent to one address, in the order of sending. An empty list proves that
 * nothing was sent there.
 */
const sent = (address: string) => platform.requests.filter(({ method, path }) => `${method} ${path}` === address).map(({ data }) => data)

/**
 * The seats have to be set before play, as dealing reads their count. The flush lets the answer to
 * the start arrive, so the cards lie on the table when this returns. noticeKey drops the page's
 * prefix: "blackjackPage.toastNoPair" gives "toastNoPair".
 */
async function open(seats = 1) {
  const { model, page } = await openModel(useBlackjack)
  model.seatCount.value = seats
  await model.play()
  await flushPromises()
  return { game: model, page, noticeKey: () => model.notice.value?.key.split('.')[1] }
}

it('settles a win at once, and shows the last card when the dealer has laid all theirs', async () => {
  shuffle(0.25) // 5 and an ace; the dealer is bust after two more cards
  platform.api({ 'POST /game/play/start': { session_id: 812, entry_cost: 12 }, 'POST /game/play/finish': { reward: 24 } })
  const { game, noticeKey } = await open()
  expect(sent('POST /game/play/start')[0]).toMatchObject({ mode: 'pve', difficulty: 'rookie', scene_id: 'rookie', decks: 1, soft17_hit: 0 })
  // A refused press returns before the count of actions goes up, which is why action_count below
  // is 1 and not 2.
  game.press('split')
  expect(noticeKey()).toBe('toastNoPair')
  game.press('stand')
  await flushPromises()
  // The result goes out within the press that ends the round, before the dealer's first card is
  // seen. The start took 12, not the 5 of the table, so a win brings a delta of 12.
  expect(settled()).toMatchObject([
    {
      session_id: 812,
      result: 'win',
      score: 1000,
      action_count: 1,
      idempotency_key: 'blackjack21:812',
      seat_results: [{ uid: 'player', result: 'win', delta: 12, outcomes: ['win'] }],
    },
  ])
  // Two cards need three steps of 640 ms: one for each card, and a last one that ends the reveal.
  // So the phase turns to "over" with the fourth reading, at 1920 ms.
  const shown = []
  for (let i = 0; i < 4; i++) {
    shown.push([game.phase.value, game.revealed.value])
    await vi.advanceTimersByTimeAsync(640)
  }
  expect(shown).toEqual([
    ['playing', 0],
    ['playing', 1],
    ['playing', 2],
    ['over', 2],
  ])
  // No answer to a dialog is prepared, as a round that is over lets the member go without asking.
  expect([game.reward.value.reward, await game.leave()]).toEqual([24, true])
})

it('pays more for a blackjack, which leaves nothing to do', async () => {
  shuffle(0.35)
  const { page } = await open()
  page.unmount()
  await flushPromises()
  // toMatchObject also compares the length of a list: closing the page after the end must not add
  // a second, lost result.
  expect(settled()).toMatchObject([{ result: 'win', score: 1250, action_count: 0 }])
})

it('names the points of both hands after a split, as either may have won', async () => {
  shuffle(0.42) // a pair of tens, to which an ace and an 8 come
  const { game } = await open()
  // One stand for each of the two hands that the split makes.
  for (const action of ['split', 'stand', 'stand'] as const) game.press(action)
  await vi.advanceTimersByTimeAsync(5000)
  expect(useBlackjackWords(game).ending.value.figures[0]!.value).toBe('21 / 18')
})

it('lets computer players act one by one after the member, who may leave once asked', async () => {
  shuffle(0.6) // the member has 14, the other one 19
  const { game, page, noticeKey } = await open(2)
  game.press('stand')
  // The turn has passed to seat 1, and the computer player waits 720 ms before it acts. No time is
  // moved on here, so this press comes too early.
  game.press('hit')
  expect([noticeKey(), game.table.value?.turnSeat]).toEqual(['toastNotYet', 1])
  platform.answers('showModal', { confirm: false, cancel: true })
  expect(await game.leave()).toBe(false)
  page.unmount()
  await flushPromises()
  // Only the stand counts as an action. Closing the page in a running round sends the figures of a
  // quitter by itself, whatever the dialog was answered before.
  expect(settled()).toMatchObject([{ result: 'fail', exit_reason: 'exit', score: 0, action_count: 1 }])
})

it('names the price of its table where the list of games has none, and each round by itself', async () => {
  // Replaces the price of 5 that is set before each test. The start names no entry cost either, so
  // the table's own entry has to serve, and the session's number comes in camel case.
  platform.api({
    'GET /game/tasks': { list: [{ points_cost: 0 }] },
    'POST /game/play/start': { sessionId: 813 },
    'POST /game/play/finish': {},
  })
  shuffle(0.35)
  const { game } = await open()
  await game.ownTable.open()
  expect([game.ownTable.price.value, settled()]).toMatchObject([5, [{ session_id: 813, idempotency_key: 'blackjack21:813' }]])
})

it('plays for nothing where nobody else came to the table', async () => {
  const { model: game } = await openModel(useBlackjack)
  game.mode.value = 'online'
  platform.api({ 'POST /game/room/match': { matched: false, status: 'waiting' }, 'GET /game/room/match': { status: 'fallback_to_pve' } })
  game.play()
  await vi.advanceTimersByTimeAsync(1000)
  // Online play needs two seats at least, so the wanted 1 counts as 2. That number is kept when
  // the mode falls back to "pve", hence two seats, and no start is sent as nobody pays.
  expect([game.mode.value, game.table.value?.seats.length, sent('POST /game/play/start')]).toEqual(['pve', 2, []])
  expect(game.reward.value.reward).toBeNull()
})

it('shows its own move in a room at once, takes it back when it gets lost, and learns of a lost seat', async () => {
  shuffle(0.25)
  const round: BlackjackRound = dealRound({ sceneId: 'rookie', uids: ['s1'], bet: 5 }, Math.random)
  const room = {
    room_id: 5,
    room_code: '618204',
    my_player: 's1',
    my_seat: 0,
    status: 1,
    started: true,
    turn: 's1',
    last_seq: 3,
    board_state: round,
  }
  platform.api({ 'POST /game/room/join': room, 'GET /game/room': room, 'POST /game/room/move': {} })
  const { model: game } = await openModel(useBlackjack)
  game.shared.join('618204')
  await flushPromises()
  const cards = () => game.table.value!.seats[0]!.hands[0]!.length
  // The row is the action's place in ACTIONS plus one, the column is the seat, and last_seq is the
  // change that the member acted upon.
  const move = { room_id: 5, row: 1, col: 0, last_seq: 3 }
  game.press('hit')
  await flushPromises()
  // Taken, though nothing is told of the table.
  expect([cards(), sent('POST /game/room/move')]).toEqual([3, [move]])
  // The next poll still tells of change 3 and puts the dealt hand of two cards back. Without it
  // the second hit would lead to four cards.
  await vi.advanceTimersByTimeAsync(1000)
  platform.api({ 'POST /game/room/move': fail(500, '服务器开小差了') })
  game.press('hit')
  // Read before the flush: the card is shown while the request is still under way.
  expect(cards()).toBe(3)
  await flushPromises()
  expect([cards(), sent('POST /game/room/move')]).toEqual([2, [move, move]])

  // Change 4 is newer than the 3 at which the member acted, so this answer replaces the card shown
  // ahead of it.
  platform.api({ 'POST /game/room/move': { ...room, last_seq: 4, board_state: act(round, 0, 'hit', Math.random).round } })
  game.press('hit')
  await flushPromises()
  expect(cards()).toBe(3)
  // The member last acted after change 3, but the server has told of change 4 since. A turn that
  // ends now was therefore ended by the clock, which brings toastMissed. The round isn't over yet,
  // as the dealer's cards are still being laid.
  const over = act(round, 0, 'stand', Math.random).round
  platform.api({ 'GET /game/room': { ...room, turn: '', last_seq: 5, board_state: over } })
  await vi.advanceTimersByTimeAsync(1000)
  expect([game.notice.value?.key, game.isOver.value]).toEqual(['blackjackPage.toastMissed', false])
  platform.api({ 'GET /game/room': fail(40015, '房间不存在或已失效') })
  await vi.advanceTimersByTimeAsync(1000)
  expect([game.inRoom.value, game.isBefore.value]).toEqual([false, true])
})

it('plays at a table that names neither turn, status nor seats, and goes on when the next round comes', async () => {
  shuffle(0.25)
  const deal = () => dealRound({ sceneId: 'rookie', uids: ['a', 'b'], bet: 5 }, Math.random)
  // The turn is set to seat 1, so that a wrong guess of seat 0 for the member would show.
  const first = { ...deal(), turnSeat: 1 }
  platform.api({ 'POST /game/room/create': { room_id: 5, my_player: 's1', seat_count: 2 }, 'GET /game/room': {} })
  const { model: game } = await openModel(useBlackjack)
  const words = useBlackjackWords(game)
  game.shared.create()
  await vi.advanceTimersByTimeAsync(2000)
  expect([game.shared.phase.value, words.speech.value]).toEqual(['waiting', expect.stringContaining('1 位')])
  platform.api({ 'GET /game/room': { round: first } })
  await vi.advanceTimersByTimeAsync(2000)
  expect([game.mySeat.value, words.seats.value.map(({ name }) => name)]).toEqual([1, ['1 号玩家', '你']])

  // The result is taken out of the round, so the outcome can come only from the separate list,
  // where it stands in capitals with spaces around it.
  const { result, ...over } = act(first, 1, 'stand', Math.random).round
  const end = { state: over, ended: true, results: [{ uid: 'b', outcomes: [' WIN '] }] }
  platform.api({ 'POST /game/room/move': end, 'GET /game/room': end })
  game.press('stand')
  await vi.advanceTimersByTimeAsync(5000)
  // Stand is second in ACTIONS, hence row 2. There is no last_seq, as this server has never named
  // one.
  expect(sent('POST /game/room/move')).toEqual([{ room_id: 5, row: 2, col: 1 }])
  expect([game.table.value?.result?.seats[1], words.keys.value.map(({ id }) => id)]).toMatchObject([
    { outcomes: ['win'], delta: 5 },
    ['again'],
  ])
  // Makes sure that the round did have a result to take out. Otherwise the check above would prove
  // less than it seems to.
  expect(result).toBeDefined()

  // The table closed in the middle of a round: nobody has won it.
  platform.api({ 'GET /game/room': { status: 2, ended: true, board: first } })
  await vi.advanceTimersByTimeAsync(1000)
  expect([game.table.value?.result, words.speech.value]).toEqual([undefined, '对局已结束'])

  platform.api({ 'GET /game/room': { ended: false, board: first } })
  await vi.advanceTimersByTimeAsync(1000)
  // The same cards as before, but no longer ended: seat 1 has its turn and three actions again.
  expect([game.isOver.value, game.legal.value.length]).toEqual([false, 3])
})

it("names a friend's table once cards are dealt there, and not before as one that the member chose or left", async () => {
  const seat = { room_id: 5, room_code: '618204', my_player: 's2', seat_count: 3, status: 0 }
  const round = dealRound({ sceneId: 'master', uids: ['s1', 's2', 's3'], bet: 20 }, Math.random)
  platform.api({ 'POST /game/room/join': seat, 'GET /game/room': seat })
  const { model: game } = await openModel(useBlackjack)
  const { note } = useBlackjackWords(game)
  const notes = []
  // The second visit shows that the scene of the table just left doesn't linger while the new one
  // waits.
  for (let visit = 0; visit < 2; visit++) {
    // The first visit leaves the address answering with a dealt round, so the waiting room has to
    // be put back.
    platform.api({ 'GET /game/room': seat })
    game.shared.join('618204')
    await flushPromises()
    notes.push(note.value)
    platform.api({ 'GET /game/room': { ...seat, status: 1, started: true, last_seq: 1, board_state: round } })
    await vi.advanceTimersByTimeAsync(2000)
    notes.push(note.value)
    game.shared.leave()
  }
  expect(notes).toEqual(['在线对战', '大师场', '在线对战', '大师场'])
})
