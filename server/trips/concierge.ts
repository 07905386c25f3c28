/** Understands a sentence about a trip by simple rules, and says which quarters are good to stay in. */
import type { TripAdvice, TripStaySuggestion } from '@/api/modules/trip'
import { hotelSearches } from '@/subjects/walks/hotel-search'
import type { Database } from '../family'
import { placesIn, quartersOf, type Quarter } from '../places/places'
import { restaurantsOf, type Restaurant } from '../walks/restaurants'
import { citiesIn } from './city-named'

type Intent = TripAdvice['intent']

const ELDERS = /爸妈|父母|老人|长辈|爷爷|奶奶|外公|外婆|parents|grandm|grandp|elder/i
const KIDS = /孩子|小孩|小朋友|宝宝|带娃|遛娃|儿子|女儿|\bkids?\b|child|\bson\b|daughter/i
const SLOW = /少走|不想走|走不动|腿脚|轮椅|little walking|walk less|wheelchair/i

/** What people say of a theme without naming it. */
const INTERESTS: [string, RegExp][] = [
  ['老街', /老街|古镇|老城|古城|胡同|弄堂|骑楼|历史|old town|old street|histor/i],
  ['水边', /水边|江边|河边|湖|海边|看江|看海|运河|river|lake|canal|seaside|waterfront/i],
  ['园林', /园林|花园|园子|公园|garden|\bparks?\b/i],
  ['展馆', /展馆|展览|看展|博物|美术馆|museum|galler|exhibition/i],
  ['市集', /市集|集市|夜市|菜场|逛街|购物|market|shopping/i],
  ['咖啡', /咖啡|喝茶|茶馆|coffee|\bcaf[eé]|\btea\b/i],
  ['夜景', /夜景|灯光|晚上|night (?:view|life|walk)|evening/i],
  ['亲子', KIDS],
  ['美食', /美食|好吃|小吃|早茶|吃货|火锅|food|\beat\b|snack/i],
  ['少走路', SLOW],
]

const NUMBERS: [RegExp, number][] = [
  [/^(?:一|one|a)$/i, 1],
  [/^(?:二|两|俩|two)$/i, 2],
  [/^(?:三|three)$/i, 3],
  [/^(?:四|four)$/i, 4],
  [/^(?:五|five)$/i, 5],
  [/^(?:六|six)$/i, 6],
  [/^(?:七|seven)$/i, 7],
  [/^(?:八|eight)$/i, 8],
  [/^(?:九|nine)$/i, 9],
  [/^(?:十|ten)$/i, 10],
]
const NUMBER = '(\\d+|[一二两俩三四五六七八九十]|\\b(?:a|one|two|three|four|five|six|seven|eight|nine|ten))'
function numberBefore(text: string, unit: string): number | undefined {
  const found = new RegExp(`${NUMBER}[\\s-]*(?:${unit})`, 'i').exec(text)?.[1] ?? ''
  return NUMBERS.find(([word]) => word.test(found))?.[1] || Number(found) || undefined
}

const MOST_DAYS = 5
const MOST_PEOPLE = 20
/** Who comes along, and how many more that makes. */
const COMPANY: [RegExp, number][] = [
  [ELDERS, 2],
  [KIDS, 1],
  [/俩|老婆|老公|女朋友|男朋友|对象|情侣|闺蜜|朋友|同事|同学|wife|husband|friend|partner/i, 1],
]

const peopleIn = (text: string): number =>
  numberBefore(text, '个?人(?!民)|位|口|people|persons?|of us') ??
  1 + COMPANY.reduce((sum, [words, more]) => sum + (words.test(text) ? more : 0), 0)

/** In yuan. "1.5万" is 15,000; what each has, or a day costs, is counted for all. */
function budgetIn(text: string, days: number, people: number): number {
  const plain = text.replace(/(\d),(?=\d{3})/g, '$1')
  const [, sum = '', unit = ''] = /(?:预算|人均|每人|花|budget|spend)\D{0,6}(\d+(?:\.\d+)?)\s*(万|千|k\b)?/i.exec(plain) ?? []
  const yuan = Number(sum) * (unit === '万' ? 10_000 : unit ? 1000 : 1)
  const isDaily = /每[天日]|(?:\d|元|块)\s*(?:一天|\/天|a day|per day)/i.test(text)
  return yuan * (isDaily ? days : 1) * (/人均|每人|一个人|\beach\b|per person/i.test(text) ? people : 1)
}

