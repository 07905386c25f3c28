/** Whom creators work with: their address book. */
import { REFUSED } from '@/api/codes'
import type { ContactRecord, contactApi } from '@/api/modules/contact'
import { ownList } from '../../shared/own-list'
import { answerOnce } from '../../eggs/requests'
import { answers, defineFamily, refuse, type Input } from '../../family'

interface ContactRow extends Required<ContactRecord> {
  is_default: number
}

const contacts = ownList<ContactRow>('contact', { missing: '联系人不存在', full: '最多保存 200 个联系人' }, 200)

const recordOf = ({ id, name, phone, company, position, wechat, email, address, avatar, is_default }: ContactRow): ContactRecord => ({
  id,
  name,
  phone,
  company,
  position,
  wechat,
  email,
  address,
  avatar,
  is_default: !!is_default,
})

const fieldsOf = (input: Input) => ({
  name: input.text('name', '', 20) || refuse(REFUSED.badEntry, '请填写姓名'),
  phone: /^1\d{10}$/.exec(input.text('phone', ''))?.[0] ?? refuse(REFUSED.badEntry, '手机号不对，请核对一下'),
  company: input.text('company', '', 50),
  position: input.text('position', '', 30),
  wechat: input.text('wechat', '', 30),
  email: input.text('email', '', 50),
  address: input.text('address', '', 100),
  ...(input.has('avatar') && { avatar: input.picture('avatar') }),
})

const sample = (id: number, name: string, company: string, position: string, more: object = {}) => ({
  id,
  member_id: 2,
  name,
  phone: String(13900000100 + id),
  company,
  position,
  wechat: '',
  email: '',
  address: '',
  avatar: '',
  is_default: 0,
  ...more,
})

export default defineFamily({
  tables: `
    CREATE TABLE contact (
      id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, name TEXT NOT NULL, phone TEXT NOT NULL, company TEXT NOT NULL,
      position TEXT NOT NULL, wechat TEXT NOT NULL, email TEXT NOT NULL, address TEXT NOT NULL, avatar TEXT NOT NULL, is_default INTEGER NOT NULL);
    CREATE INDEX contact_member ON contact (member_id)`,
  personal: { contact: 'delete' },
  firstData: () => ({
    contact: [
      sample(1, '宋知予', '慢山咖啡', '品牌经理', { wechat: 'zhiyu-coffee', email: 'zhiyu@example.com', is_default: 1 }),
      sample(2, '方可', '一方手作', '店主', { address: '杭州市拱墅区小河路 88 号' }),
      sample(3, '许嘉', '', '摄影师'),
    ],
  }),
  routes: {
    'GET /contacts': answers<typeof contactApi.getContacts>(({ db, memberId }) => ({ list: contacts.all(db, memberId).map(recordOf) })),
    'GET /contacts/:id': answers<typeof contactApi.getContact>((call) => recordOf(contacts.ownEntry(call))),
    'POST /contacts': answers<typeof contactApi.addContact>((call) =>
      answerOnce(
        call,
        () => recordOf(contacts.add(call, { avatar: '', ...fieldsOf(call.input) }, call.input.flag('is_default'))),
        (contact) => contacts.holds(call, contact),
      ),
    ),
    'PUT /contacts/:id': answers<typeof contactApi.updateContact>((call) =>
      recordOf(contacts.change(call, fieldsOf(call.input), call.input.flag('is_default'))),
    ),
    'POST /contacts/:id/default': answers<typeof contactApi.setDefaultContact>((call) => recordOf(contacts.makeDefault(call))),
    'DELETE /contacts/:id': answers<typeof contactApi.deleteContact>((call) => recordOf(contacts.remove(call))),
  },
})
