/** 8.5 of ten is 15 per cent off; 0 where it makes no sense. */
export function percentOffOf(value: unknown): number {
  const tenths = Number(value)
  return tenths > 0 && tenths <= 10 ? Math.round(10 * (10 - tenths)) : 0
}
