/**
 * What a server family is: the tables it keeps, the rows it starts with, the addresses it answers, and what ends there with
 * an account or a shop. Every file of a subject that exports one as its default is picked up when the server starts.
 *
 *   export default defineFamily({
 *     tables: 'CREATE TABLE note (id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, text TEXT NOT NULL)',
 *     personal: { note: 'delete' },
 *     firstData: () => ({ note: [{ id: 1, member_id: 1, text: '买咖啡' }] }),
 *     routes: {
 *       'GET /notes': answers<typeof noteApi.getNotes>(({ db, memberId, input }) =>
 *         listPage<Note>(db, 'SELECT * FROM note WHERE member_id = :memberId ORDER BY id DESC', { memberId }, input.page())),
 *       'POST /notes': answers<typeof noteApi.addNote>(({ db, memberId, input }) =>
 *         ({ id: db.insert('note', { member_id: memberId, text: input.text('text') }) })),
 *     },
 *   })
 */
import { REFUSED } from '@/api/codes'
import type { Database, Values } from './database'
import type { Input, PageWish } from './input'
import type { Topic } from './messages/assistant-topic'
import type { CardKind } from './messages/card-kind'
import type { NoticeKind, NoticeSort } from './messages/notice-kind'
import { refuse } from './refusal'
import type { PhotoPlace } from './sent-file-reader'
import type { StoredFile } from './uploads'

export { refuse }
export type { Database, RowOf, Values } from './database'
export type { Input, PageWish } from './input'

export type Mode = 'development' | 'test' | 'production'

/** One request, as a handler sees it. What the handler returns becomes `data` of the answer. */
export interface Call {
  db: Database
  /** Milliseconds. The only clock: a test may set it. */
  now: number
  /** The member of the session. Taking it from the call is what asks for a login. */
  memberId: number
  /** The same for addresses that visitors may use too: undefined without a session. */
  visitorId: number | undefined
  /** The access token as it was sent, empty without one. */
  token: string
  /** Method and path, as in "POST /order/7/pay". */
  address: string
  params: Record<string, string>
  query: Record<string, unknown>
  body: Record<string, unknown>
  /** Checked reading of path, body and query. */
  input: Input
  headers: Record<string, string | string[] | undefined>
  ip: string
  /** "http://host:port" as the caller reached us, for addresses that must be absolute. */
  origin: string
  mode: Mode
  /** Keeps the member's file of an `upload` route, sent as a form or as base64 text; the form's other fields are in `input` afterwards. */
  receiveFile: () => Promise<StoredFile>
  /** Where and when the photo in it was taken, if it tells where: nothing of it is kept. */
  readPlace: () => Promise<PhotoPlace | undefined>
  /** Where the uploads lie. */
  folder: string
}

export type Handler = (call: Call) => unknown

/** A route that must be reached in another way than by a signed JSON call. */
export interface Route {
  handle: Handler
  /** Takes a multipart form, which the app does not sign. */
  upload?: boolean
  /** Opened by an address alone, for example as a picture. */
  unsigned?: boolean
  /** Takes the way of a long walk: no other text is so long. */
  takesWay?: boolean
}

export const upload = (handle: Handler): Route => ({ handle, upload: true })
export const unsigned = (handle: Handler): Route => ({ handle, unsigned: true })
export const takesWay = (handle: Handler): Route => ({ handle, takesWay: true })

/** Asks for a login also where the answer is the same for every member. */
export const membersOnly =
  <Result,>(handle: (call: Call) => Result) =>
  (call: Call): Result =>
    call.memberId ? handle(call) : refuse(REFUSED.loginMissing, '请先登录', 401)

/** What plays somebody outside, such as a payment provider, while developing: for this machine alone. In production there is nothing at its address. */
export const devOnly =
  (handle: Handler): Handler =>
  (call) =>
    call.mode === 'production' || !call.ip.startsWith('127.') ? refuse(REFUSED.notThere, '请求的资源不存在', 404) : handle(call)

/** 'METHOD /path/:argument' */
export type Routes = Record<`${'GET' | 'POST' | 'PUT' | 'DELETE'} /${string}`, Handler | Route>

/** A live connection, as a family sees it. */
export interface Socket {
  send: (message: object) => void
  close: () => void
  onClose: (work: () => void) => void
  onMessage: (work: (message: Record<string, unknown>) => void) => void
  /** Set once somebody has logged in: before, a line may say only a few things. */
  isKnown?: boolean
}

/**
 * What becomes of a member's rows when the account closes: they are deleted, kept because others rely on them, or emptied of
 * the named fields. A function does what is less simple.
 */
export type Fate = 'delete' | 'keep' | Values | ((db: Database, memberId: number, now: number) => void)

/** Eggs that a sample member got or spent before the app began. */
export interface OpeningBooking {
  member_id: number
  amount: number
  kind: string
  title: string
  source: string
  created_at: number
  brand_id?: number
}

