/** What each sample picture shows. Things are names of the emoji set, the largest first; signs are names of the icon set. */

import type { Ground } from './paint'

/**
 * The compiler checks the ground against the keys of GROUNDS, but a thing is a plain string, so a
 * misspelt one only shows when the picture is drawn. In paint.ts a drawing of our own in the
 * folders of mascots and things wins over a picture of the same name from elsewhere. The type also
 * lets a row without things pass.
 */
type Still = [ground: Ground, ...things: string[]]

/**
 * The key names the product, not what is drawn: `mug` shows a glass of milk, `lamp` a light bulb.
 * The order of the things counts: `beans` and `drip` hold the same two, but the bag is the larger
 * in one and the cup in the other. A thing may stand twice, as in `cups`. The ground gives two
 * colours: for `teapot`, 'sand' means a wall of #F6ECDA and a table of #EDDDC2. As the keys are
 * typed as any string, an unknown one gives undefined at run time without a word from the
 * compiler.
 */
export const products: Record<string, Still> = {
  teapot: ['sand', 'clay-teapot', 'clay-cup'],
  umbrella: ['sky', 'umbrella', 'droplet'],
  plant: ['pond', 'potted-plant', 'love-letter'],
  breakfast: ['clay', 'croissant', 'hot-beverage'],
  tea: ['moss', 'tea-tin', 'teacup-without-handle'],
  blanket: ['plum', 'blanket', 'hot-beverage'],
  soap: ['plum', 'soap', 'blossom'],
  pen: ['sky', 'fountain-pen', 'memo'],
  tangyuan: ['clay', 'bowl-with-spoon', 'cherry-blossom'],
  icedrink: ['pond', 'tropical-drink', 'ice'],
  kite: ['sky', 'kite', 'scissors'],
  bike: ['moss', 'bicycle', 'ticket'],
  mug: ['sand', 'glass-of-milk', 'cookie'],
  bookbag: ['clay', 'canvas-bag', 'books'],
  bread: ['sand', 'bread', 'butter'],
  blocks: ['plum', 'wood-blocks', 'teddy-bear'],
  tree: ['moss', 'evergreen-tree', 'seedling'],
  lunch: ['clay', 'bento-box', 'red-apple'],
  'makeup-card': ['sky', 'tear-off-calendar', 'star'],
  frame: ['plum', 'framed-picture', 'baby-chick'],
  beans: ['sand', 'coffee-bag', 'hot-beverage'],
  latte: ['sand', 'hot-beverage', 'blossom'],
  map: ['sky', 'world-map', 'round-pushpin'],
  drip: ['clay', 'hot-beverage', 'coffee-bag'],
  cups: ['pond', 'clay-cup', 'clay-cup'],
  vase: ['plum', 'amphora', 'tulip'],
  succulent: ['moss', 'cactus', 'potted-plant'],
  seeds: ['sand', 'seedling', 'package'],
  greentea: ['pond', 'tea-tin', 'teacup-without-handle', 'cherry-blossom'],
  toast: ['clay', 'bread', 'honey-pot'],
  postcards: ['sky', 'national-park', 'love-letter'],
  ink: ['plum', 'artist-palette', 'fountain-pen'],
  towel: ['pond', 'towels', 'soap'],
  bell: ['sand', 'bell', 'bicycle'],
  candle: ['clay', 'candle', 'blossom'],
  honey: ['sand', 'honey-pot', 'bread'],
  cake: ['plum', 'shortcake', 'hot-beverage'],
  watermelon: ['moss', 'watermelon', 'ice'],
  camera: ['sky', 'camera', 'framed-picture'],
  headphones: ['plum', 'headphone', 'musical-notes'],
  shoes: ['pond', 'running-shoe', 'socks'],
  hat: ['sand', 'womans-hat', 'sunglasses'],
  scarf: ['clay', 'scarf', 'gloves'],
  tshirt: ['moss', 't-shirt', 'socks'],
  notebook: ['sky', 'notebook', 'pencil'],
  lamp: ['sand', 'light-bulb', 'books'],
  guitar: ['clay', 'guitar', 'musical-notes'],
  projector: ['plum', 'film-projector', 'popcorn'],
  console: ['pond', 'video-game', 'joystick'],
  tent: ['moss', 'camping', 'compass'],
  badminton: ['sky', 'badminton', 'running-shoe'],
  picnic: ['moss', 'basket', 'sandwich'],
  'toy-duck': ['sky', 'baby-chick', 'droplet'],
  coupon: ['clay', 'label', 'sparkles'],
  ticket: ['plum', 'ticket', 'popcorn'],
  movie: ['plum', 'admission-tickets', 'popcorn'],
  vip: ['sand', 'crown', 'sparkles'],
  'gift-box': ['clay', 'wrapped-gift', 'balloon'],
  dumplings: ['sand', 'dumpling', 'chopsticks'],
  noodles: ['clay', 'steaming-bowl', 'egg'],
  bubbletea: ['plum', 'bubble-tea', 'cookie'],
  strawberry: ['pond', 'strawberry', 'cherries'],
  perfume: ['plum', 'lotion-bottle', 'rose'],
  backpack: ['moss', 'backpack', 'compass'],
  'fried-rice': ['sand', 'curry-rice', 'shrimp'],
  'braised-beef': ['clay', 'pot-of-food', 'hot-pepper'],
  salad: ['moss', 'green-salad', 'tomato'],
  juice: ['pond', 'tropical-drink', 'tangerine'],
}

