/** From the routes of a family to those of the web framework: signature, session, input and envelope. */
import { randomBytes } from 'node:crypto'
import { createWriteStream } from 'node:fs'
import { writeFile } from 'node:fs/promises'
import { finished } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { setImmediate as nextRound, setTimeout as wait } from 'node:timers/promises'
import type { FastifyError, FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { REFUSED } from '@/api/codes'
import { UPLOAD_REFUSED } from '@/api/codes/upload'
import type { Database } from './database'
import { takeRewardNews } from './eggs/reward-news'
import { noteVisit } from './members/sample-members'
import { memberOf } from './members/sessions'
import { expectUpload, isUploadOf, lightenUpload } from './members/uploads'
import { answerInEnglish, asksForEnglish } from './answer-language'
import { Answer, type Call, type Family, type Handler, type Mode, type Route, type Routes, type Socket } from './family'
import { Input } from './input'
import { Refusal, refuse } from './refusal'
import { looksSigned, type signatureCheck } from './signature'
import { MINUTE } from './time'
import { networkOf } from './shared/network'
import { waitingLine } from './shared/waiting-line'
import { BODY_LIMIT, isFileText, openUpload, piecesOf, storeFile, TEXT_UPLOAD_LIMIT, UPLOAD_LIMIT, WAY_LIMIT } from './uploads'

export interface Context {
  app: FastifyInstance
  db: Database
  clock: () => number
  mode: Mode
  files: string
  /** Does what has fallen due, if nobody has asked for it just now. */
  letTimePass: () => void
}

export function addRoutes(context: Context, prefix: string, routes: Routes = {}, checkSignature?: ReturnType<typeof signatureCheck>) {
  for (const [address, entry] of Object.entries(routes) as [string, Handler | Route][]) {
    const [method, path] = address.split(' ') as [string, string]
    const route: Route = typeof entry === 'function' ? { handle: entry } : entry
    context.app.route({
      method: method as 'GET',
      url: prefix + path,
      bodyLimit: route.upload ? TEXT_UPLOAD_LIMIT : route.takesWay ? WAY_LIMIT : undefined,
      onRequest: route.upload
        ? (request, reply) => knowSender(request, reply, context)
        : route.takesWay
          ? async (request) => void senderOf(request, context)
          : undefined,
      handler: async (request, reply) => {
        if (request.isMultipart() && !route.upload) refuse(REFUSED.wrongType, '不支持的内容类型', 415)
        const now = context.clock()
        const sender = String(memberOf(context.db, tokenOf(request), now) ?? networkOf(request))
        await turnToAsk(sender, letOthersIn)
        const sent = Buffer.isBuffer(request.body) ? request.body : Buffer.alloc(0)
        if (sent.length > LONG_TEXT) await turnToRead(sender, pause)
        const split = route.upload ? splitFile(sent) : ([sent.toString()] as const)
        if (checkSignature && !route.unsigned && !request.isMultipart()) checkSignature(signedPartsOf(request, sent), now)
        const call = callOf(request, context, now, recordIn(split, originOf(request)))
        const data = await route.handle(call)
        if (data instanceof Answer) {
          if (data.isLasting) reply.header('cache-control', 'public, max-age=604800')
          return reply.code(data.status).type(data.type).send(data.content)
        }
        // Whoever sends a form reads only where the file is now.
        const listener = checkSignature && !request.isMultipart() ? call.visitorId : undefined
        const rewards = listener ? takeRewardNews(context.db, listener, now) : []
        return { code: 200, message: 'ok', data: data ?? null, ...(rewards.length && { rewards }) }
      },
    })
  }
}

/** Of hundreds of calls that come at once, one is answered after the other. Those who ask take turns. */
const turnToAsk = waitingLine(1, Infinity)
/** The thread lets in one new connection in each round: others would wait outside. */
async function letOthersIn(): Promise<void> {
  for (let i = 0; i < 10; i++) await nextRound()
}

/** Reading more takes a moment. */
const LONG_TEXT = 4096
/** In milliseconds: an answer takes several rounds of the thread. */
const PAUSE = 20
async function pause(): Promise<void> {
  // Until the text before was read, or its time would count as a pause.
  await nextRound()
  await wait(PAUSE)
}
/** Long texts that come at once are read one after the other, and others get their answers in between. Whoever sends many holds up no other's. */
const turnToRead = waitingLine(1, 50)

const headerOf = (request: FastifyRequest, name: string) => String(request.headers[name] ?? '')

/** No site has a longer address, and no code on a poster would hold it. */
const LONGEST_ORIGIN = 270
function originOf({ protocol, host }: FastifyRequest): string {
  const origin = `${protocol}://${host}`
  return origin.length > LONGEST_ORIGIN ? refuse(REFUSED.badRequest, '请求无效', 400) : origin
}
const tokenOf = (request: FastifyRequest) => /^Bearer (.+)$/.exec(headerOf(request, 'authorization'))?.[1] ?? ''

const sizeOf = (request: FastifyRequest) => Number(request.headers['content-length'] ?? UPLOAD_LIMIT)

const refuseStranger = (token: string): never => refuse(REFUSED.loginMissing, token ? '登录已过期，请重新登录' : '请先登录', 401)
/** Asked before anything long is read. */
const senderOf = (request: FastifyRequest, { db, clock }: Context) =>
  memberOf(db, tokenOf(request), clock()) ?? refuseStranger(tokenOf(request))

/** Uploads are large: what a stranger sends, or nobody signed, is refused before it is read. */
async function knowSender(request: FastifyRequest, reply: FastifyReply, context: Context) {
  const isForm = headerOf(request, 'content-type').startsWith('multipart/form-data')
  // Else the rest of what is refused would still come.
  reply.header('connection', 'close')
  const memberId = senderOf(request, context)
  if (!isForm && !looksSigned(headerOf(request, 'x-sign'))) refuse(REFUSED.notAllowed, '请求签名无效', 403)
  expectUpload(context.db, memberId, sizeOf(request), context.clock())
  reply.removeHeader('connection')
  await waitForOwnUploads(memberId, reply)
}

/** Of one member at once. What waits isn't read yet. */
const MOST_UPLOADS = 2
const uploads = new Map<number, { count: number; waiting: (() => void)[] }>()
/** Each member has a line of their own: an upload that never ends holds up nobody else. */
async function waitForOwnUploads(memberId: number, { raw }: FastifyReply) {
  const ownUploads = uploads.get(memberId) ?? { count: 0, waiting: [] }
  uploads.set(memberId, ownUploads)
  // Some hang up while they wait.
  const isOver = new Promise((resolve) => finished(raw, resolve))
  if (ownUploads.count < MOST_UPLOADS) ownUploads.count++
  else await new Promise<void>((begin) => ownUploads.waiting.push(begin))
  void isOver.then(() => {
    const next = ownUploads.waiting.shift()
    if (next) next()
    else if (!--ownUploads.count) uploads.delete(memberId)
  })
}

/** Stands for the file in a text while the rest of it is read. Nobody can guess it. */
const HELD = randomBytes(16).toString('hex')

/**
 * The text that was sent, and the file that it held. Only a file may be long, since millions of small things take seconds to read: behind a
 * quotation mark that ends something, a thousand letters and figures in a row can't follow.
 */
function splitFile(sent: Buffer): [text: string, file?: Buffer] {
  if (sent.length <= BODY_LIMIT) return [sent.toString()]
  const start = /"(?:data:[\w/+.-]*;base64,)?(?=[\w+/=]{1000})/.exec(sent.toString('latin1', 0, BODY_LIMIT))
  const from = start ? start.index + start[0].length : 0
  const end = start ? sent.indexOf('"', from) : 0
  if (sent.length - (end - from) > BODY_LIMIT) refuse(REFUSED.tooLarge, '文件过大', 413)
  return [sent.toString('utf8', 0, from) + HELD + sent.toString('utf8', end), sent.subarray(from, end)]
}

/** What was sent, read so that handlers can rely on it. */
function recordIn([text, file]: readonly [text: string, file?: Buffer], origin: string): Record<string, unknown> {
  const ownUploads = `${origin}/uploads/`
  function readText(value: string): string | Buffer {
    if (file && value.endsWith(HELD)) return file
    // The database ends a text at its first NUL: what is kept would not be what was checked. Half a sign fits in no address.
    const text = value.replace(/\0|\p{Surrogate}/gu, '')
    // Our own files are kept without our address, which may be another one tomorrow.
    return text.startsWith(ownUploads) ? text.slice(origin.length) : text
  }
  /** JSON.parse would call us for each value too, but takes ten times as long. */
  function read(value: unknown): unknown {
    if (typeof value === 'string') return readText(value)
    if (Array.isArray(value)) for (let index = 0; index < value.length; index++) value[index] = read(value[index])
    else if (value && typeof value === 'object') {
      const record = value as Record<string, unknown>
      for (const name of Object.keys(record)) {
        // A record that only poses as a text would break whoever reads it as one.
        if (name === 'toString' || name === 'valueOf') delete record[name]
        else record[name] = read(record[name])
      }
    }
    return value
  }
  try {
    const value = read(JSON.parse(text || '{}'))
    return value && typeof value === 'object' && !Array.isArray(value) ? (value as Record<string, unknown>) : {}
  } catch {
    return refuse(REFUSED.badRequest, '请求内容不是有效的 JSON', 400)
  }
}

const signedPartsOf = (request: FastifyRequest, body: Buffer) => ({
  method: request.method,
  path: request.url.split('?')[0]!,
  body,
  time: headerOf(request, 'x-ts'),
  nonce: headerOf(request, 'x-nonce'),
  sign: headerOf(request, 'x-sign'),
})

/** What calls itself a form and is none, or ends too early. */
const noForm = (error: FastifyError): never => {
  // A full disk is nobody's fault.
  if (error.statusCode || 'syscall' in error) throw error
  return refuse(UPLOAD_REFUSED.missing, '没有收到文件')
}

/** A form has fewer parts. Its parser would go through thousands of tiny ones in one go, also of those that it refuses. */
const MOST_PARTS = 30
function emptyOtherParts({ raw }: FastifyRequest): void {
  const name = /boundary="?([^"\\;\s]+)/i.exec(raw.headers['content-type']!)?.[1]
  // Of several names the parser could take another one.
  raw.headers['content-type'] = `multipart/form-data; boundary="${name}"`
  const mark = `\r\n--${name}`
  let partCount = 0
  raw.on('data', (piece: Buffer) => {
    let at = piece.indexOf(mark)
    while (at >= 0 && ++partCount < MOST_PARTS) at = piece.indexOf(mark, at + 1)
    if (partCount >= MOST_PARTS) piece.fill(0, Math.max(0, at))
  })
}

