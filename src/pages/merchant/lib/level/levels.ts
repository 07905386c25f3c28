/** The six levels of merchants, and what each of them brings. Texts stand under merchantLevelPage. */
export const LEVELS = [
  { title: 'lvNormal', ground: 'sand' },
  { title: 'lvBronze', ground: 'clay' },
  { title: 'lvGold', ground: 'sand' },
  { title: 'lvPlatinum', ground: 'sky' },
  { title: 'lvDiamond', ground: 'pond' },
  { title: 'lvCrown', ground: 'plum' },
] as const

export const PRIVILEGES = [
  { id: 1, key: 'pvPriority', icon: 'star-filled', unlocked: true },
  { id: 2, key: 'pvSupport', icon: 'headphones', unlocked: true },
  { id: 3, key: 'pvMarketing', icon: 'gift', unlocked: true },
  { id: 4, key: 'pvDashboard', icon: 'bars', unlocked: true },
  { id: 5, key: 'pvWithdraw', icon: 'fire', unlocked: false },
  { id: 6, key: 'pvActivity', icon: 'gift-filled', unlocked: false },
  { id: 7, key: 'pvBrand', icon: 'medal-filled', unlocked: false },
  { id: 8, key: 'pvCoach', icon: 'staff-filled', unlocked: false },
] as const

/** A figure as it is, the key of a text, or whether there is such a thing; one cell for each level. */
export const COMPARISON: { key: string; name: string; cells: (string | boolean)[] }[] = [
  { key: 'product_limit', name: 'rowProductLimit', cells: ['50', '100', '200', '500', '1000', 'unlimited'] },
  { key: 'task_limit', name: 'rowTaskLimit', cells: ['10', '30', '50', '100', '200', 'unlimited'] },
  { key: 'commission_rate', name: 'rowCommissionRate', cells: ['8%', '7%', '6%', '5%', '4%', '3%'] },
  { key: 'withdraw_speed', name: 'rowWithdrawSpeed', cells: ['days3', 'days2', 'days1', 'hours12', 'hours6', 'instant'] },
  { key: 'support', name: 'pvSupportName', cells: [false, false, true, true, true, true] },
  { key: 'marketing', name: 'pvMarketingName', cells: [false, true, true, true, true, true] },
  { key: 'activity', name: 'pvActivityName', cells: [false, false, false, true, true, true] },
]
