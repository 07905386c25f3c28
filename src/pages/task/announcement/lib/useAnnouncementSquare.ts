/** The announcements that were loaded, narrowed and ordered as the member likes. */
import { computed, reactive, watch } from 'vue'
import { announcementApi, type AnnouncementRecord } from '@/api/modules/daren-announcement'
import { orderAnnouncements, type AnnouncementOrder } from '@/components/announcement/order'
import { useLostReason } from '@/components/announcement/useLostReason'
import { normalizeAnnouncements, type NormalizedAnnouncement } from '@/components/announcement/record'
import { useListPage } from '@/composables/useListPage'
import { textsOf, type TextKeys } from '@/utils/i18n'

export type Chooser = 'platform' | 'content' | 'source' | 'sort'

const ALL = 'all'
const PAGE_SIZE = 10
const MOST_IN_PAGE = 20

/** Keys of texts by choice; platforms come from what is loaded. */
const CHOICES: Record<Exclude<Chooser, 'platform'>, Record<string, TextKeys['announcementSquarePage']>> = {
  content: { all: 'allContentTypes', image: 'imageText', video: 'video' },
  source: { all: 'allSources', merchant: 'sourceMerchant', xhs: 'sourceXhs', other: 'sourceOther' },
  sort: { match: 'sortMatch', deadline: 'sortDeadline', budget: 'sortBudget' },
}
/** 3 is both. */
const CONTENT_TYPES: Record<string, number[]> = { image: [1, 3], video: [2, 3] }
const SOURCE_TYPES: Record<string, number> = { merchant: 1, xhs: 2, other: 3 }

/** As the address wishes, within reason. */
export function pageSizeOf(wish: string | undefined): number {
  const size = Number(wish)
  return Number.isInteger(size) && size >= 1 && size <= MOST_IN_PAGE ? size : PAGE_SIZE
}

export function useAnnouncementSquare() {
  let size = PAGE_SIZE
  const { reason, keep } = useLostReason()
  const list = useListPage<AnnouncementRecord>((page) => keep(announcementApi.getList({ page, per_page: size })), {
    open: ({ per_page }) => {
      size = pageSizeOf(per_page)
    },
  })
  const chosen = reactive<Record<Chooser, string>>({ platform: ALL, content: ALL, source: ALL, sort: 'match' })

  const records = computed(() => normalizeAnnouncements(list.items.value))
  const fits = ({ platformTags, contentType, sourceType }: NormalizedAnnouncement) =>
    (chosen.platform === ALL || platformTags.includes(chosen.platform)) &&
    (chosen.content === ALL || CONTENT_TYPES[chosen.content]!.includes(contentType)) &&
    (chosen.source === ALL || SOURCE_TYPES[chosen.source] === sourceType)
  const shown = computed(() => orderAnnouncements(records.value.filter(fits), chosen.sort as AnnouncementOrder))

  // What fits may stand on a page that isn't here yet.
  watch([shown, list.state], () => !shown.value.length && list.state.value === 'more' && void list.loadMore())

  const isNarrowed = computed(() => [chosen.platform, chosen.content, chosen.source].some((choice) => choice !== ALL))
  /** The server knows how many there are in all, but not how many fit a filter. */
  const count = computed(() => (isNarrowed.value ? shown.value.length : list.total.value))

  const say = textsOf('announcementSquarePage')
  const platforms = computed(() => [...new Set(records.value.flatMap(({ platformTags }) => platformTags))])
  const optionsOf = (chooser: Chooser) =>
    chooser === 'platform'
      ? [{ id: ALL, name: say('allPlatforms') }, ...platforms.value.map((name) => ({ id: name, name }))]
      : Object.entries(CHOICES[chooser]).map(([id, key]) => ({ id, name: say(key) }))

  const showAll = () => Object.assign(chosen, { platform: ALL, content: ALL, source: ALL })

  return { ...list, reason, chosen, shown, isNarrowed, count, optionsOf, showAll }
}
