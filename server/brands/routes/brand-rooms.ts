/** Rooms of a brand: who gathers there, and what both get when somebody brings a friend. */
import { REFUSED } from '@/api/codes'
import type { brandRoomApi } from '@/api/modules/brand-room'
import type { BrandRoom, storeQueueApi } from '@/api/modules/store-queue'
import { addressInCity, brandById, type Store } from '../brands'
import { isReturning } from '../../members/former-logins'
import { bookReward } from '../../eggs/reward-news'
import { tellBrought } from '../../messages/invite-notices'
import { memberById } from '../../members/members'
import { answers, defineFamily, listPage, refuse, type Database, type Input } from '../../family'
import { DAY, timeText } from '../../time'
import { hasBlocked } from '../../friends/blocks'

interface Room {
  id: number
  brand_id: number
  name: string
  type_text: string
  description: string
  seats: number
  owner_id: number
  closed: number
  inviter_eggs: number
  invitee_eggs: number
  members: number
  /** What it looks like inside; without it the shop's front stands there. */
  picture: string
}

const ROOMS = 'SELECT r.*, (SELECT COUNT(*) FROM room_member m WHERE m.room_id = r.id) AS members FROM room r'
const STATUS = { open: 1, full: 2, closed: 3 }
const [OWNER, GUEST] = [1, 2]

const statusOf = ({ closed, members, seats }: Room) => (closed ? STATUS.closed : members >= seats ? STATUS.full : STATUS.open)

const record = (db: Database, room: Room): Required<Omit<BrandRoom, 'coverBg'>> => ({
  id: room.id,
  name: room.name,
  type_text: room.type_text,
  description: room.description,
  status: statusOf(room),
  current_members: room.members,
  max_members: room.seats,
  owner_nickname: memberById(db, room.owner_id).nickname,
  cover_image: room.picture || brandById(db, room.brand_id).cover_image,
})

const namedRoom = (db: Database, input: Input): Room =>
  db.one<Room>(`${ROOMS} WHERE r.id = :id AND r.brand_id = :brandId`, { id: input.id('room'), brandId: input.id('brandId') }) ??
  refuse(REFUSED.notThere, '这个包间已经不在了')

const isIn = (db: Database, roomId: number, memberId: number | undefined) =>
  memberId !== undefined && db.has('SELECT 1 FROM room_member WHERE room_id = :roomId AND member_id = :memberId', { roomId, memberId })

const reward = (eggs: number) => (eggs ? { reward_type: 'points', reward_value: eggs } : undefined)

/** Once for each member and room: nobody leaves a room to be brought again, nor closes an account for it. */
function payInvite(db: Database, room: Room, memberId: number, code: string, now: number): void {
  const inviter = db.one<{ id: number }>('SELECT id FROM member WHERE invite_code = :code AND disabled_at IS NULL AND id <> :memberId', {
    code,
    memberId,
  })
  if (!inviter || isReturning(db, memberId)) return
  const row = { kind: 'invite', brandId: room.brand_id } as const
  const source = `room:${room.id}:${memberId}`
  // Of two friends, only one has brought the other.
  const back = { memberId, source: `room:${room.id}:${inviter.id}:inviter` }
  if (db.has('SELECT 1 FROM ledger WHERE member_id = :memberId AND source = :source', back)) return
  if (room.inviter_eggs) {
    bookReward(db, { ...row, memberId: inviter.id, amount: room.inviter_eggs, title: '好友进了包间', source: `${source}:inviter` }, now)
    if (!hasBlocked(db, inviter.id, memberId)) tellBrought(db, inviter.id, memberId, '进了你邀请的包间', room.inviter_eggs, now)
  }
  if (room.invitee_eggs)
    bookReward(db, { ...row, memberId, amount: room.invitee_eggs, title: '受邀进包间', source: `${source}:invitee` }, now)
}

