/** Which addresses may be called: encrypted ones, and plain ones on this very machine. */

export const isLocalHttp = (url: string) => /^http:\/\/(?:localhost|127\.0\.0\.1|\[::1\])(?::\d+)?(?:\/|$)/i.test(url)

export const isSafeAddress = (url: string) => /^https:\/\//i.test(url) || isLocalHttp(url)

/** Queries may hold codes and tokens: no log or report shows them. */
export const withoutQuery = (url: string) => url.split(/[?#]/)[0]!
