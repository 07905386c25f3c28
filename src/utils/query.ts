export const appendQuery = (path: string, query: string): string => (query ? `${path}${path.includes('?') ? '&' : '?'}${query}` : path)

/** Reads the query of an address, with or without its "?"; a part that cannot be decoded stays as it came. */
export function parseQuery(text: string): Record<string, string> {
  const decode = (part: string) => {
    try {
      return decodeURIComponent(part)
    } catch {
      return part
    }
  }
  const entries = text
    .replace(/^\?/, '')
    .split('&')
    .map((part) => {
      const [name = '', ...value] = part.split('=')
      return [decode(name), decode(value.join('=').replace(/\+/g, ' '))]
    })
  return Object.fromEntries(entries.filter(([name]) => name))
}