export interface Family {
  /** CREATE TABLE and CREATE INDEX statements. A table belongs to one family. */
  tables?: string
  /** By table, for each that names a member. Runs last, when all that was open has ended. */
  personal?: Record<string, Fate>
  /** Refuses as long as a member has something here that would be lost with the account. */
  beforeLeave?: (db: Database, memberId: number, now: number) => void
  /** Ends what is still open when an account closes, and gives others back what is theirs. */
  onLeave?: (db: Database, memberId: number, now: number) => void
  /** The same for a shop whose owner leaves for good. */
  onShopClosed?: (db: Database, brandId: number, now: number) => void
  /**
   * What comes once for a person, also for whoever closes an account and comes back: by its name, SQL for each `id` that
   * `:memberId` has had. `hadBefore` asks for it. What still waits counts where the account `:goesOn` with other logins, and ends
   * with one that closes.
   */
  once?: Record<string, string>
  /** The part of the sample world's book of eggs that comes from here. */
  openingEggs?: (now: number) => OpeningBooking[]
  /**
   * Rows by table, put in when the tables are made. When they change in the source, those that nobody has touched change
   * at the next start, so ids must not depend on chance or on the clock. What goes on from day to day is worked out from when it
   * had `begun`; then it is told as it stood at the start.
   */
  firstData?: (now: number, mode: Mode, begun: number) => Record<string, object[]>
  /**
   * What of it stays as fresh as on the first day, see `renewal`: by table, in SQL, which rows rather keep their times. Those are
   * rows in which somebody who came here has a part, and what hasn't ended `:now`.
   */
  renews?: Record<string, string>
  /** Tables to which nobody but the source ever writes: they hold what it gives now, whatever stood there. */
  catalogues?: string[]
  /** Tables whose rows each build on the one before: once a member has added to them, what the source gives no longer changes. */
  books?: string[]
  /**
   * Fields that hold words of ours under these addresses, and elsewhere what somebody wrote. They come in the member's
   * language; "covers.name" is the name of a cover, whether an answer has one or a list of them. "/" stands for all addresses.
   */
  spoken?: Record<`/${string}`, string>
  /** Told of each thing that a member has done, by its name in members/actions: what that finishes pays itself. */
  onAction?: (db: Database, memberId: number, name: string, now: number) => void
  /** What members do here, by its name and in SQL: "member_id, created_at AS at FROM signin". */
  deeds?: Record<string, string>
  /** In SQL, each `amount` of eggs that `:memberId` gave to others since `:since`: one limit a day holds for all of them. */
  gives?: string
  /** In SQL, the `eggs` that the shops of `:memberId` paid to each `member_id` since `:since`. */
  pays?: string
  /** How its news are sorted and shown, by their `bizType`. */
  notices?: Record<string, NoticeSort>
  /** The switches that it adds to those by which members choose their news. */
  noticeKinds?: NoticeKind[]
  /** What people can show each other in a conversation, by the type of the message. */
  cards?: Record<string, CardKind>
  /** What the assistant can answer. */
  topics?: Topic[]
  /** Under "/api/v1". */
  routes?: Routes
  /** Under the site root: not signed, answered without an envelope when the handler returns an `Answer`. */
  siteRoutes?: Routes
  /** Does what falls due by itself, such as ending unpaid orders. Runs before a call, some seconds after the last time. Uploads lie in `folder`. */
  passTime?: (db: Database, now: number, folder: string) => void
  /** Live connections under "/api/v1". */
  sockets?: Record<`/${string}`, (socket: Socket, context: { db: Database; now: () => number }) => void>
}

/** An operation of the app's API objects, such as `orderApi.getLogistics`. */
type Operation = (...given: never[]) => Promise<unknown>
type AnswerTo<Asked extends Operation> = Awaited<ReturnType<Asked>>

/**
 * Declares the handler by the operation that it answers: `answers<typeof orderApi.getLogistics>(({ db, input }) => …)`.
 * A field that the app reads and the handler lacks then fails the type check.
 */
export const answers = <Asked extends Operation>(handle: (call: Call) => AnswerTo<Asked> | Promise<AnswerTo<Asked>>): Handler => handle

const families: Family[] = []
/** For what asks each family for its part. */
export const allFamilies = (): readonly Family[] => families
/** Those that build on others come first: orders end while it is still known who works for the shop. */
export const familiesToEnd = (): Family[] => [...families].reverse()

export function defineFamily(family: Family): Family {
  families.push(family)
  return family
}

/** An answer that is no envelope: a picture, a page, a text. */
export class Answer {
  constructor(
    readonly type: string,
    readonly content: string | Buffer,
    readonly status = 200,
    /** Its address names all that it shows: nobody needs to ask again. */
    readonly isLasting = false,
  ) {}
}

/**
 * One page of a list with everything that the app's lists read. `sql` orders its rows and sets no limit; `counting` counts them
 * where there is a shorter way.
 */
export function listPage<Row, Item = Row>(
  db: Database,
  sql: string,
  values: Values,
  wish: PageWish,
  shape?: (row: Row) => Item,
  counting = `SELECT COUNT(*) FROM (${sql})`,
) {
  const rows = db.all<Row>(`${sql} LIMIT :listSize OFFSET :listOffset`, { ...values, listSize: wish.size, listOffset: wish.offset })
  // Most lists end on their first page: then nothing more needs to be counted.
  const isEnd = rows.length < wish.size && (rows.length > 0 || !wish.offset)
  const total = isEnd ? wish.offset + rows.length : db.value<number>(counting, values)!
  return pageOf(shape ? rows.map(shape) : (rows as unknown as Item[]), total, wish)
}

/** One page of what has already been found. */
export function pageFrom<Row, Item = Row>(found: Row[], wish: PageWish, shape?: (row: Row, index: number) => Item) {
  const rows = found.slice(wish.offset, wish.offset + wish.size)
  return pageOf(shape ? rows.map(shape) : (rows as unknown as Item[]), found.length, wish)
}

export function pageOf<Item>(list: Item[], total: number, { page, size }: PageWish) {
  const last_page = Math.max(1, Math.ceil(total / size))
  return { list, total, has_more: page < last_page, pagination: { total, current_page: page, per_page: size, last_page } }
}
