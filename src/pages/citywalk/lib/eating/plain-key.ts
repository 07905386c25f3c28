/** Links of others carry a key encoded once or twice more than needed. */
export function plainKey(text = ''): string {
  let key = text
  for (let round = 0; round < 2 && key.includes('%'); round++) {
    try {
      key = decodeURIComponent(key)
    } catch {
      break
    }
  }
  return key
}
