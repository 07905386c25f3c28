/** Who the members are. */
import { randomInt } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import {
  sampleInviteCode,
  samplePhone,
  SAMPLE_CREATORS,
  SAMPLE_INVITERS,
  SAMPLE_MEMBERS,
  SAMPLE_PASSWORD,
  welcomeBookings,
} from '../samples/members'
import { DAY } from '../time'
import { wasHere } from './former-logins'

export interface Member extends RowOf<typeof TABLES, 'member'> {
  /** 0 no, 1 being checked, 2 yes. */
  verified: number
  /** Above 0 while the membership that was bought lasts, see eggs/routes/vip. */
  vip_level: number
}

export const memberById = (db: Database, id: number): Member =>
  db.one<Member>('SELECT * FROM member WHERE id = :id', { id }) ?? refuse(REFUSED.memberMissing, '用户不存在')

export type LoginName = 'phone' | 'email' | 'wechat_id' | 'apple_id'
/** An address is the same one in capitals. */
export const memberBy = (db: Database, name: LoginName, value: string) =>
  db.one<Member>(`SELECT * FROM member WHERE ${name} = :value ${name === 'email' ? 'COLLATE NOCASE' : ''}`, { value })

/** With an i for every l, since they look alike. */
const RESERVED = /pembrik|官方|客服|管理[员員]|系[统統]通知|已[注註][销銷]用[户戶]|officiai|customerservice|ciosedaccount/
/** Cyrillic, Greek, small capital and Cherokee letters and a coin's sign, and the plain letters that they look like. */
const ALIKE = ['авеікморстуѕαβεικμορτυıᴘᴇᴍʙʀɪᴋɩꮲꭼꮇᏼꮢꮶ€', 'abeikmopctysabeikmoptuipembrikipembrke'] as const
/** White letters in black circles and squares, and those that make flags: each alphabet begins with its A. */
const FRAMED = [0x1f150, 0x1f170, 0x1f1e6]
const withoutFrame = (sign: string) => {
  const code = sign.codePointAt(0)!
  const start = FRAMED.find((first) => code >= first && code < first + 26)
  return start ? String.fromCodePoint(97 + code - start) : sign
}
/** Whether a name would pass for the app itself, also with accents, with blanks and signs between its letters, or in letters that look alike. */
export const isReserved = (nickname: string): boolean =>
  // These signs stand between letters, or for an i.
  (/[|!¡｜！]/.test(nickname) && isReserved(nickname.replace(/[|!¡｜！]/g, 'i'))) ||
  RESERVED.test(
    nickname
      .normalize('NFKD')
      .toLowerCase()
      .replace(/[^a-z\d\p{Script=Han}]/gu, (letter) => ALIKE[1][ALIKE[0].indexOf(letter)] ?? withoutFrame(letter))
      .replace(/[^\p{L}\p{N}]|\p{Default_Ignorable_Code_Point}/gu, '')
      .replace(/[l1]/g, 'i')
      .replace(/0/g, 'o'),
  )

/** Without letters and digits that look alike. */
const CODE_LETTERS = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789'
const newCode = () => Array.from({ length: 6 }, () => CODE_LETTERS[randomInt(CODE_LETTERS.length)]).join('')

export function addMember(
  db: Database,
  login: Partial<Record<LoginName, string>>,
  { nickname: wantedName = '', inviteCode = '', isEnglish = false },
  now: number,
): Member {
  const nickname = isReserved(wantedName) ? '' : wantedName
  return db.transaction(() => {
    let invite_code = newCode()
    while (db.has('SELECT 1 FROM member WHERE invite_code = :invite_code', { invite_code })) invite_code = newCode()
    const inviter = wasHere(db, login)
      ? undefined
      : db.one<{ id: number }>('SELECT id FROM member WHERE invite_code = :inviteCode AND disabled_at IS NULL', { inviteCode })
    const id = db.insert('member', { ...login, nickname, invite_code, invited_by: inviter?.id, created_at: now })
    if (!nickname) db.update('member', id, { nickname: (isEnglish ? 'Duck ' : '鸭友') + String(id).padStart(4, '0') })
    return memberById(db, id)
  })
}

