/** The looks that members save for their duck, and those they hand in to have a picture made of. */
import { REFUSED } from '@/api/codes'
import type { userApi } from '@/api/modules/user'
import { LOOK_REFUSED, LOOK_STATUS } from '@/api/codes/looks'
import { wornPieces } from '@/game-kit/wardrobe'
import { drawOutfit, LIBRARY, outfitOf, pictureOf, readOutfit, type Outfit } from '../looks'
import { notify } from '../../messages/notifications'
import { answers, Answer, defineFamily, refuse, type Call, type Database, type RowOf } from '../../family'
import { DAY, HOUR, timeText } from '../../time'

/** Nobody sits at the desk here, so each step takes a short while. */
const STEP_TIME = 60_000

type Look = RowOf<typeof TABLES, 'look'>
type Request = RowOf<typeof TABLES, 'look_request'>

const lookRecord = ({ id, slots, theme, score, stars, created_at }: Look) => ({
  id,
  slots: JSON.parse(slots) as Outfit,
  theme,
  // A ready look was never judged.
  ...(stars && { score, stars }),
  // The profile promises it for each look, and makes it the member's avatar.
  render_image: pictureOf(JSON.parse(slots) as Outfit),
  render_status: LOOK_STATUS.live,
  created_at: timeText(created_at),
})

const WORDS = ['审核中', '生成中', '已上线', '未通过']
const requestRecord = ({ id, slots, status, note, render_image, is_read, created_at }: Request) => ({
  id,
  slots: JSON.parse(slots) as Outfit,
  status,
  status_text: WORDS[status],
  review_note: note,
  render_image,
  is_read,
  created_at: timeText(created_at),
})

const ownRequest = ({ db, memberId, input }: Call) =>
  db.one<Request>('SELECT * FROM look_request WHERE id = :id AND member_id = :memberId', { id: input.id(), memberId }) ??
  refuse(REFUSED.notThere, '没有找到这套造型')
const namesIn = ({ input }: Call) =>
  input
    .list<unknown>('item_names', [])
    .filter((name) => typeof name === 'string')
    .slice(0, 8)
    .map((name) => name.slice(0, 40))

function advance(db: Database, now: number): void {
  const due = (status: number) =>
    db.all<Request>('SELECT * FROM look_request WHERE status = :status AND changed_at <= :before', { status, before: now - STEP_TIME })
  for (const { id, member_id, slots } of due(LOOK_STATUS.drawing)) {
    db.update('look_request', id, {
      status: LOOK_STATUS.live,
      render_image: pictureOf(JSON.parse(slots) as Outfit),
      is_read: false,
      changed_at: now,
    })
    notify(
      db,
      member_id,
      { category: 'system', title: '造型已上线', content: '你提交的造型画好了，去看看吧。', route: '/pages/user/profile' },
      now,
    )
  }
  for (const { id } of due(LOOK_STATUS.waiting))
    db.update('look_request', id, { status: LOOK_STATUS.drawing, is_read: false, changed_at: now })
}

const TABLES = `
  CREATE TABLE look (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, slots TEXT NOT NULL, theme TEXT NOT NULL DEFAULT '', score INTEGER NOT NULL DEFAULT 0, stars INTEGER NOT NULL DEFAULT 0,
    item_names TEXT NOT NULL DEFAULT '[]', created_at INTEGER NOT NULL, worn_at INTEGER NOT NULL);
  CREATE INDEX look_member ON look (member_id, worn_at);
  CREATE TABLE look_request (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, slots TEXT NOT NULL, item_names TEXT NOT NULL DEFAULT '[]', status INTEGER NOT NULL DEFAULT 0,
    note TEXT NOT NULL DEFAULT '', render_image TEXT NOT NULL DEFAULT '', is_read INTEGER NOT NULL DEFAULT 0, created_at INTEGER NOT NULL, changed_at INTEGER NOT NULL);
  CREATE INDEX look_request_member ON look_request (member_id, id);
`