export default defineFamily({
  spoken: { '/brand/:brandId/rooms': 'description' },
  tables: `
    CREATE TABLE room (
      id INTEGER PRIMARY KEY, brand_id INTEGER NOT NULL, name TEXT NOT NULL, type_text TEXT NOT NULL, description TEXT NOT NULL, seats INTEGER NOT NULL,
      owner_id INTEGER NOT NULL, closed INTEGER NOT NULL, inviter_eggs INTEGER NOT NULL, invitee_eggs INTEGER NOT NULL,
      picture TEXT NOT NULL DEFAULT '');
    CREATE INDEX room_brand ON room (brand_id);
    CREATE TABLE room_member (room_id INTEGER NOT NULL, member_id INTEGER NOT NULL, joined_at INTEGER NOT NULL, PRIMARY KEY (room_id, member_id));
  `,
  personal: {
    // It is the room of its guests too.
    room: 'keep',
    room_member: 'delete',
  },
  onShopClosed: (db, brandId) => void db.run('UPDATE room SET closed = 1 WHERE brand_id = :brandId', { brandId }),
  firstData: (now) => {
    const rooms: [number, string, string, string, number, number[], number, number, number, picture: string][] = [
      [7, '听雨', '包间', '周三晚上一起喝茶，带本书来也行', 6, [2, 5, 11], 0, 20, 10, 'covers/brand-yizhan'],
      [7, '望桥', '包间', '学点茶，从烧水开始', 4, [11, 3, 6, 8], 0, 0, 0, 'scenes/canal'],
      [7, '后院', '大厅', '屋顶在修，修好就开', 24, [7, 9], 1, 0, 0, 'scenes/garden'],
      [1, '烘豆房', '包间', '周六上午看烘豆，喝第一杯', 8, [3, 4, 1], 0, 20, 10, 'covers/task-coffee'],
      [13, '灶间旁', '包间', '周日下午一起搓汤圆', 8, [6], 0, 0, 10, 'covers/brand-apo'],
    ]
    return {
      room: rooms.map(
        ([brand_id, name, type_text, description, seats, [owner_id], closed, inviter_eggs, invitee_eggs, picture], index) => ({
          id: index + 1,
          brand_id,
          name,
          type_text,
          description,
          seats,
          owner_id: owner_id!,
          closed,
          inviter_eggs,
          invitee_eggs,
          picture: `/static/images/${picture}.png`,
        }),
      ),
      room_member: rooms.flatMap(([, , , , , members], index) =>
        members.map((member_id, place) => ({ room_id: index + 1, member_id, joined_at: now - (20 - place * 4 - index) * DAY })),
      ),
    }
  },
  routes: {
    'GET /brand/:brandId/rooms': answers<typeof storeQueueApi.getBrandRooms>(({ db, input }) =>
      listPage(db, `${ROOMS} WHERE r.brand_id = :brandId ORDER BY r.id`, { brandId: input.id('brandId') }, input.page(20), (room: Room) =>
        record(db, room),
      ),
    ),
    'GET /brand/:brandId/rooms/:room': answers<typeof brandRoomApi.getRoom>(({ db, input, visitorId }) => {
      const room = namedRoom(db, input)
      const members = db.all<{ id: number; nickname: string; avatar: string; joined_at: number }>(
        'SELECT m.id, m.nickname, m.avatar, r.joined_at FROM room_member r JOIN member m ON m.id = r.member_id WHERE r.room_id = :id ORDER BY r.joined_at, m.id',
        { id: room.id },
      )
      const store = db.one<Store>('SELECT * FROM store WHERE brand_id = :brand_id ORDER BY id', { brand_id: room.brand_id })
      return {
        ...record(db, room),
        store: store && { id: store.id, name: store.name, address: addressInCity(store) },
        is_member: isIn(db, room.id, visitorId),
        members: members.map(({ id, nickname, avatar, joined_at }) => ({
          user_id: id,
          nickname,
          avatar,
          joined_at: timeText(joined_at).slice(0, 10),
          role: id === room.owner_id ? OWNER : GUEST,
        })),
        // A friend who finds no place brings nothing.
        ...(statusOf(room) === STATUS.open &&
          (room.inviter_eggs || room.invitee_eggs) && {
            reward_config: { inviter_reward: reward(room.inviter_eggs), invitee_reward: reward(room.invitee_eggs) },
          }),
      }
    }),
    'POST /brand/:brandId/rooms/:room/join': answers<typeof brandRoomApi.join>(({ db, input, memberId, now }) =>
      db.transaction(() => {
        const room = namedRoom(db, input)
        // Whoever asks twice is in, and gets nothing twice.
        if (isIn(db, room.id, memberId)) return { message: '你已经在包间里了' }
        const status = statusOf(room)
        if (status === STATUS.closed) refuse(REFUSED.notNow, '包间已经关了')
        if (status === STATUS.full) refuse(REFUSED.notNow, '包间已经满了')
        db.insert('room_member', { room_id: room.id, member_id: memberId, joined_at: now })
        payInvite(db, room, memberId, input.text('invite_code', '', 40), now)
        return { message: '已经进了包间' }
      }),
    ),
    'POST /brand/:brandId/rooms/:room/invite': answers<typeof brandRoomApi.invite>(({ db, input, memberId }) => {
      namedRoom(db, input)
      return { invite_code: memberById(db, memberId).invite_code }
    }),
  },
})