/**
 * Rows have two or three things, and those of the activities have three. A cover belongs either
 * here or in `views`, and no key stands in both now, so keep it so when adding one. drawAll hashes
 * the .ts files of this folder, so an edit to any row, or even to a comment, has all pictures
 * drawn anew at its next run. It doesn't delete pictures, so one whose row is taken out stays in
 * the output folder until someone removes it.
 */
export const covers: Record<string, Still> = {
  'task-coffee': ['sand', 'hot-beverage', 'cookie'],
  'task-bread': ['clay', 'bread', 'croissant'],
  'task-book': ['sky', 'open-book', 'glasses'],
  'task-checkin': ['clay', 'convenience-store', 'round-pushpin'],
  'task-signin': ['sand', 'tear-off-calendar', 'egg'],
  'task-game': ['plum', 'video-game', 'egg'],
  'task-video': ['sky', 'clapper-board', 'popcorn'],
  'task-share': ['pond', 'handshake', 'speech-balloon'],
  'task-survey': ['sand', 'clipboard', 'pencil'],
  'task-walk': ['moss', 'hiking-boot', 'compass', 'world-map'],
  'task-profile': ['sky', 'identification-card', 'star'],
  'task-follow': ['clay', 'red-heart', 'convenience-store'],
  'task-review': ['sand', 'star', 'memo'],
  'activity-market': ['clay', 'shopping-bags', 'balloon', 'wrapped-gift'],
  'activity-run': ['moss', 'running-shoe', 'sports-medal', 'stopwatch'],
  'activity-music': ['plum', 'guitar', 'musical-notes', 'microphone'],
  'activity-picnic': ['moss', 'basket', 'sandwich', 'watermelon'],
  'activity-craft': ['sand', 'scissors', 'yarn', 'thread'],
  'activity-lantern': ['clay', 'red-paper-lantern', 'moon-cake', 'sparkles'],
  'post-cat': ['plum', 'cat', 'yarn'],
  'receipt-7': ['pond', 'receipt', 'teacup-without-handle'],
  'receipt-13': ['clay', 'receipt', 'bowl-with-spoon'],
}

/** Covers that show a place instead of things. */
export const views: Record<string, string> = {
  'task-street': 'street',
  'post-coffee': 'coffee',
  'post-sunset': 'lake',
  'post-books': 'bookshelf',
  'post-garden': 'garden',
  'post-market': 'market',
}

/** Each shop: the colour behind its sign, the sign, the colours of front, awning and wall, and what stands in the window. */
export const brands: Record<string, [ground: Ground, glyph: string, front: string, cloth: string, wall: string, ...goods: string[]]> = {
  mandu: ['sand', 'coffee-duotone', '#33574B', '#D9694A', '#E9D8C0', 'hot-beverage', 'croissant', 'coffee-bag'],
  maikoudai: ['clay', 'bread-duotone', '#8A4B2C', '#E9A23B', '#F3E3CB', 'baguette-bread', 'bread', 'croissant'],
  zhejiao: ['sky', 'book-open-text-duotone', '#35506B', '#7890A8', '#E6DDCB', 'books', 'open-book', 'hot-beverage'],
  cutao: ['sand', 'circles-three-duotone', '#6B5443', '#C58B62', '#EFE4D2', 'clay-teapot', 'clay-cup', 'amphora'],
  qingye: ['moss', 'leaf-duotone', '#46663F', '#8DB35E', '#E6E8D3', 'potted-plant', 'cactus', 'seedling'],
  qingyu: ['sky', 'umbrella-duotone', '#3C5C86', '#8DB3D9', '#E3E7EA', 'umbrella', 'closed-umbrella', 'womans-hat'],
  yizhan: ['pond', 'tea-bag-duotone', '#2F5D57', '#93B39A', '#E8E3D0', 'teapot', 'teacup-without-handle', 'tea-tin'],
  yeguo: ['clay', 'orange-duotone', '#B5492F', '#F2A65A', '#FBE9D6', 'tropical-drink', 'pineapple', 'strawberry'],
  zhifeiji: ['sky', 'paper-plane-tilt-duotone', '#4A5A7D', '#E0A93B', '#E9E6DD', 'notebook', 'artist-palette', 'pencil'],
  qile: ['moss', 'bicycle-duotone', '#3F5A3A', '#D9694A', '#E4E6D6', 'bicycle', 'bell', 'backpack'],
  shiguang: ['plum', 'film-reel-duotone', '#4B3A5E', '#B7586E', '#E4DCE6', 'clapper-board', 'popcorn', 'film-projector'],
  yunduo: ['pond', 'cloud-duotone', '#5B7F86', '#C9DDE0', '#EFEDE6', 'couch-and-lamp', 'blanket', 'potted-plant'],
  apo: ['clay', 'bowl-steam-duotone', '#8C3B2E', '#D9694A', '#F1DFC8', 'bowl-with-spoon', 'steaming-bowl', 'dumpling'],
  muma: ['sand', 'horse-duotone', '#7A5A40', '#E6B04E', '#F2E6D2', 'teddy-bear', 'wood-blocks', 'kite'],
}

