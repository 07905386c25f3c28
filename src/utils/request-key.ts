/**
 * Marks what must not be done twice: const once = requestKeys(); api.order(once(body))
 * The same wish keeps its key, so that whoever asks again because the answer got lost gets that answer, not a second order.
 * Where the same may be wanted again after success, begin with new keys then.
 */
export function requestKeys<Wish extends object = object>(
  newKey: (body: Wish) => string = () => `${Date.now()}-${randomText().padEnd(8, '0')}`,
) {
  let [wish, key] = ['', '']
  return <Body extends Wish>(body: Body): Body & { idempotency_key: string } => {
    const text = JSON.stringify(body)
    if (text !== wish) [wish, key] = [text, newKey(body)]
    return { ...body, idempotency_key: key }
  }
}

/** Up to eight letters and digits. */
export const randomText = () => Math.random().toString(36).slice(2, 10)
