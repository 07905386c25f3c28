/** The small page behind each link from outside: whoever opens it lands in the app, which learns what the link says. */
import { Answer } from '../family'

export function leadIn(page: string, query: Record<string, string>): Answer {
  const to = `${page}?${new URLSearchParams(query)}`.replaceAll('&', '&amp;')
  return new Answer(
    'text/html; charset=utf-8',
    `<!doctype html><title>Pembrik</title><meta name="viewport" content="width=device-width"><meta http-equiv="refresh" content="0;url=${to}"><a href="${to}">Pembrik</a>`,
  )
}
