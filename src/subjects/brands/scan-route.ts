/** Where a scanned text leads inside the app. */
import { parseQuery, decoded } from '@/utils/query'

const BRAND = '/pages/venue/brand/index'
const STORE = '/pages/square/store-detail'
const HOME = '/pages/home/index'

/** A page of ours, or the short word that a mini program's own code carries. */
export function resolveAppRoute(text: string): string {
  const word = text.trim()
  if (/^\/?pages(?:-h5)?\//.test(word)) return word.startsWith('/') ? word : `/${word}`
  if (/^(?:mc|h)\d+$/i.test(word) || /^(?:b|brand)\d+$/.test(word)) return `${BRAND}?scene=${word}`
  return /^[st]\d+(?:_\w+)?$/.test(word) ? `${STORE}?scene=${word}` : ''
}

/** The brand's number is in the path; another one in the query must not take its place. */
const withoutId = (query: string) =>
  query
    .split('&')
    .filter((part) => part && !/^id(?:=|$)/i.test(part))
    .join('&')

function resolveLink(path: string, query: string): string {
  const withQuery = (route: string) => route + (query && `?${query}`)
  // The codes by which members and salespeople invite. In a browser the server leads on from them.
  const [, friend, seller] = /^\/(?:invite\/([a-z\d]+)|s\/([\da-f]{12,32}))$/i.exec(path) ?? []
  if (friend) return `${HOME}?invite_code=${friend}`
  if (seller) return `${HOME}?sales_key=${seller}`
  if (path === '/h5web/brand/invite') return withQuery('/pages/dining-referral/invite')
  const brand = /^\/h5web\/brand\/(\d+)/i.exec(path)?.[1]
  const task = /^\/square\/task\/(\d+)/.exec(path)?.[1]
  if (/^\/pages(?:-h5)?\//.test(path)) return withQuery(path)
  if (brand) return [`${BRAND}?id=${brand}`, withoutId(query)].filter(Boolean).join('&')
  if (path.startsWith('/square/store-detail')) return withQuery(STORE)
  if (task) return `/pages/task/detail?id=${task}`
  return path === '/game/detail' ? withQuery('/pages/game/detail') : ''
}

export function resolveScanRoute(scanned: string): string {
  const text = scanned.trim()
  const ownRoute = text && resolveAppRoute(text)
  if (ownRoute) return ownRoute
  // Mini programs have no URL class.
  const [isLink, path = '', query = ''] = /^[a-z][a-z\d+.-]*:\/\/[^/?#]+([^?#]*)(?:\?([^#]*))?/i.exec(text) ?? []
  if (!isLink) return ''
  const { scene = '' } = parseQuery(query)
  return (scene && resolveAppRoute(decoded(scene))) || resolveLink(path, query)
}

/** Whoever invites by a scanned code counts as if its link had opened the app. Answers whether somebody does. */
export function tellInviter(route: string): boolean {
  const query = parseQuery(route.split('?')[1] ?? '')
  const isInvited = !!(query.invite_code || query.sales_key)
  if (isInvited) uni.$emit('link:scanned', query)
  return isInvited
}
