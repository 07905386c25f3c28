/*
 * Checks the yearly report from the choice of its year to its drawings, with `platform.api` giving
 * the server's answers. Tests of composables open them with `openModel`, drive them as a page
 * would, and then look at their refs and at the requests and calls that `platform` recorded. The
 * others call plain functions and compare exact figures, so a change to a layout constant has to
 * be followed here. A session is saved before whatever needs a member.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import type { AnnualReport } from '@/api/modules/footprint'
import { thisYear, useAnnualReport } from '@/composables/useAnnualReport'
import { saveSession } from '@/utils/auth'
import { fail, platform } from '@tests/platform'
import { drawPicture, fitText } from './draw-picture'
import { streetOf, trailOf } from './drawings'
import { barWidth, sayFigure } from './pk'
import { previewSize } from './usePicture'
import { usePk } from './usePk'

const PK = 'POST /footprint/annual/pk'
const HISTORY = 'GET /footprint/annual/pk/history'
/**
 * Bodies of the POST requests in the order sent. The history is read with GET and stays out, so
 * the length tells how many matches were begun.
 */
const started = () => platform.requests.filter(({ method }) => method === 'POST').map(({ data }) => data)

// Runs after a failed test too; otherwise the faked 2027 would reach `thisYear` in the tests that
// follow.
afterEach(() => void vi.useRealTimers())

// Each row gives the month, the reports of this year and the last, and how far the year shown lies
// from this one. One city holds the new year in February but not in January, unless there is no
// last year to go back to.
it.each([
  ['nothing but eggs', 'Feb', [{ cities: 0, eggs_earned: 5 }, { cities: 3 }], -1],
  ['a first walk', 'Feb', [{ cities: 1 }, { cities: 3 }], 0],
  ['a first walk', 'Jan', [{ cities: 1 }, { cities: 3 }], -1],
  ['a first walk, for a member who has just come', 'Jan', [{ cities: 1 }, undefined], 0],
  ['nothing, as in the year before', 'Feb', [{ cities: 0 }, { cities: 0 }], 0],
  ['nothing, for a member who has just come', 'Feb', [{ cities: 0 }, undefined], 0],
] as const)('opens the year that has just begun with %s in %s', async (_, month, [present, last], shown) => {
  // Only `Date` is faked, so timers and promises run on as usual.
  vi.useFakeTimers({ now: new Date(`4 ${month} 2027`), toFake: ['Date'] })
  saveSession('token', { id: 8 })
  const year = thisYear()
  platform.api({
    'GET /footprint/annual': ({ data }: { data: { year: number } }) => {
      const report = data.year === year ? present : last
      return report ? { report: { year: data.year, ...report } } : {}
    },
  })
  const { model } = await openModel(useAnnualReport)
  // With `true` the model may go back a year; without it, below, the year asked for opens however
  // little it holds. The first row thus shows 2026, then 2027.
  await model.open(year, true)
  expect(model.record.value?.year).toBe(year + shown)
  await model.open(year)
  expect(model.record.value?.year).toBe(year)
})

it('keeps a young report when the last one does not load', async () => {
  saveSession('token', { id: 8 })
  platform.api({
    'GET /footprint/annual': ({ data }: { data: { year: number } }) =>
      data.year === thisYear() ? { report: { title_name: '初次见面' } } : fail(500),
  })
  const { model } = await openModel(useAnnualReport)
  await model.open(thisYear(), true)
  expect(model.record.value?.title_name).toBe('初次见面')
})

it('shows both figures of a match beside the larger one', () => {
  // 1 of 80 is 1.25 percent, rounded to 1 and raised to 3 so that it can be seen. Only a match of
  // two zeros has no bar.
  expect([barWidth(0, 0, 0), barWidth(1, 1, 80), barWidth(80, 1, 80), barWidth(undefined, undefined, 2)]).toEqual([0, 3, 100, 3])
  expect([sayFigure(2.25), sayFigure('4.0'), sayFigure()]).toEqual(['2.3', '4', '0'])
})

