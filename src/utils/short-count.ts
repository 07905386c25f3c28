/** 999, 1.5k, 1.0w: as counts stand where little room is. */
export function shortCount(count = 0): string {
  if (count >= 10_000) return `${(count / 10_000).toFixed(1)}w`
  return count >= 1000 ? `${(count / 1000).toFixed(1)}k` : String(count || 0)
}
