import { type TextKey, type TextKeys } from '@/utils/i18n'

/** The showcase of the mall: its kinds of products. */
export interface ShowcaseCategory {
  id: number
  nameKey: TextKey
  icon: string
  ground: string
}
export interface ShowcasePart {
  id: number
  nameKey: TextKey
}

export const SAMPLE_CATEGORIES: ShowcaseCategory[] = [
  { id: 1, nameKey: 'categoryPage.digital', icon: 'phone', ground: '#EEF0FF' },
  { id: 2, nameKey: 'categoryPage.beauty', icon: 'color-filled', ground: '#FFF0F5' },
  { id: 3, nameKey: 'categoryPage.food', icon: 'fire-filled', ground: '#FFF8E1' },
  { id: 4, nameKey: 'categoryPage.appliance', icon: 'home-filled', ground: '#E8F5E9' },
  { id: 5, nameKey: 'categoryPage.fashion', icon: 'star-filled', ground: '#FCE4EC' },
  { id: 6, nameKey: 'categoryPage.sports', icon: 'medal-filled', ground: '#E3F2FD' },
  { id: 7, nameKey: 'categoryPage.baby', icon: 'person-filled', ground: '#FFF3E0' },
  { id: 8, nameKey: 'categoryPage.books', icon: 'list', ground: '#F3E5F5' },
  { id: 9, nameKey: 'categoryPage.lifestyle', icon: 'shop-filled', ground: '#E0F2F1' },
  { id: 10, nameKey: 'categoryPage.office', icon: 'staff-filled', ground: '#ECEFF1' },
  { id: 11, nameKey: 'categoryPage.toys', icon: 'gift-filled', ground: '#FFF9C4' },
  { id: 12, nameKey: 'categoryPage.pets', icon: 'heart-filled', ground: '#F1F8E9' },
]

/** The kinds as compartments of one wall: the fullest is four times as large, the next one twice. */
export function wallOf(shelves: { id: number; product_count: number; images: string[] }[]) {
  const kinds = SAMPLE_CATEGORIES.map((kind) => {
    const { product_count: count = 0, images = [] } = shelves.find(({ id }) => id === kind.id) ?? {}
    return { ...kind, count, images }
  })
  const [most, next] = [...kinds].sort((one, other) => other.count - one.count)
  // Sizes that say nothing would only leave a hole.
  const isUneven = next!.count > 1
  return kinds.map((kind) => ({ ...kind, size: isUneven && kind === most ? 'most' : isUneven && kind === next ? 'wide' : '' }))
}

const parts = (first: number, ...names: TextKeys['categoryPage'][]): ShowcasePart[] =>
  names.map((name, index) => ({ id: first + index, nameKey: `categoryPage.${name}` }))
export const SAMPLE_SUBCATEGORIES: Record<number, ShowcasePart[]> = {
  1: parts(101, 'subPhone', 'subTablet', 'subEarphone', 'subWatch'),
  2: parts(201, 'subSkincare', 'subMakeup', 'subPerfume', 'subPersonalCare'),
  3: parts(301, 'subSnacks', 'subDrinks', 'subFresh', 'subHealth'),
}

export interface ShowcaseProduct {
  id: number | string
  source?: string
  name: string
  image: string
  points: number
  cash: number
  badge: string
  record: object
}