it('begins the match of a link as soon as somebody is logged in', async () => {
  platform.api({ [PK]: { items: [], result: 'win' }, [HISTORY]: { data: { items: null, my_user_id: '8' } } })
  const { page, model } = await openModel(usePk)
  model.start({ year: '2026', friend_id: '3' })
  model.show()
  // Without a session the friend is remembered and nothing is sent.
  expect([model.friend.value, started()]).toEqual(['3', []])
  expect(platform.calls('navigateTo')[0].url).toContain('/pages/login/index')

  saveSession('token', { id: 8 })
  await callHook(page, 'show')
  model.show()
  await callHook(page, 'ready')
  // One request, although `show` ran more than once, and the texts from the link have become
  // numbers.
  expect(started()).toEqual([{ friend_id: 3, year: 2026 }])
  expect([model.result.value?.result, model.history.value?.my_user_id]).toEqual(['win', 8])
})

// The first two never reach the server and get a toast. The others send one request and keep their
// reason on the page; an empty answer counts as a missing report.
it.each([
  ['', {}, '', '填一个好友 ID'],
  ['0', {}, '', '填一个好友 ID'],
  ['3', {}, '有一方还没有年度报告', undefined],
  ['3', fail(404, '没有找到这位好友'), '没有找到这位好友', undefined],
])('says why there is no match with "%s"', async (friend, answer, problem, toast) => {
  saveSession('token', { id: 8 })
  platform.api({ [PK]: answer })
  const { page, model } = await openModel(usePk)
  model.friend.value = friend
  model.play()
  await callHook(page, 'ready')
  expect([model.problem.value, platform.calls('showToast')[0]?.title, started().length]).toEqual([problem, toast, toast ? 0 : 1])
})

it('draws all of a year above the foot of its picture, and ends in "…" what is too long', () => {
  const texts: [text: string, x: number, y: number][] = []
  // Records `fillText` and measures 50 for each character, or 15 in a text with a slash. Any other
  // call does nothing, and set values are dropped.
  const pen = new Proxy({} as Record<string, unknown>, {
    get: (_, name) =>
      name === 'fillText'
        ? (...text: [string, number, number]) => texts.push(text)
        : name === 'measureText'
          ? (text: string) => ({ width: text.length * (text.includes('/') ? 15 : 50) })
          : () => {},
    set: () => true,
  })
  const cities = ['杭州', '上海', '乌鲁木齐', '苏州', '广州'].map((city) => ({ city, zones_visited: 1, zones_total: 8 }))
  drawPicture(pen as never, 2026, { title_name: '很长很长很长很长的称号', data: { cities } } as unknown as AnnualReport)
  const at = (text: string) => texts.find(([words]) => words === text)?.slice(1)
  // The title may be 480 wide: eight letters and the mark take 450, a ninth would make 500. The
  // fifth fact stands at 730 + 4 × 32 = 858.
  expect([at('很长很长很长很长…'), at('0.0'), at('年度金蛋'), at('城市集章'), at('上海'), at('乌…')]).toEqual([
    [56, 400],
    [246, 560],
    [56, 858],
    [56, 896],
    [316, 926],
    [56, 954],
  ])
  // The fifth city is left out, as there is room for four.
  expect(at('广州')).toBeUndefined()
  expect(fitText('一', () => false)).toBe('一…')
  // 375 − 60 = 315, and 420 − 60 = 360 is cut to 330.
  expect([previewSize(375), previewSize(420)]).toEqual([
    { width: 315, height: 560 },
    { width: 330, height: 586 },
  ])
})

it('draws a window for each light, gold for those lit first, and never more than 40', () => {
  const windows = (lights: number, first: number) => {
    // The arc occurs in windows only, so houses and glow aren't counted; dark panes drop out by
    // colour.
    const panes = decodeURIComponent(streetOf(lights, first)).match(/a13 13[^/]*fill="#\w+"/g) ?? []
    return ['#F5A623', '#FFF6E4'].map((colour) => panes.filter((pane) => pane.includes(colour)).length)
  }
  // 412 of 2310 make 7 of 40. 1 of 900 would round to none, but one gold window is kept.
  expect([windows(0, 0), windows(11, 9), windows(2310, 412), windows(900, 1)]).toEqual([
    [0, 0],
    [9, 2],
    [7, 33],
    [1, 39],
  ])
  expect([1, 24, 1280].map((arrivals) => decodeURIComponent(trailOf(arrivals)).split('<g ').length - 1)).toEqual([1, 24, 40])
})
