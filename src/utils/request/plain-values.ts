import { isPlainObject } from '@/utils/fields'
import { FIGURE_ENDS, FIGURES, FLAG_ENDS, FLAGS, NUMBERS } from './number-fields'

/**
 * Servers write one thing in several ways: null for what isn't there, "0" for no, "1,500.00" for a number. In an answer that has
 * passed here, defaults, conditions and sums hold for all of them. What is no number ("r-21", "20-30", one too long to be
 * counted with) stays as it came, and so does all that people write, as somebody may be called "666".
 */
const FLAG_STARTS = '(?:user_)?(?:is|has|can|needs?|checked|show|already)(?:_\\w+|[A-Z]\\w+)'
const FIGURE_FORMS =
  '(?:total|max|min|avg|used|remaining|daily|limit)_\\w+|\\w+_per_\\w+|\\w+(?:Count|Points|Num|Amount|Price|Score|Cost|Limit)'
/** Pages ask whether these are true or false; other flags are also compared with numbers. */
const ANSWERS = /^(?:can_\w+|found|is_(?:owner|receiver)|lightable|ok)$/
/** These are read, spelled and cut, never counted with. */
const SPELLED =
  /^(?:(?:\w+_)?(?:phone|mobile)|(?:verify|pickup|invite|voucher|coupon|redeem|exchange|member|pass|ticket|room)_code|(?:order|tracking|card|trade|batch|ticket|table)_no|order_sn|tracking_number|verifyCode|orderNo)$/
/** Only a plain true lets money leave, no text that says so. An average is shown as it was written: "5.0". */
const COUNTED = new RegExp(
  `^(?!withdraw_enabled$|business_hours$|avg_score$)(?:${[
    NUMBERS,
    FLAG_STARTS,
    `(?:my_)?(?:${FLAGS})`,
    FIGURE_FORMS,
    FIGURES,
    `(?:\\w+_)?(?:status|${FLAG_ENDS}|${FIGURE_ENDS})`,
  ].join('|')})$`,
)

/** What shops call the kinds of their goods: "capacity" may stand for "128,256". */
const NAMED_BY_PEOPLE = /^(?:specs|specifications|attributes|values)$/
/** How many there are of each kind; the kinds have names of their own. */
const COUNTS = /^(?:\w+_)?counts$/
const NUMBER = /^-?(?:0|[1-9]\d{0,14}|[1-9]\d{0,2}(?:,\d{3}){1,4})(?:\.\d+)?$/

/** Other ids may be too long to be counted with, but nothing has the number 0: there is no such report, review or order. */
const isNobody = (name: string, text: string) => text === '0' && name.endsWith('_id')

function plainValue(text: string): unknown {
  if (text === 'true' || text === 'false') return text === 'true'
  return NUMBER.test(text) ? Number(text.replaceAll(',', '')) : text
}

/** Some records come one `data` deeper than others. */
export function bareAnswer<T>(answer: T): T {
  const { data, ...rest }: { data?: unknown } = isPlainObject(answer) ? answer : {}
  return isPlainObject(data) && !Object.keys(rest).length ? (data as T) : answer
}

/** Changes the answer itself, so that whoever holds a part of it sees the same. */
export function toPlainValues<T>(answer: T, isCounts = false): T {
  if (answer === null) return undefined as T
  if (typeof answer !== 'object') return answer
  const isList = Array.isArray(answer)
  const record = answer as Record<string, unknown>
  for (const name in record) {
    const value = record[name]
    if (value && typeof value === 'object') {
      if (!NAMED_BY_PEOPLE.test(name)) toPlainValues(value, COUNTS.test(name))
    } else if (isList) continue
    else if (value === null) record[name] = undefined
    else if (ANSWERS.test(name) && /^[01]$/.test(String(value))) record[name] = String(value) === '1'
    else if (typeof value === 'number' && SPELLED.test(name)) record[name] = String(value)
    else if (typeof value === 'string' && (isCounts || COUNTED.test(name) || isNobody(name, value))) record[name] = plainValue(value)
  }
  return answer
}
