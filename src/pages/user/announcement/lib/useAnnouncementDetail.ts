/** One announcement: reads it, counts that it was seen, keeps it for later, and leads on to what the member can do with it. */
import { computed, ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { orMissing } from '@/api/helpers'
import { announcementApi, type AnnouncementDetail } from '@/api/modules/daren-announcement'
import { normalizeAnnouncement } from '@/components/announcement/record'
import { useLostReason } from '@/components/announcement/useLostReason'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { goBackOr, openLogin, openPage, pageUrl } from '@/utils/navigation'
import { openAppShare } from '@/subjects/share'
import { standingOf, type Standing } from './standing'

export function useAnnouncementDetail() {
  const id = ref(0)
  const { reason, keep } = useLostReason()
  let latest: AnnouncementDetail | undefined
  const { record, state, open } = useRecord(async (wantedId: number) => {
    const announcement = await keep(orMissing(announcementApi.getDetail(wantedId), REFUSED.notThere))
    if (!announcement?.id) {
      // Whoever reads it goes on reading, and learns that it isn't there any more.
      const shownBefore = latest
      if (Number(shownBefore?.id) !== wantedId) return undefined
      reason.value = t('announcementDetailPage.notFound')
      return shownBefore
    }
    latest = announcement
    void noteView(wantedId)
    return announcement
  })

  async function noteView(wantedId: number): Promise<void> {
    const { view_count } = (await announcementApi.recordView({ announcement_id: wantedId }).catch(() => undefined)) ?? {}
    if (Number(record.value?.id) === wantedId && view_count !== undefined)
      record.value = { ...record.value!, view_count: numberOf(view_count) }
  }

  function choose(wantedId?: string): void {
    id.value = Math.max(0, Number.parseInt(wantedId ?? '', 10) || 0)
  }
  /** Without a number there is nothing to ask for. */
  async function load(): Promise<void> {
    if (id.value) await open(id.value)
  }

  const isFavorite = computed(() => !!numberOf(record.value?.is_favorited === true ? 1 : record.value?.is_favorited))
  const { busy: isKeeping, run: toggleFavorite } = useAction(
    async () => {
      if (!getAccessToken()) return void openLogin()
      const is_favorited = !isFavorite.value
      await (is_favorited ? announcementApi.favorite(id.value) : announcementApi.unfavorite(id.value))
      if (record.value) record.value = { ...record.value, is_favorited }
      showToast(t(is_favorited ? 'announcementDetailPage.favoriteSuccess' : 'announcementDetailPage.unfavoriteSuccess'), {
        done: is_favorited,
      })
    },
    { unsaid: 'announcementDetailPage.favoriteFailed' },
  )

  const standing = computed<Standing>(() => (record.value ? standingOf(record.value) : { label: 'apply' }))
  function act(): void {
    const ways = {
      apply: pageUrl('/pages/user/announcement/apply', { id: id.value }),
      submit: pageUrl('/pages/user/announcement/submit', { application_id: numberOf(record.value?.apply_id) }),
      edit: pageUrl('/pages/user/announcement/publish', { id: id.value }),
      again: '/pages/user/announcement/publish',
    }
    const { act } = standing.value
    if (act === 'share') openAppShare()
    else if (act === 'list') toList()
    else if (act) void openPage(ways[act])
  }

  const toList = () => goBackOr('/pages/user/announcement/list')

  const shown = computed(() => normalizeAnnouncement(record.value))

  return { id, record, shown, state, reason, choose, load, isFavorite, isKeeping, toggleFavorite, standing, act, toList }
}
