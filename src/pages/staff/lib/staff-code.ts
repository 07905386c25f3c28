/** Whose code was scanned: staff codes carry a key of 32 hexadecimal digits, older ones the number of the staff member. */
export interface StaffCode {
  key: string
  staffId: number
}

/** What was encoded once or twice; what can't be decoded stays as it is. */
function decoded(givenText: string): string {
  let text = givenText
  for (let round = 0; round < 2 && text.includes('%'); round++) {
    try {
      const next = decodeURIComponent(text)
      if (next === text) break
      text = next
    } catch {
      break
    }
  }
  return text.trim()
}

const keyIn = (text: string) =>
  (/^[\da-f]{32}$/i.exec(text)?.[0] ?? /(?:sales_key|staff_key|key)=([\da-f]{32})/i.exec(text)?.[1] ?? '').toLowerCase()

export function readStaffCode(query: Record<string, string | undefined>): StaffCode {
  const scene = decoded(query.scene || query.scene_value || '')
  const key = keyIn(decoded(query.key || query.staff_key || query.staffKey || '')) || keyIn(scene)
  return { key, staffId: key ? 0 : Number(/^s(\d+)$/i.exec(scene)?.[1] ?? 0) }
}
