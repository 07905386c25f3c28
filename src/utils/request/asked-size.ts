/**
 * How many rows a list was asked for. Its answer need not say so, and a full one may have another behind it. Kept beside the
 * answer, and beside the lists in it, as pages hand on either.
 */
const sizes = new WeakMap<object, number>()

/** Who names no size gets ten rows. */
const USUAL = 10

export function noteAskedSize(answer: unknown, query: object | undefined): void {
  const { page, per_page, limit, page_size, pageSize, size } = (query ?? {}) as Record<string, unknown>
  if (page === undefined || !answer || typeof answer !== 'object') return
  const askedSize = Number(per_page ?? limit ?? page_size ?? pageSize ?? size) || USUAL
  const { data } = answer as { data?: unknown }
  for (const part of [answer, ...Object.values(answer), ...Object.values(data ?? {})])
    if (part === answer || Array.isArray(part)) sizes.set(part as object, askedSize)
}

export const askedSizeOf = (answer: unknown): number | undefined => sizes.get(answer as object)
