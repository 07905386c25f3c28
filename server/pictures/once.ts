/** Anybody may ask for any picture that there is: each is drawn when it is first asked for, and those asked for last are kept. */
const MOST_KEPT = 500
const drawn = new Map<string, Promise<Buffer>>()

export function once(name: string, draw: () => Promise<Buffer>): Promise<Buffer> {
  const drawing = drawn.get(name)
  const picture = drawing ?? draw()
  drawn.delete(name)
  drawn.set(name, picture)
  const [oldest] = drawn.keys()
  if (drawn.size > MOST_KEPT) drawn.delete(oldest!)
  // What went wrong is tried again.
  if (!drawing) picture.catch(() => drawn.delete(name))
  return picture
}
