/** What members read of themselves: who they are, how far they have come, and what they have. */
import type { Database } from '../family'
import { DAY, dayText, timeText } from '../time'
import { balanceOf } from '../eggs/ledger'
import { levelOf } from '../eggs/levels'
import { trustOf } from './trust'
import { memberById, cardOf } from '../members/members'

/** The member's own record, as the session and the profile pages read it. */
export function profileOf(db: Database, id: number, now: number) {
  const member = memberById(db, id)
  // The level is worked out from growth at each reading, so the level fields below cannot drift
  // away from growth_value.
  const level = levelOf(member.growth)
  const trust = trustOf(db, id, now)
  const available_integral = balanceOf(db, id)
  // With vip_ends_at at 0 this is false and vip_expire_time is empty. A membership that has run
  // out is false too, but still shows when it ended.
  const isVip = member.vip_ends_at > now
  // Fields named below win over equal ones from cardOf, because the spread comes first. Eggs
  // available and frozen add up to total_integral: 120 and 30 give 150. joined_days compares
  // calendar days and counts both ends, so who joined late yesterday evening is at 2 just after
  // midnight, and at 1 on the first day.
  return {
    ...cardOf(member),
    phone: member.phone ?? '',
    gender: member.gender,
    birthday: member.birthday,
    province: member.province,
    city: member.city,
    area: member.area,
    location: member.city,
    signature: member.signature,
    email: member.email ?? '',
    user_level: level.level,
    level_code: `V${level.level}`,
    level_name: level.name,
    level_info: { level: level.level, level_name: level.name, name: level.name, exchange_ratio: level.exchangeRatio },
    exchange_ratio: level.exchangeRatio,
    growth_value: member.growth,
    exp: member.exp,
    credit_score: { credit_score: trust.score * 10, level_text: trust.level.label },
    points: available_integral,
    available_integral,
    frozen_integral: balanceOf(db, id, 'frozen'),
    total_integral: available_integral + balanceOf(db, id, 'frozen'),
    is_verified: member.verified,
    is_vip: isVip,
    vip_level: member.vip_level,
    has_vip_terms: true,
    vip_expire_time: member.vip_ends_at ? timeText(member.vip_ends_at) : '',
    invite_code: member.invite_code,
    tags: [] as string[],
    created_at: timeText(member.created_at),
    joined_days: Math.floor((Date.parse(dayText(now)) - Date.parse(dayText(member.created_at))) / DAY) + 1,
  }
}
