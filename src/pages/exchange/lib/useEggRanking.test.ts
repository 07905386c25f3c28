import { beforeEach, expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { userApi } from '@/api/modules/user'
import { saveSession } from '@/utils/auth'
import { rankingRow, useEggRanking } from './useEggRanking'

const CACHE = 'gold_egg_ranking_cache_v1'
const rows = (count: number, name = '甲') =>
  Array.from({ length: count }, (_, index) => ({ id: index + 1, nickname: name, total_integral: 100 - index }))
const answerWith = (answer: object) => vi.spyOn(userApi, 'getPointsRanking').mockResolvedValue(answer as never)

beforeEach(() => {
  platform.storage.clear()
  saveSession('a.b.c', { id: 1 })
})

it('counts places and pages where the server names none', async () => {
  const ask = answerWith({ list: rows(10), pagination: { total: 25, last_page: 0 }, user_rank: 4, user_total_integral: 97 })
  const ranking = useEggRanking()
  await ranking.open()
  expect([ranking.state.value, ranking.total.value, ranking.mine.value]).toEqual(['more', 25, { rank: 4, points: 97 }])
  ask.mockResolvedValue({ list: [{ id: 11 }], pagination: { total: 25 } } as never)
  await ranking.loadRanking(false)
  expect(ask).toHaveBeenLastCalledWith({ period: 'total', page: 2, limit: 10 })
  expect(ranking.items.value.at(-1)).toMatchObject({ uid: '11', rank: 11, points: 0 })
  expect(rankingRow({ points: 0, score: 5, name: '乙', portrait: 'a.png' }, 3)).toMatchObject({
    points: 0,
    nickname: '乙',
    avatar: 'a.png',
    rank: 3,
  })
})

it("shows what was seen last, but no other member's own place", async () => {
  const entry = {
    list: rows(60).map((row, index) => rankingRow(row, index + 1)),
    page: 6,
    lastPage: 9,
    total: 90,
    myRank: { rank: 2, points: 99 },
    memberId: 1,
    ts: 0,
  }
  platform.storage.set(CACHE, { total: entry, week: { ...entry, memberId: 2 } })
  const ranking = useEggRanking()
  expect(ranking.restoreRankingFromCache('total')).toBe(true)
  expect([ranking.items.value.length, ranking.mine.value.rank]).toEqual([10, 2])
  ranking.restoreRankingFromCache('week')
  expect([ranking.items.value.length, ranking.mine.value.rank]).toEqual([10, undefined])
  expect(ranking.restoreRankingFromCache('half_month')).toBe(false)
  vi.spyOn(userApi, 'getPointsRanking').mockRejectedValue(new Error('offline'))
  await ranking.open()
  expect([ranking.items.value.length, ranking.state.value]).toEqual([10, 'error'])
})

it('reads of a damaged store what can be read', () => {
  const ranking = useEggRanking()
  for (const damaged of ['x', { total: null }, { total: { list: [null, 'x'] } }]) {
    platform.storage.set(CACHE, damaged)
    expect(ranking.restoreRankingFromCache('total')).toBe(false)
  }
  platform.storage.set(CACHE, { total: { list: [null, { uid: 7, nickname: null }], memberId: 1, myRank: 'x', lastPage: 'x' } })
  expect(ranking.restoreRankingFromCache('total')).toBe(true)
  expect(ranking.items.value).toMatchObject([{ rank: 1, uid: '7', nickname: '', points: 0 }])
  expect([ranking.mine.value, ranking.state.value]).toEqual([{}, 'end'])
})

it('shows the period chosen last, whatever answers later', async () => {
  let answerFirst: (answer: unknown) => void = () => {}
  vi.spyOn(userApi, 'getPointsRanking').mockImplementation((({ period }: { period: string }) =>
    period === 'total'
      ? new Promise((resolve) => {
          answerFirst = resolve
        })
      : Promise.resolve({ list: rows(1, '周榜') })) as never)
  const ranking = useEggRanking()
  const first = ranking.open()
  await ranking.choose('week')
  answerFirst({ list: rows(3, '总榜') })
  await first
  expect(ranking.items.value.map(({ nickname }) => nickname)).toEqual(['周榜'])
  expect(Object.keys(platform.storage.get(CACHE) as object)).toEqual(['week'])
})
