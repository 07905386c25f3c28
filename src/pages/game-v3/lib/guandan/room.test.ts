/*
 * Plays one card in a guandan room against canned answers and checks what the member sees and what
 * is sent. The hand holds two cards written alike, so the test shows that picking one of them
 * works although their text is the same. Joining fills the view, and the move then goes out with
 * the id taken from that view.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { ref } from 'vue'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import { useCardRoom } from '@/components/game/cards/room/useCardRoom'
import { saveSession } from '@/utils/auth'
import { GUANDAN_ROOM } from './room'

it('tells cards of two packs apart that are written alike, and knows one without a suit', async () => {
  const API = '/game/room'
  saveSession('a.b.c', { id: 7 })
  // Level 7 makes the heart 7 wild, and the bare `4` has no suit.
  const board = { phase: 'playing', level_rank: 7, my_hand: ['X-RJ', 'H-7', 'S-7', 'S-7', '4'], turn: 0, my_seat_index: 0 }
  platform.api({ [`POST ${API}/join`]: { room_id: 5, table: board }, [`GET ${API}`]: {}, [`POST ${API}/leave`]: null })
  const { model } = await openModel(() => useCardRoom(GUANDAN_ROOM, { isOnline: ref(true), alone: () => {} }))
  model.join('618204')
  await flushPromises()
  const { hand = [] } = model.view.value
  expect(hand.map(({ suit, rank, joker, wild }) => [suit, rank, joker, wild && 'wild'].filter(Boolean).join(' '))).toEqual([
    'big',
    'spade 7',
    'spade 7',
    'heart 7 wild',
    '4',
  ])

  const after = { ...board, my_hand: ['X-RJ', 'H-7', 'S-7', '4'], turn: 1, history: [{ seat: 0, cards: ['S-7'] }] }
  platform.api({ [`POST ${API}/move`]: { table: after } })
  // The second of the two spade 7s, picked by its own id.
  model.chosen.value = [hand[2]!.id]
  model.press('play')
  await flushPromises()
  expect(platform.requests.find(({ path }) => path === `${API}/move`)?.data).toMatchObject({ row: 1, col: 8 })
  // After the move the choice is empty, no notice is up and four cards remain.
  expect([model.chosen.value, model.notice.value, model.view.value.hand?.length]).toEqual([[], undefined, 4])
})
