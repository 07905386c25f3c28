/** Members, links and phones name a city in many ways: "广东省广州" is 广州. */
import { normalizeCityName } from '@/subjects/walks/city-name'
import { SAMPLE_CITIES } from '../samples/cities'

const IN_ENGLISH: Record<string, string> = {
  广州: 'guangzhou',
  深圳: 'shenzhen',
  杭州: 'hangzhou',
  上海: 'shanghai',
  苏州: 'suzhou',
  南京: 'nanjing',
  北京: 'beijing',
  成都: 'chengdu',
  重庆: 'chongqing',
  武汉: 'wuhan',
  西安: "xi'?an",
  厦门: 'xiamen',
}

/** Those that a text names, in its order. */
export const citiesIn = (text: string): string[] =>
  SAMPLE_CITIES.map(({ city }) => ({ city, at: text.search(new RegExp(`${city}|\\b${IN_ENGLISH[city] ?? city}\\b`, 'i')) }))
    .filter(({ at }) => at >= 0)
    .sort((one, other) => one.at - other.at)
    .map(({ city }) => city)

/** One that the walks don't cover keeps its name: without any, it would be every city. */
export const cityNamed = (text: string): string => citiesIn(text)[0] ?? (normalizeCityName(text) || text)
