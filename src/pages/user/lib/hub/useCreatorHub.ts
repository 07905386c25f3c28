/** The hub of creators: who the member is among them, an invitation to become one, and their own work. */
import { computed, ref, shallowRef } from 'vue'
import { APPLICATION } from '@/api/codes/daren-announcement'
import { bodyOf } from '@/api/helpers'
import { darenApi, type CreatorCommission } from '@/api/modules/daren'
import { announcementApi } from '@/api/modules/daren-announcement'
import { userApi, type UserProfile } from '@/api/modules/user'
import { normalizeAnnouncements, splitListAndPagination, type NormalizedAnnouncement } from '@/components/announcement/record'
import { endLoading } from '@/composables/useLoadTimeout'
import { getAccessToken } from '@/utils/auth'
import { getEndedSessions } from '@/utils/auth/session'
import { isYes, numberOf, recordOf, textIn, textOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { loadInvite, loadJoining, orNothing, type Invite, type Joining } from './joining'
import { HUB_TABS, type HubTab } from './tabs'

export function useCreatorHub() {
  const isLoggedIn = ref(!!getAccessToken())
  const profile = shallowRef<UserProfile>({})
  const summary = shallowRef<CreatorCommission['summary']>({})
  const invite = shallowRef<Invite>()
  /** How far a member is on the way to being a creator. */
  const joining = shallowRef<Joining>()
  /** Whoever may have been invited is not told what is missing. */
  const isInviteLost = ref(false)
  const isInvitedCreator = ref(false)
  const tab = ref<HubTab>(HUB_TABS[0])
  const works = shallowRef<NormalizedAnnouncement[]>([])
  const worksState = ref<'loading' | 'ready' | 'error'>('loading')
  endLoading(worksState, 'error')
  /** Applications without an answer yet: no tab lists them. */
  const waiting = ref(0)
  let hasChosen = false
  let shows = 0
  let workLoads = 0
  let sessions = getEndedSessions()

  const isCreator = computed(() => {
    const { is_daren, daren_status, daren_level } = profile.value
    return isInvitedCreator.value || isYes(is_daren) || Number(daren_status) === 1 || Number(daren_level) > 0
  })
  const name = computed(() => {
    const { nickname, name: other } = profile.value as { nickname?: string; name?: string }
    return (nickname || other || t('darenHubPage.daren')).trim()
  })
  const avatar = computed(() => textIn(profile.value, 'avatar', 'avatar_url'))
  /** Empty for who has no level. */
  const levelText = computed(() => {
    const { daren_level_text, daren_level } = profile.value
    return textOf(daren_level_text) || (Number(daren_level) > 0 ? `Lv.${daren_level}` : '')
  })
  const canWithdraw = computed(() => summary.value.withdraw_enabled === true)
  /** Undefined where the answer names no sum. */
  const available = computed(() => {
    const { available_commission: sum } = summary.value
    return (sum ?? '') === '' ? undefined : numberOf(sum)
  })
  const pending = computed(() => numberOf(summary.value.pending_commission))

  function clear() {
    profile.value = {}
    summary.value = {}
    works.value = []
    invite.value = undefined
    joining.value = undefined
    isInviteLost.value = false
    isInvitedCreator.value = false
  }

  async function loadSummary() {
    if (!isCreator.value) return {}
    return recordOf((await orNothing(darenApi.getDarenCommission()))?.summary) as CreatorCommission['summary']
  }

  /** Until the member picks a tab, work that has to be handed in comes first. */
  async function openDueTab() {
    const [accepted, due] = HUB_TABS
    const answer = await orNothing(announcementApi.getMyApplications({ page: 1, per_page: 1, status: due.status }))
    const next = splitListAndPagination(answer).list.length ? due : accepted
    if (hasChosen || !answer || next === tab.value) return
    workLoads++
    tab.value = next
    works.value = []
    worksState.value = 'loading'
  }

  async function countWaiting() {
    const answer = await orNothing(announcementApi.getMyApplications({ page: 1, per_page: 50, status: APPLICATION.applied }))
    return splitListAndPagination(answer).list.length
  }

  async function loadWorks() {
    const current = ++workLoads
    const { key, status } = tab.value
    if (!works.value.length) worksState.value = 'loading'
    try {
      const answer = await announcementApi.getMyApplications({ page: 1, per_page: 50, status })
      if (current !== workLoads) return
      const list = normalizeAnnouncements(splitListAndPagination(answer).list)
      const shown = key === 'settled' ? list.filter(({ isSettled }) => isSettled) : list
      const unanswered = shown.length || key !== 'accepted' ? 0 : await countWaiting()
      if (current !== workLoads) return
      works.value = shown
      waiting.value = unanswered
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
    const [person, invitation] = await Promise.all([orNothing(userApi.getUserInfo()), loadInvite(), hasChosen || openDueTab()])
    if (current !== shows) return
    if (person) profile.value = bodyOf(person) as UserProfile
    if (invitation) {
      isInvitedCreator.value = invitation.isCreator
      invite.value = isCreator.value ? undefined : invitation.invite
    }
    const [answer, way] = await Promise.all([loadSummary(), isCreator.value ? undefined : loadJoining(), loadWorks()])
    if (current !== shows) return
    summary.value = answer
    isInviteLost.value = !invitation && !invite.value && !isCreator.value && !way?.isWaiting
    joining.value = isInviteLost.value ? undefined : way
  }

  function choose(key: string) {
    const next = HUB_TABS.find((each) => each.key === key)
    if (!next || next === tab.value) return
    hasChosen = true
    tab.value = next
    works.value = []
    void loadWorks()
  }

  return {
    isLoggedIn,
    profile,
    isCreator,
    name,
    avatar,
    levelText,
    canWithdraw,
    available,
    pending,
    invite,
    joining,
    isInviteLost,
    tab,
    works,
    worksState,
    waiting,
    choose,
    loadWorks,
    show,
  }
}
