/** How schools are named in short, and by what they are sorted. */
import { t } from '@/utils/i18n'

const REGIONS = '中国 中华 中央 国家 北京 上海 天津 重庆 广州 广东 深圳 华南 华中 华东 华北 西北 西南 东北 中南 首都 暨南 国立'.split(' ')
const KINDS = /大学|学院|职业技术|职业|高等专科学校|学校/g
const firstTwo = (text: string) => Array.from(text).slice(0, 2).join('')

/** Two characters that stand for a school without a picture. */
export function schoolShortName(name?: string): string {
  if (!name) return t('common.university')
  const bare = name.replace(/[（(][^）)]*[）)]/g, '')
  const region = REGIONS.find((word) => bare.startsWith(word))
  const local = (region && bare.slice(region.length)) || bare
  return firstTwo(local.replace(KINDS, '')) || firstTwo(name)
}

/** Names in a list, or in a text: "211，双一流" is two of them. */
export const namesIn = (names: unknown): string[] =>
  (Array.isArray(names) ? names : [names])
    .flatMap((name) => String(name ?? '').split(/[,，、|/]+/))
    .map((name) => name.trim())
    .filter(Boolean)

export const normalizeLevelTags = namesIn
