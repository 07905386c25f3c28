/** Goods that the campus partner lets members recommend: for what part of their money, and since how many days. */
export const CAMPUS_SUPPLY = [
  { id: 1, product_id: 101, percent: 10, source: '品牌直供', days: 40 },
  { id: 2, product_id: 102, percent: 12, source: '品牌直供', days: 36 },
  { id: 3, product_id: 108, percent: 8, source: '品牌直供', days: 30 },
  { id: 4, product_id: 109, percent: 15, source: '机构精选', days: 24 },
  { id: 5, product_id: 105, percent: 10, source: '机构精选', days: 18 },
  { id: 6, product_id: 110, percent: 12, source: '品牌直供', days: 11 },
  { id: 7, product_id: 111, percent: 10, source: '品牌直供', days: 6 },
  { id: 8, product_id: 106, percent: 5, source: '机构精选', days: 2 },
]

/** Who has taken a code: member, thing, times that its link was opened. */
export const CAMPUS_PROMOTIONS: [member: number, good: number, clicks: number][] = [
  [5, 2, 37],
  [5, 4, 12],
  [9, 1, 8],
]
