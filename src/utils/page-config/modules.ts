/** Turns the modules of a page's layout into the shapes that the pages draw. */
import { hasOwn, isPlainObject, textOf } from '@/utils/fields'
import { cacheKeyOf, isModule, readCacheEntry, readPageConfigCache } from './cache'
import type { PageConfig, ServedItem } from './types'

const PAGE_KEYS = ['home', 'community', 'task', 'exchange', 'user', 'game_center']

export interface PageModule {
  enabled: boolean
  sort_order: number | undefined
  title: string
  config: Record<string, unknown>
  items: ServedItem[]
}
export type ModuleMap = Record<string, PageModule>

export interface PageModuleItem {
  id: number | string
  title: string
  subtitle: string
  image: string
  linkType: string
  link: string
  sortOrder: number
  extra: Record<string, unknown>
}
export type BannerItem = PageModuleItem & { imageUrl: string; linkUrl: string }
export type NavItem = BannerItem & { label: string }

export interface PageModuleStyle {
  titleColor?: string
  cardBg?: string
  cardRadius?: number
  showMoreText?: string
}

const isOff = (value: unknown) => value === false || value === 0 || value === '0' || value === 'false'

function orderOf(value: unknown): number | undefined {
  const number = typeof value === 'number' ? value : Number(textOf(value) || Number.NaN)
  return Number.isInteger(number) ? number : undefined
}

export function indexModulesByCode(modules: unknown): ModuleMap {
  const entries = Array.isArray(modules) ? modules.filter(isModule) : []
  return Object.fromEntries(
    entries.map((module) => [
      module.module_code.trim(),
      {
        enabled: !isOff(module.enabled),
        sort_order: orderOf(module.sort_order),
        title: textOf(module.title),
        config: isPlainObject(module.config) ? module.config : {},
        items: Array.isArray(module.items) ? [...module.items] : [],
      },
    ]),
  )
}

/** What a page shows. An empty list of blocks is no layout: then every block is on. */
export const layoutOf = (config: PageConfig | undefined): ModuleMap | undefined =>
  config?.modules.length ? indexModulesByCode(config.modules) : undefined

/** The layout a tab page paints first: the cached one, unless it is old or holds a block that this build does not know. */
export function readCachedPageModules(page: string, knownCodes: readonly string[]): ModuleMap | undefined {
  const modules = readPageConfigCache(cacheKeyOf(page))?.data.modules
  if (!modules?.length || modules.some(({ module_code }) => !knownCodes.includes(module_code.trim()))) return undefined
  return indexModulesByCode(modules)
}

export const isModuleEnabled = (modules: ModuleMap | undefined, code: string): boolean =>
  !!modules && hasOwn(modules, code) && modules[code]!.enabled === true

/** Pages of the app only; an address with a fragment is none. */
function linkOf(type: string, value: unknown): string {
  const text = textOf(value)
  if (type !== 'page' || !text) return ''
  const path = text.startsWith('/') ? text : `/${text.replace(/^\.?\//, '')}`
  return /^\/pages\/[\w./-]+(?:\?[^#]*)?$/.test(path) ? path : ''
}

export function normalizeModuleItems(items: unknown, shape: 'banner'): BannerItem[]
export function normalizeModuleItems(items: unknown, shape: 'nav_grid'): NavItem[]
export function normalizeModuleItems(items: unknown, shape?: ''): PageModuleItem[]
/** A map names the fields of the answer and where each comes from. */
export function normalizeModuleItems<Name extends string>(
  items: unknown,
  shape: Record<Name, keyof PageModuleItem>,
): Record<Name, unknown>[]
export function normalizeModuleItems(items: unknown, shape?: string | Record<string, string>): object[] {
  if (!Array.isArray(items)) return []
  return items
    .filter(isPlainObject)
    .filter(({ extra }) => !isPlainObject(extra) || (extra.visible !== false && extra.visible !== 0 && extra.visible !== '0'))
    .map((item: ServedItem, index): PageModuleItem => {
      const linkType = textOf(item.link_type).toLowerCase()
      return {
        id: item.id ?? `config-${index}`,
        title: textOf(item.title),
        subtitle: textOf(item.subtitle),
        image: textOf(item.image),
        linkType,
        link: linkOf(linkType, item.link_value),
        sortOrder: orderOf(item.sort_order) ?? index,
        extra: isPlainObject(item.extra) ? item.extra : {},
      }
    })
    .sort((one, other) => one.sortOrder - other.sortOrder)
    .map((item) => shaped(item, shape))
}

function shaped(item: PageModuleItem, shape?: string | Record<string, string>): object {
  if (isPlainObject(shape))
    return Object.fromEntries(
      Object.entries(shape).map(([name, field]) => [name, (item as unknown as Record<string, unknown>)[field as string]]),
    )
  const pictured = { ...item, imageUrl: item.image, linkUrl: item.link }
  return shape === 'banner' ? pictured : shape === 'nav_grid' ? { ...pictured, label: item.title } : item
}

const styles = new WeakMap<object, Map<string, PageModuleStyle>>()

const styleIn = (module: unknown) => {
  if (!isPlainObject(module)) return undefined
  const style = isPlainObject(module.config) && isPlainObject(module.config.style) ? module.config.style : module.style
  return isPlainObject(style) ? style : undefined
}

/** A page asks for all its modules in one go: the layouts are read from the storage once for that. */
let layouts: PageConfig['modules'][] | undefined

function cachedLayouts(): PageConfig['modules'][] {
  if (!layouts) {
    layouts = PAGE_KEYS.map((page) => readCacheEntry(cacheKeyOf(page))?.data.modules ?? [])
    void Promise.resolve().then(() => {
      layouts = undefined
    })
  }
  return layouts
}

const cachedStyle = (code: string) =>
  cachedLayouts()
    .map((modules) => styleIn(modules.find((module) => module.module_code.trim() === code)))
    .find(Boolean)

/** Reading all cached layouts is slow, so what they gave is remembered as long as the page keeps its map of modules. */
export function getModuleStyle(modules: object | undefined, moduleCode: string): PageModuleStyle {
  const code = textOf(moduleCode)
  if (!code) return {}
  const knownStyle = modules && styles.get(modules)?.get(code)
  if (knownStyle) return knownStyle
  const ownStyle = modules && hasOwn(modules, code) ? styleIn((modules as Record<string, unknown>)[code]) : undefined
  if (ownStyle) return readStyle(ownStyle)
  const style = readStyle(cachedStyle(code) ?? {})
  if (modules) styles.set(modules, (styles.get(modules) ?? new Map<string, PageModuleStyle>()).set(code, style))
  return style
}

function readStyle({ title_color, card_bg, card_radius, show_more_text }: Record<string, unknown>): PageModuleStyle {
  const isColour = (value: unknown): value is string => typeof value === 'string' && /^#[\da-f]{6}$/i.test(value)
  const more = textOf(show_more_text)
  return {
    ...(isColour(title_color) && { titleColor: title_color }),
    ...(isColour(card_bg) && { cardBg: card_bg }),
    ...(typeof card_radius === 'number' && card_radius >= 0 && card_radius <= 32 && { cardRadius: card_radius }),
    ...(more && more.length <= 8 && !/[&<>"']/.test(more) && { showMoreText: more }),
  }
}
