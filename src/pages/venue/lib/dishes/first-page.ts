/**
 * Pages of old brands go by another number than the brand, and the server may know only one of them: the first that has what is
 * looked for is right. That there is none is for the kitchen to say, not for a lost connection.
 */
export async function findOnPages<Found>(pageIds: number[], read: (id: number) => Promise<Found | undefined>): Promise<Found | undefined> {
  const ids = new Set(pageIds.filter((id) => id > 0))
  const failures: unknown[] = []
  for (const id of ids) {
    try {
      const found = await read(id)
      if (found) return found
    } catch (error) {
      failures.push(error)
    }
  }
  if (ids.size && failures.length === ids.size) throw failures[0]
  return undefined
}
