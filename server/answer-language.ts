/** Turns the words in an answer, and leaves names and what members wrote as they are. */
import type { Family } from './family'
import { inEnglish } from './translation'

/**
 * Fields that hold words of ours. One with a dot does so only there: "rewards.name" is the name of a reward, whether the
 * answer has one or a list of them.
 */
const EVERYWHERE = `
  message msg product_name carrier_name status_text type_text type_label type_name source_label source_desc level_name level_text credit_level_text member_level brand_member_level
  supply_type_text after_sale_rule reason_text reject_reason next_period_start price_text metric_text kind_tag
  condition use_condition applicable_type_text btnText category cuisine business_hours
  level_info.name current_level.name current_level.description next_level.name next_level.description
  rewards.name continuous_rewards.name milestones.name category_stats.name points_stats.name
  spec_groups.name board_name card.sub game.name game_name display_name dynamics.action payload.title payload.content`

/** Those of the families, see `spoken` there. */
const under: Record<string, string> = {}
export const addSpoken = (fields: Family['spoken'] = {}) => void Object.assign(under, fields)

const fieldsOf = new Map<string, Set<string>>()

function fieldsAt(address: string): Set<string> {
  let fields = fieldsOf.get(address)
  if (!fields) {
    const path = address.replace(/^\/api\/v1/, '')
    fields = new Set(
      [
        EVERYWHERE,
        ...Object.entries(under)
          .filter(([start]) => path.startsWith(start))
          .map(([, names]) => names),
      ]
        .join(' ')
        .split(/\s+/),
    )
    fieldsOf.set(address, fields)
  }
  return fields
}

const turn = (value: unknown): unknown => (typeof value === 'string' ? inEnglish(value) : value)

function copy(value: unknown, fields: Set<string>, owner = ''): unknown {
  if (Array.isArray(value)) return value.map((entry) => copy(entry, fields, owner))
  if (!value || typeof value !== 'object') return value
  return Object.fromEntries(
    Object.entries(value).map(([name, entry]) => {
      const isOurs = fields.has(name) || fields.has(`${owner}.${name}`)
      return [
        name,
        isOurs && Array.isArray(entry) ? entry.map(turn) : isOurs && typeof entry === 'string' ? turn(entry) : copy(entry, fields, name),
      ]
    }),
  )
}

/** `address` is that of the route, with its arguments as they are written there. */
export const answerInEnglish = (answer: unknown, address = ''): unknown => copy(answer, fieldsAt(address))

export const asksForEnglish = (language: unknown): boolean => /^en\b/i.test(String(language ?? ''))
