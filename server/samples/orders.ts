/** What the sample members have ordered: [id, member, product, quantity, status, hours ago]; statuses as in domain/orders. */
export const SAMPLE_ORDERS: [id: number, member: number, product: number, quantity: number, status: number, hours: number][] = [
  [1, 1, 1, 1, 3, 40 * 24],
  [2, 1, 13, 2, 3, 21 * 24],
  [3, 1, 6, 1, 2, 50],
  [4, 1, 2, 1, 2, 30],
  [5, 1, 5, 1, 1, 26],
  [6, 2, 1, 1, 3, 200],
  [7, 2, 8, 2, 3, 90],
  [8, 3, 5, 2, 3, 70],
  [9, 4, 18, 1, 3, 160],
  [10, 4, 14, 1, 1, 12],
  [11, 5, 16, 1, 3, 48],
  [12, 6, 6, 1, 2, 20],
  [13, 10, 13, 1, 3, 100],
  [14, 11, 3, 1, 3, 300],
  [15, 11, 21, 1, 3, 60],
]
