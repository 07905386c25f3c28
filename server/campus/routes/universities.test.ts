/*
 * Asks the university routes as a visitor, and as a student for samples, and compares the answers
 * with the sample world. The tests share one server, and the sample claimed in the third stays in
 * its database for whatever runs later. The numbers expected here belong to the sample data, so a
 * school added in 杭州 changes the totals of the first test.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CAMPUS_REFUSED } from '@/api/codes/campus'
import { STUDENT } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

const ask = (query: Record<string, string>) => server.visitor.get(`/universities?${new URLSearchParams({ city: '杭州', ...query })}`)

it('pages through a city, and counts for each filter what another choice would show', async () => {
  const first = await ask({ limit: '20' })
  expect([first.items.length, first.total, first.has_more]).toEqual([20, 24, true])
  // Of the 24 schools the first page took 20, so 4 are left for the second.
  expect((await ask({ limit: '20', page: '2' })).items).toHaveLength(4)

  const found = await ask({ type: '本科', feature: '211', category: '综合' })
  expect(found.items.map(({ univ_key }: { univ_key: string }) => univ_key)).toEqual(['canal', 'wulin'])
  expect(found.features).toMatchObject({ all: 3, '211': 2, '985': 1 })
  // The categories are counted without the chosen 综合 but still within 本科 and 211, which is why 农林
  // shows up although no such school is in the list.
  expect(found.categories).toContainEqual({ name: '农林', count: 1 })
})

it('tells figures that somebody took from those that the quarter lends, and from none', async () => {
  const around = (key: string) => server.visitor.get(`/university/${key}/nearby`)
  const [collectedFigures, lent, unplaced] = await Promise.all(['canal', 'wulin', 'liangmu'].map(around))
  expect(collectedFigures).toMatchObject({ poi_collected: true, counts: { market: 2, convenience: 4 }, nearest_zone: { distance_m: 0 } })
  // Null says that nobody counted; 0 would claim that there is no market.
  expect(lent).toMatchObject({ poi_collected: false, counts: { market: null, convenience: null } })
  expect(unplaced).toMatchObject({ counts: { school: null }, nearest_zone: { distance_m: null } })
  // A school that is known but has no surroundings gets a code of its own, different from that of
  // a key which names no school.
  await expect(around('dongxi')).rejects.toMatchObject({ code: CAMPUS_REFUSED.notSurveyed })
  await expect(around('nowhere')).rejects.toMatchObject({ code: REFUSED.notThere })
})

it('shows at a school its own samples, with the code of whoever holds one', async () => {
  const { items } = await server.visitor.get('/campus/canal/placements')
  expect(new Set(items.map(({ school_id }: { school_id: number }) => school_id))).toEqual(new Set([1]))
  const student = server.logIn(STUDENT)
  const { pickup_code } = await student.post('/campus/sample/claim', { placement_id: 1 })
  // The code in the list has to be the very one that the claim handed out; status 0 is that of a
  // sample just claimed.
  expect((await student.get('/campus/sample/my')).items).toContainEqual(
    expect.objectContaining({ placement_id: 1, status: 0, pickup_code }),
  )
  await expect(server.visitor.get('/campus/sample/my')).rejects.toMatchObject({ status: 401 })
})

it('divides the students of a school among its grounds, and counts none twice', async () => {
  const main = await server.visitor.get('/campus-site/1')
  expect(main).toMatchObject({ is_main: true, student_n: 13000, school: { univ_key: 'canal' } })
  // A ground is not among its own siblings.
  expect(main.siblings.map(({ id }: { id: number }) => id)).toEqual([101, 102])
  expect(await server.visitor.get('/campus-site/10')).toMatchObject({ student_n: 0 })
})
