import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { type TextKey } from '@/utils/i18n'
import { tellChange } from '@/utils/request/changes'
import { gameDetailOf, prizeLadder } from './detail'
import { openGameDetail } from './open'
import { rulesOf } from './rules'
import { useGameDetail } from './useGameDetail'
import './texts'

vi.mock('@/utils/route-guard/registered-pages', () => ({ isRegisteredPage: (path?: string) => !!path }))

const detail = (entry: object, code = 'puzzle') => gameDetailOf([{ game_type: code, ...entry }], code)!

it('says what a round costs and what a day allows', () => {
  const lines = (entry: object) => rulesOf(detail(entry))
  expect(lines({ daily_free_times: 3, cost_points: 10, daily_limit: 5 }).slice(0, 2)).toEqual([
    '每日前 3 次免费，之后每次消耗 10 金蛋',
    '每日最多可游玩 5 次',
  ])
  expect(lines({ cost: 0 })[0]).toBe('当前免费开放，不消耗金蛋')
  expect(lines({})[0]).toBe('玩完一局再结算金蛋')
  expect(lines({ cost: 8 })[0]).toBe('每次游玩消耗 8 金蛋')

  const served = rulesOf(detail({ rules: [' 先来的先玩 ', ''] }), {
    rules: ['gameDetailPage.limitRounds', 'gameDetailPage.rule2', '每日最多可游玩 0 次' as TextKey],
  })
  expect(served).toEqual(['先来的先玩', '每日最多可游玩 {n} 次', '分数越高，金蛋越多'])
})

it('promises only what the server says it pays', () => {
  expect(prizeLadder(detail({}))).toEqual([])
  const prize_pool = [{ type: 'integral', name: '48 枚金蛋', value_numeric: 48, probability_text: '得 1200 分' }, { type: 'yacht' }]
  expect(prizeLadder(detail({ prize_pool }))).toMatchObject([
    { eggs: 48, level: '得 1200 分' },
    { icon: 'gift', eggs: 0 },
  ])
})

it('plays the pro game by the settings of the plain one, and knows no game that nobody knows', () => {
  const plain = [{ game_type: 'basketball', name: '投篮', cost: 5 }]
  expect(gameDetailOf(plain, 'basketball_pro')).toMatchObject({ name: '投篮高手', cost: 5 })
  expect(gameDetailOf([], 'puzzle')).toMatchObject({ name: '彩块拼图', cost: undefined })
  expect(gameDetailOf([], 'unheard_of')).toBeUndefined()
})

it('shows what the hall knew at once, asks for prices seldom, and hands on what the address carried', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  platform.api({ 'GET /game/tasks': { list: [{ game_type: 'guaguale', name: '刮一刮' }] }, 'GET /game/detail-stats': {} })
  openGameDetail({ code: 'guaguale', name: '从大厅来' })
  const open = async (minutes: number) => {
    vi.setSystemTime(Date.now() + minutes * 60_000)
    let game!: ReturnType<typeof useGameDetail>
    await openPage(
      defineComponent(() => {
        game = useGameDetail()
        game.enter({ id: 'scratch-card', brand_id: '12', task_id: '9', from: '' })
        expect(game.info.value?.name).toBe(minutes === 9 ? '从大厅来' : undefined)
        return () => h('div')
      }),
    )
    await flushPromises()
    return game
  }
  const game = await open(9)
  expect(game.info.value?.name).toBe('刮一刮')
  const requestCount = () => platform.requests.filter(({ path }) => path.startsWith('/game/tasks')).length
  await game.refresh()
  expect(requestCount()).toBe(1)
  vi.setSystemTime(Date.now() + 90_000)
  await game.refresh()
  expect(requestCount()).toBe(2)
  // The round just played may have been the last free one.
  tellChange()
  await game.refresh()
  expect(requestCount()).toBe(3)

  game.startDetailGame()
  await flushPromises()
  expect(platform.calls('navigateTo').at(-1)?.url).toBe('/pages/game/scratch?brand_id=12&task_id=9')
  await open(2)
  vi.useRealTimers()
})
