/*
 * Plays whole online games through `useOnlineBoardRoom` against a fake server, from finding an
 * opponent to leaving the room. Each test sets the server's answers, acts on the model, moves the
 * fake clock so that the polls run, and then checks the model's state and the requests recorded in
 * `platform.requests`. Answers can be replaced in mid-test, and the next poll picks up the new
 * one. The stored session and seat outlive a single model, which is what the reload test relies
 * on.
 */
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { clearSession, saveSession } from '@/utils/auth'
import { connectFour } from '@/game-kit/rules/connect-four'
import { useOnlineBoardRoom } from './useOnlineBoardRoom'

const API = '/game/room'
/**
 * The empty `moves` matters: `sit` asks for the room at once when an answer has no moves at all.
 * With `last_seq` 0 a match counts as a new game and not as a return.
 */
const room = { room_id: 5, room_code: '618204', my_player: 'black', status: 1, started: true, turn: 'black', moves: [], last_seq: 0 }
const sent = (address: string) => platform.requests.filter(({ method, path }) => `${method} ${path}` === address).map(({ data }) => data)
/**
 * Goes in steps of one second, the pace at which a search or a running game is polled, so answers
 * can settle between two polls.
 */
const pass = async (seconds: number) => {
  for (let i = 0; i < seconds; i++) await vi.advanceTimersByTimeAsync(1000)
}

const alone = vi.fn()
const open = () =>
  openModel(() => useOnlineBoardRoom('connect_four', { rules: connectFour, wish: () => ({ board_size: 9 }), first: () => '红方', alone }))

// The fake timers replace `Date` as well, so the search time that is measured with `Date.now()`
// moves along with `pass`.
beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  alone.mockClear()
  saveSession('a.b.c', { id: 7 })
  platform.api({ [`GET ${API}`]: room, [`POST ${API}/leave`]: null, [`POST ${API}/match`]: { matched: false, status: 'waiting' } })
})
afterEach(() => void vi.useRealTimers())

it('sits down at once with whoever waits, and follows the moves, in whatever order they come', async () => {
  platform.api({ [`POST ${API}/match`]: { ...room, matched: true, status: 'matched' } })
  const { page, model } = await open()
  model.match()
  await flushPromises()
  expect([model.phase.value, sent(`GET ${API}/match`).length]).toEqual(['playing', 0])

  // Odd numbers are black's moves and even ones white's, as black begins.
  const move = (seq: number, col: number) => ({ seq, row: 5, col, player: seq % 2 ? 'black' : 'white' })
  platform.api({ [`POST ${API}/move`]: { ...room, turn: 'white', moves: [move(1, 3)], last_seq: 1 } })
  await model.move(5, 3)
  expect(sent(`POST ${API}/move`)).toEqual([{ room_id: 5, row: 5, col: 3, last_seq: 0 }])
  // What was asked before the move and comes after it tells nothing new.
  await pass(1)
  expect(model.room.value).toMatchObject({ turn: 'white', last_seq: 1 })
  // It is white's turn now, so this move is turned down on the page and the count of requests
  // stays at one.
  await model.move(5, 3)
  expect(sent(`POST ${API}/move`)).toHaveLength(1)

  // The moves come as 3, 1, 2 and have to be laid out by `seq`, which gives the columns 3, 4, 2.
  platform.api({ [`GET ${API}`]: { ...room, turn: 'black', moves: [move(3, 2), move(1, 3), move(2, 4)], last_seq: 3 } })
  await pass(1)
  expect(model.position.value.moves.map(({ col }) => col)).toEqual([3, 4, 2])

  platform.api({ [`GET ${API}`]: { ...room, status: 2, ended: true, result: 'resign', winner: 'black', last_seq: 4 } })
  await pass(1)
  expect([model.phase.value, model.outcome.value]).toEqual(['ended', { result: 'resign', mine: 'win' }])
  // An ended game keeps its `room_id`, so going away still tells the server. Leaving empties the
  // room, and a second call would find nothing to send.
  page.unmount()
  await flushPromises()
  expect(sent(`POST ${API}/leave`)).toEqual([{ room_id: 5 }])
})

