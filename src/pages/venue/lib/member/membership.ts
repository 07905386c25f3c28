/** Where a member stands with a brand, and what its members get, read from the answer about its membership. */
import { bodyOf, orSaidMissing } from '@/api/helpers'
import { brandApi, type BrandMemberCenter, type BrandMemberLevel, type BrandMemberPass } from '@/api/modules/brand'
import { flagIn, numberIn, recordOf, rowsOf, textIn, type Foreign } from '@/utils/fields'
import { resolveImageUrl } from '@/utils/server-address'
import { currentLevel, highlightTitle, memberGood } from './rules'

/** What members of any brand usually get. */
const PERKS = ['dishes', 'eggs', 'birthday', 'booking', 'gift'] as const
export type Perk = (typeof PERKS)[number]

const levelOf = (level: Foreign<BrandMemberLevel>): BrandMemberLevel => ({
  level_value: numberIn(level, 'level_value'),
  level_name: textIn(level, 'level_name'),
  min_growth: numberIn(level, 'min_growth'),
  max_growth: numberIn(level, 'max_growth'),
  discount_rate: numberIn(level, 'discount_rate'),
  integral_rate: numberIn(level, 'integral_rate'),
  upgrade_value: numberIn(level, 'upgrade_value'),
})

export function membershipOf(answer: unknown) {
  const center: Foreign<BrandMemberCenter> = bodyOf(answer as BrandMemberCenter)
  const [brand, member] = [recordOf(center.brand), recordOf(center.member)]
  const levels = rowsOf(center.levels).map(levelOf)
  const givenPerks = Array.isArray(center.perks) ? (center.perks as unknown[]) : PERKS
  return {
    brand: { name: textIn(brand, 'name') || textIn(center, 'brand_name'), logo: textIn(brand, 'logo') },
    member: {
      is_member: flagIn(member, 'is_member'),
      level_value: numberIn(member, 'level_value'),
      level_name:
        textIn(member, 'level_name') ||
        textIn(center.current_level, 'level_name') ||
        (currentLevel(levels, numberIn(member, 'level_value'))?.level_name ?? ''),
      growth: numberIn(member, 'growth', 'growth_value'),
      growth_value: numberIn(member, 'growth_value', 'growth'),
      join_time: textIn(member, 'join_time'),
    },
    levels,
    /** What the next level asks for; 0 at the top. */
    nextGrowth: numberIn(center.next_level, 'min_growth'),
    /** In percent, within the level. */
    progress: numberIn(center, 'growth_progress'),
    isMemberDay: flagIn(center.member_day, 'is_today'),
    perks: PERKS.filter((perk) => givenPerks.includes(perk)),
    highlights: rowsOf(center.highlights).map(highlightTitle).filter(Boolean),
    /** As the kitchen sends them. */
    dishes: rowsOf(center.member_dishes),
    products: rowsOf(center.exclusive_products).map(memberGood),
  }
}

/** Nothing for a brand that is gone, or has closed its shops for good: there is no club left to join. */
export const readMembership = (ids: { brand_id: number; homepage_id: number }) =>
  orSaidMissing(brandApi.getBrandMemberCenter(ids).then(membershipOf))

/** The codes that a member holds out at the counter. */
export function passOf(answer: unknown) {
  const pass: Foreign<BrandMemberPass> = bodyOf(answer as BrandMemberPass)
  return {
    merchant_id: numberIn(pass, 'merchant_id'),
    member_no: textIn(pass, 'member_no'),
    /** What the bars say, for clerks who type it. */
    code: textIn(pass, 'code'),
    qr_url: resolveImageUrl(textIn(pass, 'qr_url')),
    barcode_url: resolveImageUrl(textIn(pass, 'barcode_url')),
    /** In seconds. */
    expires_in: numberIn(pass, 'expires_in') || 120,
  }
}
export type Pass = ReturnType<typeof passOf>
export const NO_PASS = passOf(undefined)

export type Membership = ReturnType<typeof membershipOf>
export type BrandMember = Membership['member']
export const NOBODY = membershipOf(undefined).member

/** Whoever has joined is a member, also on a page that could not be read again since. */
export const afterJoining = <Page extends { member: BrandMember }>(page: Page): Page => ({
  ...page,
  member: { ...page.member, is_member: true },
})
