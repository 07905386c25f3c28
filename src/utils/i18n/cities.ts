/** Cities as English texts call them. Streets and shops keep the names that stand on their signs. */
import { hasOwn } from '@/utils/fields'

const ENGLISH_NAMES: Record<string, string> = {
  北京: 'Beijing',
  上海: 'Shanghai',
  广州: 'Guangzhou',
  深圳: 'Shenzhen',
  杭州: 'Hangzhou',
  苏州: 'Suzhou',
  南京: 'Nanjing',
  成都: 'Chengdu',
  重庆: 'Chongqing',
  武汉: 'Wuhan',
  西安: "Xi'an",
  长沙: 'Changsha',
  青岛: 'Qingdao',
  昆明: 'Kunming',
  厦门: 'Xiamen',
  海口: 'Haikou',
  三亚: 'Sanya',
  万宁: 'Wanning',
}

/** The city that somebody typed in either language. */
export function cityNamed(typed: string): string {
  const name = typed.replace(/市$/, '')
  return Object.keys(ENGLISH_NAMES).find((city) => ENGLISH_NAMES[city]!.toLowerCase() === name.toLowerCase()) ?? name
}

/** One that is not among them keeps its own name. */
export function englishCity(city: string): string {
  const name = city.replace(/市$/, '')
  return hasOwn(ENGLISH_NAMES, name) ? ENGLISH_NAMES[name]! : city
}
