/** From which member level on a day allows how many rounds with gold eggs, and how many eggs games may bring and cost. */
export const DAY_LIMITS = [
  { level: 1, rounds: 100, eggs: 100, spend: 2000 },
  { level: 2, rounds: 150, eggs: 110, spend: 3000 },
  { level: 4, rounds: 200, eggs: 120, spend: 5000 },
  { level: 6, rounds: 300, eggs: 120, spend: 8000 },
]
