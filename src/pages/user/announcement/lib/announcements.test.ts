import { expect, it } from 'vitest'
import { speak } from '@tests/language'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { isFound, statusOf, typeOf } from './listed'
import { standingOf, linesOf } from './standing'
import { useAnnouncementDetail } from './useAnnouncementDetail'

const NOW = Date.parse('2026-05-10T12:00:00+08:00')

it.each([
  [{ apply_status: 1, status: 5 }, 'submitWork', 'submit'],
  [{ apply_status: 2, status: 2 }, 'withBrand', undefined],
  [{ status: 2, budget_status: 0, total_quota: 0 }, 'apply', 'apply'],
  [{ status: 2, total_quota: 5, taken_count: 5 }, 'quotaFull', undefined],
  [{ status: 2, budget_status: 1, total_quota: 0 }, 'quotaFull', undefined],
  [{ status: 0 }, 'ended', undefined],
  [{ status: 0, is_mine: true }, 'goOn', 'edit'],
  [{ status: 2, is_mine: true }, 'invite', 'share'],
  [{ status: 5, is_mine: true }, 'publishNext', 'again'],
  [{ status: 4, budget_status: 3 }, 'closed', undefined],
  [{ status: 2, deadline_time: '2026-05-10 12:00:00' }, 'ended', undefined],
])('offers for %j: %s', (announcement, label, act) => expect(standingOf({ id: 1, ...announcement }, NOW)).toEqual({ label, act }))

it('reads rules as lines, as JSON and as a list', () => {
  expect(['一\r\n\n二 ', '[{"label":"一"},{"name":"二"}]', ['一', { text: '二' }]].map(linesOf)).toEqual(Array(3).fill(['一', '二']))
  expect([undefined, '', 7].map(linesOf)).toEqual([[], [], []])
})

it('names kinds and states, also those of tomorrow', () => {
  expect([1, 'visit', '校园任务', undefined].map((announcement_type) => typeOf({ id: 1, announcement_type }))).toEqual([
    '种草',
    '探店',
    '校园任务',
    '通告',
  ])
  const past = { status: 2, deadline_time: '2026-05-09 23:59:59' }
  expect(
    [
      { status: 0 },
      { status: 2, budget_status: 1, budget_status_text: '名额已满' },
      { status: 2, budget_status: 0, budget_status_text: '可接单' },
      past,
      {},
      { status: '火热' },
    ].map((each) => statusOf({ id: 1, ...each }).name),
  ).toEqual(['草稿', '名额已满', '招募中 · 可接单', '已截止', '招募中', '火热'])
})

it('keeps of a search what holds its words, and what may have been found in the other language', async () => {
  const listed = [{ title: '拍一杯 Latte' }, { title: '写写红茶', brand_name: '拿铁铺' }, { title: 'Film a latte' }]
  const found = (word: string) => listed.map((each) => isFound({ id: 1, ...each }, word))
  expect([found('latte'), found('拿铁')]).toEqual([
    [true, true, true],
    [false, true, false],
  ])
  await speak('en-US')
  const inEnglish = found('拿铁')
  await speak('zh-CN')
  expect(inEnglish).toEqual([false, true, true])
})

it('counts one view however often the page comes back, leaves what is being read, and says that it is gone', async () => {
  platform.api({ 'GET /daren/announcements/7': { id: 7, title: '拍一杯拿铁' }, 'POST /daren/announcements/7/view': {} })
  const { model, page } = await openModel(useAnnouncementDetail)
  model.choose('7')
  await model.load()
  await callHook(page, 'show')
  await callHook(page, 'show')
  expect(platform.requests.map(({ method }) => method)).toEqual(['GET', 'POST'])
  platform.api({ 'GET /daren/announcements/7': fail(404, '', 404) })
  await model.load()
  expect([model.record.value?.title, model.reason.value]).toEqual(['拍一杯拿铁', '该任务通告不存在或已被删除'])
})