/**
 * Colours and features of one portrait. The colours are plain strings that the compiler doesn't
 * check, so a mistyped one passes unnoticed.
 */
interface Face {
  /**
   * A colour itself, not the name of one of the GROUNDS as in the tables above: 'sand' would
   * compile here but is no colour of those.
   */
  ground: string
  hair: string
  /**
   * A closed list, so a misspelt cut is an error when compiling. A new one has to be added here
   * before a row can use it, and needs its own shape wherever faces are drawn.
   */
  cut: 'long' | 'short' | 'bun' | 'bob' | 'ears'
  /**
   * Not always a human tone: the two rows with 'ears' have #F9C77E and #D9D9D9, which no other row
   * uses.
   */
  skin: string
  shirt: string
  /**
   * Left out instead of set to false, so it is undefined in most rows. Test whether it is true; a
   * comparison with false would miss them.
   */
  glasses?: boolean
}

/**
 * The rows have no names, so a face is known only by its place, 0 to 15. Add new ones at the end:
 * a row put in or taken out earlier shifts all that follow, and whoever was shown with face 5
 * would get another. A place past the end gives undefined, so a larger number has to be wrapped
 * first, as in 17 % 16 = 1. Four grounds repeat colours of GROUNDS, such as #D2DFEC, the table of
 * 'sky', but as copies: they don't follow when those change.
 */
export const faces: Face[] = [
  { ground: '#DBD6EA', hair: '#2C2320', cut: 'bun', skin: '#F6D3B4', shirt: '#F5A623' },
  { ground: '#CFE3DC', hair: '#5A3A28', cut: 'long', skin: '#F3C6A2', shirt: '#E07A52' },
  { ground: '#F4CFC0', hair: '#2C2320', cut: 'short', skin: '#EDBB95', shirt: '#4F6F92' },
  { ground: '#F6E0A8', hair: '#3B2A22', cut: 'bob', skin: '#F6D3B4', shirt: '#2F7D6B' },
  { ground: '#D2DFEC', hair: '#1F1B19', cut: 'short', skin: '#F0C6A0', shirt: '#6B7F4F', glasses: true },
  { ground: '#EFD5C7', hair: '#7A4A2E', cut: 'long', skin: '#F8DCC2', shirt: '#7A6AA8' },
  { ground: '#DBE3C5', hair: '#4A4440', cut: 'short', skin: '#E3AF86', shirt: '#B6522F' },
  { ground: '#D6E6F2', hair: '#2C2320', cut: 'short', skin: '#F3C6A2', shirt: '#1F5C99' },
  { ground: '#F9DDE0', hair: '#9A5B35', cut: 'bun', skin: '#F8DCC2', shirt: '#C9587A' },
  { ground: '#FBE3B5', hair: '#E58A2C', cut: 'ears', skin: '#F9C77E', shirt: '#3F7D5B' },
  { ground: '#DCEBDD', hair: '#33261F', cut: 'bob', skin: '#EDBB95', shirt: '#D98A1F', glasses: true },
  { ground: '#E4E0D6', hair: '#59493E', cut: 'short', skin: '#F0C6A0', shirt: '#3C6E71' },
  { ground: '#E7DDF0', hair: '#1F1B19', cut: 'long', skin: '#F6D3B4', shirt: '#5B8DB8' },
  { ground: '#F7E6DD', hair: '#8C8C8C', cut: 'short', skin: '#EDBB95', shirt: '#7A5C3E', glasses: true },
  { ground: '#D9EDE6', hair: '#6B3F2A', cut: 'bun', skin: '#E3AF86', shirt: '#D46A4C' },
  { ground: '#E8EBD2', hair: '#3A3A3A', cut: 'ears', skin: '#D9D9D9', shirt: '#E0A93B' },
]
