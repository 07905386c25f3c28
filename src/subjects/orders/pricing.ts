/** What an order will cost, before it is placed. The server works it out again and has the last word. */
import { numberOf } from '@/utils/fields'

export interface PricedProduct {
  /** Gold eggs for one piece, for this member. */
  points: number
  originalPoints: number
  /** In yuan, like all money here. */
  cash_price: number
  retailPrice: number
  /** 1 when eggs take their worth off the cash price, instead of being paid beside it. */
  pointsDeductCash: number
  maxExchangeRatio: number
  weight: number
  shippingEnabled: number
  shippingFreeThreshold: number
  shippingFeeBase: number
}

export interface ShippingTemplate {
  id: number
  carrier_name: string
  is_default?: number
  free_threshold: number
  base_fee: number
  base_weight_kg: number
  extra_unit_kg: number
  extra_fee: number
}

/** All the eggs it needs, the member's eggs and money for the rest, or money alone. */
export type PaymentMode = 'standard' | 'topup' | 'cash'

export interface PriceInput {
  product: PricedProduct
  quantity: number
  /** Gold eggs for one yuan. */
  rate: number
  balance: number
  hasLevelPrice: boolean
  coupon?: { discount_preview?: number; discount_value?: number }
  mode: PaymentMode
  isMerchant: boolean
  method: string
  template?: ShippingTemplate
}

const yuan = (value: number) => Math.round((value + Number.EPSILON) * 100) / 100
const atLeast0 = (value: number) => Math.max(0, value)

type Parcel = Pick<PriceInput, 'product' | 'quantity' | 'isMerchant' | 'method' | 'template'>
export function shippingFee({ product, quantity, isMerchant, method, template }: Parcel, payable: number): number {
  if (method !== 'express') return 0
  if (!isMerchant) return product.shippingEnabled && payable > 0 && payable < product.shippingFreeThreshold ? product.shippingFeeBase : 0
  if (!template || (template.free_threshold > 0 && payable >= template.free_threshold)) return 0
  const base = Math.max(0.01, template.base_weight_kg || 1)
  const unit = Math.max(0.01, template.extra_unit_kg || 1)
  const weight = product.weight > 0 ? product.weight * quantity : base * Math.max(1, quantity)
  // Weights are no round numbers to a computer: three steps of 0.1 kg must not become four.
  const steps = Math.ceil(atLeast0(weight - base) / unit - 1e-9)
  return yuan(template.base_fee + steps * template.extra_fee)
}

export function priceCheckout(input: PriceInput) {
  const { product, quantity, balance, hasLevelPrice, coupon, mode } = input
  const rate = input.rate || 100
  const eggsNeeded = product.points * quantity
  const goodsCash = yuan(product.cash_price * quantity)
  const eggsOnly = goodsCash <= 0
  const deducts = product.pointsDeductCash === 1 || hasLevelPrice
  const discount = coupon ? yuan(Math.min(atLeast0(goodsCash), numberOf(coupon.discount_preview, coupon.discount_value))) : 0
  const netCash = yuan(atLeast0(goodsCash - discount))
  const gap = atLeast0(eggsNeeded - balance)

  // Fractions are no round numbers to a computer: half of ¥1.14 in eggs is 57, not 56.
  const isCapped = !eggsOnly && !hasLevelPrice && product.maxExchangeRatio > 0 && product.maxExchangeRatio < 1
  const eggCap = isCapped ? Math.min(eggsNeeded, Math.floor(goodsCash * rate * product.maxExchangeRatio + 1e-9)) : eggsNeeded
  const deductionBase = hasLevelPrice ? yuan(atLeast0(product.retailPrice * quantity - discount)) : netCash

  const eggsIn = (way: PaymentMode) => (eggsOnly ? eggCap : way === 'cash' ? 0 : Math.min(balance, eggCap))
  const cashIn = (way: PaymentMode) =>
    yuan(atLeast0(deducts ? deductionBase - Math.min(eggsIn(way) / rate, deductionBase) : netCash + (eggCap - eggsIn(way)) / rate))

  const eggsUsed = eggsIn(mode)
  const cashPayable = cashIn(mode)
  const shipping = shippingFee(input, cashPayable)
  return {
    eggsNeeded,
    goodsCash,
    eggsOnly,
    discount,
    gap,
    gapCash: yuan(gap / rate),
    coverage: eggsNeeded ? Math.min(100, Math.round((balance / eggsNeeded) * 100)) : 100,
    eggsUsed,
    cashPayable,
    deduction: deducts && eggsUsed ? yuan(Math.min(eggsUsed / rate, deductionBase)) : 0,
    shipping,
    total: yuan(cashPayable + shipping),
    memberSaving: atLeast0((product.originalPoints - product.points) * quantity),
    /** In the order in which they are offered; the first is the recommended one. */
    options: [!eggsOnly && gap > 0 ? ('topup' as const) : ('standard' as const), ...(eggsOnly ? [] : ['cash' as const])].map((way) => ({
      mode: way,
      eggs: eggsIn(way),
      cash: cashIn(way),
    })),
  }
}

export const sentMode = (mode: PaymentMode) => ({ topup: 'topup', cash: 'full_cash', standard: 'full_points_cash' })[mode]
