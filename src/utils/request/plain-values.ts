import { isPlainObject } from '@/utils/fields'

/**
 * Servers write one thing in several ways: null for what isn't there, "0" for no, "1,500.00" for a number. In an answer that has
 * passed here, defaults, conditions and sums hold for all of them. What is no number ("r-21", "20-30", one too long to be
 * counted with) stays as it came, and so does all that people write, as somebody may be called "666".
 */
const IDS = '(?:(?:activity|brand|category|city|game|goods|item|job|my_option|parent|post|product|store|task|topic|track|user)_)?id'
const CODES = '(?:\\w+_)?status|gender|(?:announcement|content|growth|unlock)_type'
const FLAGS =
  '(?:user_)?(?:is|has|can|needs?|checked|show|already)(?:_\\w+|[A-Z]\\w+)|(?:\\w+_)?(?:enabled|supported|required|available|eligible|completed|claimed|claimable|signed|signed_today|checked|checked_today|liked|favorited|followed|following|unlocked|verified|voted|granted|pinned|achieved|accepted|applied|agreed|bound|synced|expected|occupied|started|ended|realname|locked|open|ok|ready|collected|visit|rewarded|matched|already|indoor|refundable|lightable|online|eggs_only|has_task|paid)|(?:my_)?(?:reminded|success|passed|sold_out|reviewed|mine|join|stackable|favorite|fav|issued|degraded|violation|anonymous|member_only|selectable|bookable|chain|lighted|capped|exists|skipped|configured|disabled|featured|promotable|digital|rated|unread|insufficient|estimated|found|collapsed|connected|manage|me|sells_sizes|subscribed|syncToCommunity)|joined_group|mutual_follow|level_allowed|all_correct|must_come_back|on|auto_push|first_order|brand_hidden|sync_community|plan_finished|zone_fallback|passes_gate|fav_on|enable_transfer|(?:priority|dedicated)_service|exclusive_product|free_shipping|logged_in|campus_staff|member_gift'
const FIGURES =
  '(?:total|max|min|avg|used|remaining|daily|limit)_\\w+|(?:\\w+_)?(?:count|num|n|total|sum|amount|points?|score|rewards?|integral|price|cash|cost|fee|eggs|growth|exp|gap|commission|balance|earned|earnings|income|revenue|budget|payable|withdrawn|frozen|spent|sales|stock|level|rank|rate|ratio|rating|percent|pct|percentage|progress|change|limit|quota|left|remaining?|used|max|min|seconds|minutes|hours|days|times|likes?|views?|shares?|votes|comments|reviews|fans|followers|members|people|players|participants|customers|visitors|helpers|orders|tasks|quantity|chances|stars|seq(?:_no)?|seat|capacity|km|m|cm|kg|distance|lat|lng|latitude|longitude|today|pending|settled|approved|rejected|trend|cities|checkins|lights|zones|tickets|deposit|threshold|coupons|favorites|downloads|topics|posts|interactions|applications|approvals|expired|cancelled|headcount|cents|new|streak|stops|shops|plays|walk|increment|qty|expense|average|earn|deducted|bonus)|(?:discount|growth|upgrade|reward|current|target|experience|commission|face)_value|days_to_go|free_episodes|expires_in|\\w+_per_\\w+|(?:\\w+_)?(?:m2|remain|estimate)|month_hot|good_rate_3m|use_number|balance_after|waiting_work|to_send|weakened|with_images|tipped|\\w+(?:Count|Points|Num|Amount|Price|Score|Cost|Limit)'
/** Pages ask whether these are true or false; other flags are also compared with numbers. */
const ANSWERS = /^(?:can_\w+|found|is_(?:owner|receiver)|lightable|ok)$/
/** These are read, spelled and cut, never counted with. */
const SPELLED =
  /^(?:(?:\w+_)?(?:phone|mobile)|(?:verify|pickup|invite|voucher|coupon|redeem|exchange|member|pass|ticket|room)_code|(?:order|tracking|card|trade|batch|ticket|table)_no|order_sn|tracking_number|verifyCode|orderNo)$/
/** Only a plain true lets money leave, no text that says so. An average is shown as it was written: "5.0". */
const COUNTED = new RegExp(`^(?!withdraw_enabled$|business_hours$|avg_score$)(?:${IDS}|${CODES}|${FLAGS}|${FIGURES})$`)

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
