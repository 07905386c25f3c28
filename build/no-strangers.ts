import type { Plugin } from 'vite'

/** No name but this one is sure to lead here: any other may be that of a foreign page, which gave it this machine's address. */
const isOwn = (host = '') => /^(?:localhost|[\d.]+|\[[\da-f:]+\])(?::\d+)?$/.test(host)

/** The development server hands out every file of the machine, and says live what is wrong in which. Foreign pages in the developer's browser get neither. */
export const noStrangers = (): Plugin => ({
  name: 'no-strangers',
  apply: 'serve',
  configureServer({ middlewares, httpServer }) {
    middlewares.use(({ headers }, response, next) => (isOwn(headers.host) ? next() : response.writeHead(403).end()))
    // Browsers let any page open a live line, and tell whose it is.
    httpServer?.prependListener('upgrade', ({ headers }, socket) => {
      if (!isOwn(headers.host) || !isOwn(headers.origin?.replace(/^https?:\/\//, '') ?? 'localhost')) socket.destroy()
    })
  },
})
