/** What only the page of a product shows: more pictures, its story and its measures. */
import { defineFamily, type Database } from '../family'
import { SAMPLE_DETAILS } from '../samples/product-details'
import { SAMPLE_PRODUCTS, productViews } from '../samples/products'
import type { Product } from './products'

interface Details {
  images: string
  story: string
  origin: string
  weight: number
  volume: string
}

const paragraph = (text: string) => `<p>${text}</p>`

export function detailFields(db: Database, { id, image }: Pick<Product, 'id' | 'image'>) {
  const found = db.one<Details>('SELECT * FROM product_details WHERE product_id = :id', { id })
  return {
    images: found ? (JSON.parse(found.images) as string[]) : [image],
    detail_html: found?.story ?? '',
    origin: found?.origin ?? '',
    weight: found?.weight ?? 0,
    volume: found?.volume ?? '',
  }
}

/** Of one piece, in grams; 0 when nobody has weighed it. */
export const weightOf = (db: Database, productId: number): number =>
  Math.round((db.one<Details>('SELECT weight FROM product_details WHERE product_id = :productId', { productId })?.weight ?? 0) * 1000)

export default defineFamily({
  tables: `CREATE TABLE product_details (
    product_id INTEGER PRIMARY KEY, images TEXT NOT NULL, story TEXT NOT NULL,
    origin TEXT NOT NULL, weight REAL NOT NULL, volume TEXT NOT NULL)`,
  firstData: () => ({
    product_details: SAMPLE_PRODUCTS.flatMap((product) => {
      const details = SAMPLE_DETAILS[product.id]
      return details
        ? [
            {
              product_id: product.id,
              images: productViews(product),
              story: `${paragraph(details.about)}<ul style="margin:12px 0;padding-left:20px">${details.list.map((line) => `<li>${line}</li>`).join('')}</ul>`,
              origin: details.origin ?? '',
              weight: details.weight ?? 0,
              volume: details.volume ?? '',
            },
          ]
        : []
    }),
  }),
})
