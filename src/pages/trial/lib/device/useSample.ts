/** One sample at a machine: what it is, what others say, and taking it. */
import { computed, ref, shallowRef } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { deviceApi } from '@/api/modules/device'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { isPlainObject, numberIn, textIn, type PlainRecord } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { distanceBetween, type Coordinates } from '@/utils/location'
import { logger } from '@/utils/log'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import { requestKeys } from '@/utils/request-key'
import { placeForDevices } from '@/utils/trial-devices'
import { getUgcSwitch } from '@/utils/ugc'
import { NO_REVIEWS, readReviews } from '../reviews'
import { deviceIn, toSample } from './goods'

export const REPORT = '/pages/trial/report/submit'

export function useSample() {
  const id = ref('')
  const deviceId = ref('')
  const reviews = shallowRef(NO_REVIEWS)
  const ugc = shallowRef({ on: true, notice: '' })
  const {
    record,
    state,
    open: read,
    reload,
  } = useRecord(
    async (device: string, product: string) => {
      const answer = bodyOf(await orMissing(deviceApi.getDeviceProductDetail(device, product), REFUSED.notThere))
      const found = answer.product as PlainRecord | undefined
      return isPlainObject(found) ? { sample: toSample(found), place: deviceIn(found, answer) } : undefined
    },
    { failure: '加载商品详情失败:' },
  )
  const sample = computed(() => record.value?.sample)

  /** Where the member is, once that is known; the sample waits for nobody's place. */
  const here = shallowRef<Coordinates>()
  const far = computed(() => {
    const place = record.value?.place
    if (!here.value || !place?.latitude) return ''
    const metres = distanceBetween(here.value, place)
    return metres < 1000
      ? t('deviceDetailPage.metres', { n: Math.round(metres) })
      : t('deviceDetailPage.kilometres', { n: (metres / 1000).toFixed(1) })
  })
  const locate = async () => {
    const { lat: latitude, lng: longitude, isKnown } = await placeForDevices()
    if (isKnown) here.value = { latitude, longitude }
  }

  async function loadReviews(): Promise<void> {
    try {
      reviews.value = await readReviews('device', id.value)
    } catch (error) {
      logger.warn('加载评论失败:', error)
    }
  }

  async function open(product: string, device = ''): Promise<void> {
    ;[id.value, deviceId.value] = [product, device]
    getUgcSwitch('trial_review').then(
      (found) => {
        ugc.value = found
      },
      () => {},
    )
    void locate()
    await read(device, product)
    await loadReviews()
  }
  const refresh = () => (sample.value ? loadReviews() : undefined)

  function review(): void {
    if (!ugc.value.on) return showToast(ugc.value.notice || t('deviceDetailPage.reviewsOff'))
    void openPage(pageUrl(REPORT, { biz_type: 'device', biz_id: id.value, name: sample.value?.name }))
  }

  let once = requestKeys()
  const { busy: claiming, run: claim } = useAction(async () => {
    if (!sample.value || sample.value.stock <= 0) return showToast(t('deviceProductsPage.soldOut'))
    if (!getAccessToken()) return void openLogin()
    const body = { device_id: deviceId.value, product_id: id.value, quantity: 1 }
    const answer = bodyOf(await deviceApi.createExchangeOrder(once(body))) as PlainRecord
    const orderId = numberIn(answer, 'order_id', 'id')
    if (!orderId) return showToast(textIn(answer, 'message') || t('deviceDetailPage.createOrderFailed'))
    once = requestKeys()
    const needsMoney = answer.need_pay === undefined ? numberIn(answer, 'money') > 0 : !!answer.need_pay
    const device_id = deviceId.value
    await openPage(
      needsMoney
        ? pageUrl('/pages/trial/device/pay', { order_id: orderId, device_id })
        : pageUrl('/pages/trial/device/pickup', { id: orderId, device_id }),
    )
  })

  return { id, deviceId, record, sample, state, far, reviews, claiming, open, reload, refresh, review, claim }
}
