/** One drama: what it is about, its episodes, and which of them were begun, on this phone or as the server knows it. */
import { computed, ref, shallowRef } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { adDramaApi, type DramaDetail, type DramaRecord } from '@/api/modules/ad-drama'
import { useRecord } from '@/composables/useRecord'
import { isPlainObject, numberIn, rowsOf, textIn, type Foreign } from '@/utils/fields'
import { LAST_EPISODE, WATCHED_EPISODES } from '@/subjects/members/member-keys'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { dramaView, episodeView, reviewView, type Episode } from './record'

const RELATED = 4
const watchedKey = (id: string) => WATCHED_EPISODES + id
const progressKey = (id: string) => LAST_EPISODE + id

/** An episode, and whether it was begun. */
export interface EpisodeItem extends Episode {
  isSeen: boolean
}

type Detail = Foreign<DramaDetail & DramaRecord>

export function useDrama() {
  const id = ref('')
  const watched = shallowRef(new Set<number>())
  /** Opened on this page; the server's list follows. */
  const opened = shallowRef(new Set<number>())
  const currentNo = ref(1)
  const { record, state, open, reload } = useRecord(
    async (wantedId: string) => {
      const answer = await orMissing(adDramaApi.getDramaDetail(wantedId), REFUSED.notThere)
      return answer && (bodyOf(answer) as Detail)
    },
    { failure: '加载短剧详情失败:', keeps: true },
  )

  const about = computed<Foreign<DramaRecord>>(() => (isPlainObject(record.value?.drama) ? record.value.drama : (record.value ?? {})))
  /** Nothing for visitors: only their phone knows. */
  const seenAnywhere = computed(() => {
    const seen = record.value?.user_progress?.seen_episodes
    return Array.isArray(seen) ? seen : undefined
  })
  const episodes = computed<EpisodeItem[]>(() =>
    rowsOf(record.value?.episodes).map((row, index, all) => {
      const episode = episodeView(row, index, all)
      return {
        ...episode,
        isOpen: episode.isOpen || opened.value.has(episode.id),
        isSeen: watched.value.has(episode.no) || !!seenAnywhere.value?.includes(episode.no),
      }
    }),
  )
  const drama = computed(() => {
    const total = numberIn(about.value, 'total_episodes') || episodes.value.length
    return { ...dramaView({ ...about.value, total_episodes: total }), total, quality: textIn(about.value, 'quality') }
  })
  const related = computed(() =>
    rowsOf(record.value?.related)
      .slice(0, RELATED)
      .map((other) => dramaView(other)),
  )
  const reviews = computed(() => rowsOf(record.value?.reviews).map(reviewView))
  const current = computed<EpisodeItem | undefined>(() => episodes.value.find(({ no }) => no === currentNo.value) ?? episodes.value[0])

  /** Where the member left off: on this phone, or else as the server knows it. What is closed by now makes way for the first open one. */
  function findPlace() {
    const here = Number(readStorageSafe(progressKey(id.value), 0))
    const last = episodes.value.some(({ no }) => no === here) ? here : numberIn(record.value?.user_progress, 'last_episode_no')
    if (!(last > 0)) return
    const episode = episodes.value.find(({ no }) => no === last)
    currentNo.value = (episode?.isOpen ? episode : episodes.value.find(({ isOpen }) => isOpen))?.no ?? currentNo.value
  }

  async function load(wantedId: string): Promise<void> {
    id.value = wantedId
    const storedEpisodes = readStorageSafe<unknown>(watchedKey(wantedId), [])
    watched.value = new Set(Array.isArray(storedEpisodes) ? storedEpisodes.filter(Number.isInteger) : [])
    opened.value = new Set()
    await open(wantedId)
    findPlace()
  }

  const retry = () => load(id.value)

  function markSeen(no: number) {
    if (watched.value.has(no)) return
    watched.value = new Set([...watched.value, no])
    writeStorageSafe(watchedKey(id.value), [...watched.value])
  }
  function begin({ no }: Episode) {
    currentNo.value = no
    writeStorageSafe(progressKey(id.value), no)
    markSeen(no)
  }
  /** The server is asked too: it may know of more that is open. */
  function markOpen({ id }: Episode) {
    opened.value = new Set([...opened.value, id])
    void reload()
  }

  return {
    id,
    record,
    state,
    about,
    drama,
    seenAnywhere,
    episodes,
    related,
    reviews,
    current,
    load,
    retry,
    reload,
    begin,
    markSeen,
    markOpen,
  }
}
