/*
 * Checks the archive, the page of a school, and the plain functions that put schools into words.
 * The first two run as models against faked API answers, often in odd shapes: numbers as text,
 * nulls, lists under other keys. The functions are called directly. What is expected is the
 * Chinese wording itself, so a change of the texts can break these tests as well as a change of
 * the code.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import '../texts-schools'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import type { UniversityNearby } from '@/api/modules/university'
import { surroundingsOf } from './nearby'
import { bannerOf, describeSchool, linksOf, rankingsOf } from './profile'
import { figuresOf, sayFar, sayZone } from './say'
import { useArchive } from './useArchive'
import { useSchool } from './useSchool'

/**
 * Builds an answer of the archive in which a name serves as key too. The total follows the names,
 * while the categories can be given apart, so a test can offer a school list without any.
 */
const answer = (names: string[], categories = [{ name: '综合', count: 2 }]) => ({
  items: names.map((name) => ({ univ_key: name, school_name: name })),
  total: names.length,
  features: { all: 2 },
  categories,
})
const lastQuery = () => platform.requests.filter(({ path }) => path.endsWith('/universities')).at(-1)?.data

// Storage is emptied because the archive remembers its city: what one test opened would decide
// where the next begins.
beforeEach(() => {
  platform.storage.clear()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  platform.api({ 'GET /universities/cities': { items: [{ city: '杭州', schools: 2 }] }, 'GET /universities': answer(['a']) })
})

it('begins in the city of the address, of last time, or with the first one', async () => {
  const { model } = await openModel(useArchive)
  await model.open()
  expect(model.wish.city).toBe('杭州')
  await model.open('苏州')
  const { model: later } = await openModel(useArchive)
  // Opened without a city, and the faked list knows 杭州 alone, so 苏州 can only come from the last
  // time.
  await later.open()
  expect(later.wish.city).toBe('苏州')
  platform.api({ 'GET /universities/cities': { items: [{ city: '广州市', schools: 2 }] } })
  await later.open('广州')
  await flushPromises()
  // The address said 广州 and the list says 广州市: the search has to use the spelling of the list.
  expect(lastQuery()).toMatchObject({ city: '广州市' })

  platform.storage.clear()
  platform.api({ 'GET /universities/cities': fail(500, '', 500) })
  const { model: lost } = await openModel(useArchive)
  await lost.open()
  // With nothing remembered and no list to pick from, it still begins somewhere: in 广州.
  expect(lost.wish.city).toBe('广州')
})

it('counts what the server counts, also in text', async () => {
  platform.api({ 'GET /universities': { data: { list: [{ univ_key: 'a', school_name: 'a', level_tags: null }], total: '30' } } })
  const { model } = await openModel(useArchive)
  await model.open('杭州')
  // The total came as '30' and must turn into a number, also for the first level. The answer has
  // no features, so the second level carries no `count` at all, rather than a 0.
  expect([model.levels.value[0]!.count, 'count' in model.levels.value[1]!, model.total.value]).toEqual([30, false, 30])
})

it('knows a school that is not there, however the server says it', async () => {
  const { model } = await openModel(useSchool)
  // A school is missing by a 404, by the code 40404 or by the words of the message. Other failures
  // must stay an error, or a broken server would look like a school that doesn't exist.
  for (const [answer, state] of [
    [fail(500, '', 404), 'missing'],
    [fail(40404, '没有'), 'missing'],
    [fail(500, '高校不存在'), 'missing'],
    [fail(500, '坏了'), 'error'],
  ] as const) {
    platform.api({ 'GET /university/a': answer })
    await model.open('a')
    expect(model.state.value).toBe(state)
  }
})

it('offers a sample again once the old code has run out', async () => {
  saveSession('a', {})
  platform.api({
    'GET /university/a': { univ_key: 'a', links: null, counts: null },
    'GET /campus/a/placements': {
      list: [
        { id: 1, title: '试饮', my_claim: null },
        { id: 2, title: '试吃' },
        { id: 3, title: '试用' },
      ],
    },
    'GET /campus/sample/my': {
      list: [
        { placement_id: '1', status: 3, pickup_code: '111111' },
        { placement_id: '2', status: '0', pickup_code: 222222 },
        { placement_id: 3, status: 0, pickup_code: '' },
      ],
    },
    'GET /university/a/tasks': { list: [{ id: 1, title: '关注' }] },
    'GET /campus/verify/status': { state: 'none' },
  })
  const { model } = await openModel(useSchool)
  await model.open('a')
  await flushPromises()
  // Claims find their placement although the ids are text in one list and numbers in the other.
  // The first has status 3 and the third an empty code, so neither counts; the second has status
  // '0' and a code, which comes out as text.
  expect(model.placements.value.map(({ name, my_claim }) => [name, my_claim?.pickup_code])).toEqual([
    ['试饮', undefined],
    ['试吃', '222222'],
    ['试用', undefined],
  ])
  expect(model.tasks.value).toHaveLength(1)
})

