/** The small pictures that games use for tiles, cards, moods and rewards. build/artwork/game-icons.ts says how each is drawn. */
export const MASCOT_ICONS = [
  // the duck and its things
  'smile', 'think', 'puff', 'upside_smile', 'dizzy', 'sad', 'celebrate', 'run', 'sleep', 'duck_paw', 'duck_crown', 'egg', 'gold_egg', 'heart_egg', 'nest', 'chick',
  // playing cards
  'card_rank_A', 'card_rank_2', 'card_rank_3', 'card_rank_4', 'card_rank_5', 'card_rank_6', 'card_rank_7', 'card_rank_8', 'card_rank_9', 'card_rank_10',
  'card_rank_J', 'card_rank_Q', 'card_rank_K', 'card_joker_small', 'card_joker_big', 'card_back', 'card_back_full', 'blackjack_back_pembrik',
  'cards', 'joker', 'spade', 'mahjong', 'dice',
  // animals
  'zodiac_rat', 'zodiac_ox', 'zodiac_tiger', 'zodiac_rabbit', 'zodiac_dragon', 'zodiac_snake', 'zodiac_horse', 'zodiac_goat', 'zodiac_monkey',
  'zodiac_rooster', 'zodiac_dog', 'zodiac_pig', 'lion', 'dragon', 'eagle', 'wolf', 'fox', 'panda', 'penguin', 'frog', 'turtle', 'snake', 'fish', 'tropical_fish',
  'blowfish', 'octopus', 'crab', 'shark', 'whale', 'butterfly', 'honeybee',
  // marks and rewards
  'star', 'spark_star', 'glow_star', 'star_dust', 'comet', 'heart_red', 'heart_purple', 'heart_glow', 'hearts_ring', 'gem', 'trophy', 'crown',
  'medal_gold', 'medal_silver', 'medal_bronze', 'coin', 'coin_bag', 'gift', 'red_packet', 'ticket', 'receipt', 'confetti', 'balloon', 'lantern', 'firecracker',
  'target', 'question', 'warning', 'bulb', 'lightning', 'fire', 'boom', 'dash', 'muscle', 'point_up', 'handshake', 'footprints', 'hundred', 'plus', 'keycap', 'numbers',
  'yinyang', 'cell', 'link', 'refresh', 'shuffle', 'red_circle', 'black_circle', 'white_circle',
  // sky and land
  'rainbow', 'cloud', 'sun', 'moon', 'full_moon', 'moon_crescent', 'snowflake', 'droplet', 'wave', 'earth', 'map', 'mountain', 'beach', 'rock', 'wood', 'brick', 'cactus',
  'clover', 'seedling', 'tree', 'sunflower', 'rose', 'blossom', 'mushroom',
  // food
  'watermelon', 'orange', 'banana', 'strawberry', 'grapes', 'peach', 'pineapple', 'cherries', 'lemon', 'carrot', 'corn', 'tomato', 'cake', 'moon_cake', 'bread', 'coffee', 'ice_cream', 'candy',
  // places and travel
  'house', 'shop', 'temple', 'tower', 'castle', 'factory', 'ferriswheel', 'tent', 'door', 'rocket', 'ufo', 'plane', 'car', 'racing_car', 'tractor', 'ship',
  // things
  'book', 'scroll', 'pencil', 'palette', 'frame', 'theater', 'horn', 'postal_horn', 'music', 'drum', 'guitar', 'piano', 'headphones', 'microphone', 'camera', 'bell', 'envelope', 'clock', 'hourglass',
  'chart', 'abacus', 'brain', 'puzzle', 'gamepad', 'joystick', 'slot_machine', 'crystal_ball', 'magic_wand', 'basket', 'box', 'briefcase', 'broom', 'hammer', 'screw', 'wrench', 'magnet',
  'magnifier', 'eye', 'key', 'lock', 'compass', 'anchor', 'test_tube', 'shield', 'swords', 'bow', 'bomb', 'fishing', 'climb', 'dress', 'hat',
  'basketball', 'football', 'tennis', 'bowling', 'billiard_ball', 'curling_stone',
  'skull', 'devil', 'ghost', 'alien', 'monster_pixel', 'robot',
] as const

export type MascotIcon = typeof MASCOT_ICONS[number]
