import { expect, it } from 'vitest'
import { reportIn } from '@/composables/useAnnualReport'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import './texts'
import { scoreDimension } from './title'
import { usePhotoImport } from './usePhotoImport'

const item = (id: number, city = '', zone_key = '') => ({ id, city, zone_key, zone_name: '', taken_at: '' })
const preview = (items: object[], skipped = 0, duplicated = 0) => ({
  statusCode: 200,
  data: JSON.stringify({ code: 200, data: { batch_no: 'b', summary: { parsed: items.length, skipped, duplicated }, items } }),
})

/** What the server says to each photo, by its path. */
async function choose(answers: Record<string, unknown>) {
  const { model } = await openModel(usePhotoImport)
  platform.answers('chooseImage', { tempFilePaths: Object.keys(answers) })
  platform.answers('uploadFile', ({ filePath }: { filePath: string }) => answers[filePath])
  await model.choose()
  return model
}

it('reads nine photos at most, counts what they show, and keeps those that did not arrive', async () => {
  const more = Object.fromEntries(Array.from({ length: 8 }, (_, index) => [`more${index}`, preview([], 1)]))
  const model = await choose({ a: preview([item(1, '杭州', 'x'), item(2, '杭州')]), lost: { statusCode: 502, data: '<html>' }, ...more })
  expect(platform.calls('uploadFile')).toHaveLength(9)
  expect([model.step.value, model.lost.value, model.counts.value.skipped]).toEqual(['result', ['lost'], 7])
  expect(model.figures.value).toEqual({ parsed: 2, cities: 1, zones: 1, km_est: 0 })

  // One of a burst is there already.
  platform.answers('uploadFile', preview([item(3, '上海', 'y'), item(1, '杭州', 'x')]))
  await model.sendAgain()
  expect([model.lost.value, model.figures.value.cities]).toEqual([[], 2])

  platform.api({ 'POST /footprint/import/confirm': fail(500, '稍后再试') })
  await model.confirm()
  expect([model.step.value, model.items.value.length]).toEqual(['result', 3])
  platform.api({
    'POST /footprint/import/confirm': { saved: 3, summary: { cities: 2, zones: 2 } },
    'GET /footprint/import/summary': { points: 3, cities: 2 },
  })
  await model.confirm()
  expect([model.step.value, model.done.value?.saved]).toEqual(['done', 3])
  model.startOver()
  expect([model.step.value, model.items.value]).toEqual(['idle', []])
})

it('goes on after a photo that the server does not take, and takes no other code than 200 for saved', async () => {
  const refused = { statusCode: 200, data: '{"code":413,"message":"文件过大"}' }
  const model = await choose({ a: preview([item(1, '杭州', 'x')]), large: refused, b: preview([item(2, '上海', 'y')]) })
  expect([model.step.value, model.items.value.length, model.counts.value.skipped, model.lost.value]).toEqual(['result', 2, 1, []])
  platform.api({ 'POST /footprint/import/confirm': fail(0, '稍后再试') })
  await model.confirm()
  expect(model.step.value).toBe('result')
  platform.api({ 'POST /footprint/import/confirm': () => null, 'GET /footprint/import/summary': { summary: { points: 2, cities: 2 } } })
  await model.confirm()
  expect(model.done.value).toEqual({ saved: 2, summary: { cities: 2, zones: 2 } })
  await model.readSummary()
  expect(model.summary.value).toEqual({ points: 2, cities: 2 })
})

it('takes what a preview brings whatever its code, and photos whose places have no number yet', async () => {
  const served = (data: unknown, code?: number) => ({ statusCode: 200, data: JSON.stringify({ code, data }) })
  const place = (city: string) => ({ batch_no: 'b', summary: { parsed: 1 }, items: [{ id: null, city }] })
  const model = await choose({ a: served(place('杭州'), 0), b: served(place('上海')), none: served(null, 200) })
  expect([model.figures.value, model.counts.value.skipped]).toEqual([{ parsed: 2, cities: 2, zones: 0, km_est: 0 }, 1])
})

it('reads the report of a year in each form of the answer', () => {
  const report = { title_name: '初次见面', score: 0, data: { dims: [] } }
  for (const answer of [report, { data: report }, { report }, { data: { report } }]) expect(reportIn(answer)).toEqual(report)
  expect(reportIn({ dims: [] })).toEqual({ data: { dims: [] } })
  expect([reportIn({}), reportIn(null), reportIn({ report: null })]).toEqual([undefined, undefined, undefined])
})

it.each([
  ['have no position', preview([], 1), ['没读到位置信息']],
  ['were imported before', preview([], 0, 1), ['这些照片之前导过了']],
  ['did not arrive', { statusCode: 502, data: '' }, []],
  ['were refused', { statusCode: 200, data: '{"code":73003,"message":"明天再来"}' }, ['明天再来']],
])('says so when photos %s', async (_, answer, titles) => {
  const model = await choose({ a: answer })
  expect(model.step.value).toBe('idle')
  expect(platform.calls('showModal').map(({ title }) => title)).toEqual(titles)
})

it.each([
  [{ key: 'km', value: 37.5, gate: '满 50 km' }, [25, 75, 19]],
  [{ key: 'cities', value: 9, gate: '8' }, [25, 100, 25]],
  [{ key: 'lights', value: 1, gate: '随便' }, [20, 100, 20]],
  [{ key: 'lights', value: 0, gate: '0' }, [20, 0, 0]],
  [{ key: 'constructor', value: 5, gate: '1.2.3' }, [0, 100, 0]],
])('scores %o', (dimension, expected) => {
  const { max, percent, points } = scoreDimension(dimension as never)
  expect([max, percent, points]).toEqual(expected)
})
