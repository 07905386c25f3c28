/** What the brands' shops ask for a parcel. The mall's own parcels are free. */
import { REFUSED } from '@/api/codes'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { fen, yuan } from '@/utils/money'
import { isBrandShop, SAMPLE_PRODUCTS } from '../samples/products'

export interface ShippingTemplate extends RowOf<typeof TABLES, 'shipping_template'> {
  /** Free from this sum on, never when 0; money in fen. */
  free_threshold: number
  /** Weights in grams. */
  base_weight: number
}

export const templatesOf = (db: Database, brandId: number) =>
  db.all<ShippingTemplate>('SELECT * FROM shipping_template WHERE brand_id = :brandId ORDER BY is_default DESC, id', { brandId })

/** The chosen way, else the usual one. */
export function templateFor(db: Database, brandId: number, id: number): ShippingTemplate | undefined {
  const templates = templatesOf(db, brandId)
  return id ? (templates.find((template) => template.id === id) ?? refuse(REFUSED.badRequest, '这家店没有这种快递方式')) : templates[0]
}

/** `weight` is that of one piece, in grams; a piece of unknown weight counts as heavy as the first weight step. */
export function shippingFee(
  { free_threshold, base_fee, base_weight, extra_unit, extra_fee }: ShippingTemplate,
  quantity: number,
  goods: number,
  weight: number,
): number {
  if (free_threshold && goods >= free_threshold) return 0
  return base_fee + Math.ceil(Math.max(0, (weight || base_weight) * quantity - base_weight) / extra_unit) * extra_fee
}

export const templateRecord = ({
  id,
  carrier_name,
  is_default,
  free_threshold,
  base_fee,
  base_weight,
  extra_unit,
  extra_fee,
}: ShippingTemplate) => ({
  id,
  carrier_name,
  is_default,
  free_threshold: yuan(free_threshold),
  base_fee: yuan(base_fee),
  base_weight_kg: base_weight / 1000,
  extra_unit_kg: extra_unit / 1000,
  extra_fee: yuan(extra_fee),
})

const TABLES = `
  CREATE TABLE shipping_template (
    id INTEGER PRIMARY KEY AUTOINCREMENT, brand_id INTEGER NOT NULL, carrier_name TEXT NOT NULL, is_default INTEGER NOT NULL DEFAULT 0, free_threshold INTEGER NOT NULL DEFAULT 0,
    base_fee INTEGER NOT NULL, base_weight INTEGER NOT NULL DEFAULT 1000, extra_unit INTEGER NOT NULL DEFAULT 1000, extra_fee INTEGER NOT NULL DEFAULT 0);
  CREATE INDEX shipping_template_brand ON shipping_template (brand_id);
`

export default defineFamily({
  spoken: { '/': 'carrier_name' },
  tables: TABLES,
  firstData: () => ({
    shipping_template: [...new Set(SAMPLE_PRODUCTS.filter(({ id }) => isBrandShop(id)).map(({ brand }) => brand))].flatMap((brand_id) => [
      { brand_id, carrier_name: '普通快递', is_default: 1, free_threshold: fen(29), base_fee: fen(6), extra_fee: fen(1) },
      { brand_id, carrier_name: '次日达', is_default: 0, free_threshold: 0, base_fee: fen(12), extra_fee: fen(3) },
    ]),
  }),
})
