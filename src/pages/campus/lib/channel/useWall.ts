/** The wall of the partner's brands, with their tasks and benefits beside it. */
import { ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { campusChannelApi, type CampusWallBrand } from '@/api/modules/campus-channel'
import { useCampusChannel } from '@/composables/useCampusChannel'
import { usePagedList } from '@/composables/usePagedList'
import { useRecord } from '@/composables/useRecord'
import { channelHomeOf } from '@/subjects/campus/records'
import { showToast } from '@/utils/dialog'
import { isNo } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { openPage } from '@/utils/navigation'

/**
 * WallView is derived from this list, and open() checks the address against it, so a view added
 * here is known to both.
 */
export const VIEWS = ['brands', 'tasks', 'benefits'] as const
export type WallView = (typeof VIEWS)[number]

const say = textsOf('campusWall')

export function useWall() {
  const channel = useCampusChannel()
  const view = ref<WallView>('brands')
  const industry = ref('')
  /** As it is typed, and as the list was asked with it. */
  const words = ref('')
  const keyword = ref('')
  const industries = ref<string[]>([])
  /** Of all brands, whatever is looked for. */
  const offers = useRecord(async () => channelHomeOf((await campusChannelApi.getChannelHome(channel.params())) ?? {}))

  const list = usePagedList<CampusWallBrand>(async (page) => {
    // An empty filter is left out instead of being sent as empty text: industry "tea" with no
    // keyword gives { industry: "tea" }.
    const wish = { ...(industry.value && { industry: industry.value }), ...(keyword.value && { keyword: keyword.value }) }
    const answer = await campusChannelApi.getBrands({ ...channel.params(), ...wish, page, per_page: 20 })
    // An answer without industries keeps those known before, so the choice doesn't vanish when a
    // later page leaves them out.
    industries.value = bodyOf(answer).industries ?? industries.value
    return answer
  })

  const refresh = () => Promise.all([list.refresh(), offers.reload(), channel.settle()])

  function open(query: Record<string, string | undefined>) {
    // Must precede refresh(), whose requests take their parameters from the channel.
    channel.enter(query)
    // An unknown or missing section falls back to the brands.
    view.value = VIEWS.find((name) => name === query.section) ?? 'brands'
    return refresh()
  }

  // Without an argument the chosen industry stays. An empty text clears it, since a default stands
  // in for undefined alone; showAll relies on that.
  function search(kind = industry.value): void {
    // Taken over here and not while typing, so pages loaded further down still belong to the
    // search that was begun.
    keyword.value = words.value.trim()
    industry.value = kind
    // The list reads keyword and industry when it asks, so both are set before it starts again.
    void list.reset()
  }
  function showAll(): void {
    words.value = ''
    search('')
  }

  function openBrand({ id, school_eligible }: CampusWallBrand): void {
    // Returns before the click is reported, so a brand that can't be opened isn't counted as
    // visited.
    if (isNo(school_eligible)) return showToast(say('hidden'))
    // Not waited for: the page opens whether or not the report gets through.
    campusChannelApi.reportCampusEvent({ event: 'brand_click', ...channel.params(), brand_id: id })
    void openPage(channel.link('/pages/campus/brand-detail', { id }))
  }

  return { channel, view, industry, words, keyword, industries, offers, list, open, refresh, search, showAll, openBrand }
}
