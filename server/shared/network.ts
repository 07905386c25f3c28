import type { FastifyRequest } from 'fastify'

/** One connection has countless addresses of the newer kind, which begin alike: it counts as one. Whoever has hung up has none. */
export function networkOf({ ip = '' }: FastifyRequest): string {
  // Some proxies write the older kind like the newer.
  if (!ip.includes(':') || ip.includes('.')) return ip.replace('::ffff:', '')
  const [first = '', last] = ip.split('::').map((part) => part.split(':').filter(Boolean)) as [string[], string[]?]
  return [...first, ...Array<string>(Math.max(0, 8 - first.length - (last?.length ?? 0))).fill('0'), ...(last ?? [])].slice(0, 4).join(':')
}
