/** Guests send their slips, and see what came of each. */
import { join } from 'node:path'
import { REFUSED } from '@/api/codes'
import { RECEIPT } from '@/api/codes/dining'
import { UPLOAD_REFUSED } from '@/api/codes/upload'
import type { receiptApi } from '@/api/modules/receipts'
import { brandById, fullStoreName, namedBrand, storeById } from '../../brands/brands'
import { isTended } from '../../brands/left-alone'
import { mustHaveRoom, readReceipt } from '../receipt-reader'
import {
  addReceipt,
  hashOf,
  mostFor,
  mustBeNew,
  noteReading,
  receiptTime,
  receiptById,
  reviewReceipt,
  worthOf,
  type Receipt,
} from '../receipts'
import { memberById } from '../../members/members'
import { mayChange, mustChange, onDuty, worksIn } from '../../staff/staff-duty'
import { answers, defineFamily, listPage, refuse, upload, type Call, type Database } from '../../family'
import { fen, yuan } from '@/utils/money'
import { defineReview } from '../../shared/reviews'
import { isFileText } from '../../uploads'

function placeName(db: Database, { brand_id, store_id }: Pick<Receipt, 'brand_id' | 'store_id'>): string {
  return store_id ? fullStoreName(db, store_id) : brandById(db, brand_id).name
}

/** More stands on no slip of a meal. */
const MOST_YUAN = 100_000

const WORDS: Record<number, string> = {
  [RECEIPT.accepted]: '小票通过了，金蛋稍后到账',
  [RECEIPT.granted]: '小票通过了',
}

async function submit(call: Call) {
  const { db, body, input, memberId, now } = call
  const brand = namedBrand(call)
  const storeId = input.integer('store_id', 0, 0)
  if (storeId && storeById(db, storeId).brand_id !== brand.id) refuse(REFUSED.badRequest, '这家店不属于这个品牌')
  if (!isFileText(body.image_base64)) return refuse(UPLOAD_REFUSED.missing, '没有收到文件')
  const image_hash = await hashOf(body.image_base64)
  mustBeNew(db, memberId, brand, image_hash, now)
  const { path, type } = await call.receiveFile()
  if (type !== 'image') refuse(UPLOAD_REFUSED.unreadable, '请上传小票的照片')
  mustHaveRoom(memberId)
  noteReading(db, memberId, brand, now)
  const read = await readReceipt(join(call.folder, path), memberId)
  const sent = { member_id: memberId, brand_id: brand.id, store_id: storeId, image: path, image_hash }
  const receipt = addReceipt(db, sent, read, now)
  const most = mostFor(db, brand, memberId, now)
  const isCapped = receipt.status === RECEIPT.review ? worthOf(db, receipt).eggs > most : receipt.eggs === most
  const next = isCapped ? `，一张小票最多返 ${most} 枚金蛋` : ''
  const waiting = isTended(db, brand.id) ? `已提交，店里核对后告诉你结果${next}` : `每天到账一张小票，这张排在后面${next}`
  return {
    amount: yuan(receipt.amount),
    order_no: receipt.order_no,
    consume_at: receiptTime(receipt.consumed_at),
    store: placeName(db, receipt),
    confidence: read.confidence,
    // Also while its eggs wait for the owner: there is nothing to send again.
    need_manual: receipt.status !== RECEIPT.granted,
    granted: receipt.eggs,
    first_order: !!receipt.first_order,
    message: receipt.status === RECEIPT.review ? waiting : WORDS[receipt.status]! + next,
  }
}

defineReview('receipt', (db, id, isApproved, reason, now) => void reviewReceipt(db, id, { isApproved, reason }, now))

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
          reject_reason: receipt.reason,
        }),
      ),
    ),
    /** Those that wait for the people of the shop: whoever may decide sees them, oldest first. */
    'GET /staff/brand/receipts': answers<typeof receiptApi.getWaitingReceipts>((call) => {
      const { db } = call
      const duty = onDuty(call)
      const waiting = db.all<Receipt>('SELECT * FROM receipt WHERE brand_id = :id AND status = :review ORDER BY id', {
        id: duty.brand.id,
        review: RECEIPT.review,
      })
      const list = mayChange(duty.job.role, 'receipts')
        ? waiting.filter((receipt) => worksIn(duty, receipt) && receipt.member_id !== call.memberId)
        : []
      return {
        list: list.map((receipt) => ({
          id: receipt.id,
          image_url: receipt.image,
          nickname: memberById(db, receipt.member_id).nickname,
          store: placeName(db, receipt),
          order_no: receipt.order_no,
          consume_at: receiptTime(receipt.consumed_at || receipt.created_at),
          amount: yuan(receipt.amount),
          eggs_per_yuan: worthOf(db, receipt).isFirst ? 2 : 1,
          most_eggs: mostFor(db, duty.brand, receipt.member_id, call.now),
        })),
      }
    }),
    'POST /staff/brand/receipts/:id': answers<typeof receiptApi.decideReceipt>((call) => {
      const { db, input, memberId, now } = call
      const duty = onDuty(call)
      mustChange(duty, 'receipts')
      const receipt = receiptById(db, input.id())
      if (!worksIn(duty, receipt)) refuse(REFUSED.notThere, '没有找到这张小票')
      if (receipt.member_id === memberId) refuse(REFUSED.badEntry, '自己的小票请同事来核对')
      const amount = input.number('amount', 0)
      if (!(amount >= 0 && amount < MOST_YUAN)) refuse(REFUSED.badRequest, '请填写小票上的金额')
      const decision = {
        isApproved: input.flag('approve'),
        amount: fen(amount),
        reason: input.text('reason', '', 200).trim(),
        isOwner: duty.brand.owner_id === memberId,
      }
      return { granted: reviewReceipt(db, receipt.id, decision, now).eggs }
    }),
    'POST /dining/voucher/submit': upload(answers<typeof receiptApi.submitReceipt>(submit)),
  },
})
