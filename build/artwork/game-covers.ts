/** What stands around a game's own icon on its cover; games without a line here show a star and a coin. The hall has their order. */
import type { GameCategory } from '../../src/game-kit/catalogue/registry'

/**
 * Each piece between semicolons gives one entry: the first word is the game, the rest its things,
 * so `link_game star heart_red` becomes `link_game: 'star heart_red'`. Line breaks vanish in
 * `trim` only at the ends of a piece, so a line needs its closing semicolon, and words need single
 * spaces between them. A game listed twice keeps its last entry. The keys are plain strings, so
 * the compiler doesn't notice a misspelled game. Things such as `heart_red` and `coin_bag` are
 * spelled as in game-icons.ts, not as in the emoji set.
 */
export const COVER_THINGS: Record<string, string> = Object.fromEntries(
  `
  link_game star heart_red; match3 cherries candy; falling_blocks star rainbow; duck_falling brick star; brick_breaker brick star; basketball trophy fire; basketball_pro basketball fire;
  fruit_ninja orange strawberry; runner hat footprints; parkour coin rock; shooting alien star; precision_throw bow trophy; bullet_hell ufo star; bullet_survival boom heart_red;
  mini_tank brick boom; pixel_jump coin cloud; mech_run_gun boom lightning; flash_reflex clock target; billiards target coin; curling snowflake target; bowling star trophy; pinball star coin;
  track_ball red_circle gem; tower_climb tower gold_egg; duck_dash chick coin; duck_race trophy gold_egg; duck_one_tap target chick; greedy_duck chick strawberry; duck_climb chick gold_egg;
  duck_slingshot chick target; rhythm_duck chick headphones; rhythm_match music star; fishing_pond fish octopus; sudoku pencil bulb; twenty_four cards bulb; number_merge numbers star;
  grid_puzzle numbers clock; jiugongge puzzle palette; puzzle palette star; card_flip question star; color_sort red_circle rainbow; water_sort droplet rainbow; screw_puzzle wrench wood;
  slot_match watermelon gem; tidy_master hat camera; arrow_maze target rocket; pipe_connect wrench house; mahjong_link mahjong blossom; parking_jam warning racing_car; sokoban chick house;
  one_stroke star link; maze_escape key door; minesweeper warning magnifier; escape_room door lock; puzzle_100 puzzle bulb; brain_levels bulb question; spot_diff frame eye; idiom_chain pencil book;
  connect_four star trophy; gomoku white_circle trophy; reversi black_circle white_circle; chinese_chess shield horn; dark_chess question swords; go_capture black_circle target; flying_chess dice cloud;
  doudizhu cards coin_bag; guandan cards bomb; paodekuai cards dash; blackjack21 cards coin; mahjong_solo dice blossom; solitaire cards heart_red; tower_defense bow shield; duck_fortress chick shield;
  duck_factory gold_egg box; duck_merge egg gold_egg; idle_duck gold_egg clock; duck_sandbox chick wave; duck_shop basket coin; duck_garden seedling butterfly; pk_link_game link trophy;
  team_match3 grapes peach; quiz bulb trophy; duck_grab chick gold_egg; duck_tug chick trophy; duck_werewolf moon_crescent eye; duck_song_guess music microphone; duck_farm gold_egg seedling;
  duck_styling hat gem; duck_life chick house; couple_match star gift; compatibility heart_red star; yuxiang_relay lantern basket; reunion_relay lantern basket; brand_treasure compass gem;
  lucky_wheel gift star; guaguale coin gift; blind_box question star; slot_machine coin clover; redpacket_rain coin lantern; duck_store_tour shop coffee; birthday_gift balloon gift;
  daily_sign scroll star; fortune_today clover rainbow; fortune_box gift gem; daily_tarot cards star; zodiac_tarot cards star; bazi scroll yinyang`
    .split(';')
    .map((line) => [line.trim().split(' ')[0], line.trim().split(' ').slice(1).join(' ')]),
)

/** Back, the large egg behind the things, and the ground they stand on. */
export type Palette = [back: string, egg: string, floor: string]
/**
 * `satisfies` holds each entry to three colours in the order of `Palette`, and still keeps the
 * names, so a misspelled `PALETTES.sky` fails to compile. In each palette the egg is lighter than
 * the back and the floor darker, which sets the things off; a new one should keep to that. Kinds
 * of games share these arrays: `sky` serves both `skill` and `strategy`, so a colour changed here
 * changes in both. `fortune` has `night` alone, so taking turns makes no difference there.
 */
const PALETTES = {
  yolk: ['#FFDF9E', '#FFF0CB', '#F6C35C'],
  pond: ['#BCE2D7', '#DDF3EC', '#8ACAB8'],
  sky: ['#BFDBF4', '#E1F0FC', '#8DBBE4'],
  clay: ['#F9CDB9', '#FDE6DB', '#EDA387'],
  plum: ['#D9C9EF', '#EEE5F9', '#B59BDA'],
  moss: ['#D2E2A9', '#EAF3D1', '#A9C76C'],
  night: ['#454A80', '#6469A8', '#30345F'],
} satisfies Record<string, Palette>

/** Games of a kind share their colours in turn, so that neighbours differ and the kind is still felt. */
export const CATEGORY_PALETTES: Record<GameCategory, Palette[]> = {
  skill: [PALETTES.sky, PALETTES.pond, PALETTES.yolk],
  strategy: [PALETTES.plum, PALETTES.sky, PALETTES.moss],
  social: [PALETTES.pond, PALETTES.clay, PALETTES.moss],
  luck: [PALETTES.clay, PALETTES.yolk, PALETTES.plum],
  fortune: [PALETTES.night],
}
