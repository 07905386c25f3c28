/** Guests send their slips, and see what came of each. */
import type { receiptApi } from '@/api/modules/receipts'
import { brandById, namedBrand, storeById } from '../domain/brands'
import { readReceipt } from '../domain/receipt-reader'
import { addReceipt, hashOf, mustBeNew, RECEIPT, receiptTime, reviewReceipt, type Receipt } from '../domain/receipts'
import { answers, defineFamily, devOnly, listPage, refuse, upload, type Call, type Database } from '../family'
import { fen, yuan } from '../money'

/**
 * Takes in photos of receipts, lists the ones a member has sent, and lets a development route
 * settle those left for review. submit goes from cheap to costly: brand and store, then the hash
 * of the picture, then receiving the file, reading it and recording the result. Amounts are kept
 * in fen and leave as yuan. Both the answer to a submission and the list name the place through
 * placeName, where a store_id of 0 leaves just the brand.
 */
function placeName(db: Database, { brand_id, store_id }: Pick<Receipt, 'brand_id' | 'store_id'>): string {
  const { name } = brandById(db, brand_id)
  return store_id ? `${name}（${storeById(db, store_id).name}）` : name
}

/**
 * submit looks its message up by status, so a further status that addReceipt can return needs a
 * sentence here, or the message is undefined.
 */
const WORDS: Record<number, string> = {
  [RECEIPT.accepted]: '小票通过了，金蛋稍后到账',
  [RECEIPT.granted]: '金蛋已到账',
  [RECEIPT.review]: '已提交，人工核对后告诉你结果',
}

async function submit(call: Call) {
  const { db, body, input, memberId, now } = call
  const brand = namedBrand(call)
  const storeId = input.integer('store_id', 0, 0)
  // 0 means that no store was named. A named one must belong to the brand, because placeName
  // prints the two as one place.
  if (storeId && storeById(db, storeId).brand_id !== brand.id) refuse(400, '这家店不属于这个品牌')
  if (typeof body.image_base64 !== 'string') refuse(73001, '没有收到文件')
  // Drops the head of a data URL up to its first comma: data:image/png;base64,AAAA leaves AAAA.
  // Plain base64 goes through unchanged.
  const picture = Buffer.from(String(body.image_base64).replace(/^data:[^,]*,/, ''), 'base64')
  // The hash is taken from the decoded bytes, so a picture sent with and without that head gives
  // the same one.
  const image_hash = hashOf(picture)
  // Stands before receiveFile and readReceipt, so a picture refused here is neither received nor
  // read.
  mustBeNew(db, memberId, brand, image_hash, now)
  const { path, type } = await call.receiveFile()
  if (type !== 'image') refuse(73002, '请上传小票的照片')
  const read = await readReceipt(picture)
  const sent = { member_id: memberId, brand_id: brand.id, store_id: storeId, image: path, image_hash }
  const receipt = addReceipt(db, sent, read, now)
  // Confidence comes from the reading, the other fields from the receipt that addReceipt returned.
  return {
    amount: yuan(receipt.amount),
    order_no: receipt.order_no,
    consume_at: receiptTime(receipt.consumed_at),
    store: placeName(db, receipt),
    confidence: read.confidence,
    need_manual: receipt.status === RECEIPT.review,
    granted: receipt.eggs,
    first_order: !!receipt.first_order,
    message: WORDS[receipt.status]!,
  }
}

export default defineFamily({
  spoken: { '/dining/voucher': 'message' },
  routes: {
    'GET /dining/voucher/records': answers<typeof receiptApi.getReceipts>(({ db, memberId, input }) =>
      listPage(
        db,
        'SELECT * FROM receipt WHERE member_id = :memberId ORDER BY created_at DESC, id DESC',
        { memberId },
        input.page(),
        (receipt: Receipt) => ({
          log_id: receipt.id,
          image_url: receipt.image,
          store: placeName(db, receipt),
          order_no: receipt.order_no,
          consume_at: receiptTime(receipt.consumed_at),
          created_at: receiptTime(receipt.created_at),
          amount: yuan(receipt.amount),
          status: receipt.status,
        }),
      ),
    ),
    'POST /dining/voucher/submit': upload(answers<typeof receiptApi.submitReceipt>(submit)),
  },
  siteRoutes: {
    /** Whoever looks at the slips that weren't clear; the amount in yuan. */
    'POST /dev/dining/receipts/review': devOnly(({ db, input, now }) => {
      // Leaving out approve means yes, and leaving out the amount means 0.
      const { status, eggs } = reviewReceipt(db, input.id('log_id'), input.flag('approve', true), fen(input.number('amount', 0)), now)
      return { status, granted: eggs }
    }),
  },
})