function callOf(request: FastifyRequest, { db, mode, files }: Context, now: number, body: Record<string, unknown>): Call {
  const params = request.params as Record<string, string>
  const query = request.query as Record<string, unknown>
  const form: Record<string, unknown> = {}
  const token = tokenOf(request)
  const origin = originOf(request)
  const visitorId = token ? memberOf(db, token, now) : undefined
  if (visitorId) noteVisit(db, visitorId, now)
  const member = () => visitorId ?? refuseStranger(token)
  /** Puts the file that comes at `path`, and tells its name. */
  const takeFile = async (path: string) => {
    const asText = body.file ?? body.image_base64
    if (isFileText(asText)) {
      await writeFile(path, piecesOf(asText), 'base64')
      return ''
    }
    if (!request.isMultipart()) return refuse(UPLOAD_REFUSED.missing, '没有收到文件')
    emptyOtherParts(request)
    try {
      const part = await request.file().catch(noForm)
      if (!part) return refuse(UPLOAD_REFUSED.missing, '没有收到文件')
      await pipeline(part.file, createWriteStream(path)).catch(noForm)
      if (part.file.truncated) refuse(REFUSED.tooLarge, '文件过大', 413)
      for (const [name, field] of Object.entries(part.fields)) {
        if (field && !Array.isArray(field) && field.type === 'field') form[name] = field.value
      }
      return part.filename
    } finally {
      // Whatever else comes would still be looked through: millions of tiny parts take half a minute.
      request.raw.unpipe().resume()
    }
  }
  const sendingOf = (memberId: number) => ({
    folder: files,
    memberId,
    takeFile,
    // Others wait for their turn meanwhile: it counts like the largest, so that nobody goes on with it all day.
    onLost: () => expectUpload(db, memberId, UPLOAD_LIMIT, now),
  })
  return {
    db,
    now,
    mode,
    token,
    visitorId,
    get memberId() {
      return member()
    },
    address: `${request.method} ${request.url.split('?')[0]}`,
    params,
    query,
    body,
    input: new Input([params, body, form, query], (path) => isUploadOf(db, visitorId, path)),
    headers: request.headers,
    ip: networkOf(request),
    origin,
    folder: files,
    async readPlace() {
      const memberId = member()
      const place = await openUpload(sendingOf(memberId), 'place', (found) => found)
      lightenUpload(db, memberId, sizeOf(request))
      return place
    },
    async receiveFile() {
      const memberId = member()
      const noteOwner = (path: string) => {
        const scene = String(form.scene ?? body.scene ?? '').slice(0, 40)
        db.insert('upload', { member_id: memberId, path, scene, sent_at: now })
      }
      return storeFile(sendingOf(memberId), origin, noteOwner)
    },
  }
}

