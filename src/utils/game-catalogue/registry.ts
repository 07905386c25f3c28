/** Every game of the app: its names, its kind and the small picture that stands for it. Plain data, which the server reads too. */
import type { MascotIcon } from '../game-icons/names'

/**
 * BY_CATEGORY must have a block for each of these, so a new category without one fails the type
 * check, as does a block under a name that is not listed here. A game's category is not written in
 * its row: it follows from the block in which the row stands, and moving the row changes it.
 */
export type GameCategory = 'luck' | 'skill' | 'strategy' | 'social' | 'fortune'
/**
 * Values are told apart by position alone. The first two are both plain strings, so the type check
 * does not notice when the Chinese and the English name are swapped.
 */
type Row = [name: string, english: string, icon: MascotIcon]

/**
 * The key of a row is the game's code: GAME_REGISTRY is looked up by it, and it becomes the cover
 * key too, so renaming one changes both. A code must be unique across all blocks. The compiler
 * refuses a repeat within one block but not in two, where the later block would win. Names and
 * icons may repeat: yuxiang_relay and reunion_relay share their whole row, and tidy_master and
 * sokoban both use the icon box. A game can therefore be identified by its code, but not by its
 * name or picture.
 */
const BY_CATEGORY: Record<GameCategory, Record<string, Row>> = {
  skill: {
    link_game: ['连连看', 'Link pairs', 'link'],
    match3: ['三消闯关', 'Match three', 'gem'],
    falling_blocks: ['方块坠落', 'Falling blocks', 'brick'],
    duck_falling: ['小鸭落块', 'Duck blocks', 'egg'],
    brick_breaker: ['打砖块', 'Brick breaker', 'boom'],
    basketball: ['投篮', 'Hoops', 'basketball'],
    basketball_pro: ['投篮高手', 'Hoops pro', 'medal_gold'],
    fruit_ninja: ['切水果', 'Fruit slice', 'watermelon'],
    runner: ['极速奔跑', 'Sprint', 'run'],
    parkour: ['跑酷', 'Parkour', 'cactus'],
    shooting: ['星际射击', 'Star shooter', 'ufo'],
    precision_throw: ['精准射击', 'Sharp shot', 'target'],
    bullet_hell: ['弹幕穿梭', 'Bullet storm', 'comet'],
    bullet_survival: ['弹幕求生', 'Bullet survival', 'shield'],
    mini_tank: ['迷你坦克', 'Mini tank', 'tractor'],
    pixel_jump: ['像素跳跃', 'Pixel jump', 'monster_pixel'],
    mech_run_gun: ['机甲突击', 'Mech rush', 'robot'],
    flash_reflex: ['闪电反应', 'Quick reflex', 'lightning'],
    billiards: ['台球', 'Billiards', 'billiard_ball'],
    curling: ['冰壶', 'Curling', 'curling_stone'],
    bowling: ['保龄球', 'Bowling', 'bowling'],
    pinball: ['弹珠台大冒险', 'Pinball', 'joystick'],
    track_ball: ['轨道弹珠', 'Marble track', 'rainbow'],
    tower_climb: ['爬塔', 'Tower climb', 'climb'],
    duck_dash: ['小鸭快跑', 'Duck dash', 'dash'],
    duck_race: ['小鸭赛车', 'Duck race', 'racing_car'],
    duck_one_tap: ['小鸭一点就中', 'One-tap duck', 'point_up'],
    greedy_duck: ['贪吃鸭', 'Greedy duck', 'snake'],
    duck_climb: ['小鸭攀岩', 'Duck climb', 'mountain'],
    duck_slingshot: ['小鸭弹弓', 'Duck slingshot', 'bow'],
    rhythm_duck: ['节奏小鸭', 'Rhythm duck', 'music'],
    rhythm_match: ['节拍大师', 'Beat master', 'drum'],
    fishing_pond: ['鸭塘垂钓', 'Fishing pond', 'fishing'],
  },
  strategy: {
    sudoku: ['数独', 'Sudoku', 'numbers'],
    twenty_four: ['二十四点', 'Make 24', 'abacus'],
    number_merge: ['数字合并', 'Number merge', 'plus'],
    grid_puzzle: ['数字华容道', 'Number slide', 'keycap'],
    jiugongge: ['九宫拼图', 'Nine tiles', 'frame'],
    puzzle: ['彩块拼图', 'Colour slide', 'puzzle'],
    card_flip: ['记忆翻牌', 'Memory cards', 'cards'],
    color_sort: ['颜色归位', 'Colour sort', 'palette'],
    water_sort: ['倒水分色', 'Water sort', 'test_tube'],
    screw_puzzle: ['拧螺丝', 'Screw puzzle', 'screw'],
    slot_match: ['叠叠消', 'Tile stack', 'basket'],
    tidy_master: ['收纳大师', 'Tidy master', 'box'],
    arrow_maze: ['箭头离场', 'Arrow maze', 'compass'],
    pipe_connect: ['水管连通', 'Pipe connect', 'droplet'],
    mahjong_link: ['麻将连连看', 'Mahjong pairs', 'lantern'],
    parking_jam: ['停车解堵', 'Parking jam', 'car'],
    sokoban: ['推箱子', 'Box pusher', 'box'],
    one_stroke: ['一笔画', 'One stroke', 'pencil'],
    maze_escape: ['迷宫逃脱', 'Maze escape', 'footprints'],
    minesweeper: ['扫雷', 'Minesweeper', 'bomb'],
    escape_room: ['密室逃脱', 'Escape room', 'key'],
    puzzle_100: ['百关谜题', '100 riddles', 'hundred'],
    brain_levels: ['脑力闯关', 'Brain levels', 'brain'],
    spot_diff: ['找不同', 'Spot the difference', 'magnifier'],
    idiom_chain: ['成语接龙', 'Idiom chain', 'scroll'],
    connect_four: ['四子棋', 'Connect four', 'red_circle'],
    gomoku: ['五子棋', 'Gomoku', 'black_circle'],
    reversi: ['黑白棋', 'Reversi', 'yinyang'],
    chinese_chess: ['中国象棋', 'Chinese chess', 'swords'],
    dark_chess: ['暗棋翻翻战', 'Dark chess', 'theater'],
    go_capture: ['围棋吃子', 'Go capture', 'white_circle'],
    flying_chess: ['飞行棋', 'Flying chess', 'plane'],
    doudizhu: ['斗地主', 'Doudizhu', 'crown'],
    guandan: ['掼蛋', 'Guandan', 'gold_egg'],
    paodekuai: ['跑得快', 'Run fast', 'lion'],
    blackjack21: ['二十一点', 'Blackjack', 'spade'],
    mahjong_solo: ['单机麻将', 'Solo mahjong', 'mahjong'],
    solitaire: ['纸牌接龙', 'Solitaire', 'joker'],
    tower_defense: ['塔防', 'Tower defence', 'tower'],
    duck_fortress: ['小鸭守塔', 'Duck fortress', 'castle'],
    duck_factory: ['小鸭工厂', 'Duck factory', 'factory'],
    duck_merge: ['合成大金蛋', 'Egg merge', 'nest'],
    idle_duck: ['挂机小鸭', 'Idle duck', 'sleep'],
    duck_sandbox: ['小鸭沙盒', 'Duck sandbox', 'beach'],
    duck_shop: ['小鸭杂货铺', 'Duck shop', 'shop'],
    duck_garden: ['鸭窝花园', 'Duck garden', 'sunflower'],
  },
  social: {
    pk_link_game: ['连连看对战', 'Link pairs duel', 'handshake'],
    team_match3: ['组队消消乐', 'Team match', 'cherries'],
    quiz: ['知识问答', 'Quiz', 'question'],
    duck_grab: ['小鸭抢蛋', 'Duck grab', 'banana'],
    duck_tug: ['小鸭拔河', 'Duck tug of war', 'muscle'],
    duck_werewolf: ['小鸭狼人杀', 'Duck werewolf', 'wolf'],
    duck_song_guess: ['听歌猜名', 'Guess the song', 'headphones'],
    duck_farm: ['小鸭农场', 'Duck farm', 'chick'],
    duck_styling: ['小鸭换装', 'Duck styling', 'dress'],
    duck_life: ['鸭生模拟', 'Duck life', 'seedling'],
    couple_match: ['默契配对', 'Couple match', 'hearts_ring'],
    compatibility: ['缘分指数', 'Compatibility', 'heart_glow'],
    yuxiang_relay: ['团圆接力', 'Reunion relay', 'moon_cake'],
    reunion_relay: ['团圆接力', 'Reunion relay', 'moon_cake'],
    brand_treasure: ['品牌寻宝', 'Brand treasure', 'map'],
  },
  luck: {
    lucky_wheel: ['幸运转盘', 'Lucky wheel', 'ferriswheel'],
    guaguale: ['刮刮乐', 'Scratch card', 'ticket'],
    blind_box: ['盲盒', 'Blind box', 'gift'],
    slot_machine: ['幸运老虎机', 'Slot machine', 'slot_machine'],
    redpacket_rain: ['红包雨', 'Red packet rain', 'red_packet'],
    duck_store_tour: ['小鸭探店', 'Duck store tour', 'dice'],
    birthday_gift: ['生日礼物', 'Birthday gift', 'cake'],
  },
  fortune: {
    daily_sign: ['每日一签', 'Daily fortune', 'clover'],
    fortune_today: ['今日运势', 'Today’s fortune', 'sun'],
    fortune_box: ['运势宝盒', 'Fortune box', 'glow_star'],
    daily_tarot: ['塔罗占卜', 'Tarot', 'crystal_ball'],
    zodiac_tarot: ['生肖塔罗', 'Zodiac tarot', 'zodiac_dragon'],
    bazi: ['生辰八字', 'Birth chart', 'full_moon'],
  },
}

/**
 * The code is not a field of its own; whoever passes an entry on without its key finds the same
 * string in cover.
 */
export interface GameEntry {
  name: string
  english: string
  category: GameCategory
  /** Key of the icon's picture. */
  icon: MascotIcon
  /** Key of the cover pictures. */
  cover: string
}

/**
 * Flattens the blocks into one table, built once when the module loads. The row link_game under
 * skill becomes { name: '连连看', english: 'Link pairs', category: 'skill', icon: 'link', cover:
 * 'link_game' }. The cast is needed because Object.entries widens the block names to string.
 * Entries keep the written order, skill first and fortune last, as long as no code is a bare whole
 * number: a key such as '7' would move to the front. A code that is not listed gives undefined,
 * although the type promises an entry, so check codes that come from outside before reading a
 * field.
 */
export const GAME_REGISTRY: Record<string, GameEntry> = Object.fromEntries(
  Object.entries(BY_CATEGORY).flatMap(([category, games]) =>
    Object.entries(games).map(([code, [name, english, icon]]) => [
      code,
      { name, english, category: category as GameCategory, icon, cover: code },
    ]),
  ),
)
