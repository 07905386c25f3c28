/** Who may earn by what others buy: the app shows the others how to begin. */
export const DISTRIBUTION_REFUSED = { notDistributor: 70201, notSalesperson: 70202 } as const

/** What the order of a friend brings, in percent of the money paid for the goods, once so many friends have bought something. */
export const DISTRIBUTOR_LEVELS = [
  { level: 1, name: '初级分销员', friends: 0, percent: 5 },
  { level: 2, name: '中级分销员', friends: 5, percent: 6 },
  { level: 3, name: '高级分销员', friends: 20, percent: 8 },
] as const
/** The same for the friends of friends, and for theirs. */
export const FURTHER_PERCENT = [2, 1] as const
