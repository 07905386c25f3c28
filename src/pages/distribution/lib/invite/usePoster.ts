/** The posters of a distributor: one for each ground, drawn by the server when it is wanted. */
import { computed, ref, watch } from 'vue'
import { bodyOf } from '@/api/helpers'
import { distributionApi, type PosterOwner } from '@/api/modules/distribution'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { isBlank } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { resolveImageUrl } from '@/utils/server-address'
import { saveDownload } from '@/subjects/share/album'
import { whileLoading } from '@/utils/request'
import { ifDistributor } from '../answers'

export function usePoster() {
  const say = textsOf('posterPage')
  const template = ref(1)
  /** By their template. */
  const drawn = ref<Record<number, string>>({})
  const picture = computed(() => drawn.value[template.value] ?? '')

  const {
    record: owner,
    state,
    open,
  } = useRecord(
    async (): Promise<PosterOwner | undefined> => {
      const answer = await ifDistributor(distributionApi.getPosterOwner())
      // Without a word in it, it doesn't say that the member is none.
      if (answer && isBlank(answer)) return owner.value ?? answer
      return answer?.is_distributor ? answer : undefined
    },
    { failure: '获取海报数据失败:' },
  )

  // Another name or level, or somebody else who logged in, makes other posters.
  watch(
    () => [owner.value?.name, owner.value?.level_name, owner.value?.invite_code].join(),
    () => {
      drawn.value = {}
    },
  )

  /** Of the template on the screen, whatever is chosen meanwhile. */
  const { run: draw } = useAction(async () => {
    const wantedTemplate = template.value
    try {
      const answer = await whileLoading(say('generating'), () => distributionApi.generatePoster({ template_id: wantedTemplate }))
      const poster_url = answer?.poster_url || bodyOf(answer).poster_url
      if (!poster_url) throw new Error('An answer without a poster')
      return (drawn.value[wantedTemplate] = resolveImageUrl(poster_url))
    } catch (error) {
      showToast(say('generateFailed'))
      throw error
    }
  })

  /** Its address was there, the picture wasn't. */
  const lose = () => {
    delete drawn.value[template.value]
  }

  async function generate(): Promise<void> {
    if (!(await draw())) return
    showToast(say('generateSuccess'), { done: true })
    // The grounds to choose from stand far below the poster.
    void uni.pageScrollTo({ scrollTop: 0 })
  }

  const { run: save } = useAction(async () => {
    const address = picture.value || (await draw())
    if (!address) return
    await saveDownload(address, {
      saving: say('saving'),
      saved: say('savedToAlbum'),
      downloaded: say('downloaded'),
      failed: say('downloadFailed'),
      refused: say('saveFailedPermission'),
    })
  })

  return { say, owner, state, open, template, picture, lose, generate, save }
}