/** How others see a member. */
export const cardOf = ({ id, nickname, avatar }: Pick<Member, 'id' | 'nickname' | 'avatar'>) => ({ id, user_id: id, nickname, avatar })

/** Made-up members, whose passwords everybody knows: in production nobody is logged in as one of them, whatever the data holds. */
export const isMadeUp = ({ id, invite_code }: Pick<Member, 'id' | 'invite_code'>) => invite_code === sampleInviteCode(id)

/** The ledger and the orders keep their rows; nothing in them says who the member was. */
const forget = (db: Database, memberId: number, now: number) =>
  db.update('member', memberId, {
    phone: null,
    password: null,
    wechat_id: null,
    apple_id: null,
    email: null,
    nickname: '已注销用户',
    avatar: '',
    signature: '',
    gender: 0,
    birthday: '',
    province: '',
    city: '',
    area: '',
    verified: 0,
    disabled_at: now,
  })

const TABLES = `
  CREATE TABLE member (
    id INTEGER PRIMARY KEY AUTOINCREMENT, phone TEXT UNIQUE, password TEXT, wechat_id TEXT UNIQUE, apple_id TEXT UNIQUE,
    nickname TEXT NOT NULL, avatar TEXT NOT NULL DEFAULT '', gender INTEGER NOT NULL DEFAULT 0, birthday TEXT NOT NULL DEFAULT '',
    province TEXT NOT NULL DEFAULT '', city TEXT NOT NULL DEFAULT '', area TEXT NOT NULL DEFAULT '', signature TEXT NOT NULL DEFAULT '', email TEXT UNIQUE,
    growth INTEGER NOT NULL DEFAULT 0, exp INTEGER NOT NULL DEFAULT 0, verified INTEGER NOT NULL DEFAULT 0,
    vip_level INTEGER NOT NULL DEFAULT 0, vip_ends_at INTEGER NOT NULL DEFAULT 0,
    invite_code TEXT NOT NULL UNIQUE, invited_by INTEGER, created_at INTEGER NOT NULL, disabled_at INTEGER);
  CREATE INDEX member_birthday ON member (SUBSTR(birthday, 5)) WHERE birthday <> '';
  CREATE INDEX member_email ON member (email COLLATE NOCASE) WHERE email IS NOT NULL;
  CREATE INDEX member_vip ON member (vip_ends_at) WHERE vip_level > 0;
  CREATE INDEX member_exp ON member (exp) WHERE disabled_at IS NULL;
  CREATE INDEX member_gone ON member (id) WHERE disabled_at IS NOT NULL;
  CREATE INDEX member_invited ON member (id, invited_by) WHERE invited_by IS NOT NULL;
  CREATE INDEX member_inviter ON member (invited_by) WHERE invited_by IS NOT NULL;
`

export default defineFamily({
  noticeKinds: [{ category: 'system', type: 'account', name: '认证、会员和申请', note: '审核结果和开通提醒', place: 10, push: 'system' }],
  tables: TABLES,
  personal: { member: forget },
  openingEggs: welcomeBookings,
  firstData: (now, mode) => ({
    member: SAMPLE_MEMBERS.map(({ id, nickname, avatar, gender, birthday, signature, province, city, district, days, growth }) => ({
      id,
      nickname,
      avatar,
      gender,
      birthday,
      signature,
      city,
      phone: samplePhone(id),
      password: mode === 'production' ? null : SAMPLE_PASSWORD,
      province,
      area: district,
      growth,
      exp: growth,
      // Nobody becomes a creator without having shown who they are.
      verified: SAMPLE_CREATORS.includes(id) ? 2 : 0,
      invite_code: sampleInviteCode(id),
      invited_by: SAMPLE_INVITERS[id],
      created_at: now - (days - 1) * DAY,
    })),
  }),
})
