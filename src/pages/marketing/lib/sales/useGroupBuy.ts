/** One group-buy: who is in, the clock, and joining. */
import { computed, ref, shallowRef } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import {
  groupBuyApi,
  type GroupBuyActivity,
  type GroupBuyDetail,
  type GroupBuyJoinRecord,
  type GroupBuyTeam,
} from '@/api/modules/group-buy'
import { userApi, type AddressRecord } from '@/api/modules/user'
import { useAction } from '@/composables/useAction'
import { useAddressPicker } from '@/composables/useAddressPicker'
import { useCountdown } from '@/composables/useCountdown'
import { usePagedList } from '@/composables/usePagedList'
import { usePageTimers } from '@/composables/usePageTimers'
import { openAgain, useRecord } from '@/composables/useRecord'
import { onMemberLeft } from '@/composables/useSessionChange'
import { useUserStore } from '@/stores/user'
import { confirmDialog, showToast } from '@/utils/dialog'
import { isPlainObject, numberOf, rowsOf, withoutNulls, type PlainRecord } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { goBack, openLogin, openPage } from '@/utils/navigation'
import { NO_ADDRESS, orderAddress, type OrderAddress } from '@/subjects/orders/order-address'
import { isAlreadyTold, isRefusal, reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { parseServerTime, serverNow } from '@/utils/server-time'
import { within } from '@/utils/within'
import { groupClock, membersIn, wholeEggs, withGroupStatus } from './group'
import { confirmSale, paySale } from './payment'

const say = textsOf('marketingGroupbuyDetailPage')

export const MY_GROUPS = '/pages/marketing/group-buy/my-groups'

/** So long a member who has joined waits to be told so. */
const PATIENCE_MS = 3000

/** Servers may only name a group: how far it is then stands with the sale. */
const teamIn = ({ current_members, required_members }: GroupBuyActivity, team: GroupBuyTeam): GroupBuyTeam => ({
  current_members: team.members?.length || current_members,
  required_members,
  ...withoutNulls(team),
})

function readDetail(answer: GroupBuyDetail | undefined) {
  const { activity, data } = (answer ?? {}) as { activity?: unknown; data?: unknown }
  const found = [activity, data, answer].find((each): each is PlainRecord => isPlainObject(each) && !!each.id) as
    GroupBuyActivity | undefined
  if (!found) return undefined
  const { available_teams, my_team, my_order } = answer!
  const teams = rowsOf(available_teams).map((team) => teamIn(found, team))
  const counted = found.current_members
  return {
    activity: found.activity_status ? found : withGroupStatus(found, serverNow()),
    teams,
    listsTeams: Array.isArray(available_teams),
    /** Whose members the sale counts. Where it counts others, it stands for itself. */
    nextTeam: teams.find(({ current_members }) => numberOf(counted ?? current_members) === numberOf(current_members)),
    myTeam: my_team?.id ? teamIn(found, my_team) : undefined,
    hasJoined: !!(my_order?.id || my_team?.id),
    /** What tells a member of their place where the server names no group. */
    ownOrderNo: my_order?.id && !my_team?.id ? my_order.order_no || my_order.id : '',
  }
}

export function useGroupBuy() {
  const user = useUserStore()
  const id = ref('')
  /** The number of the group that a friend invited to. */
  const invited = ref('')
  const {
    record: detail,
    state,
    open: load,
  } = useRecord(async (wantedId: string) => readDetail(await orMissing(groupBuyApi.getDetail(wantedId), REFUSED.notThere)), {
    failure: '获取拼团详情失败:',
  })
  const joined = usePagedList<GroupBuyJoinRecord>((page) => groupBuyApi.getJoinRecords({ activity_id: id.value, page, per_page: 10 }), {
    failure: '获取跟团记录失败:',
  })
  /** Where the parcel will go: to the usual address, unless another is chosen here. */
  const usual = useRecord(async () => {
    if (!user.isLoggedIn) return undefined
    const answer = bodyOf(await userApi.getDefaultAddress())
    return answer.id ? orderAddress(answer as AddressRecord) : NO_ADDRESS
  })
  const chosen = shallowRef<OrderAddress>()
  const address = computed(() => chosen.value ?? usual.record.value)
  const picker = useAddressPicker(
    (record) => {
      chosen.value = orderAddress(record)
    },
    { current: () => address.value?.id },
  )
  onMemberLeft(() => (chosen.value = undefined))
  const { later, leave, isGone } = usePageTimers()
  const isLoading = computed(() => state.value === 'loading')

  const friends = computed(() => detail.value?.teams.find(({ group_no }) => !!group_no && group_no === invited.value))
  /** The member's own, else the one that the next member joins. */
  const team = computed(() => detail.value?.myTeam ?? friends.value ?? detail.value?.nextTeam)
  /** Also where no group is open at all. Of groups without numbers nobody knows whose they are. */
  const isFriendsGone = computed(() => {
    const { hasJoined, listsTeams, teams = [] } = detail.value ?? {}
    return !!invited.value && !friends.value && !hasJoined && !!listsTeams && teams.every(({ group_no }) => !!group_no)
  })

  const { msLeft } = useCountdown(() => {
    const { activity_status, start_time, end_time } = detail.value?.activity ?? {}
    return parseServerTime(activity_status === 'ongoing' ? end_time : activity_status === 'pending' ? start_time : undefined)
  })
  const clock = computed(() => groupClock(msLeft.value))
  const isTimeUp = computed(() => !msLeft.value)
  /** A group runs out before its sale does; a complete one waits for nothing. */
  const { msLeft: teamLeft } = useCountdown(() =>
    team.value && membersIn(team.value).missing ? parseServerTime(team.value.expire_time) : undefined,
  )
  const teamClock = computed(() => (teamLeft.value ? groupClock(teamLeft.value) : ''))

  function open(query: Record<string, string>): void {
    id.value = query.id ?? ''
    invited.value = query.group_no ?? ''
    if (id.value) return void reload()
    state.value = 'missing'
    showToast(t('common.openFromList'))
    later(800, goBack)
  }

  async function reload(): Promise<void> {
    void usual.open()
    await load(id.value)
    if (detail.value) await joined.refresh()
  }
  openAgain({ record: detail, state }, reload)

  const hasSucceeded = ref(false)
  const whatComes = () => say(detail.value?.activity.pays_back ? 'successOrBack' : 'successNote')
  /** The group filled up while the member paid: they sit in another one. */
  const hasMoved = ref(false)
  let once = requestKeys()

  function openMyGroups(): void {
    hasSucceeded.value = false
    const mine = detail.value?.myTeam
    void openPage(mine && !membersIn(mine).missing ? `${MY_GROUPS}?tab=success` : MY_GROUPS)
  }

  /** Whether the member is in now. */
  async function order(wantedGroup: string | undefined): Promise<boolean> {
    const wish = {
      activity_id: id.value,
      quantity: 1 as const,
      ...(wantedGroup && { group_no: wantedGroup }),
      // An order that still waits for its money may name another one than the page.
      ...(address.value?.id && { address_id: address.value.id }),
    }
    const { need_pay, pay_params, order_no = '' } = bodyOf(await groupBuyApi.createOrder(once(wish)))
    // The next try needs a payment of its own: this one may end unpaid.
    once = requestKeys()
    if (!need_pay) return true
    const outcome = await paySale(pay_params)
    if (outcome === 'unopened') throw new Error()
    if (outcome === 'unpaid') {
      await groupBuyApi.cancelOrder({ order_no }).catch(() => {})
      showToast(say('payCanceled'), { duration: 1800 })
      return false
    }
    if (await confirmSale(() => groupBuyApi.confirmOrder({ order_no }), isGone)) return true
    showToast(t('salePayment.confirming'), { duration: 3000 })
    // Locked until the page has gone: what is paid for is not paid for again.
    await leave(() => openPage(MY_GROUPS, { replace: true }), 3000)
    return false
  }

  const { busy: joining, run: join } = useAction(async () => {
    if (!user.isLoggedIn) {
      showToast(say('loginRequired'), { duration: 1500 })
      return leave(openLogin, 800)
    }
    if (detail.value?.hasJoined) {
      showToast(say('alreadyJoined'), { duration: 1800 })
      return leave(openMyGroups, 900)
    }
    if (address.value && !address.value.id) return void picker.open()
    const { group_price: cash, group_price_points: points } = detail.value?.activity ?? {}
    // Where money is due, the host asks; what costs nothing needs no question.
    const wish = {
      title: say('eggsTitle', { n: wholeEggs(points) }),
      note: whatComes(),
      yes: t('common.confirm'),
      no: t('common.cancel'),
    }
    if (wholeEggs(points) && !numberOf(cash) && !(await confirmDialog(wish))) return
    // The group on the page is the one that is joined.
    const wantedGroup = team.value?.group_no
    try {
      const isIn = await order(wantedGroup)
      // Where the sale does not load again, a second tap would buy another place.
      if (isIn && detail.value) detail.value = { ...detail.value, hasJoined: true }
      await within(PATIENCE_MS, reload())
      const joinedGroup = detail.value?.myTeam?.group_no
      hasMoved.value = !!wantedGroup && !!joinedGroup && joinedGroup !== wantedGroup
      hasSucceeded.value = isIn
    } catch (error) {
      logger.error('参团失败:', error)
      const words = say('joinFailedToast')
      const reason = reasonOr(error, words)
      if (!isAlreadyTold(error)) showToast(reason === 'empty' ? words : reason)
      // The group may be full by now, or all pieces gone: the page shows what there is.
      if (wantedGroup || isRefusal(error)) void reload()
    }
  })

  return {
    detail,
    team,
    isFriendsGone,
    state,
    isLoading,
    joined,
    address,
    picker,
    clock,
    isTimeUp,
    teamClock,
    joining,
    hasSucceeded,
    hasMoved,
    whatComes,
    open,
    reload,
    join,
    openMyGroups,
  }
}
