/** One activity: registering for it, being told of its beginning, showing its voucher, sharing it. */
import { computed, ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { orMissing } from '@/api/helpers'
import { activityApi } from '@/api/modules/activity'
import { useCountdown } from '@/composables/useCountdown'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { appendActivityInvite, buildActivityInviteQuery, reportActivityInvite } from '@/subjects/members/invite'
import { canOpen, openPage, pageUrl } from '@/utils/navigation'
import { reportPageConfigEvent } from '@/utils/page-config'
import { parseServerTime } from '@/utils/server-time'
import type { SharePayload } from '@/subjects/share/payload'
import { ACTIVITY_TYPE_REDIRECTS, activityView, normalizeActivityType, primaryButton, recordIn } from './detail'
import { useReminder } from './useReminder'

type Query = Partial<Record<string, string>>

export function useActivityDetail() {
  const id = ref('')
  const type = ref('')
  const load = async (wantedId: string) => recordIn(await orMissing(activityApi.getActivityDetail(wantedId), REFUSED.notThere))
  // It is read again when the page comes back after a registration.
  const { record, state, open: read, reload } = useRecord(load, { failure: '加载活动详情失败:', keeps: true })
  const view = computed(() => record.value && activityView(record.value, type.value))
  const button = computed(() => view.value && primaryButton(view.value))
  // Places go to whoever comes first: some wait here for the beginning.
  useCountdown(() => parseServerTime(record.value?.start_time), reload)

  async function open(query: Query): Promise<void> {
    void reportActivityInvite({ ...query, activity_type: query.atype || query.type, activity_id: query.aid || query.id })
    id.value = query.id ?? ''
    if (query.type) {
      type.value = normalizeActivityType(query.type)
      const route = (ACTIVITY_TYPE_REDIRECTS as Map<string, `/pages/${string}`>).get(query.type)
      if (route && canOpen(route) && (await openPage(pageUrl(route, { id: id.value }), { replace: true, missing: '' }))) return
    }
    if (id.value) await read(id.value)
    else state.value = 'missing'
  }

  const { isBusy, remind } = useReminder((_, isSet) => {
    record.value = { ...record.value!, my_reminded: Number(isSet) }
  })

  function act(): unknown {
    const { status, hasJoined, myRegistrationId, isFull, reminded } = view.value!
    if (status === 'ended' || status === 'disabled') return showToast(t('activityDetailPage.toastEnded'))
    if (status === 'upcoming') return remind(Number(id.value), reminded)
    if (hasJoined && myRegistrationId) return openPage(pageUrl('/pages/activity/voucher', { id: myRegistrationId }))
    if (hasJoined) return showToast(t('activityDetailPage.noRegistrationYet'))
    if (isFull) return showToast(t('activityDetailPage.quotaFull'))
    return openPage(pageUrl('/pages/activity/registration-form', { id: id.value }))
  }

  const subject = (channel: string) => ({
    activityType: view.value?.activityType || normalizeActivityType(type.value),
    activityId: String(view.value?.id || id.value),
    channel,
  })
  function noteShare(share_channel: string): void {
    const { activityType: activity_type, activityId: activity_id } = subject('')
    const extra = { share_channel, activity_type, activity_id, source: 'activity_detail' }
    if (activity_id) void reportPageConfigEvent({ page_code: 'home', module_code: 'home_activities', event_type: 'share', extra })
  }
  const toFriend = (usual: SharePayload): SharePayload => ({ ...usual, path: appendActivityInvite(usual.path, subject('friend')) })
  function toTimeline<T extends { query: string }>(usual: T): T {
    noteShare('share_timeline')
    return { ...usual, query: [usual.query, buildActivityInviteQuery(subject('timeline'))].filter(Boolean).join('&') }
  }

  return { view, state, button, busy: computed(() => isBusy(Number(id.value))), open, reload, act, noteShare, toFriend, toTimeline }
}
