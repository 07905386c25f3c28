/** Most games have a folder named after their code. */
function inFolder(folder: string, codes: string): Record<string, string> {
  return Object.fromEntries(codes.split(' ').map((code) => [code, `/pages/${folder}/${code.replace(/_/g, '-')}/index`]))
}

/** The page of each game, by the code that server and catalogue use. */
export const GAME_ROUTES: Record<string, string> = {
  ...inFolder(
    'game',
    'link_game pk_link_game color_sort falling_blocks screw_puzzle connect_four minesweeper maze_escape one_stroke ' +
      'billiards curling bullet_hell bullet_survival mini_tank pixel_jump',
  ),
  ...inFolder(
    'game-v3',
    'arrow_maze water_sort number_merge pipe_connect mahjong_link parking_jam sokoban solitaire reversi chinese_chess ' +
      'dark_chess go_capture flying_chess escape_room puzzle_100 twenty_four track_ball pinball bowling mech_run_gun flash_reflex',
  ),
  ...inFolder(
    'game-b',
    'doudizhu guandan paodekuai blackjack21 slot_match tidy_master duck_werewolf brain_levels idiom_chain duck_dash duck_race ' +
      'duck_one_tap greedy_duck duck_climb duck_grab duck_fortress duck_factory idle_duck rhythm_duck fishing_pond duck_garden duck_life ' +
      'duck_song_guess rhythm_match duck_sandbox duck_shop',
  ),
  ...inFolder(
    'game-extra',
    'gomoku sudoku spot_diff mahjong_solo duck_slingshot duck_tug duck_falling duck_merge duck_farm duck_store_tour ' +
      'duck_styling fruit_ninja parkour birthday_gift couple_match fortune_today',
  ),
  precision_throw: '/pages/game-extra/precision-shot/index',
  quiz: '/pages/game-extra/quiz',
  zodiac_tarot: '/pages/game-extra/zodiac-tarot',
  jiugongge: '/pages/game/grid-puzzle',
  grid_puzzle: '/pages/game/grid-puzzle-v3/index',
  match3: '/pages/game/match3-v3/index',
  team_match3: '/pages/game/team-match',
  puzzle: '/pages/game/puzzle',
  card_flip: '/pages/game/flipping',
  brick_breaker: '/pages/game/breakout',
  basketball: '/pages/game/basketball',
  basketball_pro: '/pages/game/basketball-pro',
  runner: '/pages/game/runner',
  shooting: '/pages/game/shooter',
  tower_defense: '/pages/game/tower-defense',
  tower_climb: '/pages/game/climb-tower',
  slot_machine: '/pages/game/slot-machine',
  blind_box: '/pages/game/blind-box',
  guaguale: '/pages/game/scratch',
  fortune_box: '/pages/game/fortune-box',
  daily_sign: '/pages/game/daily-fortune',
  daily_tarot: '/pages/game/tarot',
  bazi: '/pages/game/bazi',
  compatibility: '/pages/game/compatibility',
  brand_treasure: '/pages/game/brand-treasure',
  yuxiang_relay: '/pages/game/reunion-relay',
  reunion_relay: '/pages/game/reunion-relay',
  lucky_wheel: '/pages/activity/lucky-wheel/index',
  redpacket_rain: '/pages/marketing/red-packet-rain',
}
