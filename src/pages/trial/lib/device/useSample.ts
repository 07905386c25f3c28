/** One sample at a machine: what it is, what others say, and taking it. */
import { computed, ref, shallowRef } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, extractList, orMissing, orRefused } from '@/api/helpers'
import { deviceApi } from '@/api/modules/device'
import type { CreatedOrder } from '@/api/modules/exchange'
import { trialApi } from '@/api/modules/trial'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { idOf, isPlainObject, numberIn, numberOf, presentIn, textIn, textOf, type PlainRecord, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { distanceBetween, type Coordinates } from '@/utils/location'
import { logger } from '@/utils/log'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import { hushFailure } from '@/utils/request/failure-words'
import { isUnanswered, requestKeys } from '@/utils/request-key'
import { placeForDevices } from '@/subjects/trials/trial-devices'
import { getUgcSwitch } from '@/subjects/community/ugc'
import { NO_REVIEWS, readReviews } from '../reviews'
import { toDeviceGoods } from '@/subjects/trials/device-goods'
import { deviceIn } from './goods'

/** In metres: nobody travels further for a sample. */
const FAR = 50_000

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
      // Some links name no machine: a server that lists none may still know whose it is.
      const machine = device || (await findMachine())
      deviceId.value = machine
      const answer = bodyOf(await orMissing(deviceApi.getDeviceProductDetail(machine, product), REFUSED.notThere))
      const found = answer.product as PlainRecord | undefined
      return isPlainObject(found) ? { sample: toDeviceGoods(found), place: deviceIn(found, answer) } : undefined
    },
    { failure: '加载商品详情失败:' },
  )
  const sample = computed(() => record.value?.sample)

  /** Where the member is, once that is known; the sample waits for nobody's place. */
  const here = shallowRef<Coordinates>()
  const metres = computed(() => {
    const place = record.value?.place
    return here.value && place?.latitude ? distanceBetween(here.value, place) : undefined
  })
  const far = computed(() => {
    if (metres.value === undefined) return ''
    return metres.value < 1000
      ? t('deviceDetailPage.metres', { n: Math.round(metres.value) })
      : t('deviceDetailPage.kilometres', { n: (metres.value / 1000).toFixed(1) })
  })
  /** The nearest one that has it, or any while nobody knows where the member is. */
  async function findMachine(place?: { lat: number; lng: number }): Promise<string> {
    const offers = extractList(await orRefused(trialApi.getHotProducts({ type: 'device', limit: 50, ...place })))
    return textOf(offers.find((offer) => textOf(offer.id) === id.value)?.device_id)
  }

  /** Lists and links may name a machine in another city, or none: then the nearest one takes its place. */
  async function locate(reach: number): Promise<void> {
    const { lat, lng, isKnown } = await placeForDevices()
    if (!isKnown) return
    here.value = { latitude: lat, longitude: lng }
    if (!metres.value || metres.value < reach || claiming.value) return
    const nearest = await findMachine({ lat, lng }).catch(() => '')
    if (!nearest || nearest === deviceId.value || claiming.value) return
    await read(nearest, id.value)
  }

  async function loadReviews(): Promise<void> {
    try {
      reviews.value = await readReviews('device', id.value)
    } catch (error) {
      hushFailure()
      logger.warn('加载评论失败:', error)
    }
  }

  async function open(product: string, device = ''): Promise<void> {
    id.value = product
    getUgcSwitch('trial_review').then(
      (found) => {
        ugc.value = found
      },
      () => {},
    )
    await read(device, product)
    void locate(device ? FAR : 0)
    await loadReviews()
  }
  const refresh = () => (sample.value ? loadReviews() : undefined)

  function review(): void {
    if (!ugc.value.on) return showToast(ugc.value.notice || t('deviceDetailPage.reviewsOff'))
    void openPage(pageUrl(REPORT, { biz_type: 'device', biz_id: id.value, name: sample.value?.name }))
  }

  let once = requestKeys()
  /** Somebody else may have had the last one, unless this order did and its answer got lost: then it is asked for again. */
  const rereading = { reread: () => isUnanswered() || reload() }
  const { busy: claiming, run: claim } = useAction(async () => {
    if (!sample.value || sample.value.stock <= 0) return showToast(t('deviceProductsPage.soldOut'))
    if (!getAccessToken()) return void openLogin()
    const body = { device_id: deviceId.value, product_id: id.value, quantity: 1 }
    const answer: Foreign<CreatedOrder> = bodyOf(await deviceApi.createExchangeOrder(once(body)))
    const orderId = idOf(answer.order_id, answer.id)
    if (!orderId) return showToast(textIn(answer, 'message') || t('deviceDetailPage.createOrderFailed'))
    once = requestKeys()
    const isAsked = presentIn(answer, 'need_pay')
    const needsMoney = isAsked === undefined ? numberIn(answer, 'money') > 0 : numberOf(isAsked) === 1
    const device_id = deviceId.value
    await openPage(
      needsMoney
        ? pageUrl('/pages/trial/device/pay', { order_id: orderId, device_id })
        : pageUrl('/pages/trial/device/pickup', { id: orderId, device_id }),
    )
  }, rereading)

  return { id, deviceId, record, sample, state, far, reviews, claiming, open, reload, refresh, review, claim }
}
