/** The brand directory also holds sights and restaurants of the city walks: how they are told apart and what they are called. */
import type { SquareBrandEntry } from '@/api/modules/square'

export const CITYWALK_SOURCE_TYPES = ['citywalk_spot', 'citywalk_food_brand']

export const isCitywalkEntry = (entry: SquareBrandEntry): boolean => CITYWALK_SOURCE_TYPES.includes(String(entry.source_type ?? ''))

/** Words for a kind of place, the longest first: "天河商业广场" is 天河, not 天河商业. */
export const PLACE_NAME_SUFFIXES = `
  开放休闲林地
  旅游度假区 商业步行街
  休闲林地 购物中心 商业广场 文化广场 休闲广场 书法广场 中心广场 国际酒店 度假酒店 精品酒店
  旅游区 度假区 风景区 步行街 商业街 风情街 西餐厅 中餐厅 火锅店 烧烤店 咖啡店 博物馆 美术馆 展览馆 艺术馆 大剧院 电影院
  酒店 民宿 宾馆 公寓 客栈 餐厅 饭店 酒楼 茶馆 茶楼 影城 景区 公园 湿地 林地 广场 商场`
  .trim()
  .split(/\s+/)

/** Until nothing can be cut any more, but never down to what is no name: "扇博物馆" and "茶垄上的民宿" stay. */
function withoutKind(name: string): string {
  const kind = PLACE_NAME_SUFFIXES.find((suffix) => name.length > suffix.length && name.endsWith(suffix))
  const rest = kind ? name.slice(0, -kind.length) : ''
  return rest.length > 1 && !rest.endsWith('的') ? withoutKind(rest) : name
}

/** Catalogue names are long: "广州·白云山风景区（南门）" is shown as 白云山. Brands keep the name that they chose. */
export function squareEntryDisplayName(entry: SquareBrandEntry): string {
  const name = String(entry.name ?? '').trim()
  if (!isCitywalkEntry(entry)) return name
  const parts = name
    .replace(/[（(][^（）()]*[）)]\s*$/, '')
    .replace(/\s+/g, '')
    .split(/[·•]/)
  return withoutKind(parts.filter(Boolean).at(-1) ?? '') || name
}
