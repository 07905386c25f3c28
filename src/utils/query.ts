export const appendQuery = (path: string, query: string): string => (query ? `${path}${path.includes('?') ? '&' : '?'}${query}` : path)

/** What cannot be decoded stays as it came. */
export function decoded(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Reads the query of an address, with or without its "?". */
export function parseQuery(text: string): Record<string, string> {
  const entries = text
    .replace(/^\?/, '')
    .split('&')
    .map((part) => {
      const [name = '', ...value] = part.split('=')
      return [decoded(name), decoded(value.join('=').replace(/\+/g, ' '))]
    })
  return Object.fromEntries(entries.filter(([name]) => name))
}
