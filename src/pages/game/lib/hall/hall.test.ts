import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { callHook, openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import type { HallStats } from '@/api/modules/game'
import { gameApi } from '@/api/modules/game'
import { saveSession } from '@/utils/auth'
import { mergeHallGames, normaliseHallGame, readHallCache, writeHallCache, type HallGame } from './games'
import { openGame, openGameDetail } from './open'
import { passOn } from './pass-on'
import { hotCodes, recommend, withBadge } from './picks'
import { findGames, searchableGames, searchActionLabel } from './search'
import { useHall } from './useHall'
import './texts'

// For these tests two games have no page, whichever are built by now.
vi.mock('@/utils/route-guard/registered-pages', () => ({
  isRegisteredPage: (path?: string) =>
    !!path?.startsWith('/pages/') && !path.includes('sudoku') && !path.includes('/game-extra/duck-merge'),
}))

const codes = (games: { code: string }[] | undefined) => games?.map(({ code }) => code)
const game = (code: string) => normaliseHallGame({ code, name: code })
const counted = (rows: Record<string, Partial<HallStats[string]>>) =>
  Object.fromEntries(Object.entries(rows).map(([code, row]) => [code, { code, ...row }])) as HallStats

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
})
afterEach(() => void vi.useRealTimers())

it('lists each game once, as the server describes it, and none without a page', () => {
  const served = [
    { game_type: 'linklink', name: '连一连', play_count: 15_000 },
    { game_type: 'link_game', name: '又一次' },
    { game_type: 'sudoku', name: '数独' },
    { game_type: 'compatibility', name: '缘分' },
    { code: 'reunion_relay', name: '团圆' },
    { code: 'yuxiang_relay', name: '同一页' },
    { code: 'unheard_of', name: '没有页面' },
  ]
  const games = mergeHallGames({ list: served })!
  expect(games[0]).toMatchObject({ code: 'link_game', name: '连一连', playCount: '1.5万', badgeType: 'hot', category: 'luck' })
  expect(codes(games)!.slice(0, 2)).toEqual(['link_game', 'reunion_relay'])
  for (const code of ['sudoku', 'compatibility', 'yuxiang_relay', 'unheard_of']) expect(codes(games)).not.toContain(code)
  expect(games.filter(({ code }) => code === 'link_game')).toHaveLength(1)

  expect(codes(mergeHallGames({ list: served, configured: false }))).not.toContain('reunion_relay')
  expect(mergeHallGames({ list: [], configured: true })).toBeUndefined()
})

it('remembers the list for a day, for this brand and this language', () => {
  writeHallCache(0, [game('link_game'), { ...game('compatibility') }])
  const day = 24 * 60 * 60 * 1000
  vi.setSystemTime(Date.now() + day)
  expect(codes(readHallCache(0))).toEqual(['link_game'])
  expect(readHallCache(7)).toEqual([])
  vi.setSystemTime(Date.now() + 1)
  expect(readHallCache(0)).toEqual([])
})

it('recommends what is played most today, three further with each batch', () => {
  const list = ['link_game', 'match3', 'puzzle', 'card_flip'].map(game)
  const stats = counted({
    match3: { today_plays: 5, my_plays: 2, my_best: 40 },
    puzzle: { today_plays: 2, my_plays: 1, my_best: null },
    link_game: { played_count: 90 },
  })
  const picks = (batch: number) => codes(recommend(list, stats, batch).map((pick) => pick.game))
  expect(picks(0)).toEqual(['match3', 'puzzle', 'link_game', 'card_flip'])
  expect(picks(1)).toEqual(['card_flip', 'match3', 'puzzle', 'link_game'])
  expect(recommend(list, stats, 0).map(({ tag }) => tag.split('.')[1])).toEqual(['recTagMine', 'recTagHot', 'recTagFresh', 'recTagFresh'])
  expect(recommend(list, undefined, 0)[0]!.tag).toBe('')
})

it('calls hot what is played today, or on a quiet day what most have played', () => {
  const rows = { link_game: { today_plays: 0, played_count: 9 }, match3: { today_plays: 1, played_count: 2 }, puzzle: { played_count: 0 } }
  expect([...hotCodes(counted(rows))]).toEqual(['match3'])
  const quiet = hotCodes(counted({ ...rows, match3: { played_count: 2 } }))
  expect([...quiet]).toEqual(['link_game', 'match3'])
  expect(withBadge(game('pk_link_game'), new Set(['pk_link_game'])).badgeType).toBe('pk')
  expect(withBadge({ ...game('puzzle'), badgeType: 'new' } as HallGame, quiet).badgeType).toBe('')
})

it('opens a game by any of its names, with the brand it is played for', async () => {
  openGame({ code: 'scratch-card' }, 12)
  openGame({ code: 'connect-four' })
  openGame({ code: 'unknown', path: '/pages/game/own?mode=1' }, 12)
  openGameDetail(game('link_game'), 12)
  await flushPromises()
  expect(platform.calls('navigateTo').map(({ url }) => url)).toEqual([
    '/pages/game/scratch?brand_id=12',
    '/pages/game/connect-four/index',
    '/pages/game/own?mode=1&brand_id=12',
    '/pages/game/detail?id=link_game&brand_id=12',
  ])
  for (const refused of [{ code: 'constructor' }, { code: 'x', path: '/pages/game/play?id=1' }]) openGame(refused)
  expect(platform.calls('showToast').map(({ title }) => title)).toEqual(['该游戏暂不可用', '该游戏暂不可用'])
})

