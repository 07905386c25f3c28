import type { IncomingMessage, Server } from 'node:http'
import type { Socket } from 'node:net'
import type { Duplex } from 'node:stream'

/** How the first line of each request ends. */
const REQUEST = / [A-Z]{3,4}\/\d\.\d(?=\r\n)/g
/** Before each piece of a body that comes in pieces stands its length, in a line of its own. */
const PIECE = /\r\n[\da-f]+(?=[\r;])/gi
/** The beginning of a request that says how long its body is. */
const SIZED = /^\S+ \S+ HTTP\/1\.\d\r\n(?:.+\r\n)*?content-length:/i

/** Node holds less of a connection that it has read and not yet taken apart. */
const MOST_HELD = 262_144
/** In what is read of a connection in one go. Phones and proxies wait for an answer before they ask again, and send pieces of some thousand bytes. */
const MOST_REQUESTS = 10
const MOST_PIECES = 100
/** On a live line. A phone thanks for each piece of news with a hundred: for dozens at once, and two more each second. */
const MOST_BYTES = 4096
/** Of them, in each millisecond. */
const FORGOTTEN_BYTES = 0.25

function hasMore(text: string, sign: RegExp, most: number): boolean {
  sign.lastIndex = 0
  for (let i = 0; i <= most; i++) if (!sign.test(text)) return false
  return true
}

function isInCrumbs(read: Buffer, request?: IncomingMessage): boolean {
  const text = read.toString('latin1')
  const isInBody = !!request && !request.complete
  const hasOthers = hasMore(text, REQUEST, isInBody ? 0 : 1)
  // Behind a body that has a length, another request may follow whose body has none.
  const isSized = !hasOthers && (isInBody ? request.headers['content-length'] : SIZED.test(text))
  return (hasOthers && hasMore(text, REQUEST, MOST_REQUESTS)) || (!isSized && hasMore(text, PIECE, MOST_PIECES))
}

/** For one live line. Fragments without content never become a message: nobody else would count them. */
function talkCheck() {
  let [byteCount, countedAt] = [0, 0]
  return (read: Buffer) => {
    const now = performance.now()
    byteCount = Math.max(0, byteCount - (now - countedAt) * FORGOTTEN_BYTES) + read.length
    countedAt = now
    return byteCount > MOST_BYTES
  }
}

/**
 * A thousand requests, or ten thousand pieces, fit into what is read in one go, and nobody else is answered before all are taken apart. So we
 * look at it first. A body that said how long it is has no pieces, though a file in it may look so.
 */
export function refuseCrumbs(server: Server): void {
  const requests = new WeakMap<Socket, IncomingMessage>()
  /** So many bytes of a connection hold nothing but a body that was announced: a large file needn't be searched. */
  const bodyEnds = new WeakMap<Socket, number>()
  server.on('request', (request) => {
    const { socket, headers } = request
    requests.set(socket, request)
    // Its beginning has been read already.
    bodyEnds.set(socket, socket.bytesRead - MOST_HELD + Number(headers['content-length'] ?? 0))
  })
  const lines = new WeakMap<Duplex, ReturnType<typeof talkCheck>>()
  server.on('upgrade', (_, socket) => lines.set(socket, talkCheck()))
  server.on('connection', (socket) =>
    socket.prependListener('data', (read: Buffer) => {
      if (socket.bytesRead <= (bodyEnds.get(socket) ?? 0)) return
      const isTooMuch = lines.get(socket)?.(read) ?? isInCrumbs(read, requests.get(socket))
      if (!isTooMuch) return
      socket.destroy()
      // It would be taken apart all the same.
      read.fill(0)
    }),
  )
}
