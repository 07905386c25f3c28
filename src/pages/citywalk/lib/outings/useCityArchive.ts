/** All that a member did on the walks, with the pages that are kept on this phone. */
import { computed, ref, watch } from 'vue'
import { bodyOf } from '@/api/helpers'
import { ARCHIVE_LISTS, cityArchiveApi, type ArchiveList, type CityArchive, type CityArchiveItem } from '@/api/modules/city-archive'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { encrypted } from '@/subjects/walks/encrypted'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { countIn, flagIn, presentIn, rowsOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { useLoginFirst } from '../quarters/login-first'
import { readPageFavorites, type PageFavorite } from './page-favorites'
import './texts-mine'

export const sayOfArchive = textsOf('cityArchive')
const say = sayOfArchive

const pageItem = ({ key, title, subtitle, path, createdAt, updatedAt }: PageFavorite): CityArchiveItem => ({
  id: `page-${key}`,
  kind_label: say('page'),
  title,
  subtitle,
  url: path,
  time: updatedAt || createdAt || '',
})

export function useCityArchive() {
  const tab = ref<ArchiveList>('ugc')
  const pages = ref<PageFavorite[]>([])
  const isGuest = ref(!getAccessToken())
  /** What members do is shown to others until they say no, also while nobody can say what they have said. */
  const isShared = ref(!isGuest.value)
  const mayAct = useLoginFirst()

  const { record, state, open } = useRecord(
    async () => (isGuest.value ? undefined : encrypted(bodyOf(await cityArchiveApi.getArchive()) as Partial<CityArchive>)),
    { failure: '城市档案加载失败:' },
  )
  /** Whoever comes back from a place finds the new marks. */
  function show(): Promise<void> {
    const wasGuest = isGuest.value
    isGuest.value = !getAccessToken()
    if (wasGuest !== isGuest.value) isShared.value = wasGuest
    pages.value = readPageFavorites()
    return open()
  }

  const itemsOf = (list: ArchiveList): CityArchiveItem[] => {
    const items = rowsOf(record.value?.[list]) as CityArchiveItem[]
    return list === 'favorite' ? [...pages.value.map(pageItem), ...items] : items
  }
  const items = computed(() => itemsOf(tab.value))
  const tabs = computed(() =>
    ARCHIVE_LISTS.map((id) => {
      const { length } = itemsOf(id)
      return { id, name: say(id), count: (id !== 'favorite' && countIn(record.value?.counts, id)) || length }
    }),
  )
  const visits = computed(() => {
    const visited = itemsOf('trip')
    const zones = new Set(visited.map(({ zone_key, zone_name }) => zone_key || zone_name).filter(Boolean))
    return { count: visited.length, zones: zones.size }
  })

  const { busy: isSaving, run: save } = useAction(async (isOn: boolean) => {
    const before = isShared.value
    isShared.value = isOn
    try {
      await cityArchiveApi.setCommunitySync(isOn)
      showToast(say(isOn ? 'syncOn' : 'syncOff'))
    } catch {
      isShared.value = before
      showToast(say('syncFailed'))
    }
  })
  const share = (isOn: boolean) => void (mayAct(say('syncLogin')) && save(isOn))
  watch(record, (archive) => {
    // Where the server doesn't say, the member's last word stands.
    if (isSaving.value || presentIn(archive?.settings, 'sync_community') === undefined) return
    isShared.value = !isGuest.value && flagIn(archive?.settings, 'sync_community')
  })

  return { tab, tabs, items, visits, state, isGuest, isShared, isSaving, share, show }
}
