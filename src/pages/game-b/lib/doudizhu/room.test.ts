/*
 * Checks that one hand of five cards, written in five notations, comes out in a single spelling.
 * Each case runs through readTable with the room's spell, then through the room's read and judge.
 */
import { expect, it } from 'vitest'
import type { DoudizhuTable } from '@/api/modules/game-room'
import { readTable } from '@/components/game/cards/room/read-table'
import { turnTable } from '@/components/game/cards/room/turn-table'
import { DOUDIZHU_ROOM } from './room'

it.each([
  [['rj', 'bj', 'S2', 'HT', 'D9']],
  [['RJ', 'BJ', 'S2', 'H10', 'D9']],
  [['X-RJ#0', 'X-BJ#0', 'S-2#0', 'H-10#0', 'D-9#0']],
  [['big_joker', 'small_joker', 'spade-2', 'heart-10', 'diamond-9']],
  [
    [
      { id: 1, suit: 'joker', rank: 17 },
      { id: 2, suit: 'joker', rank: 16 },
      { id: 3, suit: 'spade', rank: 15 },
      { id: 4, suit: 'heart', rank: 10 },
      { id: 5, suit: 'diamond', rank: 9 },
    ],
  ],
])('plays with a hand that is written as %j', (my_hand) => {
  // The last card of the hand, the nine of diamonds, is the play to beat, so the ten of hearts
  // must count as higher. The landlord comes as the text "0" and must end up as the number 0.
  const board = { my_hand, my_seat_index: 0, turn_seat: 0, landlord: '0', previous_play: { seat: 1, cards: [my_hand[4]] } }
  const table = readTable<DoudizhuTable>({ board_state: board } as never, undefined, 3, DOUDIZHU_ROOM.spell)!
  const run = DOUDIZHU_ROOM.read(table, turnTable(table))
  expect([table.my_hand, run.landlord, run.bottom]).toEqual([['rj', 'bj', 'S2', 'HT', 'D9'], 0, []])
  expect(DOUDIZHU_ROOM.judge(run, ['HT'])?.isHigher).toBe(true)
})