// In the third case the name fits but the key doesn't, and the key decides. The name is compared
// only where a key is lacking.
it.each([
  [{ univ_key: 'a' }, 'here'],
  [{ school_name: '运河大学' }, 'here'],
  [{ univ_key: 'b', school_name: '运河大学' }, 'elsewhere'],
  [{ school_name: '湖滨大学' }, 'elsewhere'],
])('knows its own students by the key, or else by the name: %o', async (school, standing) => {
  saveSession('a', {})
  platform.api({
    'GET /university/a': { univ_key: 'a', school_name: '运河大学' },
    'GET /campus/verify/status': { state: 'verified', school },
  })
  const { model } = await openModel(useSchool)
  await model.open('a')
  await flushPromises()
  expect(model.standing.value).toBe(standing)
})

it('forgets the category with the type alone, and keeps a chosen one that has no schools', async () => {
  const { model } = await openModel(useArchive)
  await model.open('杭州')
  model.choose({ category: '综合' })
  // From here on the server names no categories, yet the chosen 综合 has to stay in the list, with a
  // count of 0, or one couldn't see what narrows the search.
  platform.api({ 'GET /universities': answer([], []) })
  model.choose({ feature: '985' })
  await flushPromises()
  expect(lastQuery()).toMatchObject({ category: '综合', feature: '985', type: '', keyword: '' })
  expect(model.categories.value.at(-1)).toEqual({ id: '综合', name: '综合', count: 0 })
  model.word.value = '运河 '
  model.choose({ type: '专科' })
  await flushPromises()
  // Choosing a type drops the category but not the feature, and takes along the typed word,
  // trimmed.
  expect(lastQuery()).toMatchObject({ category: '', feature: '985', type: '专科', keyword: '运河' })
})

it('leaves out what nobody has measured or counted', () => {
  // Below 1000 it reads in metres, above in kilometres with one digit. Null is no distance, so the
  // name stands alone, while 0 is one and means inside the quarter.
  expect([850, 1200, null, 0].map((distance_m) => sayZone({ name: '湖滨', distance_m }))).toEqual([
    '湖滨 850 米',
    '湖滨 1.2 公里',
    '湖滨',
    '湖滨 所在片区',
  ])
  expect(sayFar(1200, 2)).toBe('1.20 公里')
  expect(figuresOf({ univ_key: 'a', school_name: 'a', counts: { mall: null, metro: 3 } })).toBe('地铁 3')
})

it('helps to find what a school has no link for', () => {
  const links = linksOf({ school_name: ' 运河大学 ', links: { official_site: 'https://www.canal.example/' } })
  // No admission link was given and there is no search for one, so its text is empty and it drops
  // out. The official address loses its protocol and the slash at its end.
  expect(links.map(({ key, text, search }) => [key, text, search])).toEqual([
    ['official', 'www.canal.example', undefined],
    ['wechat', '复制校名，去微信搜一搜', 'copy'],
    ['gaokao', '去阳光高考搜「运河大学」', 'web'],
    ['baike', '去百科搜「运河大学」', 'web'],
  ])
  // Without a name there is nothing to search by, so all five texts are empty.
  expect(linksOf({ school_name: '' })).toEqual([])
  // B is in place 0 and C has no place: neither is a ranking.
  expect(rankingsOf('A:1,B:0,C:')).toEqual([{ name: 'A', place: '1' }])
  expect(bannerOf('运河大学')).toBe(bannerOf('运河大学'))
})

it('counts for friends what is around a school, not its programmes', () => {
  const school = { univ_key: 'a', school_name: '运河大学', scale: 28600, campus_n: 3, level_tags: ['985', '211', '双一流'] }
  const words = describeSchool({ ...school, nearest_zone: { name: '湖滨' }, counts: { mall: 2, metro: 1, bus: null, doctor: 40 } })
  // Of three levels only two are named, and 28600 is shortened to 约2.9万. The 3 is 2 malls and 1
  // metro; bus is null and adds nothing, and `doctor` isn't among `SURROUNDINGS`.
  expect(words).toContain('运河大学｜985、211·在校约2.9万·3个校区，紧邻湖滨商圈，周边配套 3 项。')
  // Here `counts` is the sum itself, a shape that its type doesn't allow, hence the cast.
  expect(describeSchool({ ...school, counts: 12 as never })).toContain('周边配套 12 项')
})

// In the first case no places are listed, but 4 malls are counted, which is enough to call the
// figures lent. The second has neither. In the third the 0 is the school's own, so it is shown as
// 0 and not dimmed.
it.each<[string, Partial<UniversityNearby>, { banner: string; nothing: string; tile?: object }]>([
  [
    'lent',
    { poi_collected: false, counts: { mall: 4, metro: 0, bus: null }, nearest_zone: { name: '湖滨' } },
    { banner: '最近商圈「湖滨」的配套快照', nothing: '最近商圈也没有', tile: { value: 4, isDim: true } },
  ],
  ['unknown', { poi_collected: false }, { banner: '不是 0，是没数据', nothing: '尚未采集' }],
  ['own', { poi_collected: true, counts: { mall: 0 } }, { banner: '', nothing: '1.5km 内没有', tile: { value: 0, isDim: false } }],
])('says whose figures they are: %s', (_, record, { banner, nothing, tile }) => {
  const found = surroundingsOf({ school_name: 'a', ...record })
  expect(found.banner).toContain(banner)
  expect(found.nothing).toContain(nothing)
  if (tile) expect(found.tiles[0]).toMatchObject(tile)
})