/** In a minute. The app says something every half minute, and for each piece of news that it got; before the login only who it is. */
const MOST_MESSAGES = { member: 120, stranger: 5 }

/** Live connections; their first message says who connects. */
export function addSockets({ app, db, clock, letTimePass }: Context, family: Family, prefix: string) {
  for (const [path, accept] of Object.entries(family.sockets ?? {})) {
    app.get(prefix + path, { websocket: true }, (connection) => {
      // No header of the app's own comes with a live connection: each message from there names the language.
      let isEnglish = false
      let [minute, messageCount] = [0, 0]
      const isTalkative = () => {
        const thisMinute = Math.floor(clock() / MINUTE)
        messageCount = thisMinute === minute ? messageCount + 1 : 1
        minute = thisMinute
        const isTooMuch = messageCount > MOST_MESSAGES[socket.isKnown ? 'member' : 'stranger']
        if (isTooMuch) connection.terminate()
        return isTooMuch
      }
      const socket: Socket = {
        send: (message) => connection.send(JSON.stringify(isEnglish ? answerInEnglish(message) : message)),
        close: () => connection.close(),
        onClose: (work) => void connection.on('close', work),
        onMessage: (work) =>
          void connection.on('message', (frame) => {
            // What came along with the last words of a line that was closed.
            if (connection.readyState !== connection.OPEN || isTalkative()) return
            // A page on which somebody waits for an answer calls nobody: its live line alone says that they are there.
            letTimePass()
            try {
              const message = JSON.parse(String(frame)) as Record<string, unknown>
              isEnglish = asksForEnglish(message.language)
              work(message)
            } catch (error) {
              socket.send({ type: 'error', message: error instanceof Refusal ? error.message : '消息无效' })
            }
          }),
      }
      // Empty knocks, which the connection answers by itself, take their time too.
      connection.on('ping', isTalkative).on('pong', isTalkative)
      accept(socket, { db, now: clock })
    })
  }
}
