/** Who had scanned a salesperson's code before the server began: [member, salesperson, days ago]. */
export const SAMPLE_CUSTOMERS: [member: number, seller: number, days: number][] = [
  [8, 9, 30],
  [10, 9, 26],
  [3, 9, 21],
  [11, 9, 12],
  [7, 9, 5],
  [4, 9, 1],
  [2, 6, 40],
]

/** Their scans, and some of guests who never joined: [salesperson, member or 0, hours ago]. */
export const SAMPLE_SCANS: [seller: number, member: number, hours: number][] = [
  ...SAMPLE_CUSTOMERS.map(([member, seller, days]): [number, number, number] => [seller, member, days * 24]),
  [9, 0, 29 * 24],
  [9, 0, 22 * 24],
  [9, 3, 9 * 24],
  [9, 0, 6 * 24],
  [9, 0, 30],
  [9, 8, 1],
  [9, 0, 1],
]
