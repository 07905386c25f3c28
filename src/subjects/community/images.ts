/** Addresses of pictures in posts: old and new, short and full ones all lead to the application server or stay as they are. */
import { siteRoot } from '@/utils/server-address'

/** Where pictures were kept before they moved to the application server. */
const formerHost = import.meta.env.VITE_FORMER_IMAGE_HOST?.trim()

const hostOf = (address: string) => /^https?:\/\/([^/]+)/i.exec(address)?.[1]?.toLowerCase()

export function normalizeCommunityImageUrl(path: unknown): string {
  let address = typeof path === 'string' ? path.trim() : ''
  if (!address) return ''
  address = address.replace(/^(?:\.\.\/)+/, '/').replace(/^(?:https?:\/\/[^/]+)?\/h5web\//i, '/')
  if (formerHost && hostOf(address) === formerHost.toLowerCase()) address = address.replace(/^https?:\/\/[^/]+/i, '')
  if (/^(?:https?:)?\/\//i.test(address)) return address.replace(/^(?:https?:)?\/\//i, 'https://')
  return `${siteRoot}${address.startsWith('/') ? '' : '/'}${address}`
}
