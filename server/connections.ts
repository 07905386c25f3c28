import type { IncomingMessage, Server } from 'node:http'
import type { Socket } from 'node:net'

/** Before each piece of a body that comes in pieces stands its length, in a line of its own. */
const PIECE = /\r\n[\da-f]+(?=[\r;])/gi
/** In what is read of a connection in one go. Phones and proxies send pieces of some thousand bytes. */
const MOST_PIECES = 100

/**
 * Each piece takes as long as a small request, and ten thousand tiny ones fit into what is read in one go. So we look at it before it is
 * taken apart. A body that said how long it is has no pieces, though a file in it may look so.
 */
export function closeOnTinyPieces(server: Server): void {
  const requests = new WeakMap<Socket, IncomingMessage>()
  server.on('request', (request) => requests.set(request.socket, request))
  server.on('connection', (socket) =>
    socket.prependListener('data', (read: Buffer) => {
      const text = read.latin1Slice()
      const request = requests.get(socket)
      const isSized =
        request && !request.complete
          ? request.headers['content-length']
          : /\r\ncontent-length:/i.test(text.slice(0, Math.max(0, text.indexOf('\r\n\r\n'))))
      if (isSized) return
      PIECE.lastIndex = 0
      for (let i = 0; i < MOST_PIECES; i++) if (!PIECE.test(text)) return
      socket.destroy()
      // It would be taken apart all the same.
      read.fill(0)
    }),
  )
}
