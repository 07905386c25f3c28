/** An order of a sample, as its pages show it. */
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { deviceApi, type DeviceTrialOrderRecord, type DeviceLocation } from '@/api/modules/device'
import type { Id } from '@/api/types'
import { isBlank, isNo, isPlainObject, numberIn, numberOf, presentIn, recordOf, textIn, textOf, wordOf, type Foreign } from '@/utils/fields'
import { parseServerTime } from '@/utils/server-time'

export type ClaimState = 'pending' | 'picked' | 'expired' | 'cancelled'
const STATES: Record<string, ClaimState> = {
  1: 'picked',
  picked: 'picked',
  2: 'expired',
  expired: 'expired',
  3: 'cancelled',
  cancelled: 'cancelled',
}

export interface SampleOrderView {
  orderNo: string
  state: ClaimState
  isPaid: boolean
  /** The host's money, in yuan; nothing where the server names none. */
  money: number | undefined
  points: number
  payText: string
  code: string
  /** The moment from which on others may have it. */
  endsAt: number | undefined
  /** While money is due: until when others wait for it. */
  payUntil: string
  /** As the server writes them. */
  createTime: string
  endTime: string
  name: string
  image: string
  goodId: string
  deviceId: string
  deviceName: string
  deviceAddress: string
  /** 0 before there is one. */
  reportId: number
  canTakeAgain: boolean
  /** What was paid comes back when it ends without being fetched. */
  paysBack: boolean
  /** The order by which it was taken again. */
  newerId: number
}

const plainTime = (value: unknown) => textOf(value).replace('T', ' ').slice(0, 19)

/** `picked_up` codes and times come under one name, the machine under several. */
function toSampleOrder(answer: unknown): SampleOrderView {
  const body = bodyOf(answer as { order?: unknown })
  const order = (isPlainObject(body.order) ? body.order : body) as Foreign<DeviceTrialOrderRecord>
  const device: Foreign<DeviceLocation> = recordOf(order.device_info)
  const endTime = plainTime(order.pickup_expired_at)
  const money = presentIn(order, 'money')
  return {
    orderNo: textIn(order, 'out_trade_no'),
    state: STATES[wordOf(presentIn(order, 'claim_status', 'status'))] ?? 'pending',
    isPaid: numberIn(order, 'pay_status') === 2,
    money: money === undefined ? undefined : numberOf(money),
    points: numberIn(order, 'integral'),
    payText: textIn(order, 'pay_status_text'),
    code: textIn(order, 'pick_up_code'),
    endsAt: parseServerTime(endTime),
    payUntil: plainTime(order.pay_until),
    createTime: plainTime(order.create_time),
    endTime,
    name: textIn(order, 'product_title', 'product_name'),
    image: textIn(order, 'product_image'),
    goodId: textIn(order, 'good_id'),
    deviceId: textIn(order, 'device_id'),
    deviceName: textIn(device, 'device_name', 'name'),
    deviceAddress: textIn(device, 'device_addr', 'location', 'address'),
    reportId: numberIn(order, 'report_id'),
    canTakeAgain: !isNo(order.can_take_again),
    paysBack: numberIn(order, 'pays_back') === 1,
    newerId: numberIn(order, 'newer_id'),
  }
}

/** Nothing where the server knows no such order, or says nothing of it. */
export async function readSampleOrder(id: Id): Promise<SampleOrderView | undefined> {
  const answer = bodyOf((await orMissing(deviceApi.getDeviceOrderDetail(id), REFUSED.orderMissing)) as { order?: unknown })
  const order = isPlainObject(answer.order) ? answer.order : answer
  return isBlank(order) ? undefined : toSampleOrder(order)
}

/** Money is due and has not come. What was called off waits for nothing. */
export const awaitsMoney = ({ isPaid, money = 0, state }: SampleOrderView) => !isPaid && money > 0 && state !== 'cancelled'

/** So little that the app may ask whether it has come, where the provider's word takes long. */
export const isCent = ({ money = 0 }: SampleOrderView) => money <= 0.01
