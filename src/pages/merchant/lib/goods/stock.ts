/** How much of a product is left, as the merchant reads it. */
import type { MerchantProduct } from '@/api/modules/merchant'

type Stock = Pick<MerchantProduct, 'stock' | 'low_stock_alert'>

export const isLow = ({ stock, low_stock_alert }: Stock) => stock <= low_stock_alert

/** The first one that applies. */
export const levelOf = (product: Stock) =>
  product.stock === 0
    ? ({ label: 'stockShort', tone: 'bad', ink: 'danger' } as const)
    : isLow(product)
      ? ({ label: 'warningStock', tone: 'warn', ink: 'warning' } as const)
      : ({ label: 'stockFull', tone: 'good', ink: 'success' } as const)

/** Twice the line at which the merchant is warned fills the bar. */
export const shareOf = ({ stock, low_stock_alert }: Stock) =>
  stock <= 0 ? 0 : Math.min(100, (stock / Math.max(stock, 2 * low_stock_alert)) * 100)

export const FILTERS = [
  { id: 'all', label: 'filterAll', holds: () => true },
  { id: 'normal', label: 'filterNormal', holds: (product: Stock) => !isLow(product) },
  { id: 'warning', label: 'warningStock', holds: (product: Stock) => isLow(product) && product.stock > 0 },
  { id: 'out', label: 'filterOut', holds: ({ stock }: Stock) => stock === 0 },
] as const
