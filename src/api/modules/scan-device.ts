import type { Flag, Id, VenueCallResult } from '@/api/types'
import { requestClient } from '@/utils/request'

export interface ScannedDevice {
  id: number
  device_code?: string
  device_name?: string
  location?: string
  /** 1 in service; missing means the same. */
  status?: number
  device_type?: string
}
export interface DeviceGoods {
  /** That of the product, under both names. */
  id: number
  goods_id: number
  goods_name?: string
  goods_img?: string
  /** In gold eggs. */
  integral?: number
  /** In yuan, beside the eggs. */
  sale_price?: number
  stock?: number
  /** Where one member can have only so many: how many this one still can. */
  limit_left?: number
}
export interface BarcodeProduct {
  image?: string
  name?: string
  barcode?: string
  /** In a shop, in yuan. */
  price?: number
}

/** What the codes on machines and on goods lead to. The pages say themselves what went wrong, so the client keeps quiet. */
export const scanDeviceApi = {
  getDevice: (deviceId: Id, brandId: Id) =>
    requestClient.get<
      VenueCallResult<{
        device: ScannedDevice
        brand?: { id: number; name?: string; brand_name?: string; logo?: string }
        goods_list?: DeviceGoods[]
      }>
    >('/h5/scan/device', { device_id: deviceId, brand_id: brandId }),
  /** `integral` and `sale_price` are what the member said yes to: at another price nothing is ordered. */
  claimGoods: (body: {
    device_id: Id
    goods_id: number
    claim_type: 'free' | 'integral'
    integral: number
    sale_price: number
    idempotency_key?: string
  }) =>
    requestClient.request<VenueCallResult<{ order_id: number; need_pay: Flag }>>({
      url: '/device/order/create',
      method: 'POST',
      data: body,
      showLoading: false,
      silentBizError: true,
    }),
  findByBarcode: (barcode: string) =>
    requestClient.get<VenueCallResult<BarcodeProduct | undefined>>('/api/product/by-barcode', { barcode }, false, true),
}
