/** From the routes of a family to those of the web framework: signature, session, input and envelope. */
import type { FastifyInstance, FastifyRequest } from 'fastify'
import type { Database } from './database'
import { memberOf } from './domain/sessions'
import { answerInEnglish, asksForEnglish } from './answer-language'
import { Answer, type Call, type Family, type Handler, type Mode, type Route, type Routes, type Socket } from './family'
import { Input } from './input'
import { Refusal, refuse } from './refusal'
import type { signatureCheck } from './signature'
import { storeFile, UPLOAD_LIMIT } from './uploads'

declare module 'fastify' {
  interface FastifyRequest {
    /** The JSON text as it came, which is what was signed. */
    bodyText?: string
  }
}

export interface Context {
  app: FastifyInstance
  db: Database
  clock: () => number
  mode: Mode
  files: string
}

export function addRoutes(context: Context, prefix: string, routes: Routes = {}, checkSignature?: ReturnType<typeof signatureCheck>) {
  for (const [address, entry] of Object.entries(routes) as [string, Handler | Route][]) {
    const [method, path] = address.split(' ') as [string, string]
    const route: Route = typeof entry === 'function' ? { handle: entry } : entry
    context.app.route({
      method: method as 'GET',
      url: prefix + path,
      bodyLimit: route.upload ? UPLOAD_LIMIT : undefined,
      handler: async (request, reply) => {
        if (request.isMultipart() && !route.upload) refuse(415, '不支持的内容类型', 415)
        const now = context.clock()
        if (checkSignature && !route.unsigned && !request.isMultipart()) checkSignature(signedPartsOf(request), now)
        const data = await route.handle(callOf(request, context, now))
        if (data instanceof Answer) return reply.code(data.status).type(data.type).send(data.content)
        return { code: 200, message: 'ok', data: data ?? null }
      },
    })
  }
}

const headerOf = (request: FastifyRequest, name: string) => String(request.headers[name] ?? '')

const signedPartsOf = (request: FastifyRequest) => ({
  method: request.method,
  path: request.url.split('?')[0]!,
  body: request.bodyText ?? '',
  time: headerOf(request, 'x-ts'),
  nonce: headerOf(request, 'x-nonce'),
  sign: headerOf(request, 'x-sign'),
})

function callOf(request: FastifyRequest, { db, mode, files }: Context, now: number): Call {
  const params = request.params as Record<string, string>
  const query = request.query as Record<string, unknown>
  const body =
    request.body && typeof request.body === 'object' && !Array.isArray(request.body) ? (request.body as Record<string, unknown>) : {}
  const form: Record<string, unknown> = {}
  const token = /^Bearer (.+)$/.exec(headerOf(request, 'authorization'))?.[1] ?? ''
  const origin = `${request.protocol}://${request.host}`
  const visitorId = token ? memberOf(db, token, now) : undefined
  return {
    db,
    now,
    mode,
    token,
    visitorId,
    get memberId() {
      return visitorId ?? refuse(401, token ? '登录已过期，请重新登录' : '请先登录', 401)
    },
    params,
    query,
    body,
    input: new Input([params, body, form, query]),
    headers: request.headers,
    ip: request.ip,
    origin,
    async receiveFile() {
      if (typeof body.file === 'string') return storeFile(files, origin, '', Buffer.from(body.file.replace(/^data:[^,]*,/, ''), 'base64'))
      const part = request.isMultipart() ? await request.file() : undefined
      if (!part) return refuse(73001, '没有收到文件')
      // Reading the whole file also refuses one over the limit, which a stream would cut off silently.
      const content = await part.toBuffer()
      for (const [name, field] of Object.entries(part.fields)) {
        if (field && !Array.isArray(field) && field.type === 'field') form[name] = field.value
      }
      return storeFile(files, origin, part.filename, content)
    },
  }
}

/** Live connections; their first message says who connects. */
export function addSockets({ app, db, clock }: Context, family: Family, prefix: string) {
  for (const [path, accept] of Object.entries(family.sockets ?? {})) {
    app.get(prefix + path, { websocket: true }, (connection) => {
      // No header of the app's own comes with a live connection: each message from there names the language.
      let isEnglish = false
      const socket: Socket = {
        send: (message) => connection.send(JSON.stringify(isEnglish ? answerInEnglish(message) : message)),
        close: () => connection.close(),
        onClose: (work) => void connection.on('close', work),
        onMessage: (work) =>
          void connection.on('message', (frame) => {
            try {
              const message = JSON.parse(String(frame)) as Record<string, unknown>
              isEnglish = asksForEnglish(message.language)
              work(message)
            } catch (error) {
              socket.send({ type: 'error', message: error instanceof Refusal ? error.message : '消息无效' })
            }
          }),
      }
      accept(socket, { db, now: clock })
    })
  }
}
