/** Finding brands by a word: all searches ask here. */
import { listPage, type Call } from '../family'
import { brandRecord, isRun, type Brand } from '../brands/brands'
import { FOUND, idsWith } from '../shared/find-words'
import { offeredBy } from '../products/products'

/**
 * The comparison with 0 sorts brands whose name contains the keyword first, since false comes
 * before true. Those found only by slogan or category follow, and within both groups the brand
 * with more fans leads.
 */
export const findBrands = ({ db, input }: Pick<Call, 'db' | 'input'>) =>
  listPage(
    db,
    `SELECT * FROM brand WHERE id ${FOUND} AND ${isRun()} ORDER BY instr(name, :keyword) = 0, fans DESC`,
    { keyword: input.text('keyword', ''), found: idsWith(db, input.text('keyword', ''), 'brand', ['name', 'slogan', 'category']) },
    input.page(),
    (brand: Brand) => ({
      ...brandRecord(db, brand),
      keyword: brand.name,
      desc: brand.slogan,
      product_count: offeredBy(db, brand.id),
    }),
  )
