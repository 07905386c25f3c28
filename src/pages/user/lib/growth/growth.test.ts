import { expect, it } from 'vitest'
import type { LevelInfo } from '@/api/modules/session'
import { badgeOf, summaryOf, tabsOf } from './badges'
import { ringOf, scoreColour } from './charts'
import { levelBenefits, levelDistance, levelProgress, radarAxes } from './panel'
import { experienceByDay, groupByDay } from './records'
import { benefitTags } from './unlocks'

it.each<[LevelInfo | undefined, number, number, string]>([
  [undefined, 100, 50, ''],
  [{ level_name: '钻石' }, 40_000, 50, '钻石'],
  [{ min_growth: 500, next_level_growth: 500 }, 400, 80, '再得 100 成长值升级'],
  [{ min_growth: 500, next_level_growth: 2000 }, 400, 0, '再得 1,600 成长值升级'],
  [{ min_growth: 500, next_level_growth: 2000 }, 1250, 50, '再得 750 成长值升级'],
  [{ min_growth: 500, next_level_growth: 2000 }, 2100, 100, '再得 -100 成长值升级'],
])('tells of %o with %i growth how far the next level is', (level, growth, progress, distance) => {
  expect([levelProgress(level, growth), levelDistance(level, growth)]).toEqual([progress, distance])
})

it('keeps the radar on its rings, whether credit counts to 100 or 1000', () => {
  const figures = { integralBalance: 25_000, growthValue: 5000, creditScore: 890, creditScoreText: '890', exp: 2500 }
  expect(radarAxes(figures).map(({ value, displayValue }) => [value, displayValue])).toEqual([
    [100, '25,000'],
    [50, '5,000'],
    [89, '89'],
    [50, '2,500'],
  ])
  expect(radarAxes({ ...figures, creditScore: 0, creditScoreText: '-' })[2]).toMatchObject({ value: 0, displayValue: '-' })
})

it('reads benefits however they are written', () => {
  expect(levelBenefits({ benefits: { a: '1', b: '2', c: '3', d: '4' } })).toEqual(['1', '2', '3'])
  expect(levelBenefits({ benefits: ['1', '2', '3', '4'] })).toHaveLength(4)
  expect([['a'], '["a","b"]', 'a, ,b', '12', '', undefined].map((benefits) => benefitTags({ benefits }))).toEqual([
    ['a'],
    ['a', 'b'],
    ['a', 'b'],
    ['12'],
    [],
    [],
  ])
})

it('groups growth by day, with what was lost as a loss', () => {
  const days = groupByDay([
    { id: 1, growth_type: 2, growth_value: -30, create_time_text: '2026-05-02 09:00' },
    { id: 2, value: 12, source_text: ' 签到 ', create_time: Date.parse('2026-05-01T23:30:00+08:00') / 1000 },
    { id: 3, growth_type: 1, growth_value: 5, description: '任务', create_time_text: '2026-05-02 08:00' },
    { id: 4, growth_value: 1, create_time: 0 },
  ])
  expect(days.map(({ date, rows }) => [date, rows.map(({ id, isLast }) => [id, isLast])])).toEqual([
    [
      '2026-05-02',
      [
        [1, false],
        [3, true],
      ],
    ],
    ['2026-05-01', [[2, true]]],
    ['未知日期', [[4, true]]],
  ])
  expect(days[0]!.rows[0]).toMatchObject({ type: 'spend', value: 30, title: '成长值变动', desc: '成长值记录' })
  expect(days[1]!.rows[0]).toMatchObject({ type: 'earn', value: 12, title: '签到' })
})

it('reads of experience when it came, or what it was for', () => {
  const days = experienceByDay([
    { id: 1, name: '签到', desc: '2026-05-02 09:00' },
    { id: 2, title: '任务', description: '完成任务《去咖啡店打卡》获得经验', amount: null },
    { id: 3, title: '连续签到', desc: '2026-05-01 起连续签到 7 天' },
  ] as never)
  expect(days.map(({ date, rows }) => [date, rows.map(({ title, note, amount }) => [title, note, amount])])).toEqual([
    ['2026-05-02', [['签到', '09:00', 0]]],
    [
      '',
      [
        ['任务', '完成任务《去咖啡店打卡》获得经验', 0],
        ['连续签到', '2026-05-01 起连续签到 7 天', 0],
      ],
    ],
  ])
})

it('works out what servers leave out of a badge', () => {
  const top = badgeOf({
    achievement_level: 2,
    achievement_type: 'streak_days',
    completed_at: '2026-05-01 08:00',
    reward_integral: 30,
    reward_granted: 1,
  })
  expect(top).toMatchObject({
    earned: true,
    percent: 100,
    nextText: '已到最高一级',
    date: '2026-05-01',
    name: '天天见面',
    rewardText: '奖励 +30 · 已发放',
  })
  const begun = badgeOf({ achievement_type: 'new', current_value: 3, next_level_info: { name: '青铜', target: 10 } })
  expect(begun).toMatchObject({ earned: false, percent: 30, icon: 'locked', group: 'growth', name: '神秘徽章', nextText: '下一级 · 青铜' })
  expect([140, -5, Number.NaN].map((progress_percent) => badgeOf({ progress_percent }).percent)).toEqual([100, 0, 0])
  expect(tabsOf([top, begun]).map(({ id }) => id)).toEqual(['all', 'persistence', 'growth'])
  expect([summaryOf([top, begun, begun]), summaryOf([])]).toEqual([
    { earned: 1, total: 3, percent: 33 },
    { earned: 0, total: 0, percent: 0 },
  ])
})

it('draws the ring by its size and the colour of the score', () => {
  expect([300, 60, 0].map(ringOf)).toEqual([
    { size: 300, width: 20, radius: 138 },
    { size: 60, width: 6, radius: 25 },
    { size: 150, width: 10, radius: 68 },
  ])
  expect([90, 89, 50, 49].map(scoreColour)).toEqual(['#FFD700', '#4CAF50', '#2196F3', '#FF9800'])
})
