/** The sign of each kind of trials, by the number that the server gives it. */
const ICONS: Record<string, number[]> = {
  phone: [1, 49],
  home: [3, 38, 39, 46],
  color: [29, 30],
  shop: [31, 32, 40, 50],
  wallet: [33],
  'map-pin': [35],
  star: [36],
  'folder-add': [37],
  heart: [41],
  images: [42],
  trash: [43],
  person: [44],
  auth: [45],
  headphones: [47],
  settings: [48, 51],
}

/** For kinds with other numbers, in turn. */
const OTHERS = ['gift', 'cart', 'shop', 'star', 'fire', 'medal']

export const categoryIcon = (id: unknown, index: number): string =>
  Object.keys(ICONS).find((icon) => ICONS[icon]!.includes(Number(id))) ?? OTHERS[index % OTHERS.length]!
