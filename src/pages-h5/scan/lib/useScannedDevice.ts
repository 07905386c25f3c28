/** The machine behind a code: where it stands, what it has, and claiming something there. */
import { computed, ref } from 'vue'
import { scanDeviceApi, type ScannedDevice, type DeviceGoods } from '@/api/modules/scan-device'
import { useAction } from '@/composables/useAction'
import { confirmDialog, noticeDialog, showToast } from '@/utils/dialog'
import { countIn, numberIn, presentIn, recordOf, rowsOf, textIn, type Foreign } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { shortAmount } from '@/utils/money'
import { openPage, pageUrl } from '@/utils/navigation'
import { requestKeys } from '@/utils/request-key'
import { isHad } from '@/subjects/trials/device-goods'
import { askServer, mayAct } from './act'
import { brandIn } from './records'
import { useLanding } from './useLanding'

const say = textsOf('scanDevice')
/**
 * Prices come in two parts, eggs and cash, and a thing may cost either, both or nothing; isFree,
 * priceWords and claim all work from these two figures.
 */
const goodsIn = (value: unknown) =>
  rowsOf(value).map((goods: Foreign<DeviceGoods>) => ({
    id: numberIn(goods, 'id'),
    name: textIn(goods, 'goods_name'),
    image: textIn(goods, 'goods_img'),
    eggs: countIn(goods, 'integral'),
    /** In yuan. */
    cash: countIn(goods, 'sale_price'),
    stock: countIn(goods, 'stock'),
    isHad: isHad(goods),
  }))
export type ClaimableGoods = ReturnType<typeof goodsIn>[number]

/**
 * The number falls back to the name when there is no code. A missing status counts as running:
 * only a status that is given and is not 1, as a number or as text, stops the machine.
 */
function deviceIn(value: unknown) {
  const device: Foreign<ScannedDevice> = recordOf(value)
  return {
    no: textIn(device, 'device_code', 'device_name'),
    name: textIn(device, 'device_name'),
    location: textIn(device, 'location'),
    isRunning: Number(presentIn(device, 'status') ?? 1) === 1,
  }
}

export const isFree = ({ eggs, cash }: Pick<ClaimableGoods, 'eggs' | 'cash'>) => !eggs && !cash

/**
 * Picks the wording by which parts are above zero: 30 eggs and no cash give 'costEggs', no eggs
 * and 5 yuan give 'costMoney', and 30 eggs with 5 yuan give 'costBoth'.
 */
function priceWords({ eggs, cash }: ClaimableGoods): string {
  const sums = { eggs, money: shortAmount(cash) }
  return say(!eggs && !cash ? 'free' : eggs && cash ? 'costBoth' : cash ? 'costMoney' : 'costEggs', sums)
}

export function useScannedDevice() {
  // The code may carry a second id, that of the brand; without one an empty text is sent.
  const landing = useLanding('device', (deviceId, brandId) => scanDeviceApi.getDevice(deviceId!, brandId ?? ''), {
    log: '加载设备数据失败:',
    refused: 'scanPage.loadFailed',
    failed: 'scanPage.loadFailed',
  })
  const { ids, data } = landing
  // The id of the goods being claimed, or 0 when no claim is under way.
  const claimingId = ref(0)
  // Kept through failed tries and replaced only after an order has come, so a retry of the same
  // wish goes through the same keys while a later claim starts with new ones.
  let once = requestKeys()

  const { run: claim } = useAction(async (goods: ClaimableGoods) => {
    // What cannot be claimed at all is told first, so nobody is asked to log in or to confirm for
    // nothing.
    if (goods.stock <= 0) return showToast(say('gone'))
    if (goods.isHad) return showToast(say('had'))
    if (!(await mayAct(say('claimLogin')))) return
    const question = {
      title: say('question'),
      note: say('questionOf', { name: goods.name, price: priceWords(goods) }),
      yes: say(isFree(goods) ? 'claimFree' : 'claim'),
      no: t('common.cancel'),
    }
    if (!(await confirmDialog(question))) return
    // Marked only after the member has confirmed. The finally below clears it on failure as well,
    // or the goods would look busy for good.
    claimingId.value = goods.id
    // Anything with a price goes as 'integral', also when the price is in cash alone: 0 eggs and
    // 9.9 yuan are sent as 'integral' with integral 0 and sale_price 9.9.
    const wish = {
      device_id: ids.value[0]!,
      goods_id: goods.id,
      claim_type: isFree(goods) ? ('free' as const) : ('integral' as const),
      integral: goods.eggs,
      sale_price: goods.cash,
    }
    const order = await askServer(() => scanDeviceApi.claimGoods(once(wish)), {
      busy: say('busy'),
      refused: say('failed'),
      log: '领取失败:',
      reread: landing.reload,
    }).finally(() => {
      claimingId.value = 0
    })
    // Leaves before the keys are replaced, so the next try still uses the old ones.
    if (!order) return
    once = requestKeys()
    // An order still to be paid goes straight to its page: the dialog below would say that all is
    // done.
    if (order.need_pay) return void openPage(pageUrl('/pages/trade/popup-store/pickup', { orderId: order.order_id }))
    await noticeDialog({ title: say('done'), note: say('doneNote') })
    // Without an order id there is no detail to open, so the list of orders has to do.
    void openPage(order.order_id ? pageUrl('/pages/trade/order/detail', { id: order.order_id }) : '/pages/trade/order/list')
  })

  return {
    ...landing,
    device: computed(() => data.value && deviceIn(data.value.device)),
    brand: computed(() => data.value?.brand && brandIn(data.value.brand)),
    goods: computed(() => goodsIn(data.value?.goods_list)),
    claimingId,
    claim,
  }
}
