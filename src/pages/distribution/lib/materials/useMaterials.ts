/** What a distributor can pass on, one kind at a time. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { distributionApi, type PromotionMaterial } from '@/api/modules/distribution'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { useRefreshOnShow } from '@/composables/useRefreshOnShow'
import { copyText } from '@/utils/clipboard'
import { noticeDialog, showToast } from '@/utils/dialog'
import { t, textsOf } from '@/utils/i18n'
import { openLink } from '@/utils/open-link'
import { callPlatform } from '@/utils/platform'
import { resolveImageUrl } from '@/utils/server-address'
import { saveDownload } from '@/subjects/share/album'
import { ifDistributor, rowsIn } from '../answers'
import { shareOrPoint } from '../invite/share'
import { filmOf, kindOf, pictureOf, previewOf, wordsOf } from './kinds'

/**
 * `type` is what the visitor chose, `record` the rows that were loaded last, and `shown` the part
 * of them that fits the choice. Loading goes through `open` with the wanted type; the functions in
 * `acts` take one material and change none of this state.
 */
export function useMaterials() {
  const say = textsOf('distributionMaterialsPage')
  const type = ref<PromotionMaterial['type']>('image')
  /** Of which there is something. */
  const types = shallowRef<PromotionMaterial['type'][]>([])

  const { record, state, open } = useRecord(
    async (wantedType: PromotionMaterial['type']): Promise<PromotionMaterial[] | undefined> => {
      const answer = await ifDistributor(distributionApi.getMaterials({ type: wantedType }))
      // An answer that names no types leaves the earlier ones, so the choice doesn't vanish after
      // a thin answer.
      if (answer?.types?.length) types.value = answer.types
      // Undefined is kept apart from an empty list: there was no answer to read rows from, which
      // is not the same as having no materials.
      if (!answer) return undefined
      const rows = rowsIn<PromotionMaterial>(answer)
      // An answer without a list is no empty one: what is shown stays.
      return rows.length || Array.isArray(bodyOf(answer).list) ? rows : (record.value ?? rows)
    },
    { failure: '获取素材列表失败:' },
  )
  // The type is read when the refresh runs, so coming back reloads the kind that is chosen then.
  const { refresh } = useRefreshOnShow(() => open(type.value))
  // The record can still hold another kind, while the next one loads or when its answer had no
  // list. With images loaded and `video` chosen this gives an empty list, not images under the
  // wrong heading. It is undefined as long as there is no record.
  const shown = computed(() => record.value?.filter((material) => material.type === type.value))

  function choose(next: PromotionMaterial['type']) {
    // Set before the request, so `shown` follows the choice at once.
    type.value = next
    return open(next)
  }

  async function preview(material: PromotionMaterial): Promise<void> {
    const { shows } = kindOf(material.type)
    if (shows === 'words') return void (await noticeDialog({ title: material.title, note: material.content, ok: say('gotIt') }))
    if (shows === 'picture') {
      // The cover goes first here and the full image is the fallback; `save` asks `pictureOf`,
      // which prefers them the other way round.
      const picture = previewOf(material)
      return picture ? void uni.previewImage({ urls: [resolveImageUrl(picture)] }) : showToast(say('noPreview'))
    }
    // A type that `KINDS` doesn't know has no `shows`, and its tap ends here.
    if (shows !== 'film') return
    const url = filmOf(material)
    if (!url) return showToast(say('noVideoPreview'))
    const address = resolveImageUrl(url)
    // Only mini programs show films over the page.
    if (typeof uni.previewMedia !== 'function') return void (await openLink(address))
    // A player that fails ends in a toast, and the caught error doesn't reach whoever called
    // `preview`.
    await callPlatform('previewMedia', { sources: [{ url: address, type: 'video' }] }).catch(() => showToast(say('videoPreviewFailed')))
  }

  function copy({ content, title }: PromotionMaterial) {
    // The title stands in for a material without content.
    const words = content || title || ''
    // Not each server puts the link among the words.
    return copyText(words, say(/https?:\/\//.test(words) ? 'copiedToClipboard' : 'wordsCopied'))
  }

  const { run: save } = useAction(async (material: PromotionMaterial) => {
    const { shows } = kindOf(material.type)
    // A text has no file to save, so saving it means copying it.
    if (shows === 'words') return void (await copy(material))
    if (!shows) return
    const isFilm = shows === 'film'
    const address = isFilm ? filmOf(material) : pictureOf(material)
    if (!address) return showToast(say('noDownloadLink'))
    const words = {
      saved: say('savedToAlbum'),
      downloaded: say('downloaded'),
      failed: say('downloadFailed'),
      refused: t('common.saveFailed'),
    }
    // `isFilm` picks the words for the wait and is also handed on to `saveDownload`.
    await saveDownload(address, { saving: say(isFilm ? 'downloading' : 'saving'), ...words }, isFilm)
  })

  function share(material: PromotionMaterial): void {
    // Nobody waits for the count, and its failure is swallowed: sharing goes on either way.
    distributionApi.track({ type: 'click', material_id: material.id }).catch(() => {})
    // The link comes with what is shared.
    shareOrPoint(say('shareTopRightHint'), { title: wordsOf(material) })
  }

  return { say, type, types, record, state, shown, refresh, choose, preview, acts: { save, copy, share } }
}
