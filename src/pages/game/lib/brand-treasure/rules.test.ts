import { expect, it } from 'vitest'
import { seededRandom } from '@/game-kit/rules/random'
import { buildTreasureGrid, defuseBomb, newHunt, openCell, takeHint, treasuresNear, TREASURE_LEVELS, type Hunt } from './rules'

const hunt = (id: number) => newHunt(TREASURE_LEVELS[id - 1]!, { coins: 200, energy: 50 }, seededRandom(id, 1))
const all = ({ cells }: Hunt, kind: string) => cells.filter(({ type }) => type === kind).map(({ id }) => id)
const openAll = (from: Hunt, cells: number[]) => cells.reduce((state, at) => openCell(state, at) ?? state, from)

it('hides what each level names, and lays it out row by row', () => {
  for (const { n, treasures, bombs } of TREASURE_LEVELS) {
    const cells = buildTreasureGrid(n, treasures, bombs)
    const count = (kind: string) => cells.filter(({ type }) => type === kind).length
    expect([cells.length, count('treasure'), count('bomb')]).toEqual([n * n, treasures, bombs])
  }
  expect(buildTreasureGrid(4, 3, 2)[6]).toMatchObject({ id: 6, x: 50, y: 25, revealed: false })
})

it('is won with the last treasure, and lost with the fourth bomb', () => {
  const fresh = hunt(3)
  expect(openAll(fresh, all(fresh, 'treasure'))).toMatchObject({ status: 'won', found: 5, score: 750 })
  const [first, second, third, fourth] = all(fresh, 'bomb')
  expect(openAll(fresh, [first!, second!, third!])).toMatchObject({ status: 'playing', shield: 0, energy: 25 })
  const lost = openAll(fresh, [first!, second!, third!, fourth!])
  expect(lost).toMatchObject({ status: 'lost', energy: 0, extraEvents: 4 })
  expect(openCell(lost, all(lost, 'treasure')[0]!)).toBeUndefined()
})

it('earns by hints, and takes their price also when nothing is left to find', () => {
  const hinted = takeHint(hunt(1))!
  expect(hinted).toMatchObject({ coins: 220, found: 1, score: 50 })
  expect(takeHint({ ...hinted, coins: 29 })).toBeUndefined()
  const cells = hinted.cells.map((cell) => ({ ...cell, revealed: true }))
  expect(takeHint({ ...hinted, cells })).toMatchObject({ coins: 190, found: 1, score: 50 })
})

it('turns a bomb into a cell that tells what touches it', () => {
  const fresh = hunt(2)
  const defused = defuseBomb(fresh, () => 0)!
  const at = all(fresh, 'bomb')[0]!
  expect([defused.cells[at]!.type, defused.defuse, treasuresNear(defused, at)]).toEqual(['empty', 0, treasuresNear(fresh, at)])
  expect(defuseBomb(defused, () => 0)).toBeUndefined()
})
