/** One report card: found by its id or its order, in full for its member and as a preview for everybody else. */
import { computed, ref, watch } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { reportCardApi, type ConsumerReportCard } from '@/api/modules/report-card'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken, getStoredUserInfo } from '@/utils/auth'
import { captureActivityInvite, captureInviteCode, reportActivityInvite } from '@/subjects/members/invite'
import { askAboutPlace, getPlaceWithin } from '@/utils/location'

/** What the page is opened with: by its member, or from a link that somebody shared. */
export type CardQuery = Partial<
  Record<
    | 'id'
    | 'aid'
    | 'owner'
    | 'inviter'
    | 'inviter_user_id'
    | 'order_id'
    | 'order_type'
    | 'atype'
    | 'activity_type'
    | 'activity_id'
    | 'channel'
    | 'invite_code',
    string
  >
>

/** The nearest shop is only one line of it. */
const PLACE_MS = 3000

const ownId = () => (getAccessToken() && Number(getStoredUserInfo()?.id)) || 0

/** Tells the server whose link led here, as soon as there is a member to tell of. */
function reportInvite(query: CardQuery): void {
  captureInviteCode(query)
  const { id, aid, inviter, inviter_user_id = inviter, atype, activity_type = atype, activity_id = aid || id, channel = 'friend' } = query
  if (inviter_user_id || activity_type) void reportActivityInvite({ inviter_user_id, activity_type, activity_id, channel })
}

/** Friends see a preview, without the nearest shop. */
function isForMember({ order_id, owner, inviter_user_id, inviter = inviter_user_id }: CardQuery): boolean {
  const me = ownId()
  return !!order_id || (!!me && (owner === '1' || Number(inviter) === me))
}

async function find(query: CardQuery): Promise<ConsumerReportCard | undefined> {
  const { order_id, order_type = 'integral' } = query
  const id = query.id || query.aid
  const place = () => getPlaceWithin(PLACE_MS)
  if (order_id) {
    const here = await place()
    return reportCardApi
      .getReportCardByOrder(order_id, order_type, here)
      .catch(() => reportCardApi.getReportCardByOrder(order_id, 'merchant', here))
  }
  if (!id) return undefined
  const preview = () => reportCardApi.getReportCardPreview(id)
  return isForMember(query) ? reportCardApi.getReportCard(id, await place()).catch(preview) : preview()
}

export function useReportCard() {
  let query: CardQuery = {}
  const me = ref(ownId())

  const {
    record: card,
    state,
    open: load,
  } = useRecord(async () => {
    const found = bodyOf((await orMissing(orMissing(find(query), REFUSED.notThere), REFUSED.orderMissing)) ?? {}) as ConsumerReportCard
    // Whoever comes by a card belongs to the friends of its member, whosever link they opened before.
    captureInviteCode(found.share, true)
    return Object.values(found).some(Boolean) ? found : undefined
  })
  const isOwn = computed(() => !!me.value && me.value === card.value?.user_id)
  const { record: receipt, open: loadReceipt } = useRecord(async (id: number) => bodyOf(await reportCardApi.getReportCardReceipt(id)))
  const countAgain = () => isOwn.value && card.value?.id && loadReceipt(card.value.id)
  watch(card, countAgain)

  async function open(newQuery: CardQuery): Promise<void> {
    query = newQuery
    captureActivityInvite(newQuery)
    reportInvite(newQuery)
    if (isForMember(newQuery)) await askAboutPlace()
    await load()
  }

  function show(): void {
    me.value = ownId()
    if (getAccessToken()) reportInvite(query)
  }

  return {
    card,
    receipt,
    me,
    isOwn,
    state,
    busy: computed(() => state.value === 'loading'),
    /** Only a member can ask for the card of an order. */
    needsLogin: () => !!query.order_id,
    open,
    load,
    countAgain,
    show,
  }
}
