import { expect, it } from 'vitest'
import type { PaodekuaiTable } from '@/api/modules/game-room'
import { readTable } from '@/components/game/cards/room/read-table'
import { PAODEKUAI_ROOM } from './room'

it.each([
  [['S3', 'H10', 'D11', 'C14']],
  [['S3', 'H10', 'DJ', 'CA']],
  [['S-3', 'H-10', 'D-J', 'C-A']],
  [
    [
      { id: 7, suit: 'spade', rank: 3 },
      { id: 8, suit: 'heart', rank: '10' },
      { id: 9, suit: 'diamond', rank: 'J' },
      { id: 10, suit: 'club', rank: 'A' },
    ],
  ],
])('reads a hand that is written as %j', (my_hand) => {
  const table = readTable<PaodekuaiTable>({ board_state: { my_hand } } as never, undefined, 3)!
  const { hands } = PAODEKUAI_ROOM.read(table, { at: (seat: number) => seat, counts: [4, 5, 5], turn: 0, top: null, history: [] } as never)
  expect(hands[0]!.map(({ suit, rank }) => `${suit} ${rank}`).sort()).toEqual(['club 14', 'diamond 11', 'heart 10', 'spade 3'])
})
