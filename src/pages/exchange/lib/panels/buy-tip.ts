/** The server's advice on a size, a colour or how many. */
import type { BuyTip } from '@/api/modules/exchange'
import { textsOf } from '@/utils/i18n'
import type { SpecGroup } from '../specs/groups'
import { isSizeKey } from '../specs/sizes'

const say = textsOf('exchangeDetailPage')
const holds = ({ values }: SpecGroup, value: unknown) => values.map(String).includes(String(value))

/** The group and value that a tip chooses, if the product has them. */
export function tipChoice(tip: BuyTip | undefined, groups: SpecGroup[]): [key: string, value: string] | undefined {
  if (!tip?.has_tip || !tip.selectable) return undefined
  const [value, group] =
    tip.kind === 'size'
      ? [tip.recommend_size, groups.find(({ key }) => isSizeKey(key))]
      : tip.kind === 'color'
        ? [tip.recommend_spec, groups.find(({ key }) => key.toLowerCase() === tip.spec_key?.toLowerCase())]
        : []
  return value && group && holds(group, value) ? [group.key, String(value)] : undefined
}

/** What a member may ask the shop about it; empty without a tip. */
export function tipQuestion(tip?: BuyTip): string {
  if (!tip?.has_tip) return ''
  if (tip.kind === 'size' && tip.recommend_size) return say('buyTipAskSize', { size: tip.recommend_size })
  if (tip.kind === 'color' && tip.recommend_spec) return say('buyTipAskColor', { spec: tip.recommend_spec })
  return tip.kind === 'stock' && tip.recommend_qty ? say('buyTipAskQty', { n: tip.recommend_qty }) : ''
}

/** The end of the address under which the chat opens. */
export function tipSupportQuery(tip?: BuyTip): string {
  const question = tipQuestion(tip)
  const value = tip?.recommend_size || tip?.recommend_spec || tip?.recommend_qty || ''
  return question && `&ask=${encodeURIComponent(question)}&tip_kind=${encodeURIComponent(tip!.kind)}&tip_value=${encodeURIComponent(value)}`
}

export function tipText(tip?: BuyTip): string {
  if (!tip?.has_tip) return ''
  if (tip.kind === 'size') return tip.recommend_size ? say('tipSize', { size: tip.recommend_size }) : ''
  if (tip.kind === 'color') return tip.recommend_spec ? say('tipColor', { spec: tip.recommend_spec }) : ''
  return tip.recommend_qty ? say('tipQty', { n: tip.recommend_qty }) : ''
}

/** Whether the order follows the tip: not when another size was chosen. */
export function followsTip(tip: BuyTip | undefined, groups: SpecGroup[], selection: Record<string, string>): boolean {
  const wantedSize = String(tip?.recommend_size ?? '').trim()
  const group = groups.find(({ key }) => isSizeKey(key))
  const chosen = group ? (selection[group.key] ?? '') : ''
  return !!tip?.has_tip && !(wantedSize && chosen && chosen !== wantedSize)
}
