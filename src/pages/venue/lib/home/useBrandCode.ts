/** The brand's code, to be scanned from this screen or kept in the album. */
import { computed, reactive } from 'vue'
import { bodyOf } from '@/api/helpers'
import { brandApi } from '@/api/modules/brand'
import { useAction } from '@/composables/useAction'
import { showToast } from '@/utils/dialog'
import { textsOf } from '@/utils/i18n'
import { resolveImageUrl } from '@/utils/server-address'
import { saveDownload } from '@/subjects/share'
import { reasonOr } from '@/utils/request'
import type { BrandIds } from './useBrandLists'

const say = textsOf('venueBrandPage')

/** `channel` says more of where the code is shown. */
export function useBrandCode(ids: () => Pick<BrandIds, 'brandId' | 'homepageId'>, channel: () => object = () => ({})) {
  const code = reactive({ isShown: false, picture: '', problem: '', brand: '' })
  const brandKey = computed(() => `${ids().brandId}:${ids().homepageId}`)

  const { busy: isLoading, run: load } = useAction(async () => {
    const { brandId, homepageId } = ids()
    const askedBrand = brandKey.value
    code.problem = ''
    try {
      const brandQuery = { ...channel(), ...(brandId && { brand_id: brandId }), ...(homepageId > 0 && { homepage_id: homepageId }) }
      const { qr_url } = bodyOf(await brandApi.getBrandMiniQr(brandQuery, true))
      if (qr_url) Object.assign(code, { picture: resolveImageUrl(qr_url), brand: askedBrand })
      else code.problem = say('qrFailed')
    } catch (error) {
      code.problem = reasonOr(error, say('qrFailed'))
    }
  })

  async function show(): Promise<void> {
    if (!ids().brandId && !ids().homepageId) return showToast(say('opFailed'))
    code.isShown = true
    if (!code.picture || code.problem || code.brand !== brandKey.value) await load()
  }

  /** The address answered, but what came is no picture. */
  const giveUp = () => {
    code.problem = say('qrFailed')
  }

  const { busy: isSaving, run: save } = useAction(async () => {
    if (!code.picture) return
    const [saved, failed] = [say('saveQrOk'), say('saveQrFail')]
    await saveDownload(code.picture, { saved, downloaded: saved, failed, refused: failed })
  })

  return { code, isLoading, isSaving, load, show, giveUp, save }
}