export default defineFamily({
  tables: TABLES,
  personal: {
    look: 'delete',
    look_request: 'delete',
  },
  firstData: (now) => {
    const walk = outfitOf(['top', 'bottom', 'hat', 'bag', 'shoes'])
    const winter = outfitOf(['top_02', 'bottom', 'scarf', 'glasses'])
    return {
      look: [
        {
          id: 1,
          member_id: 1,
          slots: walk,
          theme: 'commute',
          score: 720,
          stars: 2,
          item_names: ['冰丝凉感短袖T恤', '轻快休闲下装', '鸭舌棒球帽', '通勤斜挎包', '轻弹厚底球鞋'],
          created_at: now - 3 * DAY,
          worn_at: now - 3 * DAY,
        },
      ],
      look_request: [
        {
          id: 1,
          member_id: 1,
          slots: outfitOf(['top_03', 'bottom_02', 'accessory']),
          status: LOOK_STATUS.refused,
          note: '上装和下装颜色太近，换一件再试试',
          is_read: true,
          created_at: now - 6 * DAY,
          changed_at: now - 6 * DAY + HOUR,
        },
        {
          id: 2,
          member_id: 1,
          slots: winter,
          item_names: ['轻快休闲下装', '羊毛针织围巾', '金丝细框眼镜'],
          status: LOOK_STATUS.live,
          render_image: pictureOf(winter),
          is_read: false,
          created_at: now - DAY,
          changed_at: now - DAY + HOUR,
        },
      ],
    }
  },
  passTime: advance,
  spoken: { '/user/style/requests': 'review_note' },
  routes: {
    'GET /style/looks/library': answers<typeof userApi.getStyleLookLibrary>(() => ({ list: LIBRARY })),
    'GET /user/style/looks/current': answers<typeof userApi.getCurrentStyleLook>(({ db, memberId }) => {
      const look = db.one<Look>('SELECT * FROM look WHERE member_id = :memberId ORDER BY worn_at DESC, id DESC LIMIT 1', { memberId })
      return { look: look ? lookRecord(look) : null }
    }),
    /** What is saved is also worn. A look of the library is saved with its picture. */
    'POST /user/style/looks': answers<typeof userApi.saveStyleLook>((call) => {
      const { db, memberId, input, now } = call
      const code = input.text('library_code', '', 40)
      const ready = code ? (LIBRARY.find((look) => look.code === code) ?? refuse(REFUSED.notThere, '没有找到这套造型')) : undefined
      const id = db.insert('look', {
        member_id: memberId,
        slots: ready?.slots ?? readOutfit(input),
        theme: ready?.theme ?? input.text('theme', '', 20),
        score: input.integer('score', 0, 0, 1200),
        stars: input.integer('stars', 0, 0, 3),
        item_names: namesIn(call),
        created_at: now,
        worn_at: now,
      })
      return lookRecord(db.one<Look>('SELECT * FROM look WHERE id = :id', { id })!)
    }),
    'POST /user/style/looks/:id/current': answers<typeof userApi.setCurrentStyleLook>(({ db, memberId, input, now }) => {
      const look =
        db.one<Look>('SELECT * FROM look WHERE id = :id AND member_id = :memberId', { id: input.id(), memberId }) ??
        refuse(REFUSED.notThere, '没有找到这套造型')
      db.update('look', look.id, { worn_at: now })
    }),

    'GET /user/style/requests': answers<typeof userApi.getStyleRequests>(({ db, memberId }) => {
      const rows = db.all<Request>('SELECT * FROM look_request WHERE member_id = :memberId ORDER BY id DESC LIMIT 50', { memberId })
      return {
        list: rows.map(requestRecord),
        unread: rows.filter(({ is_read, status }) => !is_read && status !== LOOK_STATUS.waiting).length,
      }
    }),
    'POST /user/style/requests': answers<typeof userApi.createStyleRequest>((call) => {
      const { db, memberId, input, now } = call
      const slots = readOutfit(input)
      if (!slots.top || !slots.bottom || wornPieces(slots).length < 3) refuse(LOOK_REFUSED, '至少选择上装、下装和另外一件')
      const ready = LIBRARY.find(({ image_url }) => image_url === pictureOf(slots))
      if (ready) return { status: LOOK_STATUS.inLibrary, library_code: ready.code, image_url: ready.image_url }
      if (db.has('SELECT 1 FROM look_request WHERE member_id = :memberId AND status < 2 AND slots = :slots', { memberId, slots }))
        refuse(LOOK_REFUSED, '这套造型已经提交，正在处理')
      const id = db.insert('look_request', { member_id: memberId, slots, item_names: namesIn(call), created_at: now, changed_at: now })
      return { id, status: LOOK_STATUS.waiting }
    }),
    'POST /user/style/requests/:id/read': answers<typeof userApi.readStyleRequest>((call) => {
      call.db.update('look_request', ownRequest(call).id, { is_read: true })
    }),
    'POST /user/style/requests/:id/use': answers<typeof userApi.useStyleRequest>((call) => {
      const { db, memberId, now } = call
      const { slots, item_names, status } = ownRequest(call)
      if (status !== LOOK_STATUS.live) refuse(REFUSED.applicationState, '当前造型还不能使用')
      const id = db.insert('look', { member_id: memberId, slots, item_names, created_at: now, worn_at: now })
      return { id }
    }),
  },
  siteRoutes: {
    'GET /looks/:file': async ({ params, ip }) => {
      const [, name] = /^([a-z0-9_-]+)\.png$/.exec(params.file ?? '') ?? []
      const picture = name && (await drawOutfit(name, ip))
      return picture ? new Answer('image/png', picture, 200, true) : refuse(REFUSED.notThere, '请求的资源不存在', 404)
    },
  },
})
