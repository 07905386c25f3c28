/**
 * What stands on the cover of a route book. Its number is the one that lists show; without any, volume and issue come from its own
 * words like the small pattern, so that a book always looks the same and no two look alike. The app draws it, and the server prints it.
 */
import type { CitywalkGuide } from '@/api/modules/citywalk'
import { hasOwn, numberIn, textIn } from '@/utils/fields'
import { twoDigits } from '@/utils/server-time'

export type CoverBook = Partial<CitywalkGuide> & { stops?: unknown }

export const COVER_WORDS = {
  masthead: ['攻略路书', 'Route book'],
  themeLabel: ['本期主题', 'In this issue'],
  stroll: ['{name}漫步', 'A walk in {name}'],
  city: ['城市', 'the city'],
  place: ['城市漫步', 'City walk'],
  untitled: ['Citywalk 官方攻略路书', 'Citywalk route book'],
  way: ['{start} 起步 · {end} 收尾', 'From {start} to {end}'],
  anyWay: ['从城市街巷出发，沿着真实路线慢慢走', 'Out into the streets, along a real route'],
  stops: ['站', 'stops'],
  km: ['公里', 'km'],
  minutes: ['分钟步行', 'min on foot'],
  duration: ['建议时长', 'to plan for'],
  full_day: ['一日', '1 day'],
  night: ['夜走', 'Evening'],
  half_day: ['半日', 'Half a day'],
  official: ['官方线路', 'Official route'],
  quality: ['{name} · 内容质量分 {n}', '{name} · quality {n}'],
} satisfies Record<string, [chinese: string, english: string]>
type Say = (key: keyof typeof COVER_WORDS, params?: Record<string, unknown>) => string
/** What is printed is Chinese. */
const printed: Say = (key, params = {}) => COVER_WORDS[key][0]!.replace(/\{(\w+)\}/g, (_, name: string) => String(params[name]))

const CITY_NAMES: Record<string, string> = {
  北京: 'BEIJING',
  上海: 'SHANGHAI',
  广州: 'GUANGZHOU',
  深圳: 'SHENZHEN',
  杭州: 'HANGZHOU',
  南京: 'NANJING',
  成都: 'CHENGDU',
  重庆: 'CHONGQING',
  武汉: 'WUHAN',
  西安: "XI'AN",
  长沙: 'CHANGSHA',
  香港: 'HONG KONG',
  澳门: 'MACAO',
}

/** Of 32 bits, over the text's UTF-16 units. */
const hash = (text: string, factor: number, start = 0): number =>
  Array.from({ length: text.length }, (_, index) => text.charCodeAt(index)).reduce(
    (sum, unit) => (Math.imul(sum, factor) + unit) >>> 0,
    start,
  )

const CELLS = 49
function patternOf(seed: string): boolean[] {
  let state = hash(seed, 33, 17)
  return Array.from({ length: CELLS }, (_, index) => {
    state = (Math.imul(state, 1664525) + 1013904223 + 7 * index) >>> 0
    return ((state >>> 13) & 1) === 1
  })
}

export function themeOf(book: CoverBook, say = printed): string {
  const [, ...rest] = textIn(book, 'title').split(/[｜|]/)
  const tags = Array.isArray(book.theme_tags) ? book.theme_tags : []
  return (
    rest.join('｜').trim() ||
    tags.filter(Boolean).slice(0, 2).join(' · ') ||
    textIn(book, 'hook')
      .replace(/^官方线路\s*·\s*/, '')
      .trim() ||
    say('stroll', { name: textIn(book, 'zone_name', 'city') || say('city') })
  )
}

function wayOf(book: CoverBook, say: Say): string {
  const [start, end] = [textIn(book, 'start_point'), textIn(book, 'end_point')]
  if (start && end) return say('way', { start, end })
  return start || end || say('anyWay')
}

export const durationOf = ({ duration_type }: CoverBook) =>
  duration_type === 'full_day' || duration_type === 'night' ? duration_type : 'half_day'

export function coverOf(book: CoverBook, say = printed) {
  const [guide_key, zone_key, title] = [textIn(book, 'guide_key'), textIn(book, 'zone_key'), textIn(book, 'title')]
  const name = textIn(book, 'city')
  const number = Math.max(0, numberIn(book, 'issue_no'))
  return {
    volume: twoDigits(number || (hash(guide_key, 31) % 99) + 1),
    issue: twoDigits(number || (hash(textIn(book, 'updated_at') || guide_key, 17) % 12) + 1),
    city: (hasOwn(CITY_NAMES, name) && CITY_NAMES[name]) || name.toUpperCase() || 'CITYWALK',
    theme: themeOf(book, say),
    place: textIn(book, 'zone_name', 'district', 'city') || say('place'),
    title: title || say('untitled'),
    way: wayOf(book, say),
    figures: [
      [book.stops_n ?? (Array.isArray(book.stops) ? book.stops.length : 0), say('stops')],
      [book.km ?? '—', say('km')],
      [book.walk_min ?? '—', say('minutes')],
      [say(durationOf(book)), say('duration')],
    ] as [number | string, string][],
    credit: say('quality', { name: textIn(book, 'persona_name') || say('official'), n: book.quality_score ?? '—' }),
    pattern: patternOf([guide_key, zone_key, title].join('|')),
  }
}
