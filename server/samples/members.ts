/** The people with whom the server starts. All of them log in with the password pembrik123. */
import { DAY, HOUR } from '../time'
import type { OpeningBooking } from '../family'

/** scrypt of that password; auth.test.ts proves it. */
export const SAMPLE_PASSWORD = 'c2FtcGxlIG1lbWJlcnMuLg.UzrXkIrwv5BBLt72teicnPbmlZiV7r3W5Z9VYRRS6go'

export interface SampleMember {
  id: number
  nickname: string
  avatar: string
  gender: 0 | 1 | 2
  province: string
  city: string
  district: string
  signature: string
  birthday: string
  /** Days since they joined. */
  days: number
  growth: number
  eggs: number
}

const PROVINCES: Record<string, string> = { 上海市: '上海市', 苏州市: '江苏省', 南京市: '江苏省' }

const person = (
  id: number,
  nickname: string,
  gender: 0 | 1 | 2,
  city: string,
  district: string,
  birthday: string,
  days: number,
  growth: number,
  eggs: number,
  signature: string,
): SampleMember => ({
  id,
  nickname,
  avatar: `/static/images/avatars/avatar-${String(id).padStart(2, '0')}.png`,
  gender,
  province: PROVINCES[city] ?? '浙江省',
  city,
  district,
  birthday,
  days,
  growth,
  eggs,
  signature,
})

export const SAMPLE_MEMBERS = [
  person(1, '林小满', 2, '杭州市', '拱墅区', '1998-05-21', 426, 2360, 1286, '慢一点也很好'),
  person(2, '阿栗', 2, '杭州市', '西湖区', '1996-11-03', 402, 8420, 3420, '下班绕一小段路'),
  person(3, '老周', 1, '杭州市', '上城区', '1979-02-14', 618, 7110, 3188, '只喝手冲'),
  person(4, '木木', 2, '上海市', '徐汇区', '2001-07-30', 233, 6040, 2960, '攒金蛋换茶壶'),
  person(5, '周以安', 1, '杭州市', '滨江区', '1994-09-12', 310, 5320, 2415, '周末都在骑车'),
  person(6, '何知夏', 2, '苏州市', '姑苏区', '1999-06-06', 95, 1830, 1704, '爱看老房子'),
  person(7, '陈皮', 1, '杭州市', '拱墅区', '1990-12-01', 287, 3050, 1390, '会煮一点茶'),
  person(8, '顾南风', 1, '上海市', '静安区', '1992-03-18', 51, 640, 865, '路过很多书店'),
  person(9, '小鹿', 2, '杭州市', '余杭区', '2003-04-25', 33, 420, 512, '今天也要早睡'),
  person(10, '大橘', 0, '南京市', '秦淮区', '2000-10-10', 168, 2210, 948, '有两只猫'),
  person(11, '沈青禾', 2, '杭州市', '萧山区', '1988-08-08', 540, 13600, 4820, '把阳台种满'),
  person(12, '江一帆', 1, '宁波市', '海曙区', '1997-01-27', 4, 20, 60, ''),
]

// The same people by what they are, for tests: whoever works at one shop is a guest at the other, where `SAMPLE_STAFF` says what they may do.
/** Works nowhere, and has invited three others. */
export const PLAIN_MEMBER = 1
/** Works nowhere, and has the level for everything. */
export const CREATOR = 2
/** Sees the figures of the pottery, and belongs to a university without studying there. */
export const POTTERY_ANALYST = 3
/** Runs the pottery, brand 4. */
export const POTTERY_OWNER = 4
/** Changes all at the tea house that its owner may change at the counter. */
export const TEA_HOUSE_ADMIN = 5
/** Looks after the tea house's first store, but neither its set meals nor receipts, which the owner's eggs pay for. */
export const TEA_HOUSE_MANAGER = 6
/** Runs the tea house, brand 7. */
export const TEA_HOUSE_OWNER = 7
/** Sees the figures of the tea house, and changes nothing. */
export const TEA_HOUSE_ANALYST = 8
/** Is verified at a university, and serves guests at the tea house. */
export const STUDENT = 9
export const TEA_HOUSE_CLERK = STUDENT
/** Changes all at the pottery that its owner may change at the counter. */
export const POTTERY_ADMIN = 10
/** Looks after the pottery's workshop, and has the highest level of all. */
export const POTTERY_MANAGER = 11
/** Joined four days ago, which is too short for much; serves guests at the pottery. */
export const NEWCOMER = 12
export const POTTERY_CLERK = NEWCOMER

/** Who came through whose invitation. */
export const SAMPLE_INVITERS: Record<number, number> = { 6: 1, 8: 1, 9: 1, 12: 8 }

/** Who belongs to the creator programme already. */
export const SAMPLE_CREATORS = [2, 3, 4, 5, 10, 11]

/** Tells made-up members from later ones that happen to have the same number. */
export const sampleInviteCode = (id: number) => `EGG${String(id).padStart(3, '0')}`

export const samplePhone = (id: number) => String(13800000000 + id)

const STREETS = ['小河路 88 号 3 幢 2 单元 601 室', '文三路 200 号 12 楼', '中山中路 31 号', '复兴西路 9 弄 4 号']

export function sampleAddress(memberId: number) {
  const { nickname, province, city, district } = SAMPLE_MEMBERS[memberId - 1]!
  return { consignee: nickname, phone: samplePhone(memberId), province, city, district, detail: STREETS[(memberId - 1) % STREETS.length]! }
}

export const welcomeBookings = (now: number): OpeningBooking[] =>
  SAMPLE_MEMBERS.map(({ id, days }) => ({
    member_id: id,
    amount: 60,
    kind: 'system',
    title: '新人礼',
    source: `welcome:${id}`,
    created_at: now - (days - 1) * DAY,
  }))

/** What friends have earned for those who invited them. */
export const inviteBookings = (now: number): OpeningBooking[] =>
  [
    { friend: 6, step: 'task', amount: 200, title: '好友完成第一个任务', hours: 94 * 24 },
    { friend: 6, step: 'exchange', amount: 300, title: '好友完成第一次兑换', hours: 30 * 24 },
    { friend: 8, step: 'exchange', amount: 300, title: '好友完成第一次兑换', hours: 21 * 24 },
    { friend: 8, step: 'task', amount: 200, title: '好友完成第一个任务', hours: 18 },
  ].map(({ friend, step, amount, title, hours }) => ({
    member_id: 1,
    amount,
    kind: 'invite',
    title,
    source: `invite:${friend}:${step}`,
    created_at: now - hours * HOUR,
  }))
