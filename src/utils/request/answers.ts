/** Whoever waits for the server hears of each answer: a line on which answers come is slow, not dead. */
export const waiting = new Set<() => void>()

export const tellAnswer = () => waiting.forEach((hear) => hear())