it('takes its seat again when the page is loaded anew, but not in a game that was left or is over', async () => {
  platform.api({ [`POST ${API}/match`]: { ...room, matched: true, status: 'matched' } })
  const reload = async (code?: string) => {
    const { model } = await open()
    model.open(code)
    await flushPromises()
    return model
  }
  const { model } = await open()
  model.match()
  await flushPromises()
  // Hiding the page in a running game gives up nothing, since the member may come back. In other
  // phases the same event leaves.
  window.dispatchEvent(new Event('pagehide'))
  expect(sent(`POST ${API}/leave`)).toEqual([])
  const again = await reload()
  expect([again.phase.value, again.room.value.room_id]).toEqual(['playing', 5])
  // A friend's link to an earlier game led to the page.
  platform.api({ [`POST ${API}/join`]: fail(404, '房间不存在或已失效', 404) })
  // The join fails, and the stored seat is tried before the refusal is shown, so room 5 comes back
  // and not 111111.
  expect((await reload('111111')).room.value.room_id).toBe(5)
  // The stored seat is removed before the room is asked for, and written again only on sitting
  // down. A game that is over therefore leaves no seat behind.
  platform.api({ [`GET ${API}`]: { ...room, status: 2, ended: true, winner: 'white' } })
  expect((await reload()).phase.value).toBe('idle')
  platform.api({ [`GET ${API}`]: room })
  again.leave()
  expect((await reload()).phase.value).toBe('idle')
})

// The limit is 5 seconds, taken from the larger of the server's count and the page's own. A server
// count of 0 leaves it to the page, which gets there after 5 seconds; a count of 5 ends the search
// at the first poll, after 1. A failed poll still lets time pass but gives another reason.
it.each([
  ['answers that somebody may still come', { matched: false, status: 'waiting', wait_seconds: 0 }, 5, '暂无在线对手，已切换为人机对战'],
  ['says how long it has been', { matched: false, status: 'waiting', wait_seconds: 5 }, 1, '暂无在线对手，已切换为人机对战'],
  ['knows that nobody will', { matched: false, status: 'fallback_to_pve' }, 1, '暂无在线对手，已切换为人机对战'],
  ['does not answer', fail(500, '', 500), 5, '匹配超时，已切换为人机对战'],
])('leaves a member to the computer who is alone, when the server %s', async (_, answer, seconds, reason) => {
  platform.api({ [`GET ${API}/match`]: answer })
  const { model } = await open()
  model.match()
  await flushPromises()
  // Stops one second short, to show that the search doesn't end too early. For the cases of 1
  // second this passes no time.
  await pass(seconds - 1)
  expect([model.phase.value, alone.mock.calls]).toEqual(['matching', []])
  await pass(1)
  expect([model.phase.value, alone.mock.calls]).toEqual(['idle', [[reason]]])
})

it('counts the seconds of a search, however slowly the server answers', async () => {
  // `setTimeout` hands its third argument to `resolve`, so each answer arrives two seconds late.
  // Answers that come after the search has ended must not call `alone` again.
  platform.api({ [`GET ${API}/match`]: () => new Promise((resolve) => setTimeout(resolve, 2000, { matched: false, status: 'waiting' })) })
  const { model } = await open()
  model.match()
  await flushPromises()
  await pass(6)
  expect([model.phase.value, alone.mock.calls.length]).toEqual(['idle', 1])
})

it('leaves a match that comes after the search was called off', async () => {
  const { model } = await open()
  platform.api({ [`POST ${API}/match`]: { ...room, matched: true, status: 'matched' } })
  model.match()
  // Called before the match is answered, so no room is known and the search is called off by game
  // type. The late answer then names room 5, which is left separately.
  model.leave()
  await flushPromises()
  expect([model.phase.value, sent(`POST ${API}/leave`)]).toEqual(['idle', [{ game_type: 'connect_four' }, { room_id: 5 }]])
})

it('waits in an open room until a friend comes, or it expires', async () => {
  platform.api({ [`POST ${API}/create`]: { ...room, status: 0, started: false }, [`GET ${API}`]: { ...room, status: 0, started: false } })
  const { model } = await open()
  const wait = async (answer: object) => {
    model.create()
    await flushPromises()
    expect([model.phase.value, model.room.value.room_code]).toEqual(['waiting', '618204'])
    platform.api({ [`GET ${API}`]: answer })
    // An open room is polled every two seconds, so this is one poll.
    await pass(2)
  }
  await wait({ ...room, status: 3, started: false })
  // The server has closed the room itself, so there is nothing to leave.
  expect([model.phase.value, sent(`POST ${API}/leave`)]).toEqual(['idle', []])
  await wait(room)
  expect(model.phase.value).toBe('playing')
})

