/** Which blocks the page has, in which order, and with which tab each begins: the server's layout, or all of them. */
import { isModuleEnabled, type ModuleMap } from '@/utils/page-config'

export const HOME_MODULES = [
  'newbie_task',
  'hot_task',
  'high_reward_task',
  'home_activities',
  'home_games',
  'rank_points',
  'rank_game',
  'trial_online',
  'trial_device',
  'exchange_products',
] as const
export type HomeModule = (typeof HOME_MODULES)[number]
/** Nothing at hand means that the server has set nothing. */
export type Layout = ModuleMap | undefined

export const isOn = (layout: Layout, code: HomeModule): boolean => !layout || isModuleEnabled(layout, code)
export const titleOf = (layout: Layout, code: HomeModule): string => (layout && isOn(layout, code) ? layout[code]!.title : '')

/** Of the lists that share a block those that are on, under the names that the server gives them. */
export const groupsOf = <Group extends { code: HomeModule; name: string }>(layout: Layout, groups: Group[]): Group[] =>
  groups.filter(({ code }) => isOn(layout, code)).map((group) => ({ ...group, name: titleOf(layout, group.code) || group.name }))

const BLOCKS = {
  tasks: ['newbie_task', 'hot_task', 'high_reward_task'],
  activities: ['home_activities'],
  games: ['home_games'],
  rankings: ['rank_points', 'rank_game'],
  trials: ['trial_online', 'trial_device'],
} satisfies Record<string, HomeModule[]>
export type Block = keyof typeof BLOCKS | 'discovery' | 'exchange'

/**
 * What can be done today comes first, then the city, which has no place in the server's order. The list that goes on as one
 * scrolls ends the page, whatever its order says.
 */
export function blocksOf(layout: Layout): Block[] {
  const placeOf = (codes: HomeModule[]) =>
    Math.min(...codes.filter((code) => isOn(layout, code)).map((code) => layout?.[code]?.sort_order ?? HOME_MODULES.indexOf(code)))
  const blocks: Block[] = (Object.entries(BLOCKS) as [Block, HomeModule[]][])
    .filter(([, codes]) => codes.some((code) => isOn(layout, code)))
    .sort(([, one], [, other]) => placeOf(one) - placeOf(other))
    .map(([block]) => block)
  const early = blocks.indexOf('tasks') + 1
  return [
    ...blocks.slice(0, early),
    'discovery',
    ...blocks.slice(early),
    ...(isOn(layout, 'exchange_products') ? ['exchange' as const] : []),
  ]
}

export interface Tabs {
  task: 'newbie' | 'hot' | 'high'
  ranking: 'points' | 'game'
  trial: 'online' | 'device'
}

/** The module that a block shows now; the city has none. */
const SHOWN: Record<Block, (tabs: Tabs) => HomeModule | ''> = {
  tasks: ({ task }) => (({ newbie: 'newbie_task', hot: 'hot_task', high: 'high_reward_task' }) as const)[task],
  activities: () => 'home_activities',
  games: () => 'home_games',
  rankings: ({ ranking }) => (ranking === 'game' ? 'rank_game' : 'rank_points'),
  trials: ({ trial }) => (trial === 'device' ? 'trial_device' : 'trial_online'),
  discovery: () => '',
  exchange: () => 'exchange_products',
}
export const moduleOf = (block: Block, tabs: Tabs) => SHOWN[block](tabs)

/** Where a layout leaves only one of two, that one is chosen; otherwise the member's choice stays. */
export function chooseTabs(tabs: Tabs, layout: Layout, isGameCenterOpen: boolean): void {
  const only = <T,>(first: boolean, second: boolean, one: T, other: T, present: T): T => (first === second ? present : first ? one : other)
  tabs.task = only(isOn(layout, 'hot_task'), isOn(layout, 'high_reward_task'), 'hot', 'high', tabs.task)
  tabs.ranking = only(isOn(layout, 'rank_points'), isOn(layout, 'rank_game') && isGameCenterOpen, 'points', 'game', tabs.ranking)
  tabs.trial = only(isOn(layout, 'trial_online'), isOn(layout, 'trial_device'), 'online', 'device', tabs.trial)
}
