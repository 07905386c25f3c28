/** Finding brands by a word: all searches ask here. */
import { listPage, type Call } from '../family'
import { brandRecord, isRun, type Brand } from './brands'
import { FOUND, idsWith } from '../shared/find-words'
import { IN_MALL } from '../products/products'

export const findBrands = ({ db, input }: Pick<Call, 'db' | 'input'>) =>
  listPage(
    db,
    `SELECT * FROM brand WHERE id ${FOUND} AND ${isRun()} ORDER BY instr(name, :keyword) = 0, fans DESC`,
    { keyword: input.text('keyword', ''), found: idsWith(db, input.text('keyword', ''), 'brand', ['name', 'slogan', 'category']) },
    input.page(),
    (brand: Brand) => ({
      ...brandRecord(brand),
      keyword: brand.name,
      desc: brand.slogan,
      product_count: db.value<number>(`SELECT COUNT(*) FROM product WHERE brand_id = :id AND ${IN_MALL}`, {
        id: brand.id,
      })!,
    }),
  )
