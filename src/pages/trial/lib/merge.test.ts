import { expect, test } from 'vitest'
import { readTrial } from '@/subjects/trials/trials'
import { takeTurns } from './merge'

test('kinds take turns, and what stands in two of them comes once', () => {
  const trials = (...ids: string[]) => ids.map((id) => readTrial(id.startsWith('d') ? { id: id.slice(1), type: 'device' } : { id }))
  const merged = takeTurns([trials('1', '2'), trials('3', 'd1'), [], trials('5', '1', '7')])
  expect(merged.map(({ key }) => key)).toEqual(['online-1', 'online-3', 'online-5', 'online-2', 'device-1', 'online-7'])
})
