/** The member within one brand: who they are, their membership, their stored value, and whether they work there. */
import { computed, ref } from 'vue'
import { bodyOf, extractList, orRefused } from '@/api/helpers'
import { brandApi } from '@/api/modules/brand'
import { staffApi } from '@/api/modules/staff'
import { userApi, type UserProfile } from '@/api/modules/user'
import { openAgain, useRecord } from '@/composables/useRecord'
import { onSessionChanged } from '@/composables/useSessionChange'
import { getAccessToken, getOwnId } from '@/utils/auth'
import { countIn, figureIn, numberIn, textIn, type Foreign } from '@/utils/fields'
import { brandOf } from '@/subjects/brands/brand'
import { readStaff } from '@/subjects/brands/staff-rights'
import { membershipOf, NOBODY, type Membership } from './membership'
import { currentLevel, nextLevel } from './rules'
import { openEntries } from './staff-entries'
import { readAccount } from './stored-value'

/** Figures that nobody has told yet are missing. */
export interface Person {
  nickname: string
  avatar: string
  location: string
  signature: string
  fans?: number
  following?: number
  level: number
  isVip: boolean
  isVerified: boolean
  isCreator: boolean
  eggs?: number
}
const NO_PERSON: Person = {
  nickname: '',
  avatar: '',
  location: '',
  signature: '',
  level: 0,
  isVip: false,
  isVerified: false,
  isCreator: false,
}

/** What an answer does not mention stays as it was. */
function readPerson(answer: Foreign<UserProfile>, before: Person): Person {
  return {
    nickname: textIn(answer, 'nickname') || before.nickname,
    avatar: textIn(answer, 'avatar') || before.avatar,
    location: textIn(answer, 'location') || before.location,
    signature: 'signature' in answer ? textIn(answer, 'signature') : before.signature,
    fans: figureIn(answer, 'followers_count') ?? before.fans,
    following: figureIn(answer, 'following_count') ?? before.following,
    level: numberIn(answer, 'user_level'),
    isVip: numberIn(answer, 'is_vip') === 1,
    isVerified: numberIn(answer, 'is_verified') === 2,
    isCreator: numberIn(answer, 'daren_status') === 1,
    eggs: figureIn(answer, 'available_integral') ?? before.eggs,
  }
}

/** A member center that does not load leaves what was known. */
async function readBrand(brandId: number, homepageId: number, knownMembership: Membership) {
  const [detail, center] = await Promise.allSettled([
    brandApi.getDetail({ id: brandId }),
    brandApi.getBrandMemberCenter({ brand_id: brandId, homepage_id: homepageId }, true, true),
  ])
  if (detail.status === 'rejected' && center.status === 'rejected') throw detail.reason
  const record = detail.status === 'fulfilled' ? bodyOf(detail.value) : undefined
  const ownBrand = brandOf(record)
  const membership = center.status === 'fulfilled' ? membershipOf(center.value) : knownMembership
  const { brand, member, levels, progress } = membership
  return {
    id: countIn(record, 'brand_id', 'brandId') || brandId,
    name: brand.name || ownBrand.name,
    logo: (brand.name && brand.logo) || ownBrand.logo,
    member,
    levels,
    progress,
    membership,
  }
}

async function readValue(ids: { brand_id: number; merchant_id: number }) {
  // Whoever has never topped up may have no account.
  const answer = await orRefused(brandApi.getStoredValueAccount(ids))
  if (!answer) return undefined
  const entries = await brandApi.getStoredValueTransactions({ ...ids, page: 1, limit: 50 }).then(extractList, () => [])
  return {
    balance: String(readAccount(bodyOf(answer)).available),
    toppedUpAt: textIn(
      entries.find((entry) => numberIn(entry, 'principal_change') > 0),
      'created_at',
    ),
  }
}

export function useBrandProfile(ids: () => { brand_id: number; homepage_id: number }) {
  const isGuest = ref(!getAccessToken())
  let lastRead = { memberId: 0, membership: membershipOf(undefined) }
  const brand = useRecord(async () => {
    const { brand_id, homepage_id } = ids()
    if (!brand_id) return undefined
    const memberId = getOwnId()
    const found = await readBrand(brand_id, homepage_id, memberId === lastRead.memberId ? lastRead.membership : membershipOf(undefined))
    lastRead = { memberId, membership: found.membership }
    return found
  })
  let knownPerson = NO_PERSON
  const person = useRecord(async () => {
    if (!getAccessToken()) {
      knownPerson = NO_PERSON
      return undefined
    }
    try {
      return (knownPerson = readPerson(bodyOf(await userApi.getUserInfoSilent()), knownPerson))
    } finally {
      isGuest.value = !getAccessToken()
    }
  })
  const staff = useRecord(async () => {
    // Those who work there find their pages also while the brand itself doesn't load.
    const id = brand.record.value?.id ?? ids().brand_id
    return id && getAccessToken() ? readStaff(bodyOf(await staffApi.getStaffBrandProfile({ brand_id: id }))) : undefined
  })
  const value = useRecord(async () => {
    if (!brand.record.value || !getAccessToken()) return undefined
    return readValue({ brand_id: ids().brand_id, merchant_id: brand.record.value.id })
  })
  /** One can pay in without being a member. Whoever has joined on the next page is told so only after this was read again. */
  const ownValue = computed(() => {
    const { balance, toppedUpAt } = value.record.value ?? {}
    return brand.record.value?.member.is_member || toppedUpAt || Number(balance) ? value.record.value : undefined
  })

  const membership = computed(() => {
    const { member = NOBODY, levels = [], progress = 0 } = brand.record.value ?? {}
    const current = currentLevel(levels, member.level_value)
    const next = nextLevel(levels, current)
    return {
      isMember: member.is_member,
      level: member.level_name,
      next: next?.level_name ?? '',
      missing: Math.max(0, (next?.min_growth ?? 0) - member.growth),
      progress,
    }
  })
  const entries = computed(() => (staff.record.value ? openEntries(staff.record.value) : []))

  async function load(): Promise<void> {
    isGuest.value = !getAccessToken()
    await Promise.all([person.open(), brand.open().then(() => Promise.all([staff.open(), value.open()]))])
  }
  onSessionChanged(load)
  openAgain(brand, load)

  return {
    isGuest,
    brand: brand.record,
    state: brand.state,
    person: person.record,
    staff: staff.record,
    value: ownValue,
    membership,
    entries,
    load,
  }
}