it('leads from an old address to the new one, or to the hall, and never back to the blank page', async () => {
  await passOn('/pages/game-extra/parkour/index', { brand_id: '12', from: '', word: '小 鸭' })
  await passOn('/pages/game-extra/duck-merge/index', {})
  expect(platform.calls('redirectTo').map(({ url }) => url)).toEqual([
    `/pages/game-extra/parkour/index?brand_id=12&word=${encodeURIComponent('小 鸭')}`,
    '/pages/game/index',
  ])
})

it('finds games by name, code or the word that others use, in the order asked for', () => {
  const games = searchableGames([
    { game_type: 'lucky_wheel', name: '幸运转盘', difficulty: 'High', max_reward_per_round: 5, created_at: 3 },
    { game_type: 'match3', name: '品牌消消乐', level: 3, max_reward: 9, created_at: 9 },
    { game_type: 'fortune_box', name: '运势宝盒', difficulty_text: '中等', created_at: 5 },
    { game_type: 'sudoku', name: '数独' },
  ])
  const stats = counted({ match3: { today_plays: 2 }, fortune_box: { today_plays: 3 } })
  const find = (word: string, sort: Parameters<typeof findGames>[3] = 'default') => codes(findGames(games, stats, word, sort))
  expect([find(' LUCKY'), find('大 转盘'), find('数独'), find('品牌消')]).toEqual([['lucky_wheel'], ['lucky_wheel'], [], ['match3']])
  const hoops = searchableGames([{ game_type: 'basketball', name: '投篮' }])
  const named = (word: string) => findGames(hoops, stats, word, 'default').map(({ name }) => name)
  expect([named(''), named('投篮'), named('投篮高手')]).toEqual([['投篮'], ['投篮', '投篮高手'], ['投篮高手']])
  const path = '/pages/game/pixel-jump/index'
  expect(searchableGames([{ game_type: 'jump_of_theirs', name: '跳一跳', path }])).toMatchObject([{ code: 'jump_of_theirs', path }])
  expect(find('', 'reward')).toEqual(['match3', 'lucky_wheel', 'fortune_box'])
  expect(find('', 'new')).toEqual(['match3', 'fortune_box', 'lucky_wheel'])
  expect(find('', 'difficulty')).toEqual(['match3', 'fortune_box', 'lucky_wheel'])
  expect(findGames(games, stats, '', 'hot').map(({ hot }) => hot)).toEqual([true, false, false])
  expect(['大转盘', '今日运势', '塔罗大转盘'].map((name) => searchActionLabel({ code: '', name }))).toEqual(['去玩', '去看', '去玩'])
})

it('keeps the games when a reload fails, and forgets a member who has left', async () => {
  saveSession('token', {})
  const answers = {
    'GET /game/tasks': { list: [{ game_type: 'link_game', name: '连连看' }] },
    'GET /game/hall-stats': { list: counted({ link_game: { today_plays: 2 } }) },
    'GET /game/records': { list: [{ game_type: 'linklink', game_name: '连连看', played_at: '2026-12-23 10:00:00' }] },
    'GET /signin/status': { continuous_days: 5 },
    'GET /signin/continuous-rewards': { rewards: [3, 7, 15].map((days) => ({ type: 'continuous', days, points: days })) },
  }
  platform.api(answers)
  const { page, model: hall } = await openModel(useHall)
  await flushPromises()
  expect(hall.list.value[0]).toMatchObject({ code: 'link_game' })
  expect(hall.streak.value).toEqual({ days: 5, toNext: 2, points: 7 })
  expect(hall.recentPlays.value).toMatchObject([{ code: 'link_game' }])

  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  platform.api({ ...answers, 'GET /game/tasks': fail(500, '坏了', 500), 'GET /game/records': { list: [] } })
  await hall.refresh()
  expect([hall.list.value.length > 0, hall.errorText.value]).toEqual([true, '游戏没有加载出来'])

  saveSession('another', {})
  await callHook(page, 'show')
  await flushPromises()
  expect([hall.recentPlays.value, hall.streak.value.days]).toEqual([[], 0])
})

it('offers another try at the first visit while the server hangs, and shows what comes late', async () => {
  vi.useRealTimers()
  vi.useFakeTimers()
  let answerLate: (answer: object) => void = () => {}
  const ask = vi.spyOn(gameApi, 'getGameTasks').mockImplementation(() => new Promise((resolve) => void (answerLate = resolve as never)))
  const { model: hall } = await openModel(useHall)
  expect([hall.listLoading.value, hall.errorText.value]).toEqual([true, undefined])
  await vi.advanceTimersByTimeAsync(6000)
  expect([hall.listLoading.value, hall.errorText.value]).toEqual([false, '游戏没有加载出来'])
  const answerFirst = answerLate
  void hall.refresh()
  expect([ask.mock.calls.length, hall.listLoading.value]).toEqual([2, true])
  answerFirst({ list: [{ game_type: 'link_game', name: '连连看' }] })
  await vi.advanceTimersByTimeAsync(0)
  expect(hall.list.value[0]).toMatchObject({ code: 'link_game' })
})
