/** A creator's achievements and badges; of the badges some can be worn. */
import { computed } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { darenApi, type AchievementStats, type CreatorAchievement, type CreatorBadge } from '@/api/modules/daren'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { useRowAction } from '@/composables/useRowAction'
import { confirmDialog, showToast } from '@/utils/dialog'
import { t, textsOf } from '@/utils/i18n'
import { flagIn, withoutNulls } from '@/utils/fields'
import { orTurnedAway } from '../turned-away'
import { badgesOf, type Badge } from './honours'

const say = textsOf('darenAchievementPage')

/**
 * The two records load apart from each other. Turning a badge touches the badge record alone,
 * while list, stats and unlocked are all derived from the achievements.
 */
export function useHonours() {
  const achievements = useRecord(
    async (): Promise<{ list: CreatorAchievement[]; stats: Partial<AchievementStats> } | undefined> => {
      const found = await orTurnedAway(darenApi.getDarenAchievements(), !!achievements.record.value)
      if (!found) return undefined
      const answer = bodyOf(found) as {
        list?: CreatorAchievement[]
        achievements?: CreatorAchievement[]
        stats?: Partial<AchievementStats>
      }
      // Rows may arrive under either name; without both the list is empty, so the computed values
      // below need no check of their own.
      return { list: answer.list ?? answer.achievements ?? [], stats: withoutNulls(answer.stats ?? {}) }
    },
    { failure: '获取成就列表失败:' },
  )
  const badges = useRecord(async () => badgesOf(extractList<CreatorBadge>(await darenApi.getDarenBadges())), {
    failure: '获取勋章列表失败:',
  })

  const { isBusy: isTurning, run: turn } = useRowAction(
    async ({ id, config_id = id, is_equipped }: Badge) => {
      const isWorn = is_equipped === 1
      // `equip` carries the wanted state, not a request to flip: a badge worn now (1) sends 0, any
      // other sends 1.
      const answer = await darenApi.toggleDarenBadge({ badge_config_id: config_id!, equip: isWorn ? 0 : 1 })
      // The list may not load again, and must not offer then what was just done.
      if (answer)
        badges.record.value = badges.record.value?.map((badge) => (badge.id === id ? { ...badge, is_equipped: isWorn ? 0 : 1 } : badge))
      // Started after the record was patched, and awaited only when the answer was empty;
      // otherwise the toast comes without waiting for the list.
      const reading = badges.reload()
      // Some servers say nothing more: the badge itself knows.
      if (!answer) await reading
      // Without an answer, success means that the badge's worn state now differs from the one
      // before: 0 must have become 1, or the reverse. A badge that is no longer in the list counts
      // as failed.
      const isDone = !!answer || badges.record.value?.some((badge) => badge.id === id && (badge.is_equipped === 1) !== isWorn)
      showToast(say(isDone ? (isWorn ? 'unequipOkToast' : 'equipOkToast') : 'operationFailed'), { done: isDone })
    },
    { failure: '佩戴/卸下勋章失败:' },
  )
  const { run: toggle } = useAction(async (badge: Badge) => {
    // `turn` falls back from config_id to id in the same way, so a badge that has either can be
    // sent; with neither, nothing is asked.
    if (!(badge.config_id ?? badge.id)) return showToast(say('paramError'))
    const isWorn = badge.is_equipped === 1
    const isSure = await confirmDialog({
      title: t('common.tip'),
      note: say(isWorn ? 'unequipConfirmContent' : 'equipConfirmContent'),
      yes: say(isWorn ? 'unequipConfirmBtn' : 'equipConfirmBtn'),
      no: t('common.cancel'),
    })
    // Other badges need not wait for this one.
    if (isSure) void turn(badge)
  })

  const list = computed(() => achievements.record.value?.list ?? [])
  const unlocked = computed(() => list.value.filter((achievement) => flagIn(achievement, 'unlocked')).length)
  // Later keys win in the spread: the server's total replaces the counted one, and a null left in
  // its stats would do so too.
  const stats = computed<Partial<AchievementStats>>(() => ({ total: unlocked.value, ...achievements.record.value?.stats }))
  return { achievements, badges, list, stats, unlocked, isTurning, toggle }
}
