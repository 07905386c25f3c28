/** Money off in shops: which offers run now, and what they say. */
import type { BrandPromotion } from '@/api/modules/brand'
import { isPlainObject, presentIn, textIn, textOf, wordOf, type Foreign } from '@/utils/fields'
import { textsOf, type TextKeys } from '@/utils/i18n'
import { sayMoment } from '@/utils/say-time'
import { resolveImageUrl } from '@/utils/server-address'
import { parseServerTime, serverNow } from '@/utils/server-time'

const say = textsOf('activityPromotionPage')
const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : value ? [value] : [])

const boundsOf = (record: Foreign<BrandPromotion>) =>
  [presentIn(record, 'start_at', 'start_time', 'startTime'), presentIn(record, 'end_at', 'end_time', 'endTime')].map((value) =>
    value ? parseServerTime(value) : undefined,
  )

const CLOSED = ['0', 'false', 'disabled', 'inactive', 'stopped', 'ended', 'upcoming']
export function isRunning(record: Foreign<BrandPromotion>, now = serverNow()): boolean {
  const state = presentIn(record, 'status', 'enabled', 'is_enabled')
  const [start = -Infinity, end = Infinity] = boundsOf(record)
  return (
    !CLOSED.includes(
      String(state ?? '')
        .trim()
        .toLowerCase(),
    ) &&
    start <= now &&
    now <= end
  )
}

/** 10.50 as "10.5"; what is no number says nothing. */
function amountText(value: unknown): string {
  const amount = value === '' || value === null || value === undefined ? Number.NaN : Number(value)
  return Number.isFinite(amount) ? String(Number(amount.toFixed(2))) : ''
}
function ruleText(rule: unknown): string {
  if (!isPlainObject(rule)) return ''
  const threshold = amountText(presentIn(rule, 'threshold_amount', 'min_amount', 'threshold', 'min_spend'))
  const discount = amountText(presentIn(rule, 'discount_amount', 'reduce_amount', 'discount', 'amount'))
  return threshold && discount ? say('ruleSummary', { threshold, discount }) : ''
}

const SCOPES: Record<string, TextKeys['activityPromotionPage']> = {
  all: 'scopeAll',
  category: 'scopeCategory',
  brand: 'scopeBrand',
  product: 'scopeProduct',
}
function scopeText(scope: unknown): string {
  if (!isPlainObject(scope)) return textOf(scope)
  const value = textIn(scope, 'scope_name', 'name', 'scope_value', 'value')
  const name = SCOPES[wordOf(scope.scope_type, scope.type)]
  return name ? say(name, { value }) : value
}

function timeText(record: Foreign<BrandPromotion>): string {
  // A line ends between the two, never within one.
  const [start, end] = boundsOf(record).map((time) => time && sayMoment(time).replaceAll(' ', '\u00A0'))
  if (start) return `${start} - ${end ?? say('timeForever')}`
  return end ? `${say('timeUntil')} ${end}` : say('timePending')
}

export function promotionCard(record: Foreign<BrandPromotion>) {
  const ruleFields = {
    threshold_amount: presentIn(record, 'threshold_amount', 'min_amount'),
    discount_amount: presentIn(record, 'discount_amount', 'reduce_amount'),
  }
  const rules = listOf(presentIn(record, 'promotion_rules', 'rules')).map(ruleText)
  const scopes = listOf(presentIn(record, 'promotion_scopes', 'scopes', 'applicable_scope')).map(scopeText)
  return {
    id: textIn(record, 'id', 'promotion_id', 'code', 'name'),
    name: textIn(record, 'name', 'title') || say('nameFallback'),
    logo: resolveImageUrl(textIn(record, 'brand_logo')),
    typeName: textOf(record.type_name) || say('typeName'),
    timeText: textIn(record, 'time_text', 'timeText') || timeText(record),
    ruleSummary:
      textIn(record, 'rule_summary', 'rules_text', 'promotion_rules_text') ||
      ruleText(ruleFields) ||
      rules.filter(Boolean).join(say('ruleSeparator')) ||
      say('ruleFallback'),
    scopeSummary:
      textIn(record, 'scope_summary', 'scope_text', 'applicable_scope_text') ||
      [...new Set(scopes.filter(Boolean))].join(say('scopeSeparator')) ||
      say('scopeFallback'),
  }
}
export type PromotionCard = ReturnType<typeof promotionCard>
