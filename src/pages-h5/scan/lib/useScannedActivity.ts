/** The page behind an activity's code: what it offers, taking part, and checking in each day. */
import { computed, ref, watch } from 'vue'
import { scanApi, type ScannedActivity } from '@/api/modules/scan'
import { useAction } from '@/composables/useAction'
import { noticeDialog } from '@/utils/dialog'
import { countIn, figureIn, flagIn, numberOf, rowsOf, recordOf, textIn, type Foreign } from '@/utils/fields'
import { sayEnds } from '@/utils/say-time'
import { t } from '@/utils/i18n'
import { askServer, tellReward } from './act'
import { useLanding } from './useLanding'

/**
 * A type outside this list reaches the page as 'other', so a kind the server adds later still gets
 * a page.
 */
const TYPES = ['checkin', 'task', 'lottery', 'groupon', 'seckill', 'coupon']
export const RUNNING = 1

/** Rules come as one text or as several. */
const linesOf = (value: unknown) =>
  [value]
    .flat()
    .map(String)
    .filter((line) => value && line)

/**
 * Turns the server's loosely typed record into the fields the page shows. Where several keys are
 * named, they are alternative names for the same thing, such as 'banner', 'cover_image' and
 * 'cover'.
 */
function activityIn(value: unknown) {
  const activity: Foreign<ScannedActivity> = recordOf(value)
  const type = textIn(activity, 'type')
  // linesOf gives an empty list for null or an empty text, because it tests the value itself as
  // well as each line; otherwise null would show as the word "null". With no rules left, the
  // description takes their place.
  const rules = linesOf(activity.rules)
  return {
    title: textIn(activity, 'title', 'activity_name'),
    subtitle: textIn(activity, 'subtitle'),
    banner: textIn(activity, 'banner', 'cover_image', 'cover'),
    type: TYPES.includes(type) ? type : 'other',
    time: sayEnds(activity.start_time, activity.end_time).filter(Boolean).join(' - '),
    rules: rules.length ? rules : linesOf(activity.description),
    rewards: rowsOf(activity.rewards).map((reward) => ({
      name: textIn(reward, 'name'),
      description: textIn(reward, 'description'),
      quantity: countIn(reward, 'quantity'),
    })),
    hasCheckIn: flagIn(activity, 'enable_checkin'),
    limit: countIn(activity, 'max_participants', 'limit_count'),
    participants: figureIn(activity, 'participant_count'),
    location: textIn(activity, 'location'),
  }
}

export function useScannedActivity() {
  const landing = useLanding('activity', scanApi.getActivity, {
    log: '加载活动数据失败:',
    refused: 'scanActivity.loadFailed',
    failed: 'scanPage.networkRetry',
  })
  const { data, ids, reload } = landing
  const activity = computed(() => data.value?.activity && activityIn(data.value.activity))
  // -1 stands for no status yet. It differs from RUNNING, so nothing can be joined before the
  // answer is in.
  const status = computed(() => numberOf(data.value?.status, -1))
  const hasJoined = ref(false)
  const hasCheckedIn = ref(false)
  // Each new answer overrides what join and checkIn have set here, so after a reload the server's
  // word counts.
  watch(data, (answer) => {
    hasJoined.value = flagIn(answer, 'has_joined')
    hasCheckedIn.value = flagIn(answer, 'has_checkin')
  })
  // A limit of 0 means no limit. With a limit of 50, 50 participants make it full and 49 do not;
  // an activity that is not running never counts as full.
  const isFull = computed(() => {
    const { limit = 0, participants = 0 } = activity.value ?? {}
    return status.value === RUNNING && limit > 0 && participants >= limit
  })
  const canJoin = computed(() => !!activity.value && status.value === RUNNING && !hasJoined.value && !isFull.value)

  const { busy: isJoining, run: join } = useAction(async () => {
    // Checked again here, since the state may have changed between drawing the button and the tap.
    if (!canJoin.value) return
    const words = { refused: t('scanActivity.joinFailed'), failed: t('scanPage.network'), log: '参与活动失败:' }
    // The last place may be taken.
    if (!(await askServer(() => scanApi.joinActivity(ids.value[0]!), words))) return void reload()
    // Set before the dialog, so that canJoin is already false while the dialog waits for the
    // member. The reload after it brings the new number of participants.
    hasJoined.value = true
    await noticeDialog({ title: t('scanActivity.joinDone'), note: t('scanActivity.joinDoneNote'), ok: t('common.ok') })
    void reload()
  })

  const { busy: isCheckingIn, run: checkIn } = useAction(async () => {
    const words = { refused: t('scanPage.checkInFailed'), failed: t('scanPage.network'), log: '签到失败:' }
    const answer = await askServer(() => scanApi.checkIn({ activity_id: ids.value[0]! }), words)
    // Without an answer the day stays unchecked and the member can try again.
    if (!answer) return
    hasCheckedIn.value = true
    await tellReward(answer.reward)
  })

  return { ...landing, activity, status, hasJoined, hasCheckedIn, isFull, canJoin, isJoining, join, isCheckingIn, checkIn }
}
