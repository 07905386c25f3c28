/** What the pages of stores tell beyond name and address, by brand. */
export interface StoreDetails {
  /** Pictures of the place, in `scenes`. */
  scenes: string[]
  features: string[]
  services: string[]
  /** In yuan; 0 where nobody buys for a table. */
  perPerson?: number
  /** What waits for whoever sits down at a table. */
  gift?: { title: string; desc: string }
}

export const STORE_DETAILS: Record<number, StoreDetails> = {
  1: {
    scenes: ['coffee', 'canal'],
    features: ['自家烘焙', '临河座位', '可带宠物'],
    services: ['无线网络', '充电插座'],
    perPerson: 36,
    gift: { title: '桂花拿铁小杯', desc: '入座后给店员看这一页' },
  },
  2: { scenes: ['market'], features: ['当天现烤', '可以试吃'], services: ['可提前预留'], perPerson: 22 },
  3: { scenes: ['bookshelf', 'street'], features: ['旧书', '周六分享会'], services: ['无线网络', '可以寄存'] },
  4: { scenes: ['oldtown'], features: ['手作体验'], services: ['可以邮寄'] },
  5: { scenes: ['garden'], features: ['免费换盆'], services: ['可以邮寄'] },
  6: { scenes: ['street'], features: ['终身修伞'], services: ['可以邮寄'] },
  7: {
    scenes: ['garden', 'canal'],
    features: ['后院看桥', '安静', '有包间'],
    services: ['无线网络', '可提前预留'],
    perPerson: 58,
    gift: { title: '迎客茶一盏', desc: '入座后给店员看这一页' },
  },
  8: { scenes: ['street'], features: ['当季水果'], services: ['无线网络'], perPerson: 19 },
  9: { scenes: ['bookshelf'], features: ['可以试写'], services: ['免费刻字'] },
  10: { scenes: ['harbour', 'hill'], features: ['周末领骑'], services: ['可以寄存', '免费打气'] },
  11: { scenes: ['museum'], features: ['每周一部老电影'], services: ['可提前预留'] },
  12: { scenes: ['garden'], features: ['可以试睡'], services: ['可以邮寄'] },
  13: { scenes: ['oldtown', 'market'], features: ['手工现搓'], services: ['可以打包'], perPerson: 18 },
  14: { scenes: ['campus'], features: ['周日木工课'], services: ['可以寄存'] },
}

/** What the directory sorts brands by: some of their own kinds are one brand long. */
export const INDUSTRIES: Record<string, string[]> = {
  餐饮: ['咖啡', '烘焙', '茶', '饮品', '小吃'],
  零售: ['书店', '手作', '园艺', '生活', '文创', '家居', '亲子'],
  生活服务: ['运动', '影院'],
}