it('knows the seats that a server leaves out, and loses the game of a room that expires', async () => {
  // Without a name from the server, the seat comes from the way in: who creates gets side 1, who
  // joins by code side 2.
  const unnamed = { ...room, my_player: null }
  platform.api({
    [`POST ${API}/create`]: { ...unnamed, status: 0, started: false },
    [`GET ${API}`]: unnamed,
    [`POST ${API}/join`]: unnamed,
  })
  const { model } = await open()
  model.create()
  await flushPromises()
  await pass(2)
  expect([model.phase.value, model.mySide.value]).toEqual(['playing', 1])
  // The same status that sends a waiting member back to idle ends a game in play with a result.
  platform.api({ [`GET ${API}`]: { ...unnamed, status: 3 } })
  await pass(1)
  expect([model.phase.value, model.outcome.value?.mine]).toEqual(['ended', 'lose'])
  model.join('618204')
  await flushPromises()
  expect(model.mySide.value).toBe(2)
})

it('keeps a code that was typed before the login, and joins afterwards', async () => {
  clearSession()
  platform.api({ [`POST ${API}/join`]: { ...room, my_player: 'white' } })
  const { page, model } = await open()
  model.join(' 618204 ')
  await flushPromises()
  expect(sent(`POST ${API}/join`)).toEqual([])
  saveSession('a.b.c', { id: 7 })
  // Showing the page again lets the new session be noticed, and the kept code is joined without
  // being typed again.
  await callHook(page, 'show')
  expect(sent(`POST ${API}/join`)).toEqual([{ room_code: '618204', game_type: 'connect_four' }])
  expect([model.phase.value, model.mySide.value]).toEqual(['playing', 2])
})

it('gives up the seat of whoever left the page before it was taken', async () => {
  let answer = () => {}
  platform.api({ [`POST ${API}/join`]: () => new Promise((resolve) => (answer = () => resolve(room))) })
  const { page, model } = await open()
  model.join('618204')
  await flushPromises()
  // No room is known yet, so unmounting sends no leave. The request goes out when the late answer
  // names the seat.
  page.unmount()
  answer()
  await flushPromises()
  expect([model.phase.value, sent(`POST ${API}/leave`)]).toEqual(['idle', [{ room_id: 5 }]])
})

it('shows the end that the server knows to whoever resigns just after it', async () => {
  platform.api({ [`POST ${API}/match`]: { ...room, matched: true }, [`POST ${API}/resign`]: { result: 'resign', winner: 'black' } })
  const { model } = await open()
  model.match()
  await flushPromises()
  // The member plays black and the answer names black as winner, so the result is a win in spite
  // of the resignation.
  await model.resign()
  expect(model.outcome.value).toEqual({ result: 'resign', mine: 'win' })
})

it('lets the time of a turn run on without a connection, and says so until the server answers again', async () => {
  platform.api({ [`POST ${API}/match`]: { ...room, matched: true, deadline_remaining: 60 }, [`GET ${API}`]: fail(500, '', 500) })
  const { model } = await open()
  model.match()
  await flushPromises()
  await pass(2)
  // The first silent second isn't taken off: after 2 seconds 60 - (2 - 1) = 59 are left, and after
  // 10 it is 51. The page counts as cut off once the silence exceeds 8 seconds.
  expect([model.turnLeft.value, model.isCutOff.value]).toEqual([59, false])
  await pass(8)
  expect([model.turnLeft.value, model.isCutOff.value]).toEqual([51, true])
  platform.api({ [`GET ${API}`]: { ...room, status: 2, result: 'resign', winner: 'white', deadline_remaining: 0 } })
  await pass(1)
  // `hasResigned` stays false although the result is `resign`, because the member never tapped to
  // give up.
  expect([model.outcome.value?.mine, model.hasResigned.value, model.isCutOff.value]).toEqual(['lose', false, false])
})
