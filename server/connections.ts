import type { IncomingMessage, Server } from 'node:http'
import type { Socket } from 'node:net'

/** How the first line of each request ends. */
const REQUEST = / [A-Z]{3,4}\/\d\.\d(?=\r\n)/g
/** Before each piece of a body that comes in pieces stands its length, in a line of its own. */
const PIECE = /\r\n[\da-f]+(?=[\r;])/gi

/** In what is read of a connection in one go. Phones and proxies wait for an answer before they ask again, and send pieces of some thousand bytes. */
const MOST_REQUESTS = 10
const MOST_PIECES = 100

function hasMore(text: string, sign: RegExp, most: number): boolean {
  sign.lastIndex = 0
  for (let i = 0; i <= most; i++) if (!sign.test(text)) return false
  return true
}

/**
 * A thousand requests, or ten thousand pieces, fit into what is read in one go, and nobody else is answered before all are taken apart. So we
 * look at it first. A body that said how long it is has no pieces, though a file in it may look so.
 */
export function refuseCrumbs(server: Server): void {
  const requests = new WeakMap<Socket, IncomingMessage>()
  server.on('request', (request) => requests.set(request.socket, request))
  server.on('connection', (socket) =>
    socket.prependListener('data', (read: Buffer) => {
      const text = read.toString('latin1')
      const request = requests.get(socket)
      const isSized =
        request && !request.complete
          ? request.headers['content-length']
          : /\r\ncontent-length:/i.test(text.slice(0, Math.max(0, text.indexOf('\r\n\r\n'))))
      if (!hasMore(text, REQUEST, MOST_REQUESTS) && (isSized || !hasMore(text, PIECE, MOST_PIECES))) return
      socket.destroy()
      // It would be taken apart all the same.
      read.fill(0)
    }),
  )
}
