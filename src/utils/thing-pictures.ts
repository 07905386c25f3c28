/** The small pictures of things that the server hands out, and which of them stands for which kind of task. */

export type Ground = 'sand' | 'pond' | 'sky' | 'clay' | 'plum' | 'moss'

/** Drawn by build/pictures.ts: a new name needs `npm run assets` once. */
export const THING_PICTURES = [
  'admission-tickets',
  'alarm-clock',
  'bar-chart',
  'books',
  'bread',
  'calendar',
  'camera',
  'clapper-board',
  'classical-building',
  'clipboard',
  'convenience-store',
  'cooked-rice',
  'cut-of-meat',
  'eggplant',
  'fish',
  'fried-shrimp',
  'game-die',
  'graduation-cap',
  'green-salad',
  'handshake',
  'hiking-boot',
  'hot-beverage',
  'hot-pepper',
  'identification-card',
  'lotion-bottle',
  'loudspeaker',
  'love-letter',
  'memo',
  'money-bag',
  'national-park',
  'open-book',
  'package',
  'party-popper',
  'pool-8-ball',
  'pot-of-food',
  'poultry-leg',
  'recycling-symbol',
  'red-envelope',
  'red-heart',
  'round-pushpin',
  'seedling',
  'shopping-bags',
  'speech-balloon',
  'star',
  't-shirt',
  'test-tube',
  'trophy',
  'tropical-drink',
  'video-game',
  'waving-hand',
  'world-map',
  'wrapped-gift',
] as const
export type Thing = (typeof THING_PICTURES)[number]

const TASK_PICTURES: [types: string, thing: Thing, ground: Ground][] = [
  ['browse view page_view', 'open-book', 'sand'],
  ['store_visit visit dining', 'convenience-store', 'clay'],
  ['brand shop member', 'shopping-bags', 'moss'],
  ['store_checkin checkin location', 'round-pushpin', 'pond'],
  ['content post photo ugc', 'camera', 'pond'],
  ['dianping review', 'star', 'sand'],
  ['follow favorite collect', 'red-heart', 'plum'],
  ['game', 'video-game', 'plum'],
  ['share invite', 'love-letter', 'clay'],
  ['survey questionnaire', 'memo', 'moss'],
  ['signin check_in daily', 'calendar', 'sky'],
  ['profile realname', 'identification-card', 'sky'],
  ['login newbie register', 'waving-hand', 'sand'],
  ['ad video watch_ad', 'clapper-board', 'plum'],
  ['exchange order purchase', 'wrapped-gift', 'clay'],
  ['walk citywalk steps', 'hiking-boot', 'moss'],
]
const byType = new Map(
  TASK_PICTURES.flatMap(([types, thing, ground]) => types.split(' ').map((type) => [type, { thing, ground }] as const)),
)

/** Unknown kinds get the sheet on which tasks are written. */
export const taskPicture = (type: unknown): { thing: Thing; ground: Ground } =>
  byType.get(String(type ?? '')) ?? { thing: 'clipboard', ground: 'moss' }
