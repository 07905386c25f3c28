/** What a perfect player reaches is accepted, and an ordinary win pays some ten eggs. */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { openServer, type TestServer } from '../testing'
import { gameOf, LISTED_GAMES } from '../play/game-rows'
import { prizesOf } from '../play/games'
import { NEWCOMER } from '../samples/members'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

async function play(start: object, seconds: number, score: number, figures?: object): Promise<number> {
  const member = server.logIn(NEWCOMER)
  const { session_id } = await member.post('/game/play/start', start)
  server.pass(seconds * 1000)
  return (await member.post('/game/play/finish', { session_id, score, result: 'win', ...figures })).reward_points
}

type Played = [seconds: number, score: number, figures?: object]
it.each<[start: object, perfect: Played, ordinary: Played]>([
  // What opens the round, then seconds and score of a quick perfect one and of an ordinary one.
  [{ game_type: 'grid_puzzle', board_size: 3 }, [4, 580 + 300 + 3 * 176], [120, 400 + 180 + 3 * 60 + 120]],
  [{ game_type: 'grid_puzzle' }, [10, 30 + 40 + 110], [50, 130]],
  [{ game_type: 'puzzle' }, [8, 1000 + 592 + 5 * 60], [150, 1000 + 450 + 100]],
  [{ game_type: 'number_merge' }, [10, 768 + 150 + 440], [150, 1900 + 120]],
  [{ game_type: 'pipe_connect' }, [4, 600 + 172], [60, 800 + 108]],
  [{ game_type: 'color_sort' }, [6, 480 + 9 * 110 + 80], [90, 480 + 5 * 110 + 80 - 35]],
  [{ game_type: 'water_sort' }, [6, 1300 + 320], [60, 800 + 96 - 24]],
  [{ game_type: 'screw_puzzle' }, [4, 1600 + 2 * 196], [50, 900 + 2 * 50]],
  [{ game_type: 'tidy_master' }, [5, 1216 - 3 * 5], [50, 800]],
  [{ game_type: 'pk_link_game' }, [20, 1620], [90, 700]],
  [{ game_type: 'mahjong_link' }, [26, 640 + 11_904 + 576 + 500 + 548 + 50], [70, 1600]],
  [{ game_type: 'match3' }, [30, 20_780], [60, 3400]],
  [{ game_type: 'arrow_maze' }, [9, 80 + 32 * 26 + 141 * 4], [40, 80 + 14 * 26 + 50 * 4 - 28]],
  [{ game_type: 'falling_blocks' }, [50, 4 * 952 + 602 + 44 * 12 + 49 * 30], [120, 2150]],
  [{ game_type: 'duck_falling' }, [60, 2500], [150, 1750]],
  [{ game_type: 'team_match3' }, [26, 3700], [60, 560]],
  [{ game_type: 'slot_match' }, [10, 25 * 20 + 700 + 268], [60, 16 * 20 + 350 + 150]],
  [{ game_type: 'slot_match' }, [3, 505], [45, 13 * 20 + 310 + 190]],
  [{ game_type: 'card_flip' }, [10, 1200 + 580 + 360], [60, 800 + 480 + 140]],
  [{ game_type: 'sokoban' }, [5, 1100 + 200 + 415 - 28 - 5], [100, 700 + 150 + 140 - 100 - 20]],
  [{ game_type: 'parking_jam' }, [5, 1300 + 3 * 235], [70, 800 + 3 * 80 - 2 * 25]],
  [{ game_type: 'connect_four' }, [5, 540], [60, 26 * 10 + 120]],
  [{ game_type: 'gomoku' }, [25, 2370], [90, 35 * 10 + 120]],
  [{ game_type: 'reversi' }, [12, Math.round((2 * 250 + 120 + 7 * 60) * 1.58)], [90, 2 * 156 + 120 + 7 * 20]],
  [{ game_type: 'minesweeper' }, [3, 200 + 56 * 4 + 177 * 1.5 + 260 - 2 * 4], [90, 200 + 56 * 4 + 90 * 1.5 + 260 - 2 * 30]],
  [{ game_type: 'duck_werewolf' }, [11, 4 * 300 + 200], [60, 3 * 100 + 200 + 200]],
  [{ game_type: 'maze_escape' }, [3, 500 + 205 + 76], [50, 500 + 95 + 60 - 18]],
  [{ game_type: 'one_stroke' }, [3, 400 + 210], [30, 400 + 110 - 2 * 18]],
  [{ game_type: 'chinese_chess' }, [3, 800 + 18 * 36 + 2 * 24 + 7 * 8 + 70], [120, 500 + 6 * 36 + 2 * 24 + 9 * 8 + 35]],
  [{ game_type: 'dark_chess' }, [60, 320 + 31 * 24 + 143 + 940 * 3 + 260], [240, 280 + 20 * 28 + 40 * 3 + 260]],
  [{ game_type: 'red_packet' }, [60, 75 * 50], [60, 1100]],
  [{ game_type: 'duck_race', difficulty: 'novice' }, [52, 2000], [70, 1800]],
  [{ game_type: 'duck_one_tap' }, [218, 1560], [300, 1560]],
  [{ game_type: 'redpacket_rain' }, [6, 20 * 5], [20, 58]],
  [{ game_type: 'duck_dash', difficulty_id: 'storm' }, [30, 2000], [30, 1900]],
  [{ game_type: 'duck_climb' }, [60, 4050], [60, 800]],
  [{ game_type: 'duck_slingshot' }, [3, 600], [15, 180 + 300]],
  [{ game_type: 'greedy_duck', difficulty: 'blitz' }, [90, 2100], [90, 450]],
  [{ game_type: 'twenty_four', difficulty: 'expert' }, [3, 900 + 2 * 237], [60, 450 + 2 * 90]],
  [{ game_type: 'duck_tug' }, [36, 1800], [50, 1500]],
  [{ game_type: 'spot_diff' }, [3, 500], [40, 500 - 2 * 10]],
  [{ game_type: 'spot_diff' }, [3, 1000 + 3 * 297], [45, 500 + 3 * 255]],
  [{ game_type: 'idiom_chain' }, [60, 54 * 200 - 240 + 120], [60, 18 * 180 + 120]],
  [{ game_type: 'brain_levels' }, [45, 750 + 285], [360, 30 * 22 + 180 - 30]],
  [{ game_type: 'sudoku' }, [20, 1800 + 740], [240, 600 + 120 - 20]],
  [{ game_type: 'escape_room', difficulty: 'expert' }, [8, 4690 + 1480 + 3 * 422 - 16 * 22], [90, 1440 + 620 + 3 * 120 - 8 * 16]],
  [{ game_type: 'guandan', level_rank: '2', difficulty: 'expert' }, [25, 2000], [70, 950]],
  [{ game_type: 'doudizhu', mode: 'full', difficulty: 'master' }, [10, 1584], [150, 305]],
  [{ game_type: 'guandan', mode: 'practice', difficulty: 'easy' }, [25, 850], [110, 860]],
  [{ game_type: 'doudizhu', mode: 'practice', difficulty: 'expert' }, [8, 310], [60, 335]],
  [{ game_type: 'paodekuai', difficulty: 'hard' }, [8, 850], [90, 750]],
  [{ game_type: 'paodekuai', difficulty: 'sharp' }, [6, 14 * 70], [60, 9 * 70]],
  [{ game_type: 'solitaire', difficulty: 'expert' }, [45, 745 + 1000 + 427 + 600], [500, 675 + 1000 + 200 + 470]],
  [{ game_type: 'blackjack21', difficulty: 'rookie' }, [0.64, 1250], [20, 1000]],
  [{ game_type: 'bullet_hell', difficulty: 'expert' }, [70, 9900], [70, 2500]],
  [{ game_type: 'bullet_survival', difficulty: 'expert' }, [105, 36_000], [60, 6500]],
  [{ game_type: 'shooting' }, [600, 55_000], [75, 2200]],
  [{ game_type: 'mech_run_gun', difficulty: 'expert' }, [33, 16_250], [28, 9000]],
  [{ game_type: 'track_ball', difficulty: 'expert' }, [35, 2400], [53, 1150]],
  [{ game_type: 'tower_defense' }, [190, 4070], [193, 3800]],
  [{ game_type: 'duck_fortress', difficulty: '15' }, [130, 2705], [115, 915]],
  [{ game_type: 'mahjong_solo', difficulty: 'master' }, [4, 4 * 512 + 90 + 2 * 296], [170, 512 + 40 + 2 * 130 + 6 * 55]],
  [{ game_type: 'mini_tank', difficulty: 'expert' }, [24, 14_300], [80, 5000]],
  [{ game_type: 'runner' }, [360, 60_000], [60, 4000]],
  [{ game_type: 'parkour' }, [60, 5800], [40, 2500]],
  [{ game_type: 'pixel_jump', difficulty: 'easy' }, [15.8, 11_336], [20, 9000]],
  [{ game_type: 'pixel_jump', difficulty: 'medium' }, [27.2, 17_789], [60, 11_300]],
  [{ game_type: 'pixel_jump', difficulty: 'hard' }, [32.5, 22_684], [60, 11_300]],
  [{ game_type: 'pixel_jump', difficulty: 'expert' }, [48.4, 30_000], [60, 11_300]],
  [{ game_type: 'billiards', difficulty: 'hard' }, [12.3, 3865], [90, 2210]],
  [{ game_type: 'curling', difficulty: 'expert' }, [50, 10_800], [82, 3600]],
  [{ game_type: 'pinball' }, [90, 15_800], [70, 3200]],
  [{ game_type: 'bowling', difficulty: 'expert' }, [13, 6270], [60, 1050]],
  [{ game_type: 'bowling', difficulty: 'expert' }, [13, 6270], [45, 3300]],
  [{ game_type: 'brick_breaker' }, [21, 770], [150, 1200]],
  [{ game_type: 'basketball' }, [85, 178], [60, 120]],
  [{ game_type: 'precision_shot' }, [60, 395_000], [45, 30_000]],
  [{ game_type: 'fruit_ninja' }, [60, 59_000], [60, 2300]],
  [{ game_type: 'flash_reflex', difficulty: 'expert' }, [60, 25_400], [45, 3600]],
  [{ game_type: 'quiz' }, [10, 10 * 130], [80, 8 * 116]],
  [{ game_type: 'duck_garden' }, [100, 1000], [300, 45 * 20]],
  [{ game_type: 'idle_duck' }, [240, 1900], [300, 100 + 120 + 50]],
  [{ game_type: 'duck_factory' }, [1.3, 2000], [20, 2000, { equipment_total_levels: 6 }]],
  [{ game_type: 'duck_sandbox' }, [1.4, 2000, { material_kinds: 2 }], [20, 2000, { material_kinds: 9 }]],
  [{ game_type: 'duck_shop' }, [60, 1542], [36, 75]],
  [{ game_type: 'duck_life' }, [0.7, 840], [40, 1780]],
  [{ game_type: 'fishing_pond', water: 'deep_sea' }, [54, 8 * 2592], [50, 1400]],
  [{ game_type: 'rhythm_duck', difficulty: 'hard' }, [17.3, 10_382], [25, 3300]],
  [{ game_type: 'rhythm_match', difficulty: 'hard' }, [19, 2000], [72, 2000]],
  [{ game_type: 'brand_treasure' }, [5, 10 * 150 + 29 * 10, { found_alone: 100 }], [60, 930, { found_alone: 100 }]],
  [{ game_type: 'reunion_relay' }, [200, 5700], [80, 500]],
  [{ game_type: 'duck_song_guess', difficulty: 'expert' }, [5.9, 1488], [60, 900]],
  [{ game_type: 'duck_store_tour' }, [9, 1600], [20, 620]],
  [{ game_type: 'duck_styling' }, [5, 1200], [60, 1200]],
])('%s', async (start, perfect, ordinary) => {
  // A day brings only so many eggs.
  server.pass(86_400_000)
  expect(await play(start, ...perfect)).toBeGreaterThan(0)
  const eggs = await play(start, ...ordinary)
  expect(eggs).toBeGreaterThanOrEqual(7)
  expect(eggs).toBeLessThanOrEqual(14)
})

