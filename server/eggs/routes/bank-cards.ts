/** The member's bank cards. Of a card only its ends are kept, and nothing of the ID number that came with it. */
import { REFUSED } from '@/api/codes'
import type { BankCardRecord, userApi } from '@/api/modules/user'
import { BANKS } from '@/subjects/eggs/banks'
import { isIdNumber, mayBeOwn } from '../../members/realname'
import { answerOnce } from '../requests'
import { codeProblem, sendCode } from '../../members/sms'
import { answers, defineFamily, membersOnly, refuse, type Database, type RowOf } from '../../family'

type Card = RowOf<typeof TABLES, 'bank_card'>

/**
 * Oldest first. The order matters beyond display: after an unbinding the first of these becomes
 * the default.
 */
const cardsOf = (db: Database, memberId: number) =>
  db.all<Card>('SELECT * FROM bank_card WHERE member_id = :memberId ORDER BY id', { memberId })
/**
 * Looks only among the member's own cards, so the id of someone else's card is refused just like
 * one that does not exist.
 */
const ownCard = (db: Database, id: number, memberId: number) =>
  cardsOf(db, memberId).find((card) => card.id === id) ?? refuse(REFUSED.notThere, '银行卡不存在')

/**
 * One statement marks the card and clears the member's others, so two defaults cannot remain. The
 * id must be one of the member's own: any other would clear every mark and set none.
 */
const makeDefault = (db: Database, id: number, memberId: number) =>
  db.run('UPDATE bank_card SET is_default = (id = :id) WHERE member_id = :memberId', { id, memberId })

/**
 * Counts on `bank` being a key of `BANKS`, which is checked before a card is stored. A bank taken
 * out of that list while cards still name it would make this throw.
 */
function recordOf({ id, bank, number, holder, is_default }: Card): BankCardRecord {
  const [bankName, , gradient] = BANKS[bank]!
  return {
    id,
    bankName,
    cardNumber: number,
    cardType: '储蓄卡',
    cardholder: holder,
    bankIcon: bank,
    gradient,
    isDefault: !!is_default,
  }
}

/**
 * `number` holds the masked form, so two cards of one bank with the same first four and last four
 * digits count as the same card. AUTOINCREMENT never gives the id of an unbound card to a new one,
 * so a late request cannot hit the wrong card.
 */
const TABLES = `
  CREATE TABLE bank_card (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, bank TEXT NOT NULL, number TEXT NOT NULL, holder TEXT NOT NULL,
    is_default INTEGER NOT NULL, UNIQUE (member_id, bank, number))`

export default defineFamily({
  tables: TABLES,
  personal: { bank_card: 'delete' },
  firstData: () => ({
    bank_card: [
      { member_id: 1, bank: 'CMB', number: '6225 **** **** 0418', holder: '林小满', is_default: 1 },
      { member_id: 1, bank: 'CCB', number: '6217 **** **** 7702', holder: '林小满', is_default: 0 },
    ],
  }),
  spoken: { '/user/bank-cards': 'bankName cardType' },
  routes: {
    'GET /user/bank-cards': answers<typeof userApi.getBankCards>(({ db, memberId }) => ({ list: cardsOf(db, memberId).map(recordOf) })),

    'POST /user/bank-cards/sms': answers<typeof userApi.sendBankSms>(membersOnly((call) => sendCode(call, call.input.text('phone')))),

    'POST /user/bank-cards': answers<typeof userApi.addBankCard>((call) => {
      // What is refused up to `answerOnce` is only badly written input: it uses up no code and
      // leaves no stored answer.
      const { db, memberId, input } = call
      const bank = input.text('bank_code')
      // Own keys only, as a plain object also inherits names such as `toString`.
      if (!Object.hasOwn(BANKS, bank)) refuse(REFUSED.badEntry, '请选择银行')
      const holder = input.text('holder_name', undefined, 20)
      const idNumber = input.secret('id_card').toUpperCase()
      if (!isIdNumber(idNumber)) refuse(REFUSED.badEntry, '身份证号码不正确，请再看看')
      const digits = input.secret('card_number')
      if (!/^\d{16,19}$/.test(digits)) refuse(REFUSED.badEntry, '银行卡号不正确，请再看看')
      // 6222021234567890123 becomes "6222 **** **** 0123". The stars are the same for 16 and for
      // 19 digits.
      const number = `${digits.slice(0, 4)} **** **** ${digits.slice(-4)}`
      const [phone, code] = [input.text('phone'), input.text('code')]
      // A tried code is used up, whatever follows: else it would open the way to guess at ID numbers.
      const { problem } = answerOnce(call, () => {
        // Comes before the code is looked at, so a card that is already bound does not cost one.
        if (cardsOf(db, memberId).some((card) => card.bank === bank && card.number === number)) return { problem: '这张卡已经绑定' }
        const problem = codeProblem(call, phone, code)
        // Returned, not refused: a throw in here would roll back the transaction of `answerOnce`,
        // and the code would be unused again.
        if (problem) return { problem }
        if (!mayBeOwn(db, memberId, idNumber)) return { problem: '身份证号码和实名认证的不一致' }
        const id = db.insert('bank_card', { member_id: memberId, bank, number, holder, is_default: 0 })
        // The count includes the card just inserted, so 1 means it is the member's first, which
        // becomes the default even if nobody asked for that.
        if (input.flag('is_default') || cardsOf(db, memberId).length === 1) makeDefault(db, id, memberId)
        return { problem }
      })
      // By now the transaction is over. A repeat with the same key gets the stored problem and is
      // refused again.
      if (problem) refuse(REFUSED.badEntry, problem)
    }),

    'PUT /user/bank-cards/:id/default': answers<typeof userApi.setDefaultBankCard>(({ db, memberId, input }) => {
      // `ownCard` has to come first, since `makeDefault` does not check whose card it is.
      makeDefault(db, ownCard(db, input.id(), memberId).id, memberId)
    }),

    'DELETE /user/bank-cards/:id': answers<typeof userApi.unbindBankCard>(({ db, memberId, input }) =>
      db.transaction(() => {
        const { id, is_default } = ownCard(db, input.id(), memberId)
        db.run('DELETE FROM bank_card WHERE id = :id', { id })
        // Read again after the deletion, so the unbound card cannot be chosen. With no card left,
        // `first` is undefined and there is no default.
        const [first] = cardsOf(db, memberId)
        if (is_default && first) makeDefault(db, first.id, memberId)
      }),
    ),
  },
})
