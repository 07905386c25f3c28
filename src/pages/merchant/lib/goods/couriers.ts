/** Who takes parcels along, as the server knows them. Pages read their names from the texts. */
export const COURIERS = [
  { code: 'sf', name: '顺丰速运' },
  { code: 'yt', name: '圆通速递' },
  { code: 'yd', name: '韵达快递' },
  { code: 'zt', name: '中通快递' },
  { code: 'ht', name: '申通快递' },
  { code: 'yz', name: '邮政 EMS' },
  { code: 'jd', name: '京东物流' },
  { code: 'other', name: '其他' },
] as const
