/** "04:09", and "1:04:09" from an hour on. */
export function timeText(secondsLeft: number): string {
  const seconds = Math.max(0, Math.ceil(secondsLeft))
  const parts = [Math.floor(seconds / 60) % 60, seconds % 60].map((part) => String(part).padStart(2, '0'))
  return [...(seconds >= 3600 ? [Math.floor(seconds / 3600)] : []), ...parts].join(':')
}