it('pays for no run that was faster than the duck', async () => {
  server.pass(86_400_000)
  expect(await play({ game_type: 'runner' }, 60, 60_000)).toBe(0)
})

it('pays next to nothing for a lesson that one stone solves, and little for luck', async () => {
  server.pass(86_400_000)
  expect(await play({ game_type: 'go_capture', difficulty: 'expert' }, 6, (8 * 520 + 180 - 36 + 900 + 5 * 174) * 1.8)).toBe(5)
  expect(await play({ game_type: 'go_capture', difficulty: 'expert' }, 2, (5 * 520 + 180 + 900 + 5 * 178) * 1.8)).toBe(2)
  expect(await play({ game_type: 'go_capture', difficulty: 'normal' }, 15, (1560 + 360 + 900 + 5 * 105) * 1.2)).toBe(2)
  expect(await play({ game_type: 'flying_chess' }, 60, 1020)).toBe(5)
})

it('pays three for one of a hundred levels, whatever its band', async () => {
  server.pass(86_400_000)
  const level = (difficulty: string) => ({ game_type: 'puzzle_100', difficulty })
  expect(await play(level('easy'), 4, 300 + 2 + 3 * 57)).toBe(3)
  expect(await play(level('medium'), 30, 400 + 80 + 3 * 45)).toBe(3)
  expect(await play(level('hard'), 30, 500 + 130 + 3 * 60)).toBe(3)
  expect(await play(level('expert'), 3, 650 + 200 + 3 * 118)).toBe(3)
  server.pass(2500)
  expect(await play(level('expert'), 0.6, 650 + 172 + 3 * 120)).toBe(3)
  // Nor does its page or a round promise more.
  expect((await server.logIn(NEWCOMER).post('/game/play/start', level('expert'))).reward_rule.max_reward_per_round).toBe(3)
  expect(prizesOf(gameOf('puzzle_100'))[0]).toMatchObject({ value_numeric: 3 })
})

it('names another score for each prize', () => {
  const twice = LISTED_GAMES.filter(
    (game) => new Set(prizesOf(game).map(({ probability_text }) => probability_text)).size < prizesOf(game).length,
  )
  expect(twice.map(({ code }) => code)).toEqual([])
})

it('pays three at most for a tower that anybody climbs in some seconds', async () => {
  server.pass(86_400_000)
  expect(await play({ game_type: 'tower_climb' }, 3, 1050)).toBe(3)
})

it('pays a little for a minute in which two on one phone grab eggs', async () => {
  server.pass(86_400_000)
  expect(await play({ game_type: 'duck_grab' }, 60, 700)).toBe(14)
  expect(await play({ game_type: 'duck_grab' }, 60, 260)).toBe(4)
})
