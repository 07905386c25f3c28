/** The hub of creators: who the member is among them, an invitation to become one, and the own work. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { darenApi, type CreatorCommission } from '@/api/modules/daren'
import { announcementApi } from '@/api/modules/daren-announcement'
import { userApi, type UserProfile } from '@/api/modules/user'
import { normalizeAnnouncements, splitListAndPagination, type NormalizedAnnouncement } from '@/components/announcement/record'
import { getAccessToken } from '@/utils/auth'
import { getEndedSessions } from '@/utils/auth/session'
import { hasOwn, recordOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { HUB_TABS, type HubTab } from './tabs'

const isOne = (value: unknown) => value === true || Number(value) === 1
/** The tags in front of a reason are for the back office. */
const withoutTags = (reason: unknown) =>
  String(reason ?? '')
    .trim()
    .replace(/^(?:【[^】]+】)+\s*/, '')
    .trim()

interface Invite {
  reason: string
  createdAt: string
}

/** Part of the page that may fail by itself: then it shows nothing. */
const orNothing = <Answer,>(answer: Promise<Answer>): Promise<Answer | undefined> => answer.catch(() => undefined)

export function useCreatorHub() {
  const isLoggedIn = ref(!!getAccessToken())
  const profile = shallowRef<UserProfile>({})
  const summary = shallowRef<CreatorCommission['summary']>({})
  const invite = shallowRef<Invite>()
  const isInvitedCreator = ref(false)
  const tab = ref<HubTab>(HUB_TABS[0])
  const works = shallowRef<NormalizedAnnouncement[]>([])
  const worksState = ref<'loading' | 'ready' | 'error'>('loading')
  let shows = 0
  let workLoads = 0
  let sessions = getEndedSessions()

  const isCreator = computed(() => {
    const { is_daren, daren_status, daren_level } = profile.value
    return isInvitedCreator.value || isOne(is_daren) || Number(daren_status) === 1 || Number(daren_level) > 0
  })
  const name = computed(() => {
    const { nickname, name: other } = profile.value as { nickname?: string; name?: string }
    return (nickname || other || t('darenHubPage.daren')).trim()
  })
  const levelText = computed(() => {
    const { daren_level_text, daren_level } = profile.value
    return daren_level_text?.trim() || (Number(daren_level) > 0 ? `Lv.${daren_level}` : '—')
  })
  const canWithdraw = computed(() => summary.value.withdraw_enabled === true)
  /** Undefined where the answer names no sum. */
  const available = computed(() => {
    const { available_commission } = summary.value
    return hasOwn(summary.value, 'available_commission') && Number.isFinite(available_commission) ? available_commission : undefined
  })

  function clear() {
    profile.value = {}
    summary.value = {}
    works.value = []
    invite.value = undefined
    isInvitedCreator.value = false
  }

  async function loadInvite() {
    const { is_daren, invites } = bodyOf((await orNothing(darenApi.getDarenInvites())) ?? {}) as Awaited<
      ReturnType<typeof darenApi.getDarenInvites>
    >
    const [first] = Array.isArray(invites) ? invites : []
    return {
      isCreator: isOne(is_daren),
      invite: first && { reason: withoutTags(first.reason) || t('darenHubPage.inviteReason'), createdAt: String(first.created_at ?? '') },
    }
  }

  async function loadSummary() {
    if (!isCreator.value) return {}
    return recordOf((await orNothing(darenApi.getDarenCommission()))?.summary) as CreatorCommission['summary']
  }

  async function loadWorks() {
    const current = ++workLoads
    const { key, status } = tab.value
    if (!works.value.length) worksState.value = 'loading'
    try {
      const answer = await announcementApi.getMyApplications({ page: 1, per_page: 50, status })
      if (current !== workLoads) return
      const list = normalizeAnnouncements(splitListAndPagination(answer).list)
      works.value = key === 'settled' ? list.filter(({ isSettled }) => isSettled) : list
      worksState.value = 'ready'
    } catch {
      if (current === workLoads && !works.value.length) worksState.value = 'error'
    }
  }

  /** Each time the page is seen: brands decide while the member is elsewhere. */
  async function show() {
    const current = ++shows
    isLoggedIn.value = !!getAccessToken()
    if (!isLoggedIn.value || sessions !== getEndedSessions()) clear()
    sessions = getEndedSessions()
    if (!isLoggedIn.value) return
    const [person, invitation] = await Promise.all([orNothing(userApi.getUserInfo()), loadInvite()])
    if (current !== shows) return
    profile.value = bodyOf(person ?? {}) as UserProfile
    isInvitedCreator.value = invitation.isCreator
    invite.value = isCreator.value ? undefined : invitation.invite
    const [answer] = await Promise.all([loadSummary(), loadWorks()])
    if (current === shows) summary.value = answer
  }

  function choose(key: string) {
    const next = HUB_TABS.find((each) => each.key === key)
    if (!next || next === tab.value) return
    tab.value = next
    works.value = []
    void loadWorks()
  }

  return {
    ...{ isLoggedIn, profile, isCreator, name, levelText, canWithdraw, available, invite },
    ...{ tab, works, worksState, choose, loadWorks, show },
  }
}