function levelOf(budget: number, days: number, people: number): Intent['budget_level'] {
  if (!budget) return ''
  const each = budget / days / people
  return each < 350 ? 'economy' : each < 750 ? 'comfort' : 'quality'
}

export interface Told {
  text: string
  city?: string
  days?: number
  people?: number
}

export function understand({ text, ...choices }: Told): Intent {
  const namedCities = citiesIn(text)
  const city = choices.city || namedCities[0] || ''
  const saidDays = choices.days ?? numberBefore(text, '天|日游|days?') ?? (/周末|weekend/i.test(text) ? 2 : undefined)
  const days = Math.min(saidDays ?? 1, MOST_DAYS)
  const people = Math.min(choices.people ?? peopleIn(text), MOST_PEOPLE)
  const warnings = [
    !city && '没听出去哪座城市，加上城市名再说一次',
    !choices.city && namedCities.length > 1 && '一次只看一座城市，先看说到的第一座',
    !saidDays && '没说去几天，先按一天算',
    (saidDays ?? 0) > MOST_DAYS && '一次最多排五天',
  ]
  return {
    city,
    days,
    people,
    budget_level: levelOf(budgetIn(text, days, people), days, people),
    interests: INTERESTS.filter(([, words]) => words.test(text)).map(([interest]) => interest),
    warnings: warnings.filter((warning) => warning !== false),
  }
}

const MOST_AREAS = 3
const MANY_RESTAURANTS = 5

/** Why one would stay there; the more reasons, the better. */
function reasonsFor(db: Database, { zone_key }: Quarter, eating: Restaurant[], interests: string[]): string[] {
  const places = placesIn(db, zone_key)
  const themes = places.flatMap((place) => place.themes.split(' '))
  const isByMetro = places.some(({ kind, lines }) => kind === 'metro' && lines !== '公交')
  return [
    isByMetro ? '坐地铁方便' : '坐公交方便',
    ...interests.filter((interest) => themes.includes(interest)).map((interest) => `逛得到${interest}`),
    ...(eating.length >= MANY_RESTAURANTS ? ['吃饭选择多'] : []),
    ...(themes.includes('夜景') && !interests.includes('夜景') ? ['晚上也热闹'] : []),
  ]
}

function hintOf(eating: Restaurant[]): string {
  const prices = eating.flatMap(({ price }) => price ?? [])
  return prices.length ? `附近吃饭人均约 ¥${Math.round(prices.reduce((sum, price) => sum + price, 0) / prices.length)}` : ''
}

function areasOf(db: Database, { city, interests }: Intent): TripStaySuggestion[] {
  const restaurants = restaurantsOf(db, city)
  return quartersOf(city)
    .map((quarter) => {
      const eating = restaurants.filter(({ zone_key }) => zone_key === quarter.zone_key)
      return { quarter, reasons: reasonsFor(db, quarter, eating, interests), budget_hint: hintOf(eating) }
    })
    .sort((one, other) => other.reasons.length - one.reasons.length || other.quarter.heat - one.quarter.heat)
    .slice(0, MOST_AREAS)
    .map(({ quarter: { zone_key, name, district }, reasons, budget_hint }) => ({
      zone_key,
      zone_name: name,
      district,
      budget_hint,
      why: reasons.join('，'),
    }))
}

const CHECKS: [RegExp | undefined, string][] = [
  [undefined, '房价和空房以订房网站当天为准'],
  [undefined, '想去的展馆要不要预约，周几休息'],
  [ELDERS, '酒店有没有电梯，离车站几步路'],
  [KIDS, '酒店能不能加床，早饭有没有孩子吃的'],
  [undefined, '身份证带上，入住和进馆都要用'],
]

export function adviseOn(db: Database, request: Told): TripAdvice {
  const intent = understand(request)
  const { city } = intent
  const items = city ? areasOf(db, intent) : []
  const links = city ? hotelSearches(city, items[0]?.zone_name).map(({ platform, url }) => ({ platform, url })) : []
  return {
    intent,
    stay: {
      items,
      note: items.length ? '只看位置和周边挑的，没有查房价和空房' : city ? '这座城市还没有收录片区' : '说了城市，才知道住哪一片好',
    },
    booking: links.length ? [{ type: 'hotel', label: '酒店', links, note: '链接复制后，用浏览器打开' }] : [],
    checklist: CHECKS.filter(([words]) => !words || words.test(request.text)).map(([, check]) => check),
    disclaimer: '管家只帮你理思路，不代订，价格和规定以各平台为准',
  }
}
